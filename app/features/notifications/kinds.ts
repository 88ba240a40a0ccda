/*
 * Maps the numbers of the service to names, and the names to the topics that open pages listen
 * for. `kindName` serves whoever has to choose by kind; `topicsOf` builds on it to tell what is
 * out of date when a message arrives.
 */
import type { Topic } from '#state/changes.ts';

/** What a notification is about, by the number that the service gives it. */
export const NotificationKind = {
  activity: 1,
  meal: 2,
  studentLeaveRequest: 3,
  studentComment: 4,
  evaluationResult: 5,
  studentAttendance: 6,
  parentMessage: 7,
  measure: 8,
  updateData: 9,
  medicine: 12,
  feeConfirm: 13,
  notAttendance: 15,
  remindTeacherAttendance: 18,
  messageReact: 19,
  faceNotSetting: 21,
  transferStudent: 22,
  timeKeeping: 24,
  tagImage: 1140,
  managerDeletePost: 1150,
} as const;
export type KindName = keyof typeof NotificationKind;

/** What has changed when one arrives. */
const topics: Partial<Record<KindName, Topic>> = {
  activity: 'activities',
  meal: 'meals',
  studentLeaveRequest: 'leave',
  studentComment: 'comments',
  evaluationResult: 'evaluations',
  studentAttendance: 'attendance',
  parentMessage: 'messages',
  messageReact: 'messages',
  measure: 'measurements',
  medicine: 'medicine',
  feeConfirm: 'fees',
  faceNotSetting: 'faces',
  transferStudent: 'children',
  timeKeeping: 'timeKeeping',
};

export function kindName(code: number | undefined): KindName | undefined {
  // `Object.keys` is typed as plain strings, hence the cast.
  const names = Object.keys(NotificationKind) as KindName[];
  // An unknown or missing number matches no name and gives undefined.
  return names.find((name) => NotificationKind[name] === code);
}

export function topicsOf(code: number | undefined): Topic[] {
  const name = kindName(code);
  const topic = name && topics[name];
  // 12 gives 'notifications' and 'medicine'; 1150 has a name but no topic, and 300 has neither, so
  // both give 'notifications' alone.
  return topic ? ['notifications', topic] : ['notifications'];
}
