/*
 * Describes the replies about a child and turns them into the shapes that the pages use. A schema
 * reads the raw fields under the names of the service, then its transform renames them, reads the
 * dates and turns number codes into booleans. An interface and its schema share a name, so one
 * import brings both. StudentClassHistory has no transform and keeps the names of the reply.
 */
import { pipe, transform } from 'valibot';
import { int, list, personName, record, type Schema, text } from '#service/reply.ts';
import { Classroom } from '#session/records.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';

/**
 * Equal numbers from two different fields: this one is compared with RelationshipKey, the next
 * with UserType.
 */
const FATHER = 2;
const TEACHER = 2;

/** Somebody of a child's family. */
export interface Relative {
  fullName: string | undefined;
  /** What they are to the child, such as "Mẹ". */
  relation: string | undefined;
  /**
   * False for every key but FATHER, and for a missing one, so it does not by itself mean the
   * mother.
   */
  isFather: boolean;
  /**
   * Trimmed, and undefined when nothing but blanks came, so a plain truth check is enough before
   * offering a call.
   */
  phoneNumber: string | undefined;
  dateOfBirth: Date | undefined;
}

const Relative: Schema<Relative> = pipe(
  record({
    FullName: personName,
    RelationshipName: text,
    RelationshipKey: int,
    PhoneNumber: text,
    DateOfBirth: text,
  }),
  transform((raw) => ({
    fullName: raw.FullName,
    relation: raw.RelationshipName,
    isFather: raw.RelationshipKey === FATHER,
    phoneNumber: raw.PhoneNumber?.trim() || undefined,
    dateOfBirth: readServerTime(raw.DateOfBirth),
  })),
);

export interface StudentProfile extends StudentSummary {
  dateOfBirth: Date | undefined;
  /** Given by the state. */
  idNumber: string | undefined;
  /** Where the child lives now. */
  address: string | undefined;
  permanentAddress: string | undefined;
  /**
   * Empty rather than undefined where the reply brings no family.
   */
  family: readonly Relative[];
}

export const StudentProfile: Schema<StudentProfile> = pipe(
  record({
    ...studentFields,
    DateOfBirth: text,
    IdNumber: text,
    Address: text,
    PermanentAddress: text,
    Family: list(Relative),
  }),
  transform((raw) => ({
    ...studentSummary(raw),
    dateOfBirth: readServerTime(raw.DateOfBirth),
    idNumber: raw.IdNumber,
    address: raw.Address,
    permanentAddress: raw.PermanentAddress,
    family: raw.Family ?? [],
  })),
);

export interface StudentNote {
  id: string | undefined;
  /** As HTML. */
  content: string;
  /**
   * Undefined where no date could be read; fetchStudentNotes puts such a note first.
   */
  date: Date | undefined;
  isByTeacher: boolean;
}

export const StudentNote: Schema<StudentNote> = pipe(
  record({ StudentNoteId: text, Content: text, NoteDate: text, UserType: int }),
  transform((raw) => ({
    id: raw.StudentNoteId,
    content: raw.Content ?? '',
    date: readServerTime(raw.NoteDate),
    isByTeacher: raw.UserType === TEACHER,
  })),
);

/** The child's classes, and from which it came last. */
export const StudentClassHistory = record({
  ClassName: text,
  ExtraClassrooms: list(Classroom),
  ClassStudentHistory: record({ OldClassName: text, NewClassName: text, TransferDate: text }),
});
