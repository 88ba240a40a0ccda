/*
 * Gives a list one view of a `Loader` or a `PagedList`: a state, the part that failed, and calls
 * to read again or further. Each function tells the two apart at run time by whether a property is
 * there.
 */
import type { Loader } from '#state/loader.ts';
import type { PagedList } from '#state/paged-list.ts';

type Whole = Pick<
  Loader<unknown, unknown>,
  'value' | 'loading' | 'failed' | 'indicator' | 'reload'
>;
type Paged = Pick<
  PagedList<unknown, unknown>,
  'rows' | 'state' | 'failure' | 'indicator' | 'refresh' | 'more'
>;

/** A `Loader` or a `PagedList`, whatever it reads. */
export type Source = Whole | Paged;

export function stateOf(source: Source): Paged['state'] {
  if ('state' in source) return source.state;
  // Only undefined means that nothing was read; null or an empty array counts as content.
  if (source.value === undefined) return source.failed ? 'error' : 'loading';
  return source.loading ? 'refreshing' : 'end';
}

/** What failed while the old content stays. */
export function failedPart(source: Source): 'refresh' | 'more' | undefined {
  if (!('state' in source)) {
    return source.failed && source.value !== undefined ? 'refresh' : undefined;
  }
  // Has to come first: after a failed next page the old rows are still there, and the line below
  // would call it 'refresh'.
  if (source.failure?.activity === 'more') return 'more';
  return source.failure && source.rows.length > 0 ? 'refresh' : undefined;
}

export function readAgain(source: Source): Promise<void> {
  return 'refresh' in source ? source.refresh() : source.reload();
}

export function readMore(source: Source) {
  if ('more' in source) void source.more();
}
