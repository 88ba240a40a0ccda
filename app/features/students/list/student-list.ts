import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, wholeSchool } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { givenNameInitial } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { areas } from '../areas';
import { isBoy } from '../gender';
import { openProfile } from '../profile/open-profile';
import { byInitial } from './order';

export interface StudentListArgs {
  /** The one that managers see first. */
  argumentClassroom?: Classroom;
}

export type GenderFilter = 'all' | 'boys' | 'girls';

const FEMALE = 0;

/** A child, or the letter under which those after it stand. */
export type StudentRow = StudentSummary | { initial: string };

/** The children of a class, each of which leads to its record. */
export class StudentList {
  readonly students: Loader<string, readonly StudentSummary[]>;
  classroom: Classroom;
  filter: GenderFilter = 'all';

  constructor(
    readonly app: App,
    { argumentClassroom }: StudentListArgs,
  ) {
    const { fetchStudents, list } = areas[app.area];
    this.classroom = list.choosesClass ? (argumentClassroom ?? wholeSchool) : app.session.classroom;
    this.students = new Loader(async (classroomId, signal) =>
      // A teacher without a class has no children.
      classroomId ? fetchStudents(app.service, classroomId, signal) : [],
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.app.analytics.log('Hồ sơ', 'Học sinh', 'Xem danh sách');
    return this.load();
  }

  refresh() {
    return this.load();
  }

  private load() {
    return this.students.load(this.classroom.ClassroomId ?? '');
  }

  /** A child without a gender is among all only. */
  private get groups(): Record<GenderFilter, readonly StudentSummary[]> {
    const all = this.students.value ?? [];
    return {
      all,
      boys: all.filter(isBoy),
      girls: all.filter(({ gender }) => gender === FEMALE),
    };
  }

  count(filter: GenderFilter): number {
    return this.groups[filter].length;
  }

  show(filter: GenderFilter) {
    this.filter = filter;
  }

  /** As they stand on the page, which is also how one steps from one to the next. */
  get shown(): readonly StudentSummary[] {
    const shown = this.groups[this.filter];
    return areas[this.app.area].list.grouped ? byInitial(shown) : shown;
  }

  get rows(): readonly StudentRow[] {
    if (!areas[this.app.area].list.grouped) return this.shown;
    let last = '';
    return this.shown.flatMap((student) => {
      const initial = givenNameInitial(student.fullName);
      if (initial === last) return student;
      last = initial;
      return [{ initial }, student];
    });
  }

  async chooseClass() {
    const { app, classroom: selected } = this;
    const classes = () => app.session.schoolClassChoices({ subClasses: true });
    const chosen = await pickClass(app, { title: t('choose_class'), classes, selected });
    if (!chosen) return;
    this.classroom = chosen;
    await this.load();
  }

  open(student: StudentSummary) {
    return openProfile(this.app, {
      argumentStudent: student,
      argumentStudentList: this.shown,
      argumentClassroom: this.classroom,
    });
  }

  /** Nothing where the area has no such page. */
  get search(): (() => void) | undefined {
    const { app, students, classroom } = this;
    const route = areas[app.area].list.search;
    return route && (() => void app.navigator.open(route, { students, classroom }));
  }
}
