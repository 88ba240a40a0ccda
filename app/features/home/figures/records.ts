/*
 * Describes the replies behind the figures of the homes, field by field, so that they are read in
 * a known form. Where a type is exported, it is derived from the description and shares its name,
 * so a field is added in one place. Readers must be ready for missing fields, and the cards and
 * summaries do so with defaults.
 */
import { evaluationFields } from '#features/evaluations/records.ts';
import { measurementPeriodFields } from '#features/measurements/records.ts';
import { int, list, number, personName, type Read, record, text } from '#service/reply.ts';

/**
 * The unanswered are a part of the total: 4 messages with 3 unanswered give a share of 0.25.
 */
export const ParentMessageStats = record({
  TotalMessage: int,
  TotalNoReply: int,
  StudentMessageAvatar: list(text),
});
export type ParentMessageStats = Read<typeof ParentMessageStats>;

export const LeaveRequestStats = record({
  RequestTotal: int,
  RequestNotConfirm: int,
  StudentRequestAvatar: list(text),
});
export type LeaveRequestStats = Read<typeof LeaveRequestStats>;

/**
 * The number of people comes from the students and not from the pictures, which may be fewer.
 */
export const MedicineStats = record({
  Total: int,
  TotalHaveNotTakeMedicine: int,
  TotalNotApprove: int,
  /** Of the first children only. */
  MedicineMessageAvatars: list(text),
  Students: list(record({ StudentId: text })),
});
export type MedicineStats = Read<typeof MedicineStats>;

/**
 * Nested in groups, and a whole group may be missing, in which case its numbers are told as 0.
 */
export const FeedStats = record({
  ClassGroup: record({ ClassPosted: int, TotalGroup: int }),
  TeachersPostPhotos: record({ TotalPost: int, TotalImage: int, TotalVideo: int }),
  ParentsInteract: record({ TotalLike: int, TotalComment: int }),
  StatusPost: record({ CountPendingPost: int }),
});
export type FeedStats = Read<typeof FeedStats>;

export const MealDashboard = record({
  TotalMealHasImage: int,
  TotalMealNoImage: int,
});

/**
 * Takes over the fields of the evaluations feature and adds the pictures for the tile, so a change
 * there reaches this record too.
 */
export const EvaluationDashboard = record({ ...evaluationFields, AvatarList: list(text) });
export type EvaluationDashboard = Read<typeof EvaluationDashboard>;

export const MeasurementDashboard = record({
  ...measurementPeriodFields,
  AvatarList: list(text),
});
export type MeasurementDashboard = Read<typeof MeasurementDashboard>;

/**
 * One form for both lists below, whether or not the class has posted.
 */
const ClassPostEntry = record({ ClassName: text, AvatarUrl: text, NumPost: int });

export const ClassPostStats = record({
  ClassPosted: int,
  ClassNotPosted: int,
  ClassPostedList: list(ClassPostEntry),
  ClassNotPostedList: list(ClassPostEntry),
});
export type ClassPostStats = Read<typeof ClassPostStats>;

/** How many children cannot be recognised by their face yet. */
export const FaceSetupStats = record({ TotalStudentNotSetupFace: int, TotalStudent: int });
export type FaceSetupStats = Read<typeof FaceSetupStats>;

/**
 * The two amounts are read as number and not as int, unlike the counts beside them.
 */
const FeeMonth = record({
  Month: int,
  CountStudent: int,
  CountPeriod: int,
  TotalRemainingAmount: number,
  TotalAmount: number,
  Status: int,
});
export type FeeMonth = Read<typeof FeeMonth>;

/**
 * Months are grouped under their year, so a month alone does not say which year it belongs to.
 */
export const FeePeriodYear = record({ Year: int, DataFeePeriod: list(FeeMonth) });
export type FeePeriodYear = Read<typeof FeePeriodYear>;

/**
 * Holds both the message and its child, which lets the classic home open the message with the
 * student from this record. The time stays text here and is parsed when drawn.
 */
export const TodayStudentMessage = record({
  StudentMessageId: text,
  StudentId: text,
  StudentAvatar: text,
  FullName: personName,
  NickName: personName,
  MessageContent: text,
  Status: int,
  Created: text,
});
export type TodayStudentMessage = Read<typeof TodayStudentMessage>;

/**
 * The id is also the key of the child's row on the birthday card, so it has to differ from child
 * to child.
 */
export const StudentBirthday = record({
  StudentId: text,
  FullName: personName,
  NickName: personName,
  StudentAvatar: text,
  Age: int,
});

/**
 * Names the child and the relationship but not the parent, so the card makes its heading from
 * those two.
 */
export const ParentBirthday = record({
  StudentFullName: personName,
  StudentNickName: personName,
  RelationshipName: text,
  ParentAvatarUrl: text,
  ParentAge: int,
});

/**
 * The name is drawn as HTML by the dishes card and may therefore contain markup.
 */
export const DishToday = record({ DishName: text });
