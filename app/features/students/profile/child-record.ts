import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { StudentCommentDay } from '#features/comments/records.ts';
import { fetchStudentComments } from '#features/comments/requests.ts';
import { StudentMedicine } from '#features/medicine/month/student-medicine.ts';
import type { ParentMessage } from '#features/messages/records.ts';
import { fetchParentMessages } from '#features/messages/requests.ts';
import type { Read } from '#service/reply.ts';
import type { Classroom } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { PagedList } from '#state/paged-list.ts';
import { endOfWeek } from '#text/dates.ts';
import { changePicture } from '#ui/pictures/change-picture.ts';
import type { ChildFacts, Section } from '../areas';
import type { StudentClassHistory, StudentNote, StudentProfile } from '../records';
import { fetchClassHistory, fetchStudentNotes, fetchStudentProfile } from '../requests';
import { ChildAttendance } from './child-attendance';

const STALE_AFTER = 10_000;

/** What one looks at; it stays from one child to the next. */
export interface Shown {
  /** The class that the teacher works in. */
  readonly classroom: Classroom;
  readonly section: Section;
  /** Of the attendance. */
  readonly month: Date;
  readonly medicineMonth: Date;
  /** The first day whose comments show. */
  readonly week: Date;
}

/** All that is known of one child. Each part is read when it is first shown, and fails by itself. */
export class ChildRecord {
  readonly profile: Loader<string, StudentProfile>;
  readonly classes: Loader<string, Read<typeof StudentClassHistory>>;
  readonly notes: Loader<string, StudentNote[]>;
  readonly attendance: ChildAttendance;
  readonly medicine: StudentMedicine;
  readonly messages: PagedList<string, ParentMessage>;
  readonly comments: Loader<Date, StudentCommentDay[]>;
  private readAt = Date.now();

  constructor(
    readonly app: App,
    /** As the list knows the child, until its own record has arrived. */
    private readonly student: StudentSummary,
    private readonly shown: Shown,
  ) {
    const { service } = app;
    const { studentId } = student;
    this.profile = new Loader((id, signal) => fetchStudentProfile(service, id, signal));
    this.classes = new Loader((id, signal) => fetchClassHistory(service, id, signal));
    this.notes = new Loader((id, signal) => fetchStudentNotes(service, id, signal));
    this.attendance = new ChildAttendance(app, studentId, shown.classroom);
    this.medicine = new StudentMedicine(app, { student });
    this.messages = new PagedList({
      read: (id, page, signal) => fetchParentMessages(service, id, page, signal),
      key: ({ ParentMessageId = '' }) => ParentMessageId,
    });
    this.comments = new Loader((from, signal) =>
      fetchStudentComments(service, { studentId, from, to: endOfWeek(from) }, signal),
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get child(): ChildFacts {
    // The record itself doesn't say in which class the child is.
    const { studentId, classroomId, className } = this.student;
    return { ...(this.profile.value ?? this.student), studentId, classroomId, className };
  }

  /** Ahead, and at its turn: whoever steps back to the child finds what has come meanwhile. */
  read() {
    if (Date.now() > this.readAt + STALE_AFTER) {
      this.readAt = Date.now();
      void this.refresh();
    }
    this.need();
  }

  /** What is here or under way already stays. */
  need() {
    const { studentId } = this.student;
    void this.profile.need(studentId);
    switch (this.shown.section) {
      case 'contact':
        return;
      case 'class':
        return void this.classes.need(studentId);
      case 'note':
        return void this.notes.need(studentId);
      case 'attendance':
        return void this.attendance.need(this.shown.month);
      case 'medicine':
        return void this.medicine.need(this.shown.medicineMonth);
      case 'message':
        return void this.messages.need(studentId);
      case 'evaluate':
        return void this.comments.need(this.shown.week);
    }
  }

  /** Reads again what was read. */
  async refresh() {
    const { profile, classes, notes, attendance, medicine, messages, comments } = this;
    const all = [profile, classes, notes, attendance, medicine.loaded, messages, comments];
    await Promise.all(all.map((part) => part.refresh()));
  }

  async changePicture() {
    const { app, profile, student } = this;
    const avatarUrl = await changePicture(app, 'Students', student.studentId);
    if (!avatarUrl) return;
    profile.change((known) => ({ ...known, avatarUrl }));
    app.changes.note('children');
  }
}
