import { check, pipe, transform } from 'valibot';
import { bool, list, number, type Read, record, type Schema, text } from '#service/reply.ts';
import { fileFields } from '#service/uploads.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';
import { sortByGivenName } from '#text/names.ts';

/** One period in which the children of a class are evaluated. */
export interface Evaluation {
  evaluationId: string;
  classroomId: string;
  className: string;
  evaluationName: string;
  evaluatedCount: number;
  childCount: number;
  isSent: boolean;
  /** The results go to the managers, who pass them on; else straight to the parents. */
  isApprovalRequired: boolean;
}

/** What replies call these things. */
export const evaluationFields = {
  EvaluationId: text,
  ClassroomId: text,
  ClassName: text,
  EvaluationName: text,
  TotalEvaluatedStudent: number,
  TotalStudent: number,
  IsSend: bool,
  IsEvaluationApprovalRequired: bool,
};
export const EvaluationRecord = record(evaluationFields);

export function readEvaluation(
  raw: Read<typeof EvaluationRecord>,
  /** The class that was asked for. */
  classroomId: string,
): Evaluation {
  return {
    evaluationId: raw.EvaluationId ?? '',
    classroomId: raw.ClassroomId || classroomId,
    className: raw.ClassName ?? '',
    evaluationName: raw.EvaluationName ?? '',
    evaluatedCount: Math.trunc(raw.TotalEvaluatedStudent ?? 0),
    childCount: Math.trunc(raw.TotalStudent ?? 0),
    isSent: raw.IsSend ?? false,
    isApprovalRequired: raw.IsEvaluationApprovalRequired ?? false,
  };
}

/** A child, with how far its evaluation has come. */
export interface StudentEvaluation extends StudentSummary {
  /** How many criteria have a level, of how many. */
  evaluatedCount: number;
  criteriaCount: number;
  isSent: boolean;
}

const StudentEvaluation: Schema<StudentEvaluation> = pipe(
  record({
    ...studentFields,
    EvaluationResultDetailCount: number,
    EvaluationCriteriaCount: number,
    IsSendEvaluation: bool,
  }),
  check(({ StudentId }) => !!StudentId),
  transform((raw) => ({
    ...studentSummary(raw),
    evaluatedCount: Math.trunc(raw.EvaluationResultDetailCount ?? 0),
    criteriaCount: Math.trunc(raw.EvaluationCriteriaCount ?? 0),
    isSent: raw.IsSendEvaluation ?? false,
  })),
);

export interface ClassEvaluationDetail {
  evaluationName: string | undefined;
  /** By given name. */
  children: readonly StudentEvaluation[];
  isSent: boolean;
  sentAt: Date | undefined;
}

export const ClassEvaluationDetail: Schema<ClassEvaluationDetail> = pipe(
  record({
    EvaluationName: text,
    StudentInfos: list(StudentEvaluation),
    IsSendEvaluation: bool,
    SendDate: text,
  }),
  transform((raw) => ({
    evaluationName: raw.EvaluationName,
    children: sortByGivenName(raw.StudentInfos ?? [], ({ fullName }) => fullName),
    isSent: raw.IsSendEvaluation ?? false,
    sentAt: readServerTime(raw.SendDate),
  })),
);

/** A criterion with the child's level, or a group of criteria. It goes back as it came. */
export const EvaluationCriterionResult = record({
  EvaluationCriteriaId: text,
  EvaluationCriteriaName: text,
  IsParent: bool,
  /** The group, in either case. */
  ParentId: text,
  CriteriaSortOrder: number,
  LevelSortOrder: number,
  EvaluationLevelId: text,
  EvaluationLevelName: text,
  Comment: text,
  EvaluationResultId: text,
  EvaluationResultDetailId: text,
  EvaluationDetailId: text,
});
export type EvaluationCriterionResult = Read<typeof EvaluationCriterionResult>;

export const EvaluationLevel = record({
  EvaluationLevelId: text,
  EvaluationLevelName: text,
  SortOrder: number,
});
export type EvaluationLevel = Read<typeof EvaluationLevel>;

/** A stored photo. It goes back as it came, too. */
export const EvaluationResultAttachment = record({
  EvaluationResultId: text,
  EvaluationResultAttachmentId: text,
  AttachmentId: text,
  ...fileFields,
  AttachmentUrl: text,
});
export type EvaluationResultAttachment = Read<typeof EvaluationResultAttachment>;

/** What a child has got. */
export interface EvaluationDetail {
  criteria: readonly EvaluationCriterionResult[];
  /** From the lowest to the highest; so many stars there are. */
  levels: readonly EvaluationLevel[];
  attachments: readonly EvaluationResultAttachment[];
  comment: string;
}

export const EvaluationDetail: Schema<EvaluationDetail> = pipe(
  record({
    EvaluationCriterias: list(EvaluationCriterionResult),
    EvaluationLevels: list(EvaluationLevel),
    EvaluationResultAttachments: list(EvaluationResultAttachment),
    Comment: text,
  }),
  transform((raw) => ({
    criteria: raw.EvaluationCriterias ?? [],
    levels: scaleOf(raw.EvaluationLevels ?? []),
    attachments: raw.EvaluationResultAttachments ?? [],
    comment: raw.Comment ?? '',
  })),
);

/** Of two levels at the same place the later one counts. */
function scaleOf(levels: readonly EvaluationLevel[]): EvaluationLevel[] {
  const byOrder = new Map(levels.map((level) => [level.SortOrder ?? 0, level]));
  return [...byOrder].toSorted(([a], [b]) => a - b).map(([, level]) => level);
}
