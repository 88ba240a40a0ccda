/*
 * Answers requests about the evaluations of a class: the periods and their details, one child's
 * result, saving it, sending or recalling a period, and a summary of one month. A handler first
 * checks the query or body against a strict schema, then looks the period up in the school's book,
 * which evaluationsOf gives. Saving, sending and recalling change the objects of that book in
 * place, so the reading routes show the new state from then on. Two small record builders keep the
 * shape equal wherever two routes answer with the same kind of record.
 */
import {
  array,
  boolean,
  integer,
  maxLength,
  nullable,
  number,
  object,
  optional,
  picklist,
  pipe,
  strictObject,
  string,
} from 'valibot';
import { guid } from '../data/chance';
import { timeText } from '../data/days';
import type { Child } from '../data/people';
import type { School } from '../school';
import { bodyOf, endpoints, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import { evaluationsOf, type Period } from './evaluation-book';

/** How the children do, by the school's criteria and several times a year. */
export const evaluations = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/evaluations';
/**
 * Fields, not a schema, so that they can be spread into larger ones. Each use wraps them in
 * strictObject, which refuses unknown keys.
 */
const period = { ClassroomId: string(), EvaluationId: string() };

evaluations.get(`${PATH}/list-evaluations`, (c) => {
  const { school } = c.var;
  const { ClassroomId } = queryOf(c, strictObject({ ClassroomId: string() }));
  const periods = evaluationsOf(school).of(ClassroomId);
  return c.json(periods.map((one) => periodRecord(school, one)));
});

// The query is spread into the record of each child, which is how ClassroomId and EvaluationId get
// there; a further query field would show up in the answer as well.
evaluations.get(`${PATH}/evaluation-detail`, (c) => {
  const { school } = c.var;
  const query = queryOf(c, strictObject(period));
  const one = evaluationsOf(school).period(query.ClassroomId, query.EvaluationId);
  return c.json({
    EvaluationName: one.name,
    TotalStudent: one.children.length,
    TotalEvaluatedStudent: one.evaluated.length,
    StudentInfos: one.children.map((child) => {
      const { StudentId, FullName, NickName, StudentAvatar } = child;
      // The count is only given once the result has an id, that is, after a first save. Until then
      // the answer has null, which differs from a saved result with a count of 0.
      const count = one.countOf(child);
      return {
        ...{ StudentId, FullName, NickName, AvatarUrl: StudentAvatar, ...query },
        EvaluationName: one.name,
        EvaluationResultDetailCount: one.resultOf(child).id ? count : null,
        EvaluationCriteriaCount: one.size,
        IsSendEvaluation: one.sentAt !== undefined,
      };
    }),
    IsSendEvaluation: one.sentAt !== undefined,
    IsEvaluationApprovalRequired: school.options.IsEvaluationApprovalRequired,
    SendDate: one.sentAt ?? null,
  });
});

evaluations.get(`${PATH}/evaluation-result`, (c) => {
  const { school } = c.var;
  const query = queryOf(c, strictObject({ ...period, StudentId: string() }));
  const one = evaluationsOf(school).period(query.ClassroomId, query.EvaluationId);
  return c.json(resultRecord(school, one, childOf(one, query.StudentId)));
});

const id = nullable(string());
/**
 * One row as resultRecord gives it, so that a client can send back what it has read. Since the
 * object is strict, a field added to the rows there has to be added here too, or saving them
 * unchanged is refused.
 */
const Criterion = strictObject({
  EvaluationCriteriaId: string(),
  EvaluationCriteriaName: string(),
  IsParent: boolean(),
  ParentId: id,
  CriteriaSortOrder: number(),
  LevelSortOrder: nullable(pipe(number(), integer())),
  EvaluationLevelId: id,
  EvaluationLevelName: id,
  Comment: id,
  EvaluationResultId: id,
  EvaluationResultDetailId: id,
  EvaluationDetailId: id,
});
const MOST_PHOTOS = 10;
/**
 * The State of a photo that the client wants to drop. Photos with 0 or 1 are both kept, and both
 * are stored with 0.
 */
const REMOVED = 3;
const Saved = strictObject({
  ...period,
  EvaluationResultId: id,
  EvaluationDetailId: id,
  StudentId: string(),
  Comment: pipe(string(), maxLength(2500)),
  EvaluationCriterias: array(Criterion),
  EvaluationResultAttachments: optional(
    array(object({ FileId: string(), State: picklist([0, 1, REMOVED]) })),
  ),
});

// Replaces the whole result of one child. The refusals in this handler all come before the first
// assignment to the result, so a refused request leaves the stored one as it was. Keep new checks
// above that point.
evaluations.post(`${PATH}/save-evaluation-result`, async (c) => {
  const { school } = c.var;
  const body = await bodyOf(c, Saved);
  const book = evaluationsOf(school);
  const one = book.period(body.ClassroomId, body.EvaluationId);
  const child = childOf(one, body.StudentId);
  const result = one.resultOf(child);
  // The client must name the id that the result has now. After the first save has made one, a
  // request that still sends null is refused, for instance from a page loaded before that save.
  if (body.EvaluationResultId !== result.id) {
    throw refusal(400, `The result of ${child.FullName} is "${result.id}"`);
  }
  const wanted = one.criteria.map(({ EvaluationCriteriaId }) => EvaluationCriteriaId);
  const sent = body.EvaluationCriterias.map(({ EvaluationCriteriaId }) => EvaluationCriteriaId);
  // Comparing the joined ids checks number, order and duplicates at once: for criteria a and b,
  // only "a,b" passes, while "b,a", "a" and "a,b,b" are refused.
  if (wanted.join() !== sent.join()) throw refusal(400, 'Not all criteria, or not in their order');

  const levels = new Map<string, number>();
  for (const criterion of body.EvaluationCriterias) {
    const { EvaluationCriteriaId, EvaluationLevelId, EvaluationLevelName } = criterion;
    // Both null and 0 become 0 here. If the book has no level with that SortOrder, the row counts
    // as not rated, and its level id and name must both be null.
    const order = criterion.LevelSortOrder || 0;
    const level = book.levels.find(({ SortOrder }) => SortOrder === order);
    // The three level fields have to agree with each other. A row with the order of one level and
    // the name of another is refused rather than stored under either.
    const isSame =
      EvaluationLevelId === (level?.EvaluationLevelId ?? null) &&
      EvaluationLevelName === (level?.EvaluationLevelName ?? null);
    if (!isSame) throw refusal(400, `Level ${order} is not "${EvaluationLevelName}"`);
    // A group is sent with a level, too, but has none.
    if (level && !criterion.IsParent) levels.set(EvaluationCriteriaId, order);
  }

  const { EvaluationResultAttachments: photos } = body;
  // Without a list of attachments the stored photos stay, while an empty list removes them all.
  // The limit below counts what is left: of 12 photos sent, 3 of them removed, 9 remain and pass.
  const kept = photos?.filter(({ State }) => State !== REMOVED) ?? result.attachments;
  if (kept.length > MOST_PHOTOS) throw refusal(400, `More than ${MOST_PHOTOS} photos`);
  // Only the first save makes an id; later ones keep it. It must be set before the attachments are
  // mapped, because each of them carries it.
  result.id ??= guid(one.EvaluationId, child.StudentId, 'result');
  // The new map takes the place of the old one, so a criterion sent without a level loses the
  // level it had.
  result.levels = levels;
  result.comment = body.Comment;
  result.attachments = kept.map(({ FileId = '' }) => ({
    EvaluationResultId: result.id,
    EvaluationResultAttachmentId: guid(one.EvaluationId, child.StudentId, FileId),
    FileId,
    AttachmentUrl: c.env.sample.uploads.addressOf(FileId),
    State: 0,
  }));
  return c.json(resultRecord(school, one, child));
});

// Both routes are the same but for the state they lead to, so they are registered from one body.
for (const [path, isSent] of [
  ['send', true],
  ['recall', false],
] as const) {
  evaluations.post(`${PATH}/${path}`, async (c) => {
    const { school } = c.var;
    const body = await bodyOf(c, strictObject(period));
    const one = evaluationsOf(school).period(body.ClassroomId, body.EvaluationId);
    // False means that nothing changed, because the period is already in the wanted state. Sending
    // twice thus keeps the time of the first sending.
    if ((one.sentAt !== undefined) === isSent) return c.json(false);
    one.sentAt = isSent ? timeText(school.now()) : undefined;
    return c.json(true);
  });
}

// Month and year come as text and are compared as numbers, so "3" and "03" both find March.
// getMonth counts from 0, hence the 1 added.
evaluations.get('/apis/g1/kids/teacher-mobile/Evaluations/Dashboard', (c) => {
  const { school } = c.var;
  const query = queryOf(
    c,
    strictObject({ classroomId: string(), month: string(), year: string() }),
  );
  const one = evaluationsOf(school)
    .of(query.classroomId)
    .find(
      ({ month }) =>
        month.getMonth() + 1 === Number(query.month) && month.getFullYear() === Number(query.year),
    );
  // A month without an evaluation is no error here: the answer is an empty object, not a 404.
  if (!one) return c.json({});
  const photos = one.evaluated.map(({ StudentAvatar }) => StudentAvatar);
  return c.json({ ...periodRecord(school, one), AvatarList: photos.slice(0, 3) });
});

/**
 * Looks only among the children of this period, so a child of another class is refused with 404
 * even if the school has it.
 */
function childOf({ children, name }: Period, id: string): Child {
  const found = children.find(({ StudentId }) => StudentId === id);
  if (!found) throw refusal(404, `No child "${id}" in ${name}`);
  return found;
}

function periodRecord(school: School, one: Period) {
  return {
    EvaluationId: one.EvaluationId,
    ClassroomId: one.classroom.ClassroomId,
    TotalEvaluatedStudent: one.evaluated.length,
    TotalStudent: one.children.length,
    ClassName: one.classroom.ClassName,
    EvaluationName: one.name,
    EvaluationDate: timeText(one.month),
    IsSend: one.sentAt !== undefined,
    Status: 1,
    IsEvaluationApprovalRequired: school.options.IsEvaluationApprovalRequired,
  };
}

/**
 * Joins the criteria with the child's levels. The result stores only the SortOrder of a level by
 * criterion; id and name are looked up anew for each answer.
 */
function resultRecord(school: School, one: Period, child: Child) {
  const { levels } = evaluationsOf(school);
  const result = one.resultOf(child);
  // The ids of details are derived from the result's id and stored nowhere. While the result has
  // no id, this stays without a value too.
  const EvaluationDetailId = result.id && guid(result.id, 'detail');
  return {
    EvaluationCriterias: one.criteria.map((criterion) => {
      const { EvaluationCriteriaId } = criterion;
      // A criterion without a stored level gets null for order, level id, level name and its own
      // detail id. The level fields stand after the spread criterion, so they win over fields of
      // the same name in it.
      const order = result.levels.get(EvaluationCriteriaId);
      const level = levels.find(({ SortOrder }) => SortOrder === order);
      return {
        ...criterion,
        LevelSortOrder: order ?? null,
        EvaluationLevelId: level?.EvaluationLevelId ?? null,
        EvaluationLevelName: level?.EvaluationLevelName ?? null,
        Comment: null,
        EvaluationResultId: result.id,
        EvaluationResultDetailId: level && result.id ? guid(result.id, EvaluationCriteriaId) : null,
        EvaluationDetailId,
      };
    }),
    EvaluationLevels: levels,
    EvaluationResultAttachments: result.attachments,
    Comment: result.comment,
    EvaluationDetailId,
  };
}
