/*
 * Runs the list and the creation of periods against the sample school, whose faults and request
 * log show what happens when requests fail or answers get lost. Each test gets its own app through
 * `openList` or `testApp`. Sheets are not rendered but closed with a result by `answer`, while the
 * call that opened them is still pending.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { measurementsOf } from '../../../../sample-school/measurements/measurement-book';
import { NewPeriod } from './new-period';
import { PeriodList, periodKey } from './period-list';

async function openList() {
  const { app, school, enter } = testApp({
    now: () => new Date('2025-10-15T08:00'),
    children: 60,
  });
  await enter('newer');
  const open = vi.spyOn(app.navigator, 'open').mockResolvedValue(undefined);
  const list = new PeriodList(app);
  await list.start();
  // A function, so that each call reads the rows as they are then.
  const names = () => list.rows.map(({ MeasurementPeriodName }) => MeasurementPeriodName);
  return { app, school, list, open, names };
}

/** What a sheet is closed with, once it is there. */
async function answer(app: PeriodList['app'], result: unknown) {
  // The sheet may open only some steps after the call, so closing it at once could find none.
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  app.layers.top?.close(result);
}

test('the month decides over the day, never the other way round', () => {
  const period = new NewPeriod(testApp().app, 'class');
  period.setDay(new Date('2024-03-15T00:00'));
  period.setMonth(new Date('2024-03-01T00:00'));
  expect(period.day).toEqual(new Date('2024-03-15T00:00'));
  period.setMonth(new Date('2024-05-01T00:00'));
  expect(period.day).toEqual(new Date('2024-05-01T00:00'));
  period.setDay(new Date('2024-04-10T00:00'));
  // Months count from 0, so 4 is still May although the day now lies in April.
  expect(period.month.getMonth()).toBe(4);
});

test('a new period is stored once, opens at once and stands in the list', async () => {
  const { app, school, list, open, names } = await openList();
  const before = names().length;
  const period = new NewPeriod(app, app.session.classroom.ClassroomId ?? '');
  // Two calls at the same time, as after a double tap, must lead to a single request, which the
  // log confirms at the end.
  const [created] = await Promise.all([period.create(), period.create()]);
  expect(created).toHaveLength(1);

  const creating = list.create();
  await answer(app, created);
  await creating;
  expect(open).toHaveBeenCalledWith('/list-measurement-page', { measurementPeriod: created?.[0] });
  expect(names()).toHaveLength(before + 1);
  expect(school.log.filter(({ path }) => path.endsWith('batch'))).toHaveLength(1);
});

test('a filter finds what lies pages behind, and the list ends', async () => {
  const { app, list } = await openList();
  // Enough unsent periods to fill the first page of 20, so the sent ones come only with later
  // pages.
  for (let i = 0; i < 25; i++) {
    await new NewPeriod(app, app.session.classroom.ClassroomId ?? '').create();
  }
  await list.show('sent');
  expect([list.rows.length, list.periods.state]).toEqual([0, 'ready']);
  while (list.periods.state === 'ready') await list.periods.more();
  expect([list.rows.length, list.stats.notify, list.periods.state]).toEqual([6, 6, 'end']);
});

test('a period is gone when the service says so', async () => {
  const { app, school, list, names } = await openList();
  const before = names();
  const [first = {}] = list.rows;
  school.faults.add({ path: 'Measurements', method: 'DELETE', status: 500 });
  // The first round meets the fault and must leave the list as it was; the second one deletes.
  for (const left of [before, before.slice(1)]) {
    const choosing = list.chooseAction(first);
    await answer(app, 'delete');
    await choosing;
    expect(names()).toEqual(left);
  }
});

test('whatever answers get lost, a period is there once, or gone', async () => {
  const { app, school, list, names } = await openList();
  const before = names().length;
  const create = () => new NewPeriod(app, app.session.classroom.ClassroomId ?? '').create();
  // The answer to the creation is lost and the search for the period fails too, so the first try
  // gives nothing. The second must return the period without adding another.
  school.faults.add({ path: 'Measurements/batch', cut: true });
  school.faults.add({ path: 'Measurements/paging', status: 500 });
  expect(await create()).toBeUndefined();
  const [created = {}] = (await create()) ?? [];
  await list.refresh();
  expect(names()).toHaveLength(before + 1);

  // The deletion takes effect but its answer is lost; reading the list again shows that the period
  // is gone, which counts as success.
  school.faults.add({ path: 'Measurements', method: 'DELETE', cut: true });
  await list.delete(created);
  expect(app.toasts.toast?.kind).toBe('success');
  expect(names()).toHaveLength(before);
});

test('a period in which a colleague has measured since is not deleted unseen', async () => {
  const { app, school, list, names } = await openList();
  const before = names();
  const [first = {}] = list.rows;
  // Changes the school's data behind the list's back, so `first` still has the old number of
  // measured children.
  const period = measurementsOf(school.schools[0]).period(periodKey(first));
  const line = period.lines.find(({ Height, Weight }) => !Height && !Weight);
  Object.assign(line ?? {}, { Height: 98, Weight: 15 });
  await list.delete(first);
  expect(app.toasts.toast?.text).toMatch('đã thay đổi');
  expect(names()).toEqual(before);
  // The refused deletion has read the list again, so this row carries the new number and may be
  // deleted.
  await list.delete(list.rows[0] ?? {});
  expect(names()).toEqual(before.slice(1));
});
