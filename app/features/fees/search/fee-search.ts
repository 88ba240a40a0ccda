import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { PagedList } from '#state/paged-list.ts';
import type { StudentFeeSummary } from '../records';
import { fetchFeeStudents } from '../requests';

const PAUSE = 300;

/** The children whose families owe anything, found by name. */
export class FeeSearch {
  readonly students: PagedList<string, StudentFeeSummary>;
  keyword = '';
  #pause: Promise<unknown> | undefined;

  constructor(readonly app: App) {
    this.students = new PagedList({
      read: async (keyword, page, signal) => {
        await this.#pause;
        signal.throwIfAborted();
        return fetchFeeStudents(app.service, keyword, page, signal);
      },
      key: ({ studentId }) => studentId,
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    return this.refresh();
  }

  refresh() {
    return this.students.load(this.keyword);
  }

  /**
   * The service is asked once the keys rest, but the rows go with the first one: a thumb on its way
   * to a child must not find another in that place.
   */
  search(keyword: string) {
    this.keyword = keyword.trim();
    this.#pause = new Promise((resolve) => setTimeout(resolve, PAUSE));
    return this.refresh();
  }

  open(student: StudentFeeSummary) {
    return this.app.navigator.open('/listCollectionPeriods', { student });
  }
}
