/*
 * Serves the comments that staff write on a child's day: counts, lists by status, single days,
 * periods and two ways of saving. A comment holds text lines keyed by criterion, a list of
 * pictures and an approval. Reading goes through `commentOn` and `linesOf`. Saving follows a fixed
 * path: `openComment` makes a working copy, the handler changes lines or pictures in it, and
 * `writeComment` stores it; until that last call the stored comment keeps its lines and pictures.
 */
import { eachDayOfInterval } from 'date-fns';
import {
  array,
  boolean,
  integer,
  minLength,
  number,
  optional,
  parseJson,
  picklist,
  pipe,
  safeParse,
  strictObject,
  string,
} from 'valibot';
import { criteriaOf } from '../account/systems';
import { guid } from '../data/chance';
import { pictureOfClass } from '../data/classes';
import { type Day, dateOf, dayOf, readDay, timeText } from '../data/days';
import type { Child, Employee } from '../data/people';
import type { Uploads } from '../files';
import { type School, WHOLE_SCHOOL } from '../school';
import { bodyOf, dateAs, endpoints, moment, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import {
  commentOn,
  countComments,
  type DayComment,
  newLine,
  statusOf,
  writeComment,
} from './day-comments';

/** Comments on the children's days. */
export const comments = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/StudentComments';
/**
 * The id of the whole school has two uses here: as the default class it selects all children, and
 * in answers it fills the place of an id when there is no comment.
 */
const NO_ID = WHOLE_SCHOOL.ClassroomId;

comments.get(`${PATH}/Total`, (c) => {
  const query = queryOf(c, strictObject({ classroomId: string(), selectedDate: moment }));
  const children = c.var.school.childrenOf(query.classroomId);
  return c.json({ ...countComments(c.var.school, children, query.selectedDate), AvatarList: [] });
});

comments.get(`${PATH}/Total/V2`, (c) => {
  const { school } = c.var;
  const query = queryOf(c, strictObject({ classroomId: optional(string()), selectedDate: moment }));
  const children = school.childrenOf(query.classroomId ?? WHOLE_SCHOOL.ClassroomId);
  // One row for each criterion, counted over the same children. The criterion is spread last, so
  // its fields win over a count of the same name.
  return c.json(
    criteriaOf(school).map((criterion) => ({
      ...countComments(school, children, query.selectedDate, criterion.CommentCriteriaId),
      ...criterion,
    })),
  );
});

comments.get(`${PATH}/Total/ByClass/Today`, (c) => {
  const { school } = c.var;
  return c.json(
    school.classrooms.map((classroom) => ({
      ...countComments(school, school.childrenOf(classroom.ClassroomId), school.today),
      ClassroomId: classroom.ClassroomId,
      ClassName: classroom.ClassName,
      CoverClassroomImage: pictureOfClass(classroom),
    })),
  );
});

const ByStatus = strictObject({
  Skip: pipe(number(), integer()),
  Take: pipe(number(), integer()),
  ClassroomId: optional(string(), NO_ID),
  SelectedDate: moment,
  Status: picklist([0, 1, 2, 3]),
  Key: optional(string()),
  DictionaryKey: optional(picklist([-1, 2, 3, 4, 5, 6])),
});
comments.post(`${PATH}/Paging/ByStatus`, async (c) => {
  const { school } = c.var;
  const query = await bodyOf(c, ByStatus);
  const { SelectedDate: day, Key = '', Skip, Take } = query;
  // A key that no criterion carries leaves this undefined, and `statusOf` is then asked without a
  // criterion.
  const criterion = criteriaOf(school).find((one) => one.DictionaryKey === query.DictionaryKey);
  // Both sides are simplified, so a name is found with or without its accents. An empty `Key` is
  // part of any text and lets all children through; a missing nickname matches nothing else.
  const has = (name: string | null) => plain(name ?? '').includes(plain(Key));
  // The page is cut after all filters, so `Skip: 10` with `Take: 5` gives the eleventh to
  // fifteenth match. The filter on status also makes it right to repeat `query.Status` in each
  // row.
  const rows = school
    .childrenOf(query.ClassroomId)
    .filter((child) => has(child.FullName) || has(child.NickName))
    .filter((child) => statusOf(school, child, day, criterion?.CommentCriteriaId) === query.Status)
    .slice(Skip, Skip + Take);
  return c.json(
    rows.map((child) => {
      const { StudentId, FullName, NickName, Gender, StudentAvatar, ClassroomId, ClassName } =
        child;
      const comment = commentOn(school, child, day);
      return {
        ...{ StudentId, FullName, NickName, Gender, StudentAvatar, ClassroomId, ClassName },
        Status: query.Status,
        IsApproved: comment?.isApproved ?? false,
        StudentCommentId: comment?.imagesId ?? NO_ID,
        Modified: comment?.created ?? null,
      };
    }),
  );
});

function plain(name: string): string {
  // NFD splits a letter from its accents and the marks are then dropped. The letter đ does not
  // split, so it is replaced by hand: "Đặng" becomes "dang".
  return name.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/gi, 'd').toLowerCase();
}

comments.get(`${PATH}/StudentBydate/:id`, (c) => {
  const { school } = c.var;
  // The first number may have one digit or two, the second needs two: "5-10-2025" passes.
  const selectedDate = dateAs(/^\d{1,2}-\d\d-\d{4}$/);
  const day = queryOf(c, strictObject({ selectedDate })).selectedDate;
  const child = school.child(c.req.param('id'));
  const comment = commentOn(school, child, day);
  // A known child without a comment on that day is an ordinary case and gets an empty answer, not
  // a 404.
  if (!comment) return c.json({ StudentId: NO_ID, CommentContents: [], CommentImages: [] });
  const { StudentId, FullName, NickName, Gender, StudentAvatar, ClassroomId } = child;
  // `IsApproved` is 1 or 0 in this answer, but true or false in the list by status.
  return c.json({
    ...{ StudentId, FullName, NickName, Gender, StudentAvatar, ClassroomId },
    CommentDate: `${day}T00:00:00`,
    IsApproved: comment.isApproved ? 1 : 0,
    CommentContents: linesOf(school, comment),
    CommentImages: comment.images,
    CommentImageId: comment.imagesId,
    CreatorFullName: comment.writer.FullName,
    CreatorGender: comment.writer.Gender,
    CreatorAvatar: comment.writer.EmployeeAvatar,
    CreatedDate: comment.created,
  });
});

/**
 * Walks the criteria, not the stored lines, so lines come out in the order of the criteria and one
 * whose id is no criterion is left out.
 */
function linesOf(school: School, { lines }: DayComment) {
  return criteriaOf(school).flatMap(({ CommentCriteriaId, CommentCriteriaName }) => {
    const line = lines.get(CommentCriteriaId);
    // The list of the criteria has them in small letters.
    const inCapitals = CommentCriteriaId.toUpperCase();
    return line ? [{ ...line, CommentCriteriaId: inCapitals, CommentCriteriaName }] : [];
  });
}

const Period = strictObject({ fromDate: string(), toDate: string() });
comments.get(`${PATH}/Student/:id`, (c) => {
  const { school } = c.var;
  const child = school.child(c.req.param('id'));
  const period = queryOf(c, Period);
  const [from, to] = [readDay(period.fromDate), readDay(period.toDate)];
  // Both ends of the period count. Days without a comment return an empty list, which `flatMap`
  // drops, so the answer has rows only for days with a comment.
  return c.json(
    eachDayOfInterval({ start: dateOf(from), end: dateOf(to) })
      .map(dayOf)
      .flatMap((day) => {
        const comment = commentOn(school, child, day);
        if (!comment) return [];
        const lines = linesOf(school, comment);
        return {
          StudentCommentId: comment.imagesId,
          CommentDate: `${day}T00:00:00`,
          CommentContent: lines
            .map((one) => `<p><b>${one.CommentCriteriaName}</b>: ${one.CommentContent}</p>`)
            .join(''),
          StudentComments: lines,
          CommentImages: comment.images,
        };
      }),
  );
});

/**
 * `State` says what to do with a picture: 1 adds it, 3 removes it, and 0 leaves the list as it is.
 */
const StoredFile = strictObject({
  FileId: string(),
  Extension: optional(string()),
  FileName: optional(string()),
  FileSize: optional(number()),
  StorageFileType: optional(number()),
  State: picklist([0, 1, 3]),
});

/** The list of pictures travels as a text. */
const Pictures = pipe(string(), parseJson(), array(StoredFile));

/** A copy to be changed; for a child without a comment, an empty one. */
function openComment(school: School, child: Child, day: Day, writer: Employee): DayComment {
  const old = commentOn(school, child, day);
  // The map and the list are new, but the lines and pictures in them are still the stored objects:
  // replace them, never alter them in place. Writer and creation time stay those of the first
  // version. Approval starts as false, so each caller has to set it.
  return {
    lines: new Map(old?.lines),
    images: [...(old?.images ?? [])],
    imagesId: old?.imagesId ?? guid(child.StudentId, day, 'comment', 'images'),
    isApproved: false,
    writer: old?.writer ?? writer,
    created: old?.created ?? timeText(school.now()),
  };
}

function savePictures(comment: DayComment, text: string, uploads: Uploads) {
  // Broken JSON and a wrong shape both end in the same 400, before any picture is added or
  // removed.
  const read = safeParse(Pictures, text);
  if (!read.success) throw refusal(400, `Not a list of pictures: "${text}"`);
  // Entries apply in order: a file added by one entry and removed by a later one ends up absent.
  for (const { FileId, Extension = '', State } of read.output) {
    if (State === 1)
      comment.images.push({ FileId, Extension, ImageUrl: uploads.addressOf(FileId) });
    if (State === 3) comment.images = comment.images.filter((image) => image.FileId !== FileId);
  }
}

const Several = strictObject({
  studentIds: pipe(
    array(strictObject({ studentId: string(), classroomId: optional(string()) })),
    minLength(1),
  ),
  classroomId: optional(string()),
  commentDate: moment,
  isApproved: boolean(),
  commentCriterias: array(
    strictObject({
      commentContent: string(),
      commentCriteriaId: optional(string()),
      CommentType: picklist([1, 2]),
    }),
  ),
});
comments.post(`${PATH}/StudentMulti`, async (c) => {
  const { school, employee } = c.var;
  const sent = await bodyOf(c, Several);
  for (const { studentId } of sent.studentIds) {
    const child = school.child(studentId);
    // Each child gets a working copy of its own, written once after all criteria, so an error on
    // the way leaves this child's stored comment without half of the changes.
    const comment = openComment(school, child, sent.commentDate, employee);
    comment.isApproved = sent.isApproved;
    for (const { commentContent, commentCriteriaId = '', CommentType } of sent.commentCriterias) {
      // With type 2 the content is the list of pictures as text; with type 1 it is the text of a
      // line.
      if (CommentType === 2) savePictures(comment, commentContent, c.env.sample.uploads);
      else {
        // Whatever was there is gone.
        const key = [studentId, sent.commentDate, 'comment', commentCriteriaId];
        comment.lines.set(commentCriteriaId, newLine(commentContent, ...key));
      }
    }
    writeComment(school, child, sent.commentDate, comment);
  }
  return c.json(true);
});

const Changed = array(
  strictObject({
    model: strictObject({
      StudentCommentId: optional(string()),
      studentId: string(),
      classroomId: optional(string()),
      commentContent: string(),
      commentDate: moment,
      commentCriteriaId: optional(string()),
      isApproved: boolean(),
      FullName: optional(string()),
      className: optional(string()),
      CommentType: optional(picklist([1, 2])),
    }),
  }),
);
comments.post(`${PATH}/Batch`, async (c) => {
  const { school, employee } = c.var;
  // Each entry opens and writes the comment anew, so two entries for one child and day add up: the
  // second starts from what the first stored. The approval of the last one holds.
  for (const { model } of await bodyOf(c, Changed)) {
    const { StudentCommentId: id, commentCriteriaId = '', commentContent, commentDate } = model;
    const child = school.child(model.studentId);
    const comment = openComment(school, child, commentDate, employee);
    comment.isApproved = model.isApproved;
    if (model.CommentType === 2) savePictures(comment, commentContent, c.env.sample.uploads);
    else {
      const line = comment.lines.get(commentCriteriaId);
      // An id that was sent must be that of the line now stored under this criterion; if there is
      // no such line, it is refused too. Without an id the check is skipped.
      if (id && line?.StudentCommentId !== id) {
        throw refusal(400, `${child.FullName} has no line "${id}" on ${commentDate}`);
      }
      const key = [model.studentId, commentDate, 'comment', commentCriteriaId];
      const added = newLine(commentContent, ...key);
      // An existing line keeps its id and other fields and only its text changes, unlike in
      // StudentMulti, where the line is made new. The spread builds a new object, so the stored
      // line stays untouched until the write.
      comment.lines.set(commentCriteriaId, { ...(line ?? added), CommentContent: commentContent });
    }
    writeComment(school, child, commentDate, comment);
  }
  return c.json(true);
});
