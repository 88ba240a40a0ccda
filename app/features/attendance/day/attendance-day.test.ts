/*
 * Runs AttendanceDay against a sample school and checks what the screen shows as well as what the
 * service has stored. Each test opens its own day through openDay, adds faults that delay, refuse
 * or swallow requests, and then marks children or changes the class, day, tab or search. Many
 * checks turn on the moment they run: some must come before the first await, others after the calm
 * timer has fired. The first group of tests covers marking under slow or failing answers, the
 * second which children are listed and how they are counted.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import { testApp } from '#test-app.ts';
import { stripVietnameseAccents } from '#text/names.ts';
import type { SampleOptions } from '../../../../sample-school';
import { changeStatus } from '../../../../sample-school/attendance/attendance-records';
import { AttendanceStatus } from '../records';
import { fetchPeriod, fetchStudents } from '../requests';
import { AttendanceDay, type DayOptions } from './attendance-day';
import { type DayChild, statusesOf } from './groups';

/**
 * A Wednesday, so children can be marked; the 14th, used as the other day, is a school day too.
 * Each call makes a new Date, so tests share no object.
 */
const now = () => new Date('2025-10-15T08:00');

/**
 * Signs in before building the day, because the constructor reads the area and the class of the
 * session. The given options come last and so replace the first class and today's date. Only the
 * list is awaited: where it comes in pages, the figures may still be on their way, hence the
 * waitFor in some tests.
 */
async function openDay(userName: string, options: DayOptions = {}, sample: SampleOptions = {}) {
  const started = testApp({ now, children: 70, ...sample });
  started.signIn(userName);
  const { app, school } = started;
  const { classrooms } = school.schools[0];
  const day = new AttendanceDay(app, { classroom: classrooms[0], date: now(), ...options });
  await day.load();
  const marks = () => school.log.filter(({ method }) => method === 'PUT');
  return { app, school, day, classrooms, marks };
}

/** Call `calm` to let the thumb rest until marked children have found their new places. */
function holdClock() {
  // Call this after openDay and before the first mark: the calm timer must start on the held
  // clock, or calm has nothing to run. Only timeouts are held; dates and promises go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  return () => vi.runOnlyPendingTimersAsync();
}
afterEach(() => vi.useRealTimers());

/**
 * Goes by the status and not by the group: a child just marked keeps its old group until the list
 * settles, but no longer counts as unmarked.
 */
const isUnmarked = ({ status }: DayChild) => status === AttendanceStatus.notAttend;

describe('marking children', () => {
  test.each(['teacher', 'newer'])('%s marks thirty as fast as a thumb can', async (user) => {
    const { app, day, school, marks } = await openDay(user, { classroom: wholeSchool });
    const waiting = day.children.rows.filter(isUnmarked).slice(0, 30);
    // The later ones are answered first, and every button is hit twice.
    waiting.forEach((_, index) => {
      // Delays fall from 150 for the first child to 5 for the thirtieth.
      school.faults.add({ path: 'StatusInClass', delay: 5 * (waiting.length - index) });
    });
    const { notAttend } = day.counts;
    // The second call for each child finds isChanging true and returns at once, so sixty calls
    // make thirty writes.
    const taps = waiting.flatMap((child) => [day.mark('arrive', child), day.mark('arrive', child)]);
    // There must be no await between the taps and these checks. Each mark runs up to its first
    // await in one go, and by then its row has been replaced; a pause here would let answers in
    // and prove less.
    expect([waiting.every(day.isChanging), app.cover.visible]).toEqual([true, false]);
    // Each row shows its mark before the service has been asked anything.
    expect([marks().length, day.counts.notAttend]).toEqual([0, notAttend - 30]);
    await Promise.all(taps);

    // The first number guards the sample: with fewer than thirty unmarked children the slice would
    // be shorter and the test weaker.
    expect([waiting.length, marks().length]).toEqual([30, 30]);
    expect(day.counts.notAttend).toBe(notAttend - 30);
    expect(waiting.some(day.isChanging)).toBe(false);
    const shown = day.children.rows.map(({ studentId, status }) => [studentId, status]);
    // A fresh read must bring the same children with the same statuses in the same order, so what
    // showed early is also what was written.
    await day.load();
    expect(day.children.rows.map(({ studentId, status }) => [studentId, status])).toEqual(shown);
  });

  test('a change of class or day half-way marks the child where the tap was made', async () => {
    const { day, classrooms, marks } = await openDay('newer');
    const child = day.children.rows.find(isUnmarked) as DayChild;
    const write = day.mark('arrive', child);
    // Comes while the write is open. The mark took its date when it was called, and the class
    // comes with the child's row, so neither follows this change.
    const change = day.show({ classroom: classrooms[1], date: new Date('2025-10-14T08:00') });
    await Promise.all([write, change]);
    expect(marks()[0]?.body).toMatchObject({
      classroomId: classrooms[0]?.ClassroomId,
      AttendanceDate: '2025-10-15T08:00:00.000',
    });
    expect(day.children.rows.map(({ classroomId }) => classroomId)).toEqual(
      day.children.rows.map(() => classrooms[1]?.ClassroomId),
    );
    await day.show({ classroom: classrooms[0], date: now() });
    const marked = day.children.rows.find(({ studentId }) => studentId === child.studentId);
    expect(marked?.status).toBe(AttendanceStatus.attended);
  });

  test.each([
    ['a mark', {}],
    ['a refusal', { status: 500 }],
  ])('%s that is answered under another day changes nothing there', async (_, fault) => {
    const { day, school } = await openDay('newer');
    const child = day.children.rows.find(isUnmarked) as DayChild;
    const yesterday = new Date('2025-10-14T08:00');
    // Yesterday is opened once beforehand only to keep its rows for the comparison at the end.
    await day.show({ date: yesterday });
    const { rows } = day.children;
    await day.show({ date: now() });
    school.faults.add({ path: 'StatusInClass', delay: 50, ...fault });
    const write = day.mark('arrive', child);
    await day.show({ date: yesterday });
    await write;
    // The same child, in the same class, stands in yesterday's list too, so put would find a row
    // to replace. Only the comparison of dates in mark and update keeps the answer out.
    expect(day.children.rows).toEqual(rows);
  });

  test('in a sub class marks stay in that class, also after its row was read again', async () => {
    const { app, school, day, marks } = await openDay('newer');
    const classroom = school.schools[0].classrooms.find((one) => one.ClassType === 2);
    await day.show({ classroom });
    const child = day.children.rows.find(isUnmarked) as DayChild;
    const shown = () => day.children.rows.find(({ studentId }) => studentId === child.studentId);
    // Without a row, update asks the service for one. The next mark takes that new row through
    // shown(), so a row that came back with the main class would send the mark there.
    await day.update(child, now());
    await day.mark('arrive', shown() as DayChild);
    expect(marks().at(-1)?.body).toMatchObject({ classroomId: classroom?.ClassroomId });
    await day.update(child, now());
    const { classroomId, className } = child;
    expect(shown()).toMatchObject({ status: AttendanceStatus.attended, classroomId, className });
    // The same child in its main class must still be waiting: the two classes keep separate days
    // for it.
    const main = { classroomId: school.schools[0].child(child.studentId).ClassroomId, date: now() };
    const waiting = await fetchStudents(app.service, { ...main, statuses: statusesOf.notAttend });
    expect(waiting.map(({ studentId }) => studentId)).toContain(child.studentId);
  });

  test('a mark that gets no answer holds up nothing else', async () => {
    const { day, school, classrooms } = await openDay('newer');
    const [stuck, other] = day.children.rows.filter(isUnmarked) as [DayChild, DayChild];
    school.faults.add({ path: 'StatusInClass', silent: true });
    // Not awaited, since this promise never settles and would hang the test.
    void day.mark('arrive', stuck);
    await day.mark('arrive', other);
    expect([stuck, other].map(day.isChanging)).toEqual([true, false]);
    await day.show({ classroom: classrooms[1] });
    expect(day.children.rows[0]?.classroomId).toBe(classrooms[1]?.ClassroomId);
  });

  // The last number is how far the unmarked count falls after the first try: 0 where nothing was
  // written, 1 where the write succeeded and only its answer was lost.
  test.each([
    ['a refusal', { status: 500 }, 'error', 0],
    ['a mark that never reached the service', { status: 504 }, 'error', 0],
    ['an answer that breaks off', { cut: true }, 'success', 1],
  ])('after %s the list shows what the service knows', async (_, fault, kind, marked) => {
    const { app, day, school } = await openDay('teacher');
    const child = day.children.rows.find(isUnmarked) as DayChild;
    const { notAttend } = day.counts;
    school.faults.add({ path: 'StatusInClass', ...fault });
    await day.mark('arrive', child);
    expect(app.toasts.toast?.kind).toBe(kind);
    expect([day.counts.notAttend, day.isChanging(child)]).toEqual([notAttend - marked, false]);
    // Marks again with the old row. The refused cases are written now, while the child whose
    // answer broke off must not be counted twice, so all three end one lower.
    await day.mark('arrive', child);
    expect(day.counts.notAttend).toBe(notAttend - 1);
  });

  test('the classic list stays still under a quick thumb, then regroups and stays folded', async () => {
    const { day } = await openDay('teacher');
    const calm = holdClock();
    const { notAttend, inSchool } = day.counts;
    day.fold('inSchool');
    await day.mark('arrive', day.children.rows.find(isUnmarked) as DayChild);
    const counted = [`${notAttend - 1} bé chưa điểm danh`, `${inSchool + 1} bé đi học`];
    const heads = () => day.groups.slice(0, 2).map(({ title, rows }) => [title, rows.length]);
    // Titles follow the statuses and change at once, while the rows stay in their old groups: the
    // first title already says one fewer than the rows below it.
    expect(heads()).toEqual([
      [counted[0], notAttend],
      [counted[1], inSchool],
    ]);
    await calm();
    expect(heads()).toEqual([
      [counted[0], notAttend - 1],
      [counted[1], inSchool + 1],
    ]);
    // Groups are built anew from the rows each time, but the folded names are kept apart from them
    // and survive the move.
    expect(day.groups.map(({ expanded }) => expanded)).toEqual([true, false, true]);
  });

  test('who has gone home keeps the place for a while, though the state has no other number', async () => {
    const { day } = await openDay('teacher');
    const calm = holdClock();
    const atSchool = () => day.groups[1]?.rows.map(({ studentId }) => studentId) ?? [];
    const before = atSchool();
    const [child, other] = (day.groups[1]?.rows ?? []) as [DayChild, DayChild];
    // This mark has to come first, as it starts the calm timer. The update below brings its own
    // row and starts none; without a running timer, put would settle the list and move the child
    // at once.
    await day.mark('goHome', other);
    await day.update(child, now(), { ...child, departureTime: now() });
    expect(atSchool()).toEqual(before);
    await calm();
    expect(atSchool().slice(0, 2)).toEqual(before.slice(2, 4));
  });

  test('what is taken back shows at once, and can be marked anew', async () => {
    const { day } = await openDay('teacher');
    const child = day.groups[1]?.rows[0] as DayChild;
    // Taking back starts no calm timer, so the row settles as soon as the write is done and no
    // held clock is needed.
    await day.mark('cancelArrival', child);
    const changed = day.groups[0]?.rows.find(({ studentId }) => studentId === child.studentId);
    expect([changed?.status, changed?.before]).toEqual([0, undefined]);
  });

  test('the newer list counts who is left at once, and moves the marked ones together', async () => {
    const { day } = await openDay('newer');
    const calm = holdClock();
    const waiting = day.groups.slice(0, 2);
    const marked = waiting.map(({ rows }) => rows[0] as DayChild);
    const heads = () => day.groups.map(({ name, count, rows }) => [name, count, rows.length]);
    const [asked = 0, unmarked = 0] = waiting.map(({ rows }) => rows.length);
    // The second mark restarts the timer of the first, so one pause moves both children.
    await Promise.all(marked.map((child) => day.mark('arrive', child)));
    expect(heads().slice(0, 2)).toEqual([
      ['leaveRequests', asked - 1, asked],
      ['notAttend', unmarked - 1, unmarked],
    ]);
    await calm();
    const left = [['notAttend', unmarked - 1, unmarked - 1]];
    // If the only request was the one marked, its group is gone and the unmarked children come
    // first.
    if (asked > 1) left.unshift(['leaveRequests', asked - 1, asked - 1]);
    expect(heads().slice(0, left.length)).toEqual(left);
  });

  test("in a manager's search, too, a marked child goes to its new group", async () => {
    // With searches on, a manager's list is not read in pages, so settling gives the child a new
    // group instead of leaving it in its tab.
    const { day } = await openDay('manager', { searches: true });
    await day.show({ search: 'a', classroom: wholeSchool });
    const calm = holdClock();
    const child = day.children.rows.find(isUnmarked) as DayChild;
    await day.mark('arrive', child);
    await calm();
    const shown = day.children.rows.find(({ studentId }) => studentId === child.studentId);
    expect(shown?.group).toBe('inSchool');
  });
});

describe('who is listed', () => {
  test('page by page nobody is skipped though others are marked meanwhile', async () => {
    const sample = { children: 300 };
    const { app, day } = await openDay('manager', { classroom: wholeSchool }, sample);
    const query = { classroomId: WHOLE_SCHOOL_ID, date: now(), statuses: statusesOf.notAttend };
    const waiting = await fetchStudents(app.service, query);
    expect(day.counts.notAttend).toBe(waiting.length);

    while (day.children.state === 'ready') {
      const next = day.children.rows.filter(isUnmarked).slice(-2);
      // Marks go out together with the request for the next page. With 20 rows shown and two of
      // them marked, the service has only 18 left of those, so skipping 20 would pass over two
      // children.
      await Promise.all([...next.map((child) => day.mark('arrive', child)), day.children.more()]);
    }
    const found = day.children.rows.map(({ studentId }) => studentId);
    expect(found).toEqual(waiting.map(({ studentId }) => studentId));
    expect(day.counts.notAttend).toBe(day.children.rows.filter(isUnmarked).length);
  });

  test('page by page nobody is missing whom no colleague has marked, and the figures fit', async () => {
    const { day, school } = await openDay('manager', { classroom: wholeSchool });
    await vi.waitFor(() => expect(day.counts.notAttend).toBeGreaterThan(20));
    const { notAttend } = day.counts;
    const [place] = school.schools;
    const [first, ...others] = day.children.rows.slice(0, 15) as [DayChild, ...DayChild[]];
    for (const { studentId } of [first, ...others]) {
      // Changes the school directly, as a colleague would, so the open day hears nothing of it.
      // Fifteen of the rows shown have then left the service's list.
      changeStatus(place, place.child(studentId), '2025-10-15', 'StatusInClass', undefined);
    }
    while (day.children.state === 'ready') await day.children.more();
    expect(day.children.rows).toHaveLength(notAttend);
    // Reading further pages doesn't renew the figures, so they still count the colleague's
    // children as unmarked, just as the list does. Marking one of them takes off exactly one.
    await day.mark('arrive', first);
    expect(day.counts.notAttend).toBe(notAttend - 1);
  });

  test('a manager sees one tab at a time, and its figures', async () => {
    const { day } = await openDay('manager');
    // Group heads have no status and would add false to the set, so a set of just 0 also shows
    // that no heads are listed.
    const states = () => new Set(day.lines.map((line) => 'status' in line && line.status));
    expect([states(), day.lines.length]).toEqual([new Set([0]), day.counts.notAttend]);
    await day.show({ tab: 'absent' });
    expect(states().has(0)).toBe(false);
    expect(day.lines).toHaveLength(day.counts.absent);
  });

  test('figures that come late have the mark that shows already', async () => {
    const { day, school } = await openDay('manager');
    await vi.waitFor(() => expect(day.counts.notAttend).toBeGreaterThan(0));
    const { notAttend } = day.counts;
    school.faults.add({ path: 'Dashboard', delay: 30 });
    school.faults.add({ path: 'StatusInClass', delay: 60 });
    await day.load();
    // The figures were asked for before this mark and can't include it, so it has to be laid over
    // them.
    await day.mark('arrive', day.children.rows.find(isUnmarked) as DayChild);
    expect(day.counts.notAttend).toBe(notAttend - 1);
  });

  test('a class chosen while a mark is on its way has no figures of the one before', async () => {
    const { day, school, classrooms } = await openDay('manager');
    await vi.waitFor(() => expect(day.isCounted).toBe(true));
    school.faults.add({ path: 'StatusInClass', delay: 30 });
    const write = day.mark('arrive', day.children.rows.find(isUnmarked) as DayChild);
    const change = day.show({ classroom: classrooms[1] });
    // Checked before any await: show clears the figures at once, and the new ones wait until the
    // mark is written.
    expect(day.isCounted).toBe(false);
    await Promise.all([write, change]);
  });

  test('the tabs of a teacher who sees the whole school leave nobody out', async () => {
    const options = { classroom: wholeSchool, tab: 'inSchool' as const };
    const { day, classrooms } = await openDay('newer', options);
    const listed = [day.lines.length];
    for (const tab of ['notAttend', 'absent'] as const) {
      await day.show({ tab });
      listed.push(day.lines.length);
    }
    // The three tabs together must hold all 70 children that openDay puts in the sample.
    expect(listed.reduce((sum, length) => sum + length)).toBe(70);
    await day.show({ classroom: classrooms[0] });
    expect([day.hasTabs, day.tab]).toEqual([false, 'notAttend']);
  });

  test('a search finds a child of another class, by a name without accents', async () => {
    const { app, day, school, classrooms } = await openDay('newer', { searches: true });
    // The permission is looked up at each search, so it can be given after the day is open.
    // Without it the search would stay in the teacher's own class.
    app.storage.write('cacheDbOption', { AllowTeacherAttendanceWholeSchool: true });
    const other = school.schools[0].childrenOf(classrooms[1]?.ClassroomId ?? '')[3];
    await day.show({ search: stripVietnameseAccents(other?.FullName ?? '') });
    expect(day.children.rows.map(({ studentId }) => studentId)).toContain(other?.StudentId);
  });

  test('a child is found by the nickname as it shows, in a day and in a month', async () => {
    const { app, day, school } = await openDay('manager', { searches: true });
    const child = school.schools[0].children.find(({ NickName }) => NickName);
    // The two spaces are deliberate: only the ends are trimmed before the request, so the search
    // itself must cope with the gap.
    const search = `bé  ${child?.NickName}`;
    await day.show({ search, classroom: wholeSchool });
    const query = { classroomId: WHOLE_SCHOOL_ID, start: now(), end: now(), skip: 0, take: 70 };
    const found = [day.children.rows, await fetchPeriod(app.service, { ...query, search })];
    for (const rows of found)
      expect(rows.map(({ studentId }) => studentId)).toContain(child?.StudentId);
  });

  test('a class that could not be read is not summed up as an empty one', async () => {
    const { day, school, classrooms } = await openDay('teacher');
    expect(day.isOff).toBe(false);
    school.faults.add({ path: 'StudentAttendances', status: 500 });
    await day.show({ classroom: classrooms[1] });
    expect([day.children.state, day.isOff]).toEqual(['error', true]);
  });

  test('on a day off and without a class nothing is asked', async () => {
    const { app, day, school } = await openDay('teacher');
    // Any request for the list would fail and leave its error in failed, so undefined there shows
    // that none was made.
    school.faults.add({ path: 'StudentAttendances', status: 500, times: 9 });
    await day.show({ date: new Date('2025-10-19T08:00') });
    expect([day.notice, day.lines, day.children.failed]).toEqual(['Nghỉ cuối tuần', [], undefined]);
    // An empty object is still a given class, so the constructor doesn't fall back on the one of
    // the session.
    const nobody = new AttendanceDay(app, { classroom: {} });
    await nobody.load();
    expect(nobody.notice).toBe('Giáo viên chưa được phân công giảng dạy');
    expect(nobody.children.failed).toBeUndefined();
  });
});
