import { pipe, transform } from 'valibot';
import { at } from '#service/groups.ts';
import { int, list, personName, type Read, record, type Schema, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { readServerTime } from '#text/dates.ts';
import { WHOLE_SCHOOL_ID } from './records';

/** A child, as all features know and pass it on. */
export interface StudentSummary {
  studentId: string;
  fullName?: string | undefined;
  nickName?: string | undefined;
  gender?: number | undefined;
  avatarUrl?: string | undefined;
  /** Its main class, but in attendance the one whose day this is: maybe an extra class. */
  classroomId?: string | undefined;
  className?: string | undefined;
  /** When the child came into its class. */
  lastTransferDate?: Date | undefined;
}

/** What replies call these things; to be part of the records of features. */
export const studentFields = {
  StudentId: text,
  FullName: personName,
  NickName: personName,
  Gender: int,
  StudentAvatar: text,
  AvatarUrl: text,
  ClassroomId: text,
  ClassName: text,
  LastTransferDate: text,
};
const StudentRecord = record(studentFields);

export function studentSummary(raw: Read<typeof StudentRecord>): StudentSummary {
  return {
    studentId: raw.StudentId ?? '',
    fullName: raw.FullName,
    nickName: raw.NickName,
    gender: raw.Gender,
    avatarUrl: raw.StudentAvatar || raw.AvatarUrl,
    // What was written for the child would else go to the whole school.
    classroomId: raw.ClassroomId === WHOLE_SCHOOL_ID ? undefined : raw.ClassroomId || undefined,
    className: raw.ClassName,
    lastTransferDate: readServerTime(raw.LastTransferDate),
  };
}

/** Reads a child in a reply that holds nothing else. */
export const StudentSummary: Schema<StudentSummary> = pipe(
  StudentRecord,
  transform(studentSummary),
);

/** The children of a class, or of the whole school. */
export async function fetchClassStudents(
  service: Service,
  classroomId: string,
  signal?: AbortSignal,
): Promise<StudentSummary[]> {
  const options = { query: { classroomId, take: '-1' }, reply: list(StudentSummary), signal };
  const students = await service.get('business', 'teacher-mobile/Students', options);
  return students.filter(({ studentId }) => studentId);
}

export function fetchStudent(
  service: Service,
  studentId: string,
  signal?: AbortSignal,
): Promise<StudentSummary> {
  const path = at`teacher-mobile/Students/edit/${studentId}`;
  return service.get('business', path, { reply: StudentSummary, signal });
}
