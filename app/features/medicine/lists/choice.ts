import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { areas } from '../areas';

/** Whose medicine shows: that of a class or the school, or only of some children in it. */
export class Choice {
  children: readonly StudentSummary[] = [];
  /** A teacher's stays, so that no dose goes out of sight when another page changes her class. */
  classroom: Classroom;

  constructor({ area, session }: App) {
    this.classroom = areas[area].choosesClass ? wholeSchool : session.classroom;
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** Empty for a teacher without a class. */
  get classroomId(): string {
    return this.classroom.ClassroomId ?? '';
  }

  get isWholeSchool(): boolean {
    return this.classroomId === WHOLE_SCHOOL_ID;
  }

  includes({ studentId }: StudentSummary): boolean {
    return this.children.length === 0 || this.#has(studentId);
  }

  chooseClass(classroom: Classroom) {
    this.classroom = classroom;
    this.children = this.children.filter(
      (child) => this.isWholeSchool || child.classroomId === classroom.ClassroomId,
    );
  }

  /** The choice is a new one also where the child was in it: the lists then begin at the top. */
  add(child: StudentSummary) {
    this.remove(child);
    this.children = [...this.children, child];
  }

  remove({ studentId }: StudentSummary) {
    this.children = this.children.filter((child) => child.studentId !== studentId);
  }

  #has(studentId: string): boolean {
    return this.children.some((child) => child.studentId === studentId);
  }
}
