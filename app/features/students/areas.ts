import type { Classroom } from '#session/records.ts';
import type { Area } from '#session/roles.ts';
import { isMainClass } from '#session/session.ts';
import type { StudentSummary } from '#session/students.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';
import { isBoy } from './gender';
import type { StudentProfile } from './records';
import { fetchClassroomStudents, fetchClassStudentsV3 } from './requests';

/** A tab of a child's profile. */
export type Section =
  'contact' | 'class' | 'note' | 'attendance' | 'medicine' | 'message' | 'evaluate';

/** Of a child whose own record may not have arrived yet. */
export type ChildFacts = StudentSummary & Partial<StudentProfile>;

interface Fact {
  icon: IconName;
  text: string;
}

interface StudentsArea {
  fetchStudents: typeof fetchClassStudentsV3;
  list: {
    /** By the initials of the given names, with boys or girls alone; else as the service has them. */
    grouped: boolean;
    choosesClass?: true;
    search?: '/teacher-new/profileSearch' | '/facility-management/profileSearch';
  };
  profile: {
    route:
      | '/detailStudentProfile'
      | '/teacher-new/profileStudent'
      | '/facility-management/profileStudent';
    /** The tabs for those who teach this class. */
    sections: (classroom: Classroom) => readonly Section[];
    /** What stands below the name. */
    facts: (child: StudentProfile) => readonly Fact[];
    /** The family stands above the tabs, not in one of them. */
    familyOnTop?: true;
    changesPicture?: true;
    /** Whose attendance shows: of all classes together, the teacher's own, or one of the child's. */
    attendanceOf: 'all' | 'ownClass' | 'chosenClass';
    /** Extra classes have their place also where the child has none. */
    placeForExtraClasses?: true;
    /** Comments of any week, not of this one alone. */
    anyWeek?: true;
    /** Where the messages about the child are written. */
    messages: '/reminderListPost' | '/reminderListPostV2';
  };
}

const all: readonly Section[] = [
  'contact',
  'class',
  'note',
  'attendance',
  'medicine',
  'message',
  'evaluate',
];

const newerFacts = ({ dateOfBirth, idNumber }: StudentProfile): Fact[] => [
  { icon: 'ic_calendar', text: formatDate(dateOfBirth) },
  ...(idNumber
    ? [{ icon: 'ic_profile_id', text: `Số định danh cá nhân: ${idNumber}` } as const]
    : []),
];

export const areas: Record<Area, StudentsArea> = {
  classic: {
    fetchStudents: fetchClassroomStudents,
    list: { grouped: false },
    profile: {
      route: '/detailStudentProfile',
      sections: () => ['note', 'attendance', 'medicine', 'message', 'evaluate'],
      facts: (child) => [
        { icon: 'ic_gender', text: t(isBoy(child) ? 'Bé trai' : 'Bé gái') },
        {
          icon: 'ic_calendar',
          text: formatDate(child.dateOfBirth, 'dd-MM-yyyy') || t('Chưa có thông tin'),
        },
        { icon: 'ic_location', text: child.address || t('Chưa có thông tin') },
      ],
      familyOnTop: true,
      attendanceOf: 'all',
      anyWeek: true,
      messages: '/reminderListPost',
    },
  },
  newer: {
    fetchStudents: fetchClassStudentsV3,
    list: { grouped: true, search: '/teacher-new/profileSearch' },
    profile: {
      route: '/teacher-new/profileStudent',
      sections: (classroom) => (isMainClass(classroom) ? all : ['contact', 'class', 'attendance']),
      facts: newerFacts,
      changesPicture: true,
      placeForExtraClasses: true,
      attendanceOf: 'ownClass',
      messages: '/reminderListPostV2',
    },
  },
  branch: {
    fetchStudents: fetchClassStudentsV3,
    list: { grouped: true, choosesClass: true, search: '/facility-management/profileSearch' },
    profile: {
      route: '/facility-management/profileStudent',
      sections: () => all,
      facts: newerFacts,
      changesPicture: true,
      attendanceOf: 'chosenClass',
      messages: '/reminderListPostV2',
    },
  },
};
