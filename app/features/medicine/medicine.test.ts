/*
 * Runs the medicine lists, the request page and the month of a child against a sample school, and
 * checks what each shows after writes, failures and changes by others. A shared start signs a user
 * in, gives one child two known requests and returns helpers that read the list as short text and
 * answer questions on screen. Tests change the school's own objects to act as a colleague or a
 * parent, and add faults to make calls fail. The clock is held at a fixed morning, since much
 * depends on which doses are today's.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { medicineOf } from '../../../sample-school/medicine/instructions';
import { RequestDetail } from './detail/request-detail';
import type { DayLine } from './lists/day-requests';
import { EMedicineGroupType, MedicineLists } from './lists/medicine-lists';
import { StudentMedicine } from './month/student-medicine';
import { outcomeOf } from './outcomes';
import { type DayRow, mayBe, EMedicineUsedStatus as Use } from './records';
import { medicineResults } from './results';

beforeEach(() => {
  // Just the date is faked, so real timeouts and the waiting helpers still run. The day is a
  // Wednesday, which leaves three school days in a row for the longer request.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-10-15T10:00') });
});
afterEach(() => {
  // Gives the real clock back, so a test that moved the time doesn't affect the next.
  vi.useRealTimers();
});

/**
 * Part of the path under which a result is written; used both to make that call fail and to count
 * the calls.
 */
const CONFIRM = 'MedicineMessages/Confirm';

/** A class in which one child has a request with two doses today and another for three days. */
async function start(userName = 'teacher') {
  // The app gets its time through a function, so it follows the faked clock when a test moves it.
  const started = testApp({ now: () => new Date(), children: 50 });
  const { app, school } = started;
  await started.enter(userName);
  const medicine = medicineOf(school.schools[0]);
  const [child] = school.schools[0].childrenOf(app.session.classroom.ClassroomId ?? '');
  if (!child) throw new Error('No child');
  // The child's sample requests are taken away first, so that the two made below are the whole of
  // what `seen` can report.
  for (const { MedicineMessageId } of medicine.of(child)) medicine.withdraw(MedicineMessageId);
  // One day with two doses, told as "a" by `seen`. Whatever other request the child has is told as
  // "b".
  const twice = medicine.parentAsks(child, 1, 2);
  const long = medicine.parentAsks(child, 3);

  // Lists are opened after the requests exist, so the first load already holds them.
  const openLists = async () => {
    const lists = new MedicineLists(app);
    await lists.start();
    return lists;
  };
  const lists = await openLists();
  /** What the list says of the child: "new" or what became of each dose. */
  const seen = (of = lists) =>
    groupsOf(of.day.lines)
      .flatMap(({ name, rows }) => rows.map((row) => ({ name, row })))
      .filter(({ row }) => row.request.child.studentId === child.StudentId)
      .map(({ name, row }) => `${name} ${row.request.id === twice.MedicineMessageId ? 'a' : 'b'}`)
      .sort()
      .join(', ');
  // Reads the lines anew on each call. A received request gives one row per dose of the day, a new
  // one a single row.
  const rowsOf = (id: string, of = lists) =>
    of.day.lines.filter((line): line is DayRow => isRow(line) && line.request.id === id);
  const answer = async (result: unknown) => {
    // Waits for the question and also for the reading that `give` starts beside it, so that the
    // answer comes when the list is up to date.
    await vi.waitFor(() =>
      expect([!!app.layers.top, lists.day.loaded.loading]).toEqual([true, false]),
    );
    app.layers.top?.close(result);
  };
  const give = (row: DayRow | undefined, status: typeof Use.used | typeof Use.notUse) => {
    // A missing row fails here with a clear message rather than somewhere inside the model.
    if (!row) throw new Error('No such row');
    // Both have to run together: `give` doesn't finish until its question is answered, and
    // `answer` waits for that question to appear.
    return Promise.all([lists.day.give(row, status), answer(true)]);
  };
  const receiveBoth = async () => {
    for (const { MedicineMessageId } of [twice, long]) {
      // Looked up inside the loop, because receiving the first request reads the list again and
      // replaces the rows.
      const [row] = rowsOf(MedicineMessageId);
      if (row) await lists.day.receive(row);
    }
  };
  const openDetail = async (id: string) => {
    const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };
    const detail = new RequestDetail(app, { argumentMedicine: { id } }, page);
    await detail.start();
    return { detail, page };
  };
  // Calls that reached the school with a result. An empty list proves that nothing was sent,
  // whatever the screen says.
  const confirmed = () => school.log.filter(({ path }) => path.includes(CONFIRM));
  return {
    ...{ app, school, medicine, child, twice, long, lists, seen, rowsOf, answer, give },
    ...{ receiveBoth, openDetail, openLists, confirmed, signIn: started.signIn },
  };
}

const isRow = (line: DayLine): line is DayRow => typeof line === 'object' && 'request' in line;

function groupsOf(lines: readonly DayLine[]) {
  const groups: { name: string; count: number | undefined; rows: DayRow[] }[] = [];
  for (const line of lines) {
    // A row joins the last head before it. The filter is no head and is skipped, so the "day"
    // group stays empty as long as no filter is chosen.
    if (isRow(line)) groups.at(-1)?.rows.push(line);
    else if (line !== 'filter') groups.push({ name: `${line.name}`, count: line.count, rows: [] });
  }
  return groups;
}

test('the doses of a class stay in sight when another page changes the class', async () => {
  const { app, school, lists, seen } = await start();
  const before = seen();
  const [, other] = school.schools[0].classrooms;
  if (!other) throw new Error('Only one class');
  // Changes the class in the session, as another page would. The lists hold a choice of their own
  // and must keep asking for the first class, even after a refresh.
  app.session.selectClass(other);
  await lists.refresh();
  expect([before, seen()]).toEqual(Array(2).fill('new a, new b'));
});

test('requests are received and each dose recorded for itself', async () => {
  const { seen, receiveBoth, rowsOf, give, twice, long, lists } = await start();
  expect(seen()).toBe('new a, new b');
  await receiveBoth();
  // Once received, each dose has its own row: two for the first request, and for the longer one
  // just the dose of today.
  expect(seen()).toBe('1 a, 1 a, 1 b');
  const said = () =>
    rowsOf(twice.MedicineMessageId).map(({ request, dose }) => outcomeOf(request, dose));
  expect(said()).toEqual(['Chưa dùng thuốc, lần\u00a01/2', 'Chưa dùng thuốc, lần\u00a02/2']);
  // The later of the two is tapped on purpose, to show that the result goes to the dose that was
  // tapped.
  const second = rowsOf(twice.MedicineMessageId)[1];
  await give(second, Use.used);
  // The school must have changed that one dose and left its sibling waiting.
  for (const { MedicineMessageDetailId: id, Status } of twice.doses) {
    expect(Status).toBe(id === second?.dose.id ? Use.used : Use.waitingForUse);
  }
  // What is left is the later one, whichever was tapped.
  expect(said()).toEqual([
    'Chưa dùng thuốc, lần\u00a02/2',
    expect.stringMatching(/^Đã dùng thuốc, lần\u00a01\/2 \(.+\)$/),
  ]);
  // A result in one request must not touch the doses of the other, on this day or the following
  // ones.
  expect(long.doses.map(({ Status }) => Status)).toEqual([1, 1, 1]);
  expect(seen()).toBe('1 a, 1 b, 3 a');
  for (const { name, count, rows } of groupsOf(lists.day.lines)) {
    // The name stands on both sides so that a failure tells which group is wrong. The head of the
    // day has no count to compare.
    if (name !== 'day') expect([name, count]).toEqual([name, rows.length]);
  }
});

test('on a day off inside its period a request can be received, but nothing is to be given', async () => {
  const { app, medicine, child, lists, seen, rowsOf, openDetail } = await start();
  // Seven days from Wednesday reach past the weekend, so the Sunday lies inside the period without
  // a dose of its own.
  const { MedicineMessageId, doses } = medicine.parentAsks(child, 7);
  const sunday = new Date('2025-10-19T00:00');
  await lists.day.show(sunday);
  expect(seen()).toBe('new b');
  const [row] = rowsOf(MedicineMessageId);
  if (row) await lists.day.receive(row);
  // After receiving there is nothing left to do on that day, so even the head and the filter go.
  expect(lists.day.lines).toEqual([]);

  const { detail } = await openDetail(MedicineMessageId);
  // The length is counted in days with doses and not in days of the calendar.
  expect(detail.request).toMatchObject({ days: doses.length, lastsSeveralDays: true });
  const month = new StudentMedicine(app, { student: { studentId: child.StudentId } });
  await month.load();
  month.chooseDay(sunday);
  // The month of the child agrees with the list: it names the day off and shows no request for it.
  expect([month.dayOff, month.requests]).toEqual(['Nghỉ cuối tuần', []]);
});

test('odd replies lose no request', async () => {
  const { school, lists } = await start();
  const row = { MedicineMessageId: 'twice', Status: 1, MedicineTypeList: '2, x' };
  const MedicineMessages = [
    row,
    { ...row, MedicineMessageId: 'TWICE' },
    null,
    { MedicineMessageId: 'unknown state', Status: 3 },
    { MedicineMessageId: 'no result', Status: 2, MedicineMessageDetailId: 'dose' },
  ];
  // Replaces the body of the next reply. Two ids differ in case alone, one entry is null, and one
  // has been received but brings no status for its dose.
  school.faults.add({ path: 'ByDate', body: { MedicineMessages } });
  await lists.day.load();
  const found = groupsOf(lists.day.lines).map(({ name, rows }) => [
    name,
    ...rows.map(({ request }) => request.id),
  ]);
  // The two spellings become one request, the null is passed over, and the dose without a status
  // counts as waiting.
  expect(found).toEqual([['new', 'twice'], ['day'], ['1', 'no result']]);
  // The part of the type list that is no number comes out as 4 instead of being dropped.
  expect(lists.day.lines.find(isRow)?.request.types).toEqual([2, 4]);
});

test.each(['the list', 'the request'])(
  'what was recorded in %s shows everywhere, though no list can be read again',
  async (where) => {
    const { school, child, long, app, lists, seen, receiveBoth, rowsOf, give, openDetail } =
      await start();
    await receiveBoth();
    // The month is loaded before anything is recorded, so it holds older figures that the result
    // must later correct.
    const month = new StudentMedicine(app, { student: { studentId: child.StudentId } });
    await month.load();
    const { detail } = await openDetail(long.MedicineMessageId);
    const before = month.summary?.counts;
    await lists.refresh();
    const student = () =>
      lists.shownStudents.find(({ studentId }) => studentId === child.StudentId)?.counts;
    // List and month have to agree at the start, or their agreement at the end would prove little.
    expect(student()).toEqual(before);

    // From here the three reads fail, more often than the test calls them. What shows afterwards
    // can't have come from the school.
    for (const path of ['ByDate', 'MedicineMessages/Students', 'InMonthByStudentId']) {
      school.faults.add({ path, status: 500, times: 9 });
    }
    // The same dose is recorded from either place, and the expectations below are the same for
    // both.
    if (where === 'the list') await give(rowsOf(long.MedicineMessageId)[0], Use.used);
    else if (detail.currentDoses[0]) await detail.record(detail.currentDoses[0], Use.used);
    await Promise.all([lists.refresh(), month.load(), detail.refresh()]);

    expect(seen()).toBe('1 a, 1 a, 3 b');
    // Three doses, one of them given, leave two waiting.
    expect(detail.request?.counts).toEqual({ waitingForUse: 2, notUse: 0, used: 1 });
    expect(student()).toEqual(month.summary?.counts);
    // One dose moves from waiting to used, and the other figures stay as they were.
    expect(month.summary?.counts).toEqual({
      ...before,
      waitingForUse: (before?.waitingForUse ?? 0) - 1,
      used: (before?.used ?? 0) + 1,
    });
    // Makes sure that the reads did fail; otherwise the test would pass on fresh data.
    expect([lists.day.loaded.failed, month.loaded.failed]).toEqual(['refreshing', 'refreshing']);
  },
);

test('a child waits for no dose of today that was given, here or by a colleague', async () => {
  const { medicine, child, twice, long, lists, receiveBoth, rowsOf, give } = await start();
  // With the shorter request withdrawn, the answer depends on a single dose of today.
  medicine.withdraw(twice.MedicineMessageId);
  await receiveBoth();
  const waits = () =>
    lists.shownStudents.find(({ studentId }) => studentId === child.StudentId)?.waitsToday;
  expect(waits()).toBe(true);
  const [today] = long.doses;
  if (!today) throw new Error('No dose today');
  // Written straight into the school, as if a colleague had given the dose; the app hasn't heard
  // of it yet.
  today.Status = Use.used;
  lists.chooseGroup(EMedicineGroupType.byStudent);
  // Switching to the children starts a load without waiting for it, so the new answer has to be
  // awaited here.
  await vi.waitFor(() => expect(waits()).toBe(false));
  // The dose is put back to waiting, so that the same outcome can be reached by a result recorded
  // here.
  today.Status = Use.waitingForUse;
  await lists.refresh();
  await give(rowsOf(long.MedicineMessageId)[0], Use.used);
  expect(waits()).toBe(false);
});

test('a result that was not saved leaves the dose open, and its row says so to her alone', async () => {
  const { school, app, long, seen, receiveBoth, rowsOf, give, signIn } = await start();
  await receiveBoth();
  // One failure, so the second attempt further down gets through.
  school.faults.add({ path: CONFIRM, status: 500 });
  await give(rowsOf(long.MedicineMessageId)[0], Use.used);
  const unsaved = () => {
    const [row] = rowsOf(long.MedicineMessageId);
    return row && medicineResults(app).unsaved(row.dose);
  };
  // The dose stays among the waiting ones, while the result that failed is remembered beside it.
  expect([seen(), unsaved()]).toEqual(['1 a, 1 a, 1 b', Use.used]);
  expect(app.toasts.toast?.kind).toBe('error');
  signIn('manager');
  // The unsaved result belongs to the user who tried to record it, and it is back when she signs
  // in again.
  expect(unsaved()).toBeUndefined();
  signIn('teacher');
  await give(rowsOf(long.MedicineMessageId)[0], Use.notUse);
  // A result that is saved takes the place of the unsaved one, even where the two differ.
  expect([seen(), unsaved()]).toEqual(['1 a, 1 a, 2 b', undefined]);
});

test('where only the replies got lost, the request is received and the dose not open any more', async () => {
  const { school, app, long, seen, receiveBoth, rowsOf, give } = await start();
  // The school carries out the call but its reply never arrives, so the app has to find out that
  // the write succeeded.
  school.faults.add({ path: 'MedicineMessages/Approve', cut: true });
  await receiveBoth();
  school.faults.add({ path: CONFIRM, cut: true });
  await give(rowsOf(long.MedicineMessageId)[0], Use.used);
  const [row] = rowsOf(long.MedicineMessageId);
  // The outcome is the same as if both replies had come, with no unsaved result left on the row.
  expect(seen()).toBe('1 a, 1 a, 3 b');
  expect(row && medicineResults(app).unsaved(row.dose)).toBeUndefined();
});

test('a second tap writes nothing; a result can be taken back', async () => {
  const { long, confirmed, receiveBoth, openDetail, answer } = await start();
  await receiveBoth();
  const { detail } = await openDetail(long.MedicineMessageId);
  const [dose] = detail.currentDoses;
  if (!dose) throw new Error('No dose today');
  // Both start before either has finished, as with a quick double tap. The first one counts, and
  // the second, though it asks for another result, sends nothing.
  await Promise.all([detail.record(dose, Use.used), detail.record(dose, Use.notUse)]);
  expect(confirmed()).toHaveLength(1);
  // Read again, because the dose taken above still has the status from before the write.
  const [given] = detail.currentDoses;
  if (given) await Promise.all([detail.changeResult(given), answer(Use.waitingForUse)]);
  // Taking back returns the dose to waiting in the school as well, and the other days are
  // untouched.
  expect(long.doses.map(({ Status }) => Status)).toEqual([1, 1, 1]);
  expect(detail.currentDoses[0]?.status).toBe(Use.waitingForUse);
});

test.each(['the list', 'the request'])(
  'what a colleague has recorded meanwhile is told in %s, not written over',
  async (where) => {
    const { app, school, lists, long, seen, confirmed, receiveBoth, rowsOf, openDetail } =
      await start();
    await receiveBoth();
    // The row and the dose are fetched before the colleague's change, so both carry an outdated
    // status into the write.
    const [row] = rowsOf(long.MedicineMessageId);
    const { detail } = await openDetail(long.MedicineMessageId);
    const [dose] = detail.currentDoses;
    if (!row || !dose || !long.doses[0]) throw new Error('No dose today');
    long.doses[0].Status = Use.notUse;
    if (where === 'the list') {
      // The list itself can't be read again.
      school.faults.add({ path: 'ByDate', status: 500, times: 9 });
      const given = lists.day.give(row, Use.used);
      // The question is confirmed by hand here, and even that yes must not overwrite the other
      // result.
      await vi.waitFor(() => expect(app.layers.top).toBeTruthy());
      app.layers.top?.close(true);
      await given;
    } else {
      // On the request page no question has to be answered; the attempt itself brings back the
      // colleague's result.
      await detail.record(dose, Use.used);
      expect(detail.currentDoses[0]?.status).toBe(Use.notUse);
      await lists.refresh();
    }
    // No result was sent, and the dose stands under 2, as the colleague left it.
    expect([confirmed(), seen()]).toEqual([[], '1 a, 1 a, 2 b']);
    expect(app.toasts.toast?.text).toContain('Không dùng thuốc');
  },
);

test("tomorrow's dose can't be given today", async () => {
  const { lists, long, receiveBoth, rowsOf } = await start();
  await receiveBoth();
  const answers = () =>
    rowsOf(long.MedicineMessageId).map(({ dose }) => [
      mayBe(dose, Use.used),
      mayBe(dose, Use.notUse),
    ]);
  // Today both answers are open. For the dose of the next day, "used" is refused while "not used"
  // can already be told.
  expect(answers()).toEqual([[true, true]]);
  await lists.day.show(new Date('2025-10-16T00:00'));
  expect(answers()).toEqual([[false, true]]);
});

test("past midnight, yesterday's dose is not taken for today's", async () => {
  const { long, confirmed, receiveBoth, openDetail } = await start();
  await receiveBoth();
  const { detail } = await openDetail(long.MedicineMessageId);
  const [shown] = detail.currentDoses;
  // The clock passes midnight while the page stays open, so the dose in hand is now yesterday's.
  vi.setSystemTime(new Date('2025-10-16T08:00'));
  if (shown) await detail.record(shown, Use.used);
  expect(confirmed()).toEqual([]);
  // The attempt sends nothing, and the page moves on to the second day of the request.
  expect(detail.currentDoses[0]?.id).toBe(long.doses[1]?.MedicineMessageDetailId);
});

test('another class, another child: nothing of the one before is left, however late it comes', async () => {
  const { app, school, lists, child } = await start('manager');
  const other = school.schools[0].classrooms[1];
  // The reply for the first class is held back, so that the class changes while it is still on its
  // way.
  school.faults.add({ path: 'ByDate', delay: 50 });
  const late = lists.day.load();
  if (other) lists.choice.chooseClass(other);
  // Both are awaited, so the late reply has arrived before the list is checked.
  await Promise.all([late, lists.refresh()]);
  const ids = new Set(
    school.schools[0].childrenOf(other?.ClassroomId ?? '').map((c) => c.StudentId),
  );
  expect(
    lists.day.lines.filter(isRow).every(({ request }) => ids.has(request.child.studentId)),
  ).toBe(true);

  const month = new StudentMedicine(app, { student: { studentId: child.StudentId } });
  await month.load();
  // Guards the check that follows: there must be something to clear before its absence means
  // anything.
  expect(month.requests.length).toBeGreaterThan(0);
  // Not awaited on purpose. The old child's figures and requests have to go at once, not when the
  // new ones arrive.
  void month.show({ student: { studentId: [...ids][0] ?? '' } });
  expect([month.summary, month.requests]).toEqual([undefined, []]);
});

test('a manager narrows both views to chosen children; those of another class leave', async () => {
  const { app, school, lists, child, seen, receiveBoth } = await start('manager');
  await receiveBoth();
  const summary = { studentId: child.StudentId, classroomId: child.ClassroomId };
  // The search page is replaced by one that returns the same child each time it is opened.
  vi.spyOn(app.navigator, 'open').mockResolvedValue(summary);
  // A filter is set beforehand to show that finding a child clears it; otherwise the waiting doses
  // would stay hidden.
  lists.day.filterBy(Use.used);
  await lists.findChild();
  // Choosing the same child twice must leave one entry.
  await lists.findChild();
  expect(seen()).toBe('1 a, 1 a, 1 b');
  expect(lists.choice.children).toHaveLength(1);
  const shown = lists.day.lines.filter(isRow).map(({ request }) => request.child.studentId);
  // Taken together, the day and the month show no child but the chosen one.
  expect(new Set([...shown, ...lists.shownStudents.map(({ studentId }) => studentId)])).toEqual(
    new Set([child.StudentId]),
  );
  const another = school.schools[0].classrooms.find((one) => one.ClassroomId !== child.ClassroomId);
  if (another) lists.choice.chooseClass(another);
  // A chosen child belongs to a class, so picking a different one empties the choice.
  expect(lists.choice.children).toEqual([]);
});

test('what the parents took back is told once, and gone', async () => {
  const { app, school, medicine, long, seen, openDetail } = await start();
  const { detail, page } = await openDetail(long.MedicineMessageId);
  medicine.withdraw(long.MedicineMessageId);
  // The list can't read the withdrawal for itself, so it must learn of it from what the request
  // page found out.
  school.faults.add({ path: 'ByDate', status: 500 });
  await detail.refresh();
  // The page closes once, and a single layer remains to tell why.
  expect(page.close).toHaveBeenCalledOnce();
  expect(app.layers.openCount).toBe(1);
  expect(seen()).toBe('new a');
});

test('what a colleague has received is not received again, nor what the parents took back', async () => {
  const { app, school, lists, medicine, twice, long, seen, rowsOf } = await start();
  // Rows as they were before the others acted, which is what a teacher with an older list would
  // tap.
  const [first, second] = [twice, long].map((one) => rowsOf(one.MedicineMessageId)[0]);
  // Received by a colleague. The attempt below sends no approval, and the list then shows the
  // request as received.
  long.Status = 2;
  if (second) await lists.day.receive(second);
  expect(seen()).toBe('1 b, new a');
  medicine.withdraw(twice.MedicineMessageId);
  // This request no longer exists, so it leaves the list and a toast says that the parents took it
  // back.
  if (first) await lists.day.receive(first);
  expect(seen()).toBe('1 b');
  expect(app.toasts.toast?.text).toBe('Phụ huynh đã thu hồi đơn dặn thuốc');
  expect(school.log.filter(({ path }) => path.includes('Approve'))).toEqual([]);
});

test('nothing is recorded of what the parents took back meanwhile', async () => {
  const { app, school, medicine, long, seen, receiveBoth, rowsOf, give, confirmed } = await start();
  await receiveBoth();
  const [row] = rowsOf(long.MedicineMessageId);
  medicine.withdraw(long.MedicineMessageId);
  // The list keeps the withdrawn request until the attempt to record uncovers it, since it can't
  // be read again.
  school.faults.add({ path: 'ByDate', status: 500, times: 9 });
  await give(row, Use.used);
  // Nothing was sent, and the request is gone from the list although the reading failed.
  expect([confirmed(), seen()]).toEqual([[], '1 a, 1 a']);
  expect(app.toasts.toast?.text).toBe('Phụ huynh đã thu hồi đơn dặn thuốc');
});

test('an answer stands in its thread', async () => {
  const { twice, openDetail } = await start();
  // Emptied, so that the first message found later is the one written here.
  twice.Messages = [];
  const { detail } = await openDetail(twice.MedicineMessageId);
  const { talk } = detail;
  talk.composer.box.write('Cô nhận rồi');
  talk.composer.attach(new File(['x'], 'thuoc.jpg', { type: 'image/jpeg' }));
  await talk.submit();
  expect(twice.Messages[0]?.Attachments).toHaveLength(1);
  const [first] = talk.answers.rows;
  // Makes the next text an answer to the first, which puts it one level deeper.
  if (first) talk.composer.startReplyTo(first.reply);
  talk.composer.box.write('Con uống rồi');
  await talk.submit();
  // Editing changes the first message in place; it must neither add a row nor lose the answer
  // below it.
  if (first) talk.composer.startEdit(first.reply);
  talk.composer.box.write('Cô nhận đơn rồi');
  // Removes the picture, so the edit has to clear the attachment in the school too.
  talk.composer.attach(undefined);
  await talk.submit();
  expect(
    talk.answers.rows.map(({ level, reply, unsent }) => [level, reply.messageContent, unsent]),
  ).toEqual([
    [0, 'Cô nhận đơn rồi', undefined],
    [1, 'Con uống rồi', undefined],
  ]);
  // The school holds the same thread as the page, with the answer nested inside the edited
  // message.
  expect(twice.Messages).toMatchObject([
    { Attachments: [], Messages: [{ MessageContent: 'Con uống rồi' }] },
  ]);
});
