/*
 * Finds the comment on a child for a day: the one in the school's map if there is one, otherwise
 * one derived by draws that repeat for the same child and day. Statuses and counts are worked out
 * from that comment first and from attendance second. A derived comment is not stored, so a caller
 * who changes one must hand it to writeComment, or the change is lost at the next read.
 */
import { criteriaOf } from '../account/systems';
import { Attendance, attendanceOn } from '../attendance/attendance-days';
import { draw, guid, pick } from '../data/chance';
import type { Day } from '../data/days';
import type { Child, Employee } from '../data/people';
import { picture } from '../data/pictures';
import { perSchool, type School } from '../school';

export const Status = { none: 0, sent: 1, absent: 2, waiting: 3 } as const;

export interface Image {
  FileId: string;
  Extension: string;
  ImageUrl: string;
}

/** The comment on one child on one day. */
export interface DayComment {
  /** By the criterion; an emptied one stays. */
  lines: Map<string, { StudentCommentId: string; CommentContent: string }>;
  images: Image[];
  imagesId: string;
  isApproved: boolean;
  writer: Employee;
  created: string;
}

const written = perSchool(() => new Map<string, DayComment>());

/** What was written, else what is derived from child and day; nothing for many. */
export function commentOn(school: School, child: Child, day: Day): DayComment | undefined {
  // A written comment replaces the derived one as a whole; their lines are not merged.
  return written(school).get(`${child.StudentId} ${day}`) ?? derive(school, child, day);
}

export function writeComment(school: School, child: Child, day: Day, comment: DayComment) {
  written(school).set(`${child.StudentId} ${day}`, comment);
}

/** Where the child stands on that day; with a criterion, only what was written about it counts. */
export function statusOf(school: School, child: Child, day: Day, criterionId?: string): number {
  const comment = commentOn(school, child, day);
  // With a criterion this list has one entry, undefined when nothing was written about it.
  const lines = criterionId
    ? [comment?.lines.get(criterionId)]
    : [...(comment?.lines.values() ?? [])];
  // An emptied line holds '' and does not count, so a comment with nothing but emptied lines or
  // photos falls through to attendance.
  if (comment && lines.some((line) => line?.CommentContent)) {
    return comment.isApproved ? Status.sent : Status.waiting;
  }
  // Reached only without a text: a child who is away but has a comment counts as sent or waiting,
  // not as absent.
  const { AttendanceStatus } = attendanceOn(school, child, day);
  const isAway = AttendanceStatus === Attendance.onLeave || AttendanceStatus === Attendance.absent;
  return isAway ? Status.absent : Status.none;
}

/** How many children stand where. */
export function countComments(
  school: School,
  children: readonly Child[],
  day: Day,
  criterionId?: string,
) {
  // Each child has exactly one status, so the four counts add up to TotalStudent.
  const all = children.map((child) => statusOf(school, child, day, criterionId));
  const count = (status: number) => all.filter((one) => one === status).length;
  return {
    Absent: count(Status.absent),
    NoComment: count(Status.none),
    Commented: count(Status.sent),
    WaitApproval: count(Status.waiting),
    TotalStudent: children.length,
  };
}

/** Most of the days that are over are written; today a few children are. */
function derive(school: School, child: Child, day: Day): DayComment | undefined {
  const key = [child.StudentId, day, 'comment'];
  // A draw of 0.5 gives a comment for yesterday but none for today. The key is the same on both
  // sides, so a comment that is there today is still there tomorrow, when the limit rises to 0.9.
  const share = day < school.today ? 0.9 : 0.2;
  const { AttendanceStatus } = attendanceOn(school, child, day);
  const isAway = AttendanceStatus === Attendance.onLeave || AttendanceStatus === Attendance.absent;
  if (isAway || !school.isSchoolDay(day) || day > school.today || draw(...key) > share) {
    return undefined;
  }
  // A criterion with key 1 gets a line in every derived comment, the others in about 40 percent.
  // One without texts would get an empty line, which statusOf does not count.
  const lines = criteriaOf(school).flatMap(({ CommentCriteriaId: id, DictionaryKey }) =>
    DictionaryKey === 1 || draw(...key, id) < 0.4
      ? [[id, newLine(pick(TEXTS[DictionaryKey] ?? [''], ...key, id), ...key, id)] as const]
      : [],
  );
  const photos = draw(...key, 'photos') < 0.3 ? 5 : 0;
  return {
    lines: new Map(lines),
    images: Array.from({ length: photos }, (_, index) => {
      // The index keeps the five photos apart, and each keeps its id and address from one
      // derivation to the next.
      const FileId = guid(...key, 'photo', index);
      return { FileId, Extension: '.jpg', ImageUrl: picture('photo', FileId) };
    }),
    imagesId: guid(...key, 'images'),
    isApproved: !school.options.IsCommentApprovalRequired || draw(...key, 'approved') < 0.3,
    writer: pick(school.staff, child.ClassroomId, 'writer'),
    created: `${day}T10:15:00`,
  };
}

/**
 * The id comes from the key alone, so the same key with another text gives the same id.
 */
export function newLine(CommentContent: string, ...key: (string | number)[]) {
  return { StudentCommentId: guid(...key, 'line'), CommentContent };
}

/**
 * By the DictionaryKey of a criterion. Position matters: templates.ts makes ids and favourites
 * from it, and a longer or shorter list changes which sentences are picked for derived comments.
 */
export const TEXTS: Record<number, string[]> = {
  1: [
    'Hôm nay con rất ngoan, vui vẻ và biết chia sẻ đồ chơi với các bạn.',
    'Con hòa đồng với các bạn. Ảnh buổi sáng: https://anh.example/lop/hom-nay?trang=1',
    'Con khóc một lúc khi chia tay mẹ,\nsau đó chơi rất vui với các bạn.',
  ],
  2: [
    'Con ăn hết suất, tự xúc gọn gàng.',
    'Con ăn được nửa suất, cô động viên con ăn thêm cháo.',
    'Con ăn ngoan, uống hết sữa.',
    'Con ăn chậm nhưng hết suất.',
  ],
  3: ['Con tập trung nghe cô kể chuyện và trả lời to, rõ ràng.', 'Con thuộc bài thơ mới.'],
  4: ['Con ngủ ngon, đủ giấc.', 'Con khó ngủ, cô vỗ về một lúc thì con ngủ.'],
  5: ['Con biết rửa tay trước khi ăn và đi vệ sinh đúng chỗ.'],
  6: ['Con khỏe mạnh, không ho, không sốt.', 'Con ho nhẹ vào buổi sáng, cô cho con uống nước ấm.'],
};
