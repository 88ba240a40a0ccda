/*
 * Checks on a test app that a new search empties the list at once and that quick typing leads to a
 * single request.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { FeeSearch } from './fee-search';

test('with the first key the old rows are gone, and only the last word is asked for', async () => {
  const { app, signIn } = testApp({ children: 60 });
  signIn('manager');
  const search = new FeeSearch(app);
  await search.start();
  const { fullName = '' } = search.students.rows.at(-1) ?? {};
  // Spied on only after `start`, whose own request must not count.
  const ask = vi.spyOn(app.service, 'get');
  void search.search(fullName.slice(0, 1));
  expect(search.students.rows).toEqual([]);
  await search.search(fullName);
  expect(search.students.rows.map((child) => child.fullName)).toContain(fullName);
  expect(ask).toHaveBeenCalledOnce();
});
