import { type Classroom, EClassType } from '#session/records.ts';
import type { Area } from '#session/roles.ts';
import { formatDate, weekdayDateLabel, weekdayLabel } from '#text/dates.ts';
import type { TextKey } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';
import type { Tone } from '#ui/tone.ts';
import type { DayTab, GroupName } from './day/groups';
import { AttendanceStatus, type Direction } from './records';
import { hasGoneHome, type StudentAttendanceRow } from './rows';

/** What the overview shows at once. */
export type Mode = 'date' | 'week' | 'month';

interface GroupLook {
  name: GroupName;
  title: TextKey;
  tone: Tone;
  order?: (a: StudentAttendanceRow, b: StudentAttendanceRow) => number;
  /** The children stand beside one another, so that the next group is in sight. */
  sideBySide?: true;
}

interface FaceButton {
  direction: Direction;
  label: TextKey;
  icon?: IconName;
  look?: 'secondary';
}

/** What tells the attendance of one area from that of the others, apart from `controls.ts`. */
export interface AttendanceArea {
  /** One can choose among them where there are several. */
  modes: readonly Mode[];
  /** Whose attendance shows: her own class, one she chooses where the school allows it, or any. */
  classChoice: 'own' | 'ifAllowed' | 'any';
  dayText: (date: Date) => string;
  /** The calendar offers no weekends. */
  closesWeekends?: true;

  /** A whole school is read page by page, each tab by itself. A class comes at once. */
  inPages: boolean;
  /** The class's day comes from the older list. */
  olderDayList?: true;
  /** The whole school shows one tab at a time. */
  schoolInTabs: boolean;
  absentTabTone: Tone;
  /** The figures of the class stand over its children. */
  sumsUp?: true;
  groups: readonly GroupLook[];
  /** The titles of the groups say how many children there are. */
  countsInTitles?: true;
  /** A search that finds nobody repeats the name. */
  quotesSearch?: true;

  /** The card of a child is low: icons beside the name, and no words of the parents. */
  lowCards?: true;
  /** Says on the card that the parents have asked for leave. */
  tagsRequests?: true;
  hours: Record<Direction, { label: TextKey; icon: IconName }> & { clock: string };

  /** Asks before a result is taken back, and tells when it is done. */
  asksToCancel?: true;
  /** An absence is one day, with permission, and what parents have written stays as it is. */
  plainAbsence?: true;
  /** How parents are told of the day; else the school does it by itself. */
  notice?: { icon: IconName; title?: TextKey; send: TextKey };
  faceButtons: readonly FaceButton[];
  /** The tabs with the buttons for a camera that knows the children. */
  faceTabs: readonly DayTab[];
  /** Lets a manager remind the teachers of days that nobody has marked. */
  remindsTeachers?: true;

  photos: {
    /** The empty place of a photo is the way to take it; those there are show in a sheet. */
    inPlace?: true;
    titles: Record<Direction, TextKey>;
    /** While taking one: the day, the child's name, and the way to do without a photo. */
    namesChild: boolean;
    namesClass?: true;
    clock: string;
    /** What analytics are told. */
    logged: string;
  };
}

const { attended, goneHome } = AttendanceStatus;

const byDeparture: GroupLook['order'] = (a, b) => Number(hasGoneHome(a)) - Number(hasGoneHome(b));
const byRequest: GroupLook['order'] = (a, b) =>
  (b.sendDate?.getTime() ?? 0) - (a.sendDate?.getTime() ?? 0);

const newer: AttendanceArea = {
  modes: ['date', 'month'],
  classChoice: 'ifAllowed',
  dayText: (date) => `${weekdayLabel(date)}, ${formatDate(date)}`,
  inPages: false,
  schoolInTabs: true,
  absentTabTone: 'present',
  groups: [
    {
      name: 'leaveRequests',
      title: 'Đơn xin nghỉ',
      tone: 'danger',
      order: byRequest,
      sideBySide: true,
    },
    { name: 'notAttend', title: 'not_attend', tone: 'waiting' },
    { name: 'inSchool', title: 'in_school', tone: 'present' },
    { name: 'absent', title: 'absent_2', tone: 'faint' },
  ],
  hours: {
    [attended]: { label: 'Đến lớp: ', icon: 'ic_time_attendance' },
    [goneHome]: { label: 'Ra về: ', icon: 'ic_time_attendance' },
    clock: 'HHhmm',
  },
  faceButtons: [
    { direction: attended, label: 'in_school', icon: 'ic_camera' },
    { direction: goneHome, label: 'gone_home', icon: 'ic_camera' },
  ],
  faceTabs: ['notAttend'],
  photos: {
    titles: { [attended]: 'attend_in_school', [goneHome]: 'attend_go_home' },
    namesChild: true,
    clock: 'HHhmm',
    logged: 'Điểm danh chụp ảnh',
  },
};

export const areas: Record<Area, AttendanceArea> = {
  newer,
  branch: {
    ...newer,
    modes: ['date', 'week', 'month'],
    classChoice: 'any',
    dayText: weekdayDateLabel,
    closesWeekends: true,
    inPages: true,
    absentTabTone: 'no-leave',
    groups: [
      { name: 'notAttend', title: 'not_attend', tone: 'waiting' },
      { name: 'inSchool', title: 'in_school', tone: 'present' },
      { name: 'absent', title: 'absent', tone: 'no-leave' },
    ],
    quotesSearch: true,
    tagsRequests: true,
    hours: { ...newer.hours, clock: 'HH:mm' },
    notice: { icon: 'ic_attendance_notify', send: 'sent_notification' },
    faceTabs: ['notAttend', 'inSchool', 'absent'],
    remindsTeachers: true,
    photos: { ...newer.photos, namesClass: true },
  },
  classic: {
    modes: ['date'],
    classChoice: 'own',
    dayText: (date) => formatDate(date, 'dd/MM'),
    inPages: false,
    olderDayList: true,
    schoolInTabs: false,
    absentTabTone: 'no-leave',
    sumsUp: true,
    groups: [
      { name: 'notAttend', title: 'attendance_not_attendance_yet_header', tone: 'waiting' },
      {
        name: 'inSchool',
        title: 'attendance_in_school_header',
        tone: 'present',
        order: byDeparture,
      },
      { name: 'absent', title: 'attendance_absence_header', tone: 'no-leave' },
    ],
    countsInTitles: true,
    lowCards: true,
    hours: {
      [attended]: { label: 'Giờ đến: ', icon: 'ic_attendance_go_school' },
      [goneHome]: { label: 'Giờ về: ', icon: 'ic_attendance_go_home' },
      clock: 'HH:mm',
    },
    asksToCancel: true,
    plainAbsence: true,
    notice: { icon: 'ic_mail_box', title: 'sent_notification', send: 'Gửi' },
    faceButtons: [
      { direction: goneHome, label: 'Điểm danh về', look: 'secondary' },
      { direction: attended, label: 'Điểm danh đến' },
    ],
    faceTabs: ['notAttend'],
    photos: {
      inPlace: true,
      titles: { [attended]: 'take_photo_in_school', [goneHome]: 'take_photo_come_home' },
      namesChild: false,
      clock: 'HH:mm',
      logged: 'Điểm danh thường',
    },
  },
};

/** Of a sub class only classic teachers see when a child came and went. */
export function hidesHours(area: Area, { ClassType }: Classroom): boolean {
  return area !== 'classic' && ClassType === EClassType.subClass;
}
