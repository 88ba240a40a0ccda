/*
 * Turns a notification back into the field names that the host expects. It starts from the
 * untouched `source`, puts the parsed kind and extra fields over it, and has `complete` fill in
 * the listed names, so that a field which didn't come is null.
 */
import { complete } from '#session/host-records.ts';
import { type Fields, type Notification, readFields } from './records';

/** A notification as the host application reads it, with all of its fields. */
export function hostNotification({ source, kind }: Notification) {
  // Fields that can't be read as an object give undefined, and the host then gets null for them.
  const extra = readFields(source.ExtraData);
  return {
    ...complete(source, ITEM),
    NotificationType: kind ?? null,
    ExtraData: extra ? hostExtra(extra, kind) : null,
  };
}

/** Some fields go by another name there. */
function hostExtra(extra: Fields, kind: number | undefined) {
  // Whichever spelling came, the host gets the value under both.
  const student = extra.StudentID ?? extra.StudentId;
  const renamed: Fields = {
    aps: null,
    NotificationType: extra.NotificationType ?? kind,
    StudentID: student,
    StudentId: student,
    PostID: extra.PostId,
    ByUser: readFields(extra.ByUser),
  };
  // The renamed fields are spread last to win over the raw ones: `ByUser` goes out as an object
  // though it may come as JSON text.
  return complete({ ...extra, ...renamed }, EXTRA);
}

/**
 * Splitting at white space lets the names run over several lines.
 */
const ITEM = `Id StudentID UserID Content IsRead IsPreview CreatedDate NotificationText Title
  StudentLeaveRequestId`.split(/\s+/);

const EXTRA = `aps StudentID StudentId NotificationType Id Message TimePushNotify HealthIncidentID
  SubjectID SubjectName ScoreTypeID HealthCheckPeriodID StartDate TableID TemplateID MnCommentID
  ConversationID Semester TeacherComment RegisterID CommentDetail SubjectInfoDetail ProviderCode
  MesStudentName MesContent Gender FeePeriodStart ReceivedMoney RemainingMustPayMoney TotalPayMoney
  FeePeriodName ClassID GroupID PostID Description Duration EndDate EndDateRepeat FullName ID
  IsRepeat RepeatType RepeatWeekDayOfWeek Title UserID ObjectApply ClassTime EventID Data ClassName
  EmployeeID HomeWorkID SubmitDate SubmitStatus GroupEventID AttendenceTime ParentCommentID
  CommentID Content ToDate FeeRegistrationPeriodID MessageID ByUser StudentMessageId
  RootStudentMessageId ParentMessageId MedicineMessageId RootMessageId NickName Month Year AvatarUrl
  ClassroomId ListClassroomId`.split(/\s+/);
