/*
 * Holds, as plain data, how the notifications of each area look and where they lead. A
 * notification's kind is looked up in the `kinds` of the area; the entry gives an icon and,
 * mostly, a destination built by the helpers from `./destinations`. A kind that the area doesn't
 * list falls back to the area's `icon`. The optional flags switch behaviour of the notification
 * centre on for an area, and leaving one out means no.
 */
import type { Area } from '#session/roles.ts';
import type { IconName } from '#ui/icons/icons.ts';
import {
  attendance,
  childMonth,
  childrenOfSchool,
  type Destination,
  facesOfClass,
  fees,
  leaveRequests,
  medicine,
  message,
  newChild,
  newData,
  nowhere,
  page,
  unmarked,
  unmarkedInClass,
  workMonth,
} from './destinations';
import type { KindName } from './kinds';

/** Without a destination the host application opens it. */
type Kind = readonly [icon: IconName, destination?: Destination];

/** What tells the notifications of one area from those of another. */
export interface NotificationArea {
  /** The kinds that the area knows. */
  kinds: Partial<Record<KindName, Kind>>;
  /** Of any other kind. */
  icon: IconName;
  /**
   * Stands at every row of the `Feeds` list, whatever its kind. `kinds` and `icon` are used for
   * the rows of the `Teacher` list alone, so a change to them doesn't show among the feeds.
   */
  feedIcon: IconName;
  /** A child's picture stands beside its row. */
  showsChildren?: true;
  /** One tap marks all as read. */
  marksAll?: true;
  /** What was tapped on the lock screen counts as read. */
  marksTapped?: true;
}

/**
 * The `Record` type demands an entry for every `Area`, while `kinds` is partial and may leave
 * kinds out without a compile error. An entry has three forms that must not be mixed up: with a
 * page or another place to open, with `nowhere`, which is a destination too, and with an icon
 * alone, which leaves the opening to the host application. So `measure` has a page in `classic`
 * but `nowhere` in `newer`, and `tagImage` in `newer` has only its icon. `classic` doesn't list
 * `updateData`, whose row there shows `ic_notification_reminder`.
 */
export const areas: Record<Area, NotificationArea> = {
  classic: {
    kinds: {
      activity: ['ic_notification_study', page('/activityPlan')],
      meal: ['ic_health_notify', page('/menuMeal')],
      studentLeaveRequest: ['ic_notification_attendance', attendance],
      studentComment: ['ic_notification_study', page('/comment')],
      evaluationResult: ['ic_notification_study', page('/monthAcademicAssessment')],
      studentAttendance: ['ic_notification_attendance', attendance],
      parentMessage: ['ic_notification_reminder', message('/reminderDetail')],
      measure: ['ic_notification_health', page('/measurement-period-page')],
      medicine: ['ic_notification_reminder', medicine],
      feeConfirm: ['ic_notification_attendance', fees],
      remindTeacherAttendance: ['ic_notification_attendance', childMonth],
      notAttendance: ['ic_notification_reminder', unmarked(attendance)],
      messageReact: ['ic_notification_study', message('/reminderDetail')],
      transferStudent: ['ic_notification_transfer', newChild('/studentProfile')],
    },
    icon: 'ic_notification_reminder',
    feedIcon: 'ic_notification_news_feed',
    marksTapped: true,
  },
  newer: {
    kinds: {
      activity: ['ic_notify_comment', page('/teacher-new/activityPlan')],
      meal: ['ic_notfiy_absent', page('/teacher-new/menuMeal')],
      studentLeaveRequest: ['ic_notfiy_absent', leaveRequests],
      studentComment: ['ic_notify_comment', page('/comment')],
      evaluationResult: ['ic_notify_rate', page('/teacher-new/monthAcademicAssessment')],
      studentAttendance: ['ic_notify_attendance', page('/teacher-new/attendance')],
      parentMessage: ['ic_notify_message', message('/reminderDetailV2')],
      measure: ['ic_measure', nowhere],
      updateData: ['ic_notify_comment', newData],
      medicine: ['ic_notify_comment', medicine],
      feeConfirm: ['ic_notify_attendance', fees],
      notAttendance: ['ic_not_attendance', unmarkedInClass],
      messageReact: ['ic_notify_comment'],
      remindTeacherAttendance: ['ic_notify_attendance', childMonth],
      faceNotSetting: ['ic_notify_face_not_setting', facesOfClass],
      tagImage: ['ic_notify_attendance'],
      transferStudent: ['ic_notification_transfer', newChild('/teacher-new/lstProfile')],
      timeKeeping: ['ic_not_attendance', workMonth('/teacher-new/timeKeeping/detail')],
    },
    icon: 'ic_notfiy_absent',
    feedIcon: 'ic_notification_news_feed',
    showsChildren: true,
    marksAll: true,
  },
  branch: {
    kinds: {
      activity: ['ic_notification_study', page('/activityPlanClone')],
      meal: ['ic_health_notify', page('/facility-management/menuMeal')],
      studentLeaveRequest: [
        'ic_notification_attendance',
        page('/facility-management/managementAbsent'),
      ],
      studentComment: ['ic_notification_study', nowhere],
      evaluationResult: ['ic_notification_study', page('/monthAcademicAssessmentClone')],
      studentAttendance: ['ic_notification_attendance', page('/facility-management/attendance')],
      parentMessage: ['ic_notification_reminder', page('/reminder-clone')],
      measure: ['ic_notification_health', nowhere],
      updateData: ['ic_notification_reminder', newData],
      medicine: ['ic_notification_reminder', medicine],
      feeConfirm: ['ic_notification_attendance', fees],
      notAttendance: [
        'ic_not_attendance_manager',
        unmarked(page('/facility-management/attendance')),
      ],
      remindTeacherAttendance: ['ic_not_attendance_manager', nowhere],
      tagImage: ['ic_notification_tag'],
      transferStudent: ['ic_notification_transfer', childrenOfSchool],
      timeKeeping: [
        'ic_notification_attendance',
        workMonth('/facility-management/timeKeeping/detail'),
      ],
    },
    icon: 'ic_notification_reminder',
    feedIcon: 'ic_notification_news_feed_facility',
    marksTapped: true,
  },
};
