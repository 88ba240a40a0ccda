import { expect, test, vi } from 'vitest';
import { syncSession } from '#shell/area.ts';
import { testApp } from '#test-app.ts';
import { measurementsOf } from '../../../../sample-school/measurements/measurement-book';
import type { StudentMeasurement } from '../records';
import { fetchPeriodChildren } from '../requests';
import { ChildResult } from './child-result';

async function openResult(wanted: (child: StudentMeasurement) => boolean) {
  const { app, school, signIn } = testApp({
    now: () => new Date('2025-10-15T08:00'),
    children: 60,
  });
  signIn('newer');
  await syncSession(app);
  const book = measurementsOf(school.schools[0]);
  const [period] = book.ofClass(app.session.classroom.ClassroomId ?? '');
  const argumentPeriod = {
    MeasurementPeriodId: period?.MeasurementPeriodId,
    MeasurementDate: period?.MeasurementDate,
  };
  const argumentStudentList = await fetchPeriodChildren(app.service, argumentPeriod);
  const argumentStudent = argumentStudentList.find(wanted);
  if (!argumentStudent) throw new Error('No such child');
  const page = new ChildResult(app, { argumentPeriod, argumentStudentList, argumentStudent });
  await page.start();
  return { app, school, page, children: argumentStudentList };
}

const isMeasured = ({ height, weight }: StudentMeasurement) => !!height && !!weight;

test('each child has three charts of its own; a failed one holds up no other', async () => {
  const { school, page, children } = await openResult(isMeasured);
  const { height, weight, weightForHeight } = page.charts;
  expect(page.result.value?.Height).toBe(page.child.height);
  expect(height.value?.child.at(-1)?.y).toBe(page.child.height);
  expect(weightForHeight.value?.child).toEqual([{ x: page.child.height, y: page.child.weight }]);

  school.faults.add({ path: 'detail-student', status: 500 });
  const before = page.index;
  await page.step(1);
  expect([page.result.value, height.value, page.result.state]).toEqual([
    undefined,
    undefined,
    'error',
  ]);
  while (!isMeasured(page.child)) page.step(1);
  expect(page.index).not.toBe(before);
  school.faults.add({ path: 'chart', status: 500 });
  await page.refresh();
  expect([height.failed, weight.failed].filter(Boolean)).toHaveLength(1);

  while (page.index > 0) void page.step(-1);
  void page.step(-1);
  expect(page.child).toBe(children.at(-1));
});

test('a child without a value gets it here; what was typed stays when that fails', async () => {
  const { app, school, page } = await openResult(({ height, weight }) => !height && !weight);
  expect([page.isMeasured, page.charts.height.state]).toEqual([false, 'loading']);
  const values = page.valuesToEdit();
  values.type('height', '98');
  values.type('weight', '15,2');
  school.faults.add({ path: 'MeasurementDetails', method: 'PUT', status: 500 });
  expect(await values.save(true)).toBe(false);
  expect(page.valuesToEdit().text('weight')).toBe('15,2');
  expect(await page.valuesToEdit().save(true)).toBe(true);
  await page.refresh();
  expect([page.result.value?.Height, page.result.value?.Weight]).toEqual([98, 15.2]);
  expect(page.charts.height.value).toBeDefined();

  // A correction that was given up is not sent later on.
  const editing = page.edit();
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  page.valuesToEdit().type('height', '89');
  app.layers.top?.close();
  await editing;
  expect(page.valuesToEdit().text('height')).toBe('98');
});
