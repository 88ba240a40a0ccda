/*
 * Drives the controller of the result page against a test app with a sample school, and checks
 * what its loaders and typed values hold after reading, failing and saving. `openResult` enters,
 * opens the first period of the class at a child that fits, and returns `shown`, which the tests
 * await before they look at charts. Trouble is arranged through `school.faults`; one fault spoils
 * one request, so that a second try gets through.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import {
  type MeasurementBook,
  measurementsOf,
} from '../../../../sample-school/measurements/measurement-book';
import { valuesTyped } from '../child-values';
import type { StudentMeasurement } from '../records';
import { fetchPeriodChildren } from '../requests';
import { ClassResults } from './class-results';

async function openResult(
  wanted: (child: StudentMeasurement) => boolean,
  prepare?: (book: MeasurementBook, classroomId: string) => void,
) {
  const { app, school, enter } = testApp({
    now: () => new Date('2025-10-15T08:00'),
    children: 60,
  });
  await enter('newer');
  const book = measurementsOf(school.schools[0]);
  const { ClassroomId = '' } = app.session.classroom;
  // Has to come before the children are fetched, or the page would be built from a list without
  // these changes.
  prepare?.(book, ClassroomId);
  const argumentPeriod = book.ofClass(ClassroomId)[0] ?? {};
  const argumentStudentList = await fetchPeriodChildren(app.service, argumentPeriod);
  const argumentStudent = argumentStudentList.find(wanted);
  if (!argumentStudent) throw new Error('No such child');
  const page = new ClassResults(app, { argumentPeriod, argumentStudentList, argumentStudent });
  page.start();
  // Waits until the comparison and the charts have come to rest. `readResult` starts the charts
  // before it returns, so a finished comparison cannot be mistaken for finished charts.
  const shown = async () => {
    const { current } = page.steps;
    if (!current) throw new Error('Nobody shows');
    const { result, charts } = current;
    const all = [result, ...Object.values(charts)];
    await vi.waitFor(() => expect(all.some(({ loading }) => loading)).toBe(false));
    return current;
  };
  return { app, school, page, shown };
}

const isMeasured = ({ height, weight }: StudentMeasurement) => !!height && !!weight;

test('each child has three charts of its own, also when they come at the second try', async () => {
  const { school, page, shown } = await openResult(isMeasured);
  const first = await shown();
  const { height, weightForHeight } = first.charts;
  expect(first.result.value?.Height).toBe(first.child.height);
  expect(height.value?.child.at(-1)?.y).toBe(first.child.height);
  expect(weightForHeight.value?.child).toEqual([{ x: first.child.height, y: first.child.weight }]);

  // Children without both values are passed over, because no charts are loaded for them.
  do page.steps.next();
  while (!isMeasured((await shown()).child));
  const next = await shown();
  expect(next).not.toBe(first);
  // Emptied first, so that nothing of the earlier reading can show. The comparison then fails
  // before it starts any chart, which leaves the height chart undefined.
  next.result.clear();
  next.charts.height.clear();
  school.faults.add({ path: 'detail-student', status: 500 });
  await next.refresh();
  expect([next.result.state, next.charts.height.value]).toEqual(['error', undefined]);
  // Height and weight both ask for `chart`, and the fault hits whichever comes first. The test
  // therefore counts the failures and does not name the chart.
  school.faults.add({ path: 'chart', status: 500 });
  await next.result.refresh();
  const { charts } = await shown();
  expect([charts.height.failed, charts.weight.failed].filter(Boolean)).toHaveLength(1);
  expect(charts.weightForHeight.value?.child).toHaveLength(1);
});

// The opened period gets height 95 and the next one 96, and `opened` must point at 95 in both
// cases. For month 9 the other period is the later point, so the last is 96. For month 10 both
// fall in one month, where `readChart` sorts the opened one to the end, so the last is 95.
test.each([
  ['a month late', 9, 96],
  ['again in the same month', 10, 95],
])(
  'a class that was measured %s has its own point in the charts marked',
  async (_, month, last) => {
    const { shown } = await openResult(isMeasured, (book, classroomId) => {
      book.create(classroomId, '2025-10-02T09:00:00', 2025, month);
      const heights = [95, 96];
      for (const { lines } of book.ofClass(classroomId).slice(0, 2)) {
        const Height = heights.shift();
        // The whole class gets the same size, so it does not matter which child is opened.
        for (const line of lines) Object.assign(line, { Height, Weight: 14 });
      }
    });
    const { child = [], opened = 0 } = (await shown()).charts.height.value ?? {};
    expect([child.at(-1)?.y, child[opened]?.y]).toEqual([last, 95]);
  },
);

test('a value that is still on its way from the list shows here', async () => {
  const { app, school, shown } = await openResult(({ height, weight }) => !height && !weight);
  const one = await shown();
  const inList = valuesTyped(app, 'list', one.child);
  inList.type('height', '98');
  inList.type('weight', '15');
  school.faults.add({ path: 'MeasurementDetails', method: 'PUT', delay: 30 });
  // Not awaited: the delay keeps this save under way while the refresh begins. `readResult` waits
  // for `saving` before it fetches, and so finds 98 and 15.
  void inList.save();
  await one.refresh();
  expect(one.result.value).toMatchObject({ Height: 98, Weight: 15 });
});

test('a child without a value gets it here; what was typed stays when that fails', async () => {
  const { app, school, shown } = await openResult(({ height, weight }) => !height && !weight);
  const one = await shown();
  // The charts were not asked for, so their `state` still reads 'loading' although their `loading`
  // flag is false; otherwise `shown` would not have returned.
  expect([one.isMeasured, one.charts.height.state]).toEqual([false, 'loading']);
  const values = one.valuesToEdit();
  values.type('height', '98');
  values.type('weight', '15,2');
  school.faults.add({ path: 'MeasurementDetails', method: 'PUT', status: 500 });
  expect(await values.save({ cover: true })).toBe(false);
  expect(one.valuesToEdit().text('weight')).toBe('15,2');
  expect(await values.save({ cover: true })).toBe(true);
  await one.refresh();
  expect([one.result.value?.Height, one.result.value?.Weight]).toEqual([98, 15.2]);
  await shown();
  expect(one.charts.height.value).toBeDefined();

  // What was typed here once and left gives way to what was measured since, in the list.
  const left = one.valuesToEdit();
  left.type('height', '97');
  const inList = valuesTyped(app, 'list', one.child);
  inList.update({ ...one.child, height: 98, weight: 15.2 });
  inList.type('height', '99');
  await inList.save();
  await one.refresh();
  expect(one.valuesToEdit().text('height')).toBe('99');
  // Saving the weight from the form must not bring back the 97 typed there earlier: the height
  // stays at the 99 from the list.
  left.type('weight', '15,3');
  await left.save();
  await one.refresh();
  expect([one.result.value?.Height, one.result.value?.Weight]).toEqual([99, 15.3]);

  // A correction that was given up is not sent later on.
  const editing = one.edit();
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  // Typed while the sheet is open. Closing it without a save makes `openEditForm` forget the 89.
  one.valuesToEdit().type('height', '89');
  app.layers.top?.close();
  await editing;
  expect(one.valuesToEdit().text('height')).toBe('99');
});
