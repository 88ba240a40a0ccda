import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { type Classroom, WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { pickSchoolDay } from '#shell/pick-school-day.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { logComments } from '../log-comments';
import { pickUncommented } from '../pick-uncommented';
import {
  CommentCriterionKind,
  type CommentListStudent,
  type CommentStats,
  CommentStatus,
} from '../records';
import { type CommentQuery, fetchCommentTotals, fetchCommentTotalsByCriterion } from '../requests';
import type { DayArgs } from '../routes';
import { CommentList } from './comment-list';
import { branchTabs, type CommentTab, searchGroups, teacherTabs } from './tabs';

interface Options {
  /** Whether any class can be chosen; else it is the teacher's own. */
  forSchool: boolean;
  /** Finds children by their names, in all groups at once. */
  searches?: boolean;
}

const searchTab: CommentTab = {
  label: 'search_hint',
  tone: 'accent',
  groups: searchGroups,
  counts: [],
};

/** The comments on the children of a class or the whole school, on one day. */
export class DayComments {
  classroom: Classroom;
  date: Date;
  readonly kind: CommentCriterionKind;
  tab: CommentTab;
  searched = '';
  readonly totals: Loader<CommentQuery, CommentStats>;
  readonly #lists: ReadonlyMap<CommentTab, CommentList>;

  constructor(
    readonly app: App,
    args: DayArgs,
    readonly options: Options,
  ) {
    const { forSchool, searches } = options;
    this.classroom = forSchool ? wholeSchool : (args.argumentClassroom ?? app.session.classroom);
    this.date = args.argumentDate ?? new Date();
    this.kind = args.argumentCommentCriteria ?? CommentCriterionKind.general;

    const tabs = searches ? [searchTab] : forSchool ? branchTabs : teacherTabs;
    const isWanted = ({ groups: [group, ...others] }: CommentTab) =>
      others.length === 0 && group?.statuses.some((status) => status === args.argumentStatus);
    this.tab = tabs.find(isWanted) ?? tabs[0] ?? searchTab;
    // A whole school is read page by page, a class or what was found at once.
    const take = forSchool && !searches ? 20 : Number.POSITIVE_INFINITY;
    this.#lists = new Map(tabs.map((tab) => [tab, new CommentList(app.service, tab.groups, take)]));
    this.totals = new Loader((query, signal) => this.#readTotals(query, signal));
    makeAutoObservable(this, { app: false, options: false }, { autoBind: true, deep: false });
  }

  start() {
    return this.load();
  }

  refresh() {
    return this.load();
  }

  private async load(): Promise<void> {
    // Without a class the service would answer for the whole school.
    if (!this.classroom.ClassroomId) return;
    const { children } = this.list;
    if (!this.options.searches) {
      await Promise.all([this.totals.load(this.query), children.load(this.query)]);
    } else if (this.searched) await children.load(this.query);
  }

  async #readTotals(query: CommentQuery, signal: AbortSignal): Promise<CommentStats> {
    const { service } = this.app;
    if (query.kind === CommentCriterionKind.general) {
      return fetchCommentTotals(service, query, signal);
    }
    const totals = await fetchCommentTotalsByCriterion(service, query, signal);
    return totals.find(({ DictionaryKey }) => DictionaryKey === query.kind) ?? {};
  }

  private get query(): CommentQuery {
    const { classroom, date, kind, searched } = this;
    return { classroomId: classroom.ClassroomId, day: date, kind, search: searched };
  }

  get list(): CommentList {
    // Every tab has one since the start.
    return this.#lists.get(this.tab) as CommentList;
  }

  /** Why nobody is commented: there is no class, or the name of a day off. */
  get notice(): string | undefined {
    if (!this.classroom.ClassroomId) return t('Giáo viên chưa được phân công giảng dạy');
    return this.app.session.dayOffLabel(this.date);
  }

  get tabs() {
    const { IsCommentApprovalRequired: hasWaiting = false } = this.app.session.options;
    const { value: totals = {} } = this.totals;
    return [...this.#lists.keys()]
      .filter((tab) => hasWaiting || !tab.onlyWithApproval)
      .map((tab) => ({
        tab,
        count: tab.counts.reduce((sum, name) => sum + (totals[name] ?? 0), 0),
      }));
  }

  showTab(tab: CommentTab) {
    this.tab = tab;
    return this.load();
  }

  get isWholeSchool(): boolean {
    return this.classroom.ClassroomId === WHOLE_SCHOOL_ID;
  }

  async chooseClass(): Promise<void> {
    const { app, classroom: selected } = this;
    const classes = () => app.session.schoolClassChoices();
    const chosen = await pickClass(app, { title: t('choose_class'), classes, selected });
    if (!chosen) return;
    this.classroom = chosen;
    await this.#showAnew();
  }

  async chooseDay(): Promise<void> {
    const isWeekend = (day: Date) => this.app.session.dayType(day) === 'weekend';
    const date = await pickSchoolDay(this.app, this.date, isWeekend);
    if (!date) return;
    logComments(this.app, 'Lọc theo ngày');
    this.date = date;
    await this.#showAnew();
  }

  /** What was read of another class or day must not come back with its tab. */
  #showAnew() {
    for (const { children } of this.#lists.values()) children.clear();
    return this.load();
  }

  /** What was found stays while the field is empty; an error with nobody found doesn't. */
  find(text: string) {
    this.searched = text.trim();
    const { children } = this.list;
    if (!this.searched && children.rows.length === 0) children.clear();
    return this.load();
  }

  async openSearch(): Promise<void> {
    logComments(this.app, 'Tìm kiếm');
    const route = this.options.forSchool ? '/facility-management/commentSearch' : '/commentSearch';
    await this.app.navigator.open(route, this.#args);
  }

  get #args(): DayArgs {
    const { classroom, date, kind } = this;
    return {
      argumentClassroom: classroom,
      argumentDate: date,
      argumentCommentCriteria: kind,
    };
  }

  /** Where a child's comment is written or read; nothing for those who are away. */
  async open(child: CommentListStudent): Promise<void> {
    if (child.status === CommentStatus.absent) return;
    if (child.status === CommentStatus.noComment) return this.write([child]);
    const args = { ...this.#args, argumentStudent: child };
    await this.app.navigator.open('/facility-management/commentDetail', args);
  }

  async write(children: readonly StudentSummary[]): Promise<void> {
    const args = { ...this.#args, argumentStudent: children };
    const sent = await this.app.navigator.open('/facility-management/writeComment', args);
    if (sent) for (const list of this.#lists.values()) list.receive(sent);
  }

  async writeSeveral(): Promise<void> {
    const { classroom, date, kind } = this;
    const children = await pickUncommented(this.app, { classroom, day: date, kind });
    if (children) await this.write(children);
  }
}
