import type { Classroom } from '#session/records.ts';
import type { Area } from '#session/roles.ts';
import { isMainClass } from '#session/session.ts';
import { fetchClassroomStudents, fetchClassStudentsV3 } from './requests';

/** A tab of a child's profile. */
export type Section =
  'contact' | 'class' | 'note' | 'attendance' | 'medicine' | 'message' | 'evaluate';

interface StudentsArea {
  fetchStudents: typeof fetchClassStudentsV3;
  list: {
    /** By the initials of the given names, with boys or girls alone; else as the service has them. */
    grouped: boolean;
    choosesClass?: true;
  };
  profile: {
    route:
      | '/detailStudentProfile'
      | '/teacher-new/profileStudent'
      | '/facility-management/profileStudent';
    /** The tabs for those who teach this class. */
    sections: (classroom: Classroom) => readonly Section[];
    /** The family stands above the tabs, not in one of them. */
    familyOnTop?: true;
    changesPicture?: true;
    /** Whose attendance shows: of all classes together, the teacher's own, or one of the child's. */
    attendanceOf: 'all' | 'ownClass' | 'chosenClass';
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

export const areas: Record<Area, StudentsArea> = {
  classic: {
    fetchStudents: fetchClassroomStudents,
    list: { grouped: false },
    profile: {
      route: '/detailStudentProfile',
      sections: () => ['note', 'attendance', 'medicine', 'message', 'evaluate'],
      familyOnTop: true,
      attendanceOf: 'all',
      anyWeek: true,
      messages: '/reminderListPost',
    },
  },
  newer: {
    fetchStudents: fetchClassStudentsV3,
    list: { grouped: true },
    profile: {
      route: '/teacher-new/profileStudent',
      sections: (classroom) => (isMainClass(classroom) ? all : ['contact', 'class', 'attendance']),
      changesPicture: true,
      attendanceOf: 'ownClass',
      messages: '/reminderListPostV2',
    },
  },
  branch: {
    fetchStudents: fetchClassStudentsV3,
    list: { grouped: true, choosesClass: true },
    profile: {
      route: '/facility-management/profileStudent',
      sections: () => all,
      changesPicture: true,
      attendanceOf: 'chosenClass',
      messages: '/reminderListPostV2',
    },
  },
};
