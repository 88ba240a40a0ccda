/*
 * Tests PeriodChildren against a sample school: typing, saving, loading again and sending results,
 * with faults put into the school's replies. Each test gets its own app and list from openPeriod,
 * types into a row's values, leaves the field to start a save and waits for that with settled.
 * What counts is then compared in up to three places: what the row shows, what the school's book
 * holds and how many PUT requests were logged. A colleague is played by changing the book's line
 * directly.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { measurementsOf } from '../../../../sample-school/measurements/measurement-book';
import { type ChildRow, PeriodChildren } from './period-children';

/**
 * Spread into a fault, this limits it to the saving of values, so that loads still get their
 * replies.
 */
const PUT = { path: 'MeasurementDetails', method: 'PUT' };

/** The newest period of the teacher's class, of which a part is still to be measured. */
async function openPeriod() {
  const { app, school, signIn } = testApp({
    now: () => new Date('2025-10-15T08:00'),
    children: 60,
  });
  signIn('newer');
  const classroom = school.schools[0].classrooms[0];
  const book = measurementsOf(school.schools[0]);
  const [period] = book.ofClass(classroom?.ClassroomId ?? '');
  if (!period) throw new Error('Never measured');
  const measurementPeriod = { MeasurementPeriodId: period.MeasurementPeriodId };
  // Closing must also set page.open to false, since send goes on to its question only while the
  // page is open.
  const close = vi.fn(() => {
    page.open = false;
  });
  const page = { id: 1, open: true, close, remove: vi.fn() };
  // A second PeriodChildren over the same app stands for leaving the page and opening it anew;
  // typed values outlive the first because they are looked up through the app.
  const open = () => new PeriodChildren(app, { measurementPeriod }, page);
  const list = open();
  await list.start();
  // Finds the book's own line, not a copy, so Object.assign on the result changes what the next
  // load reads.
  const stored = ({ values }: ChildRow) =>
    period.lines.find((line) => line.child.StudentId === values.child.studentId);
  // Counts refused requests as well as successful ones, from the start of the test.
  const sent = () => school.log.filter(({ method }) => method === 'PUT').length;
  return { app, school, book, list, open, page, period, stored, sent };
}

/**
 * Sets the whole text of the field and does not append: '1' followed by '15,2' gives '15,2'.
 * Typing alone sends nothing.
 */
function type({ values }: ChildRow, measure: 'height' | 'weight', text: string) {
  values.enter(measure);
  values.type(measure, text);
}

/**
 * Waits for the save that is under way at the time of the call; one that is started later needs
 * another call.
 */
const settled = async ({ values }: ChildRow) => values.saving;
const idsOf = (list: PeriodChildren) => list.rows.map(({ values }) => values.child.studentId);

test('a value is saved when its field is left; the cards keep their place while others are typed', async () => {
  const { list, stored, sent } = await openPeriod();
  const places = idsOf(list);
  // Without a comparer toSorted compares as text, which is enough here because known is 0, 1 or 2.
  expect(list.rows.map(({ known }) => known)).toEqual(
    list.rows.map(({ known }) => known).toSorted(),
  );
  const row = list.rows[0] as ChildRow;

  type(row, 'height', '98,5');
  row.values.leave();
  // While that is on its way, half a number stands in the next field.
  type(row, 'weight', '1');
  await settled(row);
  // Only the height went out. The '1' was in a field not yet left, so the weight is still null.
  expect(stored(row)).toMatchObject({ Height: 98.5, Weight: null });
  type(row, 'weight', '15,2');
  row.values.leave();
  await settled(row);
  expect(stored(row)).toMatchObject({ Height: 98.5, Weight: 15.2 });
  expect(sent()).toBe(2);
  expect(row.values.child.status).toBeDefined();
  const next = list.rows[1] as ChildRow;
  // While a field is being edited, a load keeps each row's old known. The first child has both
  // values by now but must stay where it was.
  next.values.enter('height');
  await list.refresh();
  expect(idsOf(list)).toEqual(places);

  next.values.leave();
  // No field is being edited any more, so known is counted anew: the first child now has 2 and
  // sinks below those with fewer.
  await list.refresh();
  expect(idsOf(list).indexOf(row.values.child.studentId)).toBeGreaterThan(0);
});

test('only what was typed is saved', async () => {
  const { list, stored, sent } = await openPeriod();
  const row = list.rows.at(-1) as ChildRow;
  const line = stored(row);
  Object.assign(line ?? {}, { Height: 100.24, Weight: 15 });
  await list.refresh();
  // The field shows one decimal, but the book must keep 100.24: entering and leaving the field
  // without typing is no change and sends nothing.
  expect(row.values.text('height')).toBe('100,2');

  row.values.enter('height');
  row.values.leave();
  // '15,' reads as 15, which is already stored, so no PUT goes out and the text is tidied to '15'.
  type(row, 'weight', '15,');
  row.values.leave();
  expect([sent(), row.values.text('weight')]).toEqual([0, '15']);

  // An emptied field is a change and is stored as null. The height must not go along in its
  // rounded form.
  type(row, 'weight', '');
  row.values.leave();
  await settled(row);
  expect(line).toMatchObject({ Height: 100.24, Weight: null });
});

test('a value that was not saved stays and is marked, also when the page is opened anew', async () => {
  const { app, school, list, open, stored } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  // The first failure meets the save on leaving the field, the second the quiet try at the end of
  // again.start(), so the value is still marked after the page has opened anew.
  school.faults.add({ ...PUT, status: 500, times: 2 });
  type(row, 'height', '98');
  row.values.leave();
  await settled(row);
  expect(app.toasts.toast?.kind).toBe('error');
  expect([row.values.text('height'), row.values.failed]).toEqual(['98', ['height']]);

  const again = open();
  await again.start();
  const [same] = again.rows as [ChildRow];
  expect([same.values.text('height'), same.values.failed]).toEqual(['98', ['height']]);
  // The load behind show settles waiting values before it reads the list. This third try gets
  // through, so the child has one known value and drops out of the 'notMeasured' rows.
  void again.show('notMeasured');
  await vi.waitFor(() => expect(again.children.loading).toBe(false));
  expect(stored(row)?.Height).toBe(98);
  expect(idsOf(again)).not.toContain(row.values.child.studentId);
  expect(same.values.failed).toEqual([]);
});

test('once the connection is back, all that was typed without it is saved', async () => {
  const { school, list, stored } = await openPeriod();
  const rows = list.rows.slice(0, 4);
  school.faults.add({ ...PUT, cut: true, times: 3 });
  for (const row of rows) {
    type(row, 'height', '98');
    row.values.leave();
    await settled(row);
  }
  // Nothing here asks for the further tries: each successful save calls onSaved, which starts the
  // next waiting child. That promise is not handed out, hence the polling.
  await vi.waitFor(() => expect(rows.flatMap(({ values }) => values.failed)).toEqual([]));
  expect(rows.map((row) => stored(row)?.Height)).toEqual([98, 98, 98, 98]);
});

test('a correction during a save is sent after it; a load waits for both', async () => {
  const { school, list, stored } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  school.faults.add({ ...PUT, delay: 20, times: 2 });
  type(row, 'height', '89');
  row.values.leave();
  type(row, 'height', '98');
  row.values.leave();
  // Neither save was awaited, so 98 was typed while 89 was on its way. The load settles first, and
  // settling must cover the correction too, or the reply could bring back 89.
  await list.refresh();
  expect(stored(row)?.Height).toBe(98);
  expect([row.values.text('height'), row.values.failed]).toEqual(['98', []]);
});

test('a correction that is saved under another page no longer waits on its own', async () => {
  const { app, school, list, stored, sent } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  void app.layers.show(() => null);
  const { top } = app.layers;
  school.faults.add({ ...PUT, delay: 100 });
  for (const text of ['89', '98']) {
    type(row, 'height', text);
    app.layers.noteEntry();
    row.values.leave();
    // The count stays at 1 in the second round as well: the first PUT is held up for 100 ms, and
    // the correction waits behind it.
    await vi.waitFor(() => expect(sent()).toBe(1));
  }
  void app.layers.show(() => null);
  await settled(row);
  // The layer that was on top during typing is covered by now, yet its count of unsaved entries
  // must return to 0 once the correction is stored.
  expect([stored(row)?.Height, top?.unsaved]).toEqual([98, 0]);
});

test.each(['98', ''])(
  'a slip that is saved while she is back in its field becomes "%s"',
  async (text) => {
    const { school, list, stored, sent } = await openPeriod();
    const row = list.rows[0] as ChildRow;
    school.faults.add({ ...PUT, delay: 100 });
    type(row, 'height', '89');
    row.values.leave();
    // The PUT has to be under way before she returns to the field, or there would be no overlap to
    // test.
    await vi.waitFor(() => expect(sent()).toBe(1));
    row.values.enter('height');
    await settled(row);
    row.values.type('height', text);
    row.values.leave();
    await settled(row);
    // Number('') is 0, so the emptied field is expected as null and '98' as 98.
    expect(stored(row)?.Height).toBe(Number(text) || null);
  },
);

test('a slip that was put right is not what stays, though its answer got lost', async () => {
  const { school, list, open, stored } = await openPeriod();
  const row = list.rows.at(-1) as ChildRow;
  Object.assign(stored(row) ?? {}, { Height: 98 });
  await list.refresh();
  school.faults.add({ ...PUT, cut: true });
  type(row, 'height', '89');
  row.values.leave();
  // The correction equals the height that was read at first, so by that measure nothing has
  // changed. It must be sent all the same, because the 89 whose answer was cut may have reached
  // the book.
  type(row, 'height', '98');
  row.values.leave();
  // Meanwhile she leaves the page and comes back.
  const again = open();
  await again.start();
  expect(stored(row)?.Height).toBe(98);
  expect(again.rows.flatMap(({ values }) => values.failed)).toEqual([]);
});

test('a value is not lost when its field is left while an older one gets its next try', async () => {
  const { school, list, stored } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  school.faults.add({ ...PUT, status: 500 });
  type(row, 'height', '98');
  row.values.leave();
  await settled(row);
  type(row, 'weight', '15,2');
  // This try starts with the height alone, as the weight is still being edited. Leaving the field
  // right after must add the weight to the running save: awaiting nextTry is enough to find both
  // stored.
  const nextTry = row.values.save();
  row.values.leave();
  await nextTry;
  expect(stored(row)).toMatchObject({ Height: 98, Weight: 15.2 });
});

test('a value typed while the list is read again is not undone by the older reply', async () => {
  const { school, list } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  school.faults.add({ path: 'Measurements/detail', delay: 20 });
  const load = list.refresh();
  await Promise.resolve();
  type(row, 'height', '98');
  row.values.leave();
  await load;
  // A save during a load makes onSaved call children.change, and loading can last beyond the first
  // reply, so the check waits until it has ended.
  await vi.waitFor(() => expect(list.children.loading).toBe(false));
  expect([row.values.text('height'), row.values.child.height]).toEqual(['98', 98]);
});

test('results are sent once, after the last value, with the number of those still missing', async () => {
  const { app, school, list, period, stored } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  type(row, 'height', '98');
  row.values.leave();
  // Counts by known from the last load, so the 98 just typed is not in it yet. The load inside
  // send brings that one and the colleague's child, hence missing - 2 below.
  const missing = list.count('notMeasured');
  Object.assign(stored(list.rows[1] as ChildRow) ?? {}, { Height: 99, Weight: 15 });
  const sending = list.send();
  // Comes while the first send is still preparing and must end without a question of its own, so
  // only one layer is open.
  await list.send();
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  expect([app.layers.openCount, stored(row)?.Height]).toEqual([1, 98]);
  // A colleague has measured one, too.
  expect(list.count('notMeasured')).toBe(missing - 2);

  // A reply of false means that the results did not go out: an error is shown, and neither the
  // list nor the period counts as sent.
  school.faults.add({ path: 'notify', body: false });
  app.layers.top?.close(true);
  await sending;
  expect([app.toasts.toast?.kind, list.justSent, period.isSent]).toEqual(['error', false, false]);

  const sendAgain = async () => {
    const again = list.send();
    await vi.waitFor(() => expect(app.layers.top).toBeDefined());
    app.layers.top?.close(true);
    await again;
    expect([list.justSent, period.isSent]).toEqual([true, true]);
  };
  await sendAgain();
  type(row, 'weight', '15');
  row.values.leave();
  await settled(row);
  // The save itself cleared the kept values through onSaved, without a load.
  expect(list.justSent).toBe(false);

  await sendAgain();
  // The colleague goes on.
  Object.assign(stored(list.rows[1] as ChildRow) ?? {}, { Height: 97 });
  await list.refresh();
  // Nothing was saved here this time. The load brought 97 in place of 99, so the list no longer
  // equals the values kept when sending.
  expect(list.justSent).toBe(false);
});

test('a value counts as unknown to the parents, also when the reply does not say so', async () => {
  const { school, list } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  // The reply leaves out isSent, and the child must still end up with false, or the changed value
  // would not count as unsent.
  school.faults.add({ ...PUT, body: { Height: 98 } });
  type(row, 'height', '98');
  row.values.leave();
  await settled(row);
  expect([row.values.child.height, row.values.child.isSent]).toEqual([98, false]);
});

test('nothing is sent to the parents while a value waits to be saved', async () => {
  const { app, school, list } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  school.faults.add({ ...PUT, status: 500, times: 2 });
  type(row, 'height', '98');
  row.values.leave();
  await list.send();
  // The failed save makes the preparation return false, so send ends before it asks.
  expect(app.layers.top).toBeUndefined();
});

test('one types heights, a colleague weights: both stand; the same value shows twice', async () => {
  const { app, list, stored, sent } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  const line = stored(row) ?? {};
  type(row, 'height', '98');
  // The row still holds the weight from the last load. Saving the height must not carry that old
  // weight over the colleague's 15.2.
  Object.assign(line, { Weight: 15.2 });
  row.values.leave();
  await settled(row);
  expect(line).toMatchObject({ Height: 98, Weight: 15.2 });

  type(row, 'height', '97');
  Object.assign(line, { Height: 99 });
  row.values.leave();
  await settled(row);
  // The count stays at 1: the book has 99 where 98 was last known here, so 97 is held back and
  // both values show. Calling save after that does write 97.
  expect([sent(), row.values.text('height'), row.values.othersText('height')]).toEqual([
    1,
    '97',
    '99',
  ]);
  expect(app.toasts.toast?.text).toMatch('đã thay đổi');
  await row.values.save();
  expect(line).toMatchObject({ Height: 97 });
});

test("a colleague's value waits until a field is left; what was typed over the old one is not sent", async () => {
  const { app, list, stored, sent } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  const { values } = row;
  const colleague = async (Height: number) => {
    Object.assign(stored(row) ?? {}, { Height });
    await list.refresh();
  };
  await colleague(97.24);
  values.enter('height');
  await colleague(98);
  expect(values.text('height')).toBe('97,2');
  values.leave();
  // She typed nothing, so on leaving the field its old text gives way to the colleague's 98.
  expect([values.text('height'), values.failed, sent()]).toEqual(['98', [], 0]);

  // Both texts differ from the 98 she started from, while the book moved to 99 in between, so
  // neither may be sent.
  for (const text of ['89', '']) {
    values.enter('height');
    await colleague(99);
    values.type('height', text);
    values.leave();
    await settled(row);
    expect([sent(), values.text('height'), values.othersText('height')]).toEqual([0, text, '99']);
    expect(app.toasts.toast?.text).toMatch('đã thay đổi');
    app.toasts.close();
    // Drops the typed text, so that the next round starts from 98 again.
    values.forget();
    await colleague(98);
  }

  // Both have measured the same.
  values.enter('height');
  await colleague(99);
  // What she typed is what the book now has, so there is nothing to send. The text is not held on
  // to either, and the later 98 shows.
  values.type('height', '99');
  values.leave();
  await settled(row);
  await colleague(98);
  expect([sent(), values.text('height'), values.failed]).toEqual([0, '98', []]);
});

test("a colleague's weight that comes while a height is being saved is not written over unseen", async () => {
  const { school, list, stored, sent } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  Object.assign(stored(row) ?? {}, { Weight: 15.2 });
  school.faults.add({ ...PUT, delay: 100 });
  type(row, 'height', '98');
  row.values.leave();
  row.values.enter('weight');
  await vi.waitFor(() => expect(sent()).toBe(1));
  // When she types 16,4 the row does not show the colleague's 15,2 yet. Her value was meant to
  // replace an older one, so it is kept back and marked.
  row.values.type('weight', '16,4');
  row.values.leave();
  await settled(row);
  expect(stored(row)).toMatchObject({ Height: 98, Weight: 15.2 });
  expect([row.values.failed, row.values.othersText('weight')]).toEqual([['weight'], '15,2']);
});

test("a colleague's height is not written over by going on to the weight, only by another try", async () => {
  const { list, stored } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  type(row, 'height', '89');
  Object.assign(stored(row) ?? {}, { Height: 98 });
  row.values.leave();
  await settled(row);
  // Leaving the weight field starts a save for the same child, whose height is still in dispute.
  // Both values then wait until save is called outright, which writes 89 over 98.
  type(row, 'weight', '16,4');
  row.values.leave();
  await settled(row);
  expect(stored(row)?.Height).toBe(98);
  expect(row.values.failed).toEqual(['height', 'weight']);
  expect(await row.values.save()).toBe(true);
  expect(stored(row)).toMatchObject({ Height: 89, Weight: 16.4 });
});

test('nobody leaves without hearing whose value could not be saved', async () => {
  const { app, school, list, stored, sent } = await openPeriod();
  const row = list.rows[0] as ChildRow;
  school.faults.add({ ...PUT, status: 400, times: 2 });
  type(row, 'height', '98');
  // The height's field was never left; mayClose does that itself before it waits.
  const leaving = list.mayClose();
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  // What was still in its field is sent, and after a refusal not tried again by itself.
  expect(sent()).toBe(1);
  // An answer of false means leaving without the value, and mayClose allows it because she has
  // been told the name.
  app.layers.top?.close(false);
  expect(await leaving).toBe(true);

  const another = list.mayClose();
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  school.faults.clear();
  app.layers.top?.close(true);
  expect(await another).toBe(true);
  expect(stored(row)?.Height).toBe(98);
});

test('parents are told once, also when the answer to that got lost', async () => {
  const { app, school, list, period } = await openPeriod();
  school.faults.add({ path: 'notify', cut: true });
  const sending = list.send();
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  app.layers.top?.close(true);
  await sending;
  // The request did reach the school. Reading the children again shows them as sent, so the lost
  // answer counts as success and no second notification goes out.
  expect([app.toasts.toast?.kind, list.justSent, period.isSent]).toEqual(['success', true, true]);
  expect(school.log.filter(({ path }) => path.endsWith('notify'))).toHaveLength(1);
});

test('a period that a colleague deletes closes with a word, in place of failing for each child', async () => {
  const { app, book, list, page } = await openPeriod();
  book.periods = [];
  await list.send();
  expect(page.close).toHaveBeenCalledOnce();
  // The one open layer is the word about the deleted period. Closing the page has set page.open to
  // false, so the question about sending does not follow.
  expect(app.layers.openCount).toBe(1);
});
