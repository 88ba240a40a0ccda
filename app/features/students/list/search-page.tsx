/*
 * Searches the children that the list page has already read, without a request of its own for each
 * text typed. The search shares the list's loader, so a refresh here renews the list as well, and
 * newly read children show up in the results. Typing sets `search`, from which `found` is derived,
 * and a tap on a card leads to the profile.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { Classroom } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { defineScreen } from '#shell/screen.ts';
import { nameMatches, withClassTitle } from '#text/names.ts';
import { SearchBar } from '#ui/fields/search-bar.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { openProfile } from '../profile/open-profile';
import { byInitial } from './order';
import styles from './search-page.module.css';
import { StudentCard } from './student-card';
import type { StudentList } from './student-list';

/** What the list has read is searched here. */
type StudentSearchArgs = Pick<StudentList, 'students' | 'classroom'>;

/** Finds a child of a list by name or nickname. */
class StudentSearch {
  search = '';
  readonly students: StudentList['students'];
  readonly classroom: Classroom;

  constructor(
    readonly app: App,
    { students, classroom }: StudentSearchArgs,
  ) {
    this.students = students;
    this.classroom = classroom;
    // `autoBind` is needed because the page takes `searchFor` and `open` off the controller and
    // calls them as bare functions. With `deep: false` the loader and the classroom are held by
    // reference and not turned into observable copies.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  refresh() {
    return this.students.refresh();
  }

  searchFor(text: string) {
    this.search = text;
  }

  get found(): StudentSummary[] {
    // Before the first successful read there is no value, and nothing is found.
    const all = this.students.value ?? [];
    return all.filter(({ fullName, nickName }) => nameMatches(this.search, nickName, fullName));
  }

  /**
   * The profile gets all children of the class in order of their initials, not just those found,
   * so one can step on to children whom the search text leaves out. A gender filter set on the
   * list page has no effect here either.
   */
  open(student: StudentSummary) {
    return openProfile(this.app, {
      argumentStudent: student,
      argumentStudentList: byInitial(this.students.value ?? []),
      argumentClassroom: this.classroom,
    });
  }
}

const SearchPage = observer(({ controller }: { controller: StudentSearch }) => {
  const { app, students, classroom, search, found, searchFor, open } = controller;
  return (
    <>
      <SearchBar delay={0} onSearch={searchFor} onBack={app.layers.back} />
      <h1 className={styles.class}>{withClassTitle(classroom.ClassName)}</h1>
      <RefreshList
        from={students}
        rows={found}
        keyOf={({ studentId }) => studentId}
        about={search}
        cards
      >
        {(student) => (
          <StudentCard student={student} classroom={classroom} onClick={() => open(student)} />
        )}
      </RefreshList>
    </>
  );
});

export const screen = defineScreen(
  (app, args: StudentSearchArgs) => new StudentSearch(app, args),
  SearchPage,
  { shows: ['children'] },
);
