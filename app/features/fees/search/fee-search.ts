import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { PagedList } from '#state/paged-list.ts';
import type { StudentFeeSummary } from '../records';
import { fetchFeeStudents } from '../requests';

/** The children whose families owe anything, found by name. */
export class FeeSearch {
  readonly students: PagedList<string, StudentFeeSummary>;
  keyword = '';

  constructor(readonly app: App) {
    this.students = new PagedList({
      read: (keyword, page, signal) => fetchFeeStudents(app.service, keyword, page, signal),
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

  search(keyword: string) {
    this.keyword = keyword.trim();
    return this.refresh();
  }

  open(student: StudentFeeSummary) {
    return this.app.navigator.open('/listCollectionPeriods', { student });
  }
}
