/*
 * Makes the requests about evaluations: listing periods, reading the results of a class or a
 * child, saving a result, uploading photos, and sending or recalling results. Each function takes
 * the service as an argument and keeps no state. Replies are described by the schemas of the
 * records, and the requests about one period name it through keysOf, so the class and the period
 * travel together.
 */
import { literal } from 'valibot';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { uploadKind, uploadPhotos } from '#service/uploads.ts';
import {
  ClassEvaluationDetail,
  type Evaluation,
  type EvaluationCriterionResult,
  EvaluationDetail,
  EvaluationRecord,
  EvaluationResultAttachment,
  readEvaluation,
} from './records';

const PATH = 'teacher-mobile/evaluations';

/** What names a period in requests: always with its own class. */
type PeriodKey = Pick<Evaluation, 'classroomId' | 'evaluationId'>;

/**
 * Takes the class from the period itself, which matters when the list was read for the whole
 * school and its periods belong to different classes.
 */
function keysOf({ classroomId, evaluationId }: PeriodKey) {
  return { ClassroomId: classroomId, EvaluationId: evaluationId };
}

export async function fetchEvaluations(
  service: Service,
  classroomId: string,
  signal: AbortSignal,
): Promise<Evaluation[]> {
  const options = { query: { ClassroomId: classroomId }, reply: list(EvaluationRecord), signal };
  const rows = await service.get('business', `${PATH}/list-evaluations`, options);
  // The class asked for fills in where a row names none. A row without an id gets an empty one
  // from readEvaluation and is dropped, since no later request could name it.
  return rows
    .map((row) => readEvaluation(row, classroomId))
    .filter(({ evaluationId }) => evaluationId);
}

export function fetchClassEvaluation(service: Service, period: PeriodKey, signal?: AbortSignal) {
  const options = { query: keysOf(period), reply: ClassEvaluationDetail, signal };
  return service.get('business', `${PATH}/evaluation-detail`, options);
}

export function fetchChildEvaluation(
  service: Service,
  period: PeriodKey,
  studentId: string,
  signal?: AbortSignal,
) {
  const query = { ...keysOf(period), StudentId: studentId };
  const options = { query, reply: EvaluationDetail, signal };
  return service.get('business', `${PATH}/evaluation-result`, options);
}

export interface Result {
  studentId: string;
  criteria: readonly EvaluationCriterionResult[];
  comment: string;
  /** Absent where the area has no photos. */
  attachments: readonly EvaluationResultAttachment[] | undefined;
}

export function saveEvaluationResult(
  service: Service,
  period: PeriodKey,
  { studentId, criteria, comment, attachments }: Result,
): Promise<EvaluationDetail> {
  // The ids of the whole result are taken from the first entry that is plainly a criterion. An
  // entry without IsParent is passed over, as the comparison is with false; if none is left, both
  // ids go out as null.
  const first = criteria.find(({ IsParent }) => IsParent === false);
  const body = {
    ...keysOf(period),
    EvaluationResultId: first?.EvaluationResultId ?? null,
    EvaluationDetailId: first?.EvaluationDetailId ?? null,
    StudentId: studentId,
    Comment: comment,
    EvaluationCriterias: criteria.map(withNulls),
    EvaluationResultAttachments: attachments,
  };
  // The reply has the same shape as fetchChildEvaluation gives, so a caller gets the saved state
  // without reading it again.
  const options = { body, reply: EvaluationDetail };
  return service.post('business', `${PATH}/save-evaluation-result`, options);
}

/** The service wants to see all twelve fields. */
function withNulls(criterion: EvaluationCriterionResult) {
  // JSON leaves out properties that are undefined, so missing values become null to keep their
  // keys. Values such as false, 0 and an empty text pass unchanged, because ?? replaces only null
  // and undefined.
  return {
    EvaluationCriteriaId: criterion.EvaluationCriteriaId ?? null,
    EvaluationCriteriaName: criterion.EvaluationCriteriaName ?? null,
    IsParent: criterion.IsParent ?? null,
    ParentId: criterion.ParentId ?? null,
    CriteriaSortOrder: criterion.CriteriaSortOrder ?? null,
    LevelSortOrder: criterion.LevelSortOrder ?? null,
    EvaluationLevelId: criterion.EvaluationLevelId ?? null,
    EvaluationLevelName: criterion.EvaluationLevelName ?? null,
    Comment: criterion.Comment ?? null,
    EvaluationResultId: criterion.EvaluationResultId ?? null,
    EvaluationResultDetailId: criterion.EvaluationResultDetailId ?? null,
    EvaluationDetailId: criterion.EvaluationDetailId ?? null,
  };
}

export function uploadEvaluationPhotos(service: Service, photos: readonly File[]) {
  return uploadPhotos(service, uploadKind.evaluation, photos, EvaluationResultAttachment);
}

/** Gives the results of a class to whom the period sends them, or takes them back. */
export function passOnResults(service: Service, period: PeriodKey, action: 'send' | 'recall') {
  // Only a reply of exactly true fits this schema; false does not.
  const options = { body: keysOf(period), reply: literal(true) };
  return service.post('business', `${PATH}/${action}`, options);
}
