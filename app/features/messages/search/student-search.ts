import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import { fetchClassStudents, type StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { nameMatches } from '#text/names.ts';
import type { Layer } from '#ui/layers.ts';

export interface StudentSearchArgs {
  argumentClassroom?: Classroom;
}

/** The children of a class or of the school, to find one by name. The page closes with it. */
export class StudentSearch {
  readonly students: Loader<string, StudentSummary[]>;
  searchText = '';
  private readonly classroomId: string;

  constructor(
    readonly app: App,
    { argumentClassroom }: StudentSearchArgs,
    readonly page: Layer<StudentSummary>,
  ) {
    this.classroomId = argumentClassroom?.ClassroomId || app.session.classroom.ClassroomId || '';
    this.students = new Loader(async (classroomId, signal) =>
      // A teacher without a class has no children.
      classroomId ? fetchClassStudents(app.service, classroomId, signal) : [],
    );
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    return this.students.load(this.classroomId);
  }

  /** Then each child needs its class beside its name. */
  get isWholeSchool(): boolean {
    return this.classroomId === WHOLE_SCHOOL_ID;
  }

  search(text: string) {
    this.searchText = text.trim();
  }

  get found(): StudentSummary[] {
    const all = this.students.value ?? [];
    return all.filter(({ fullName, nickName }) => nameMatches(this.searchText, fullName, nickName));
  }
}

export const inWholeSchool: StudentSearchArgs = { argumentClassroom: wholeSchool };
