/*
 * Lists the children of a class who have no time for the chosen direction yet, and marks one with
 * each tap. `markOneByOne` creates the controller, starts a first search and shows the list in a
 * sheet. Searches filter the rows from the arguments, while `marked` separately remembers who was
 * done, and `children` combines the two for display.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import type { StudentAttendanceRow } from '#features/attendance/rows.ts';
import { changeStatus } from '#features/attendance/status-changes.ts';
import { Loader } from '#state/loader.ts';
import { nameMatches } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { SearchField } from '#ui/fields/search-field.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { ChildRow } from '#ui/rows/child-row.tsx';
import styles from './choose-children.module.css';

/** Children of a class who still have to be marked; each tap marks one, who then leaves the list. */
export class OneByOne {
  private readonly found: Loader<string, readonly StudentAttendanceRow[]>;
  /**
   * Kept apart from the search result because marking doesn't alter the rows in `args`: a new
   * search would find the child again, and this takes it out.
   */
  marked: readonly string[] = [];

  constructor(
    private readonly app: App,
    private readonly args: FaceArgs,
  ) {
    this.found = new Loader(async (search) =>
      args.argumentStudentList.filter(
        (child) => this.#isExpected(child) && nameMatches(search, child.fullName, child.nickName),
      ),
    );
    // `autoBind` is needed because `List` passes `controller.search` on as a bare function.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get list() {
    return this.found;
  }

  /**
   * Empty until the first search has a result. Reads both observed sources, so a finished search
   * as well as a mark changes the list.
   */
  get children(): readonly StudentAttendanceRow[] {
    const children = this.found.value ?? [];
    return children.filter(({ studentId }) => !this.marked.includes(studentId));
  }

  search(text: string) {
    return this.found.load(text);
  }

  /**
   * The child leaves the list after the change has succeeded. If `changeStatus` returns nothing,
   * the row stays and can be tapped again.
   */
  async mark(child: StudentAttendanceRow) {
    const change = this.#isArrival ? 'arrive' : 'goHome';
    const changed = await changeStatus(this.app, change, child, this.args.argumentDate);
    // A new array, since with `deep: false` a `push` would go unnoticed by the list.
    if (changed) this.marked = [...this.marked, child.studentId];
  }

  get #isArrival(): boolean {
    return this.args.argumentAttendanceFor === AttendanceStatus.attended;
  }

  /**
   * For an arrival, a child with an `arrivalTime` is out and one without is in; for going home
   * `departureTime` decides in the same way. Absent children are left out in both directions.
   */
  #isExpected({ status, arrivalTime, departureTime }: StudentAttendanceRow): boolean {
    const time = this.#isArrival ? arrivalTime : departureTime;
    return !time && status !== AttendanceStatus.absent;
  }
}

export async function markOneByOne(app: App, args: FaceArgs): Promise<void> {
  const controller = new OneByOne(app, args);
  // Not awaited, so the sheet opens at once and the rows follow when the search is done.
  void controller.search('');
  await openSheet(app.layers, { title: t('Điểm danh thủ công') }, () => (
    <List controller={controller} />
  ));
}

/**
 * Has to be an observer: it reads `controller.children` while rendering, and that is how a marked
 * child's row disappears.
 */
const List = observer(({ controller }: { controller: OneByOne }) => (
  <div className={styles.chooser}>
    <SearchField delay={500} onSearch={controller.search} />
    <RefreshList
      from={controller.list}
      rows={controller.children}
      keyOf={({ studentId }) => studentId}
      cards
      pull={false}
    >
      {(child) => (
        <ChildRow
          fullName={child.fullName}
          nickname={child.nickName}
          photo={child.avatarUrl}
          mark="check"
          onClick={() => controller.mark(child)}
        />
      )}
    </RefreshList>
  </div>
));
