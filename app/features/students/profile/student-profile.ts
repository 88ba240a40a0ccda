/*
 * Keeps what the profile page of a child shows: the chosen section, two months and a week, and a
 * row of children to step through. Steps makes a ChildRecord for a child and hands it this page as
 * its Shown, so the choices belong to the page and outlast a step to the next child. The methods
 * that change a choice set it first and then call need() on the current record. Until start() has
 * opened the first child there may be no current record, hence the optional calls.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { Classroom } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { Steps } from '#state/steps.ts';
import { startOfWeek } from '#text/dates.ts';
import { areas, type Section } from '../areas';
import { ChildRecord, type Shown } from './child-record';
import { weekAfter, weekBefore } from './sections/weeks';

export interface StudentProfileArgs {
  argumentStudent: StudentSummary;
  /** Through whom the page steps. */
  argumentStudentList?: readonly StudentSummary[];
  /** Of the list; without one the current class. */
  argumentClassroom?: Classroom;
}

const logged: Partial<Record<Section, string>> = {
  note: 'Xem ghi chú',
  attendance: 'Xem điểm danh',
  message: 'Xem lời nhắn',
  evaluate: 'Xem nhận xét',
};

/** One child's record after the other. */
export class StudentProfilePage implements Shown {
  readonly classroom: Classroom;
  readonly sections: readonly Section[];
  section: Section;
  month = new Date();
  medicineMonth = new Date();
  week = startOfWeek(new Date());
  readonly steps: Steps<StudentSummary, ChildRecord>;
  private readonly first: StudentSummary;

  constructor(
    readonly app: App,
    args: StudentProfileArgs,
  ) {
    const { argumentStudent: student, argumentStudentList: list = [] } = args;
    // Another page may have a record of its own of the same child.
    this.first = list.find(({ studentId }) => studentId === student.studentId) ?? student;
    this.classroom = args.argumentClassroom ?? app.session.classroom;
    this.sections = areas[app.area].profile.sections(this.classroom);
    // An area may give no sections for a class; 'contact' then keeps section from being undefined.
    this.section = this.sections[0] ?? 'contact';
    // A child that is not in the list is stepped through alone. Either way first is an element of
    // the list passed here, as an object and not just by id, so start() opens one that Steps
    // knows.
    this.steps = new Steps(
      list.includes(this.first) ? list : [student],
      (child) => new ChildRecord(app, child, this),
    );
    // With deep: false only the replacing of a field is observed; changing the date in month in
    // place would redraw nothing.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.app.analytics.log('Hồ sơ', 'Học sinh', 'Xem chi tiết');
    this.steps.open(this.first);
  }

  refresh() {
    this.steps.forgetOthers();
    return this.current?.refresh();
  }

  get current(): ChildRecord | undefined {
    return this.steps.current;
  }

  show(section: Section) {
    this.section = section;
    this.current?.need();
  }

  logTap(section: Section) {
    // Sections missing from the table, such as 'contact', are not logged.
    const action = logged[section];
    if (action) this.app.analytics.log('Hồ sơ', 'Học sinh', action);
  }

  showMonth(month: Date) {
    this.month = month;
    this.current?.need();
  }

  showMedicineMonth(month: Date) {
    this.medicineMonth = month;
    this.current?.need();
  }

  showNextWeek() {
    this.week = weekAfter(this.week);
    this.current?.need();
  }

  showPreviousWeek() {
    this.week = weekBefore(this.week);
    this.current?.need();
  }
}
