/*
 * Decides what the newer home page offers for the current class. A main class has the full set of
 * tiles and figures; a sub class has a small fixed part plus whatever the options apply to sub
 * classes, which appliesToSubClasses looks up. newerFeatures gives the tiles under headings,
 * newerFigures the figures to load, and the two are kept in step by naming the same parts.
 */
import { isMainClass, type Session } from '#session/session.ts';
import type { Figure } from '../figures/day-figures';
import { type Feature, type FeatureSection, sectionsOf } from './feature';

const features = {
  attendance: { title: 'Điểm danh', icon: 'ic_attendance', opens: '/teacher-new/attendance' },
  medicine: {
    title: 'Dặn thuốc',
    icon: 'ic_feature_medicine',
    opens: '/medicine',
    badge: 'medicineCount',
  },
  applyLeave: {
    title: 'Đơn xin nghỉ',
    icon: 'ic_manage_absent',
    opens: '/teacher-new/managementAbsent',
  },
  message: {
    title: 'reminder_title',
    icon: 'ic_message',
    opens: '/teacher-new/managementMessage',
  },
  menu: { title: 'Thực đơn', icon: 'ic_menu', opens: '/teacher-new/menuMeal' },
  calendarStudy: {
    title: 'activity_table',
    icon: 'ic_calendar_study',
    opens: '/teacher-new/activityPlan',
  },
  comment: { title: 'Nhận xét', icon: 'ic_comment', opens: '/comment' },
  newsfeed: { title: 'Bảng tin', icon: 'ic_newsfeed', opens: 'newsfeed' },
  childProfile: { title: 'Hồ sơ trẻ', icon: 'ic_profile', opens: '/teacher-new/lstProfile' },
  recognitionSettings: {
    title: 'identification_settings',
    icon: 'ic_recognition_settings',
    opens: '/teacher-new/faceRecognizerSetting',
    logged: 'Cài đặt nhận diện',
  },
  weightsMeasures: {
    title: 'measurement',
    icon: 'ic_weight_measuare',
    opens: '/measurement-period-page',
  },
  rate: { title: 'Đánh giá', icon: 'ic_rate', opens: '/teacher-new/monthAcademicAssessment' },
  timeKeeping: {
    title: 'Chấm công',
    icon: 'ic_face_setting_teacher',
    opens: '/teacher-new/timeKeeping/detail',
  },
} satisfies Record<string, Feature>;

const section = sectionsOf(features);

type Kind = keyof typeof features;

export function newerFeatures(session: Session): FeatureSection[] {
  if (!isMainClass(session.classroom)) {
    // Each kind stands beside the code that the options use for it. The codes are plain strings,
    // so the compiler does not catch a misspelt one; it would match nothing and its tile would
    // stay away.
    const activities: [Kind, string][] = [
      ['attendance', 'StudentAttendance'],
      ['applyLeave', 'LeaveRequest'],
      ['newsfeed', 'Communication'],
    ];
    const applied = activities.filter(([, part]) => appliesToSubClasses(session, part));
    // With nothing applied the first section remains, with a heading and no features.
    return [
      section('bustle', ...applied.map(([kind]) => kind)),
      section('other', 'childProfile', 'recognitionSettings'),
    ];
  }
  return [
    section(
      'bustle',
      ...(['attendance', 'medicine', 'applyLeave', 'message'] as const),
      ...(['menu', 'calendarStudy', 'comment', 'newsfeed'] as const),
    ),
    section('other', 'childProfile', 'recognitionSettings', 'weightsMeasures', 'rate'),
    section('administration', 'timeKeeping'),
  ];
}

/** Without a class there is only the teacher's own day. */
export function newerFigures(session: Session): Figure[] {
  const { classes, classroom } = session;
  // Asked before the kind of the class, so that a teacher without classes is done here whatever
  // classroom holds.
  if (classes.length === 0) return ['ownDay'];
  if (isMainClass(classroom)) {
    return [
      ...(['ownDay', 'faceSetup', 'attendance', 'leave', 'medicine', 'messages'] as const),
      ...(['posts', 'meals', 'criteria', 'evaluation', 'measurement'] as const),
    ];
  }
  // These are the same three codes as for the tiles, here beside their figures. A part added for
  // sub classes needs its pair in both lists if it has a tile and a figure.
  const ofSubClass: [Figure, string][] = [
    ['attendance', 'StudentAttendance'],
    ['leave', 'LeaveRequest'],
    ['posts', 'Communication'],
  ];
  const applied = ofSubClass.filter(([, part]) => appliesToSubClasses(session, part));
  // The face setup needs no option. The teacher's own day is not among the figures of a sub class.
  return ['faceSetup', ...applied.map(([figure]) => figure)];
}

export function appliesToSubClasses({ options }: Session, part: string): boolean {
  const parts = options.ExtraClassrooomConfig ?? [];
  // It takes an entry with this code that is also switched on. An entry with IsApply false counts
  // the same as none, and so do options without a list.
  return parts.some(({ SubsystemCode, IsApply }) => SubsystemCode === part && IsApply);
}
