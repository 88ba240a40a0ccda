/*
 * Decides what the classic home page offers a teacher or an attendance officer. The permissions,
 * the way attendance is taken and the role in the session choose the kinds, classicFeatures looks
 * these up in the table, and withOverflow then splits the result into the tiles on the page and
 * the rest. classicFigures chooses the figures to load by the same role and the permission for
 * meals.
 */
import type { PermissionModule } from '#session/permissions.ts';
import { EAttendanceMethod, EmployeeRoleKind } from '#session/records.ts';
import { currentRole } from '#session/roles.ts';
import type { Session } from '#session/session.ts';
import type { Figure } from '../figures/day-figures';
import type { Feature } from './feature';

const features = {
  medicine: {
    title: 'Dặn thuốc',
    icon: 'ic_feature_medicine',
    opens: '/medicine',
    badge: 'medicineCount',
  },
  message: { title: 'Tin nhắn', icon: 'ic_utilities_message', opens: '/reminder' },
  attendance: { title: 'Điểm danh', icon: 'ic_utilities_attendance', opens: '/attendance' },
  comment: { title: 'Nhận xét', icon: 'ic_utilities_comment', opens: '/comment' },
  evaluate: { title: 'Đánh giá', icon: 'ic_utilities_evaluate', opens: '/monthAcademicAssessment' },
  profile: { title: 'Hồ sơ trẻ', icon: 'ic_utilities_profile', opens: '/studentProfile' },
  medical: { title: 'Sức khỏe', icon: 'ic_utilities_medical', opens: '/measurement-period-page' },
  menu: { title: 'Thực đơn', icon: 'ic_utilities_menu', opens: '/menuMeal' },
  activity: { title: 'Hoạt động', icon: 'ic_utilities_activity', opens: '/activityPlan' },
  faceRecognizerSettings: {
    title: 'Thiết lập khuôn mặt',
    icon: 'ic_utilities_face_recognize',
    opens: '/face-recognizer-settings',
    logged: 'Cài đặt nhận diện',
  },
} satisfies Record<string, Feature>;

type Kind = keyof typeof features;

/** The modules of the features that need one, in the order in which they stand. */
const modules: [Kind, PermissionModule][] = [
  ['attendance', 'StudentAttendance'],
  ['comment', 'StudentComment'],
  ['evaluate', 'Evaluation'],
  ['profile', 'Student'],
  ['medical', 'Measurement'],
  ['menu', 'Meal'],
  ['activity', 'Activity'],
];

export function classicFeatures(session: Session): Feature[] {
  return kinds(session).map((kind) => features[kind]);
}

/**
 * Gives the kinds in the order of their tiles. Medicine and message need no module and come first,
 * then the allowed ones in the order of modules, and the face settings last.
 */
function kinds(session: Session): Kind[] {
  const takesAttendance = session.isModuleAllowed('StudentAttendance');
  // An officer has attendance and the face settings or, with the module closed, nothing at all.
  // The face settings do not depend on the attendance method here, unlike for teachers below.
  if (isAttendanceOfficer(session)) {
    return takesAttendance ? ['attendance', 'faceRecognizerSettings'] : [];
  }
  const allowed = modules.filter(([, module]) => session.isModuleAllowed(module));
  const byFace = session.attendanceMethod === EAttendanceMethod.faceRecognize;
  // The face settings need both: attendance by face and the permission to take it.
  return [
    'medicine',
    'message',
    ...allowed.map(([kind]) => kind),
    ...(byFace && takesAttendance ? (['faceRecognizerSettings'] as const) : []),
  ];
}

/** Without a class there is nothing to count. */
export function classicFigures(session: Session): Figure[] {
  if (!session.classroom.ClassroomId) return [];
  const isOfficer = isAttendanceOfficer(session);
  // Dishes follow the Meal module, as the menu tile does, but officers are left out whatever their
  // permissions say.
  const hasDishes = !isOfficer && session.isModuleAllowed('Meal');
  return [
    'classToday',
    ...(isOfficer ? [] : (['medicineCount', 'todayMessages'] as const)),
    'birthdays',
    'parentBirthdays',
    ...(hasDishes ? (['dishes'] as const) : []),
  ];
}

function isAttendanceOfficer({ teacher, login }: Session): boolean {
  // Without a current role the comparison is with undefined, so the user counts as no officer.
  return currentRole(teacher, login)?.DictionaryKey === EmployeeRoleKind.attendanceOfficer;
}

/**
 * The number of places for tiles, including the one that leads to the others.
 */
const ROOM = 8;

/** More features than there is room for stand behind the last tile. */
export function withOverflow(all: Feature[]): { shown: Feature[]; others: Feature[] } {
  const fits = all.length <= ROOM;
  // Eight features all fit and leave others empty. With nine, the first seven are shown and two go
  // to others, because the eighth place is needed for the last tile.
  return { shown: fits ? all : all.slice(0, ROOM - 1), others: fits ? [] : all.slice(ROOM - 1) };
}
