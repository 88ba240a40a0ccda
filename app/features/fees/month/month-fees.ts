/*
 * Holds the state of a month's screen: the loaded month, the filter, the keyword and the folded
 * groups. groups is derived from the first three, and rows flattens it, together with folded, into
 * the one list that the page draws. start logs the visit and loads; a search works on what is
 * already loaded, while a new filter also loads again.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { EConfirmPaymentStatus, type StudentFeeSummary } from '../records';
import { type FeeMonth, fetchFeeMonth, type Month } from '../requests';
import { type FeeFilter, type FeeGroup, groupStudents } from './fee-groups';

export type MonthRow =
  | { kind: 'summary' | 'nobody' }
  | { kind: 'head'; group: FeeGroup; open: boolean }
  | { kind: 'student'; student: StudentFeeSummary }
  /** Stands for the children of a folded group. */
  | { kind: 'folded'; group: FeeGroup };

/** What the whole school collects in a month, child by child. */
export class MonthFees {
  readonly month: Loader<Month, FeeMonth>;
  filter: FeeFilter = EConfirmPaymentStatus.all;
  keyword = '';
  /**
   * Names rather than the groups themselves, because groups builds new objects whenever it is
   * worked out.
   */
  folded: readonly FeeGroup['name'][] = [];

  constructor(
    readonly app: App,
    readonly args: Month,
  ) {
    this.month = new Loader((month, signal) => fetchFeeMonth(app.service, month, signal));
    // With deep off, only a new value in a field is noticed, not a change inside it. So folded
    // must be replaced, never pushed to, or rows would not follow.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    this.#log('Xem danh sách');
    return this.refresh();
  }

  refresh() {
    return this.month.load(this.args);
  }

  get groups(): FeeGroup[] {
    const { filter, keyword: search } = this;
    // Before the first load there is no value, which gives no groups and so the row for nobody.
    return groupStudents(this.month.value?.students ?? [], { filter, search });
  }

  get rows(): MonthRow[] {
    const children = this.groups.flatMap((group): MonthRow[] => {
      const open = !this.folded.includes(group.name);
      const head: MonthRow = { kind: 'head', group, open };
      // An open group of 30 children gives 31 rows, a folded one just two: its head and the pile.
      if (!open) return [head, { kind: 'folded', group }];
      return [head, ...group.students.map((student): MonthRow => ({ kind: 'student', student }))];
    });
    // It goes when she types, not when the field has the keyboard: the list must not move under a tap.
    const first: MonthRow[] = this.keyword ? [] : [{ kind: 'summary' }];
    // Nobody found gives the summary and the nobody row without a keyword, and the nobody row
    // alone with one.
    return [...first, ...(children.length > 0 ? children : [{ kind: 'nobody' } as const])];
  }

  search(keyword: string) {
    this.#log('Tìm kiếm');
    this.keyword = keyword;
    // What is looked for shows, also in a group that was folded before.
    this.folded = [];
  }

  fold({ name }: FeeGroup) {
    this.#log('Lọc theo trạng thái');
    // Works as a switch: a shorter list means the name was there and is now gone. From owing
    // alone, folding owing gives an empty list, and folding collected gives both names.
    const others = this.folded.filter((one) => one !== name);
    this.folded = others.length < this.folded.length ? others : [...others, name];
  }

  async chooseFilter() {
    const { all, waiting } = EConfirmPaymentStatus;
    const options = [
      { value: all, label: t('Tất cả') },
      { value: waiting, label: t('Chờ xác nhận') },
    ];
    const choice = { title: 'Bộ lọc', options, selected: this.filter };
    const filter = await chooseOption<FeeFilter>(this.app.layers, choice);
    // Without a choice the filter stays and nothing is loaded.
    if (filter !== undefined) await this.show(filter);
  }

  show(filter: FeeFilter) {
    this.filter = filter;
    this.folded = [];
    return this.refresh();
  }

  open(student: StudentFeeSummary) {
    return this.app.navigator.open('/listCollectionPeriods', { student, ...this.args });
  }

  #log(action: string) {
    this.app.analytics.log('Quản lý thu', 'Học sinh', action);
  }
}
