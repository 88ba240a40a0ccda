/*
 * Checks ChildMonth against a test app with 60 children: its counts, the month it shows, the
 * sheets it opens and its reminders. openMonth starts from a child with an unmarked day, and the
 * tests then change records through the service or answer the layers as a user would. Calls that
 * wait for a sheet are started without await, or the test could not reach the line that closes it.
 */
import { expect, test, vi } from 'vitest';
import { EClassType } from '#session/records.ts';
import { testApp } from '#test-app.ts';
import { AttendanceStatus } from '../records';
import { fetchClassMonth, postAbsence } from '../requests';
import { periodRow } from '../rows';
import { changeStatus } from '../status-changes';
import { ChildMonth } from './child-month';

const now = new Date('2025-10-15T08:00');

/** The month of a child with a day that nobody has marked. */
async function openMonth(userName: string, classType: number = EClassType.mainClass) {
  const started = testApp({ now: () => now, children: 60 });
  started.signIn(userName);
  const { app, school } = started;
  const { classrooms } = school.schools[0];
  // The assigned class stays the first one, even when classType makes the query below look at
  // another class.
  app.storage.write('classroomAssignment', classrooms[0]);
  const classroom = classrooms.find(({ ClassType }) => ClassType === classType);
  const query = { classroomId: classroom?.ClassroomId ?? '', month: now, onlyUnmarked: true };
  const [student] = await fetchClassMonth(app.service, query);
  if (!student) throw new Error('Nobody has a day to make up for');
  // Having pickChild makes choosesChild true, which a later test compares with a month opened
  // without it.
  const month = new ChildMonth(app, { student, date: now, pickChild: async () => student });
  await month.start();
  return { ...started, month };
}

test.each([
  ['newer', EClassType.mainClass],
  ['manager', EClassType.subClass],
] as const)(
  'a day that was missed is made up for once the service has said so (%s)',
  async (userName, classType) => {
    const { app, month, school } = await openMonth(userName, classType);
    // The figures are taken before the change. With 3 days unmarked and 10 in class, the month
    // must show 2 and 11 afterwards.
    const { notCheckInDates = [], numNotCheckIn = 0, numInClass = 0 } = month.period.value ?? {};
    const [missed = now] = notCheckInDates;
    const run = month.makeUp(missed);
    await vi.waitFor(() => expect(app.layers.top).toBeDefined());
    // Marks the day in place of the sheet, which then closes without a result, so the month has to
    // learn of the change in another way.
    await changeStatus(app, 'makeUp', { ...month.child, status: 0 }, missed);
    app.layers.top?.close();
    await run;
    expect(school.log.at(-1)?.body).toMatchObject({ AbsenceReason: null, AttendanceImages: null });
    expect(month.period.value).toMatchObject({
      numNotCheckIn: numNotCheckIn - 1,
      numInClass: numInClass + 1,
    });
  },
);

test('a child of whom a notification only tells the id has its name, and is marked in its own class', async () => {
  const { app, month } = await openMonth('newer');
  const { studentId, classroomId } = month.child;
  // Apart from the id this row is blank, so the title and class expected below have to be found by
  // the month itself.
  const student = { ...periodRow({}), studentId };
  const opened = new ChildMonth(app, { student, date: now });
  await opened.start();
  expect(opened.child).toMatchObject({ studentId, classroomId });
  expect(opened.title).toBe(month.title);
  // Nor does the page know to whom it could change.
  expect([month.choosesChild, opened.choosesChild]).toEqual([true, false]);
});

test('of a week in two months each child shows the one with its missed day, until she turns the page', async () => {
  const { app, month } = await openMonth('manager');
  // The same child with another missed day, so the dates alone decide which month shows.
  const missing = (day: string) => ({ ...month.child, notCheckInDates: [new Date(day)] });
  const [first, other] = [missing('2025-09-30T00:00'), missing('2025-10-02T00:00')];
  // This Wednesday's week runs from 29 September to 5 October and so holds both missed days.
  const date = new Date('2025-10-01T08:00');
  const opened = new ChildMonth(app, { student: first, date, pickChild: async () => other });
  // getMonth counts from 0: 8 is September, 9 October and 7 August.
  expect(opened.month.getMonth()).toBe(8);
  await opened.chooseChild();
  expect(opened.month.getMonth()).toBe(9);
  // Once a month was turned to by hand, choosing a child whose missed day is in October no longer
  // moves it.
  await opened.showMonth(new Date('2025-08-01T00:00'));
  await opened.chooseChild();
  expect(opened.month.getMonth()).toBe(7);
});

test('a day that is read when one has gone back opens nothing', async () => {
  const { app, month } = await openMonth('newer');
  const [record] = month.period.value?.dayRecords ?? [];
  if (!record) throw new Error('Nothing is recorded');
  void month.openDay(record);
  // Follows openDay without an await between them, so the view has changed before the read can
  // answer.
  app.changes.views++;
  await vi.waitFor(() => expect(app.isWriting()).toBe(false));
  expect(app.layers.top).toBeUndefined();
});

test('an absence that lies ahead can be changed, but not into an arrival', async () => {
  // The 17th must lie ahead of the system clock as well. Timers stay real for the polling below.
  vi.useFakeTimers({ now, toFake: ['Date'] });
  const { app, month } = await openMonth('newer');
  const day = new Date('2025-10-17T00:00');
  const status = AttendanceStatus.absent;
  await postAbsence(app.service, month.child, { days: [day], status, reason: 'Bé về quê' });
  const ended = vi.fn();
  void month.openDay({ day, status }).then(ended);
  // The first layer is answered with true, the next with 'arrive'; each round waits until a layer
  // is there.
  for (const answer of [true, 'arrive']) {
    await vi.waitFor(() => expect(app.layers.top).toBeDefined());
    app.layers.top?.close(answer);
  }
  // An arrival would be asked about in one more sheet.
  await vi.waitFor(() => expect(ended).toHaveBeenCalled());
  vi.useRealTimers();
});

test('a reminder belongs to one child and month', async () => {
  const { app, month, school } = await openMonth('manager');
  const remind = month.remindTeachers();
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  app.layers.top?.close(true);
  await remind;
  // The request counts months from 1 and sends text, so October is '10' here although getMonth
  // gives 9.
  expect(school.log.at(-1)?.body).toMatchObject({ month: '10', year: '2025' });
  expect(month.wasReminded).toBe(true);
  // The child stays the same, so the month alone must clear the mark.
  await month.showMonth(new Date('2025-09-01T00:00'));
  expect(month.wasReminded).toBe(false);
});
