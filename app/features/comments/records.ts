import { picklist, pipe, transform } from 'valibot';
import { Activity } from '#features/activities/records.ts';
import {
  bool,
  guid,
  int,
  list,
  personName,
  type Read,
  record,
  type Schema,
  text,
} from '#service/reply.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';

/** What became of the comment on one child on one day. */
export const CommentStatus = { noComment: 0, commented: 1, absent: 2, waitingApproval: 3 } as const;
export type CommentStatus = (typeof CommentStatus)[keyof typeof CommentStatus];

/** What a comment is about. `general` also stands for all of it. */
export const CommentCriterionKind = {
  other: -1,
  general: 1,
  eat: 2,
  learning: 3,
  sleep: 4,
  personalHygiene: 5,
  health: 6,
} as const;
export type CommentCriterionKind = (typeof CommentCriterionKind)[keyof typeof CommentCriterionKind];

/** How many children have a comment, of a class or the whole school. */
export const CommentStats = record({
  Absent: int,
  NoComment: int,
  Commented: int,
  WaitApproval: int,
  TotalStudent: int,
});
export type CommentStats = Read<typeof CommentStats>;

export const CommentCriterionTotals = record({
  DictionaryKey: int,
  Absent: int,
  NoComment: int,
  Commented: int,
  WaitApproval: int,
  TotalStudent: int,
});
export type CommentCriterionTotals = Read<typeof CommentCriterionTotals>;

export const ClassCommentStats = record({
  ClassroomId: text,
  ClassName: text,
  CoverClassroomImage: text,
  NoComment: int,
  Commented: int,
  WaitApproval: int,
  TotalStudent: int,
});

/** A child in a list of those with the same status. */
export interface CommentListStudent extends StudentSummary {
  status?: CommentStatus | undefined;
}

export const CommentListStudent: Schema<CommentListStudent> = pipe(
  record({ ...studentFields, Status: picklist(Object.values(CommentStatus)) }),
  transform((raw) => ({ ...studentSummary(raw), status: raw.Status })),
);

/** What was written about one criterion. */
const CommentLine = record({
  StudentCommentId: text,
  CommentCriteriaId: guid,
  CommentCriteriaName: text,
  CommentContent: text,
});
type CommentLine = Read<typeof CommentLine>;

export const CommentImage = record({ FileId: text, Extension: text, ImageUrl: text });
export type CommentImage = Read<typeof CommentImage>;

/** The comment on one child on one day. */
export interface DayComment {
  approved: boolean;
  lines: readonly CommentLine[];
  images: readonly CommentImage[];
  /** Under which the pictures are stored. */
  imagesId: string | undefined;
  creator: {
    fullName?: string | undefined;
    gender?: number | undefined;
    avatarUrl?: string | undefined;
  };
  created: Date | undefined;
}

export function lineOf({ lines }: DayComment, criterionId: string): CommentLine | undefined {
  return lines.find(({ CommentCriteriaId }) => CommentCriteriaId === criterionId);
}

/** The service writes an identifier of zeros where there is none. */
export const NO_ID = WHOLE_SCHOOL_ID;

export const CommentByDate: Schema<DayComment | null> = pipe(
  record({
    StudentId: text,
    IsApproved: bool,
    CommentContents: list(CommentLine),
    CommentImages: list(CommentImage),
    CommentImageId: text,
    CreatorFullName: personName,
    CreatorGender: int,
    CreatorAvatar: text,
    CreatedDate: text,
  }),
  transform((raw) => {
    if (!raw.StudentId || raw.StudentId === NO_ID) return null;
    return {
      approved: raw.IsApproved ?? false,
      lines: raw.CommentContents ?? [],
      images: raw.CommentImages ?? [],
      imagesId: raw.CommentImageId,
      creator: {
        fullName: raw.CreatorFullName,
        gender: raw.CreatorGender,
        avatarUrl: raw.CreatorAvatar,
      },
      created: readServerTime(raw.CreatedDate),
    };
  }),
);

/** One day among the comments on a child. */
export const StudentCommentDay = record({
  StudentCommentId: text,
  CommentDate: text,
  /** As HTML. */
  CommentContent: text,
  StudentComments: list(CommentLine),
  CommentImages: list(CommentImage),
});
export type StudentCommentDay = Read<typeof StudentCommentDay>;

/** A ready sentence for one criterion. */
export const CommentTemplate = record({
  CommentTemplateId: text,
  CommentContent: text,
  IsFavorite: bool,
});
export type CommentTemplate = Read<typeof CommentTemplate>;

/** The day's menu and activities of a class. */
export const TodayPlan = record({
  ListMeal: list(record({ MealName: text, DishName: list(text), MealPictureUrl: text })),
  ListActivity: list(Activity),
});
export type TodayPlan = Read<typeof TodayPlan>;
