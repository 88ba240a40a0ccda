/*
 * Drives AbsenceForm against a test school in which it is 15 October 2025, and checks the outcome
 * in three places: the form's state, the toast, and what the service has received or stored.
 * openForm signs in, picks an unmarked child and returns the form with helpers. Several tests
 * write through the request functions after the form was opened, which plays a colleague whose
 * change the form has not seen yet.
 */
import { describe, expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { AttendanceStatus } from '../records';
import {
  approveLeaveRequest,
  fetchClassDay,
  fetchStudentDays,
  fetchStudents,
  postAbsence,
} from '../requests';
import type { StudentAttendanceRow } from '../rows';
import { type AbsenceArgs, AbsenceForm, reasonPresets } from './absence-form';

type Preset = (typeof reasonPresets)[number];

const today = new Date('2025-10-15T08:00');

/** The form for a child who is not marked yet, with or without a parent's request. */
async function openForm(userName: string, isRequest: boolean, args: Partial<AbsenceArgs> = {}) {
  const { app, school, signIn } = testApp({ now: () => today, children: 100 });
  signIn(userName);
  const classroomId = school.schools[0].classrooms[0]?.ClassroomId ?? '';
  // Asks the service anew on each call, and for all five statuses, so that a child is still found
  // after the status has changed.
  const day = (date = today) =>
    fetchStudents(app.service, { classroomId, date, statuses: [0, 1, 2, 3, 4] });
  // Both sides are booleans, so a child with a request is skipped when none is wanted, and the
  // other way round.
  const child = (await day()).find(
    ({ status, studentLeaveRequestId }) => status === 0 && !!studentLeaveRequestId === isRequest,
  );
  // Stops here with a clear message, before a missing child makes a later check fail.
  if (!child) throw new Error('No such child');
  const form = new AbsenceForm(app, { child, date: today, ...args });
  const found = async (date?: Date) =>
    (await day(date)).find(({ studentId }) => studentId === child.studentId);
  return { app, school, form, child, found };
}

test('several days are one entry each, always with permission', async () => {
  const { app, school, form } = await openForm('newer', false);
  // The form still covers one day, so an absence without permission is allowed.
  form.choosePermission(false);
  expect([form.withPermission, form.mayConfirm]).toEqual([false, true]);
  // Months count from 0: this is 30 October to 1 November. Going to several days sets the
  // permission back to true.
  form.setDays({ start: new Date(2025, 9, 30), end: new Date(2025, 10, 1) });
  // Refused this time: the choice stays as it was, and a toast tells why.
  form.choosePermission(false);
  expect(app.toasts.toast).toMatchObject({ kind: 'info' });
  expect([form.withPermission, form.daysText]).toEqual([true, '30/10/2025 - 01/11/2025']);
  expect(await form.save()).toBe(true);
  const entry = { attendanceStatus: 3, absenceReason: '' };
  // The range crosses the end of a month, and still each date gets its own entry in a single
  // request.
  expect(school.log.at(-1)?.body).toMatchObject([
    { model: { ...entry, attendanceDate: '2025-10-30' } },
    { model: { ...entry, attendanceDate: '2025-10-31' } },
    { model: { ...entry, attendanceDate: '2025-11-01' } },
  ]);
});

test("a parent's request needs its reason, and is confirmed for its days", async () => {
  const { form, found } = await openForm('manager', true);
  expect([form.title, form.mayConfirm]).toEqual(['Xác nhận đơn xin nghỉ', true]);
  const { reason } = form;
  // A blank counts as no reason, because the form trims the text before it checks.
  form.setReason(' ');
  expect(form.mayConfirm).toBe(false);
  form.setReason(reason);
  // From the 15th to the 17th; the first and the last day are both looked up afterwards.
  form.setDays({ start: today, end: new Date('2025-10-17T00:00') });
  expect(await form.save()).toBe(true);
  const leave = { status: AttendanceStatus.absent, absenceReason: reason };
  expect(await found()).toMatchObject(leave);
  expect(await found(new Date('2025-10-17T08:00'))).toMatchObject(leave);
});

test.each([true, false])('the classic sheet records one day, request: %s', async (isRequest) => {
  const { app, form, found } = await openForm('teacher', isRequest);
  await form.save();
  expect((await found())?.status).toBe(AttendanceStatus.absent);
  expect(app.toasts.toast?.kind).toBe('success');
});

test("a confirmed request shows the parents' own words, and keeps what a manager has recorded", async () => {
  const { app, child, form } = await openForm('teacher', true);
  await form.save();
  // Another reason is written over the confirmed request, as a manager would do it.
  const theirs = { status: AttendanceStatus.absent, reason: 'Bé đi viện' } as const;
  await postAbsence(app.service, child, { ...theirs, days: [today] });
  const { classroomId = '', studentId } = child;
  const rows = await fetchClassDay(app.service, { classroomId, date: today });
  const now = rows.find((row) => row.studentId === studentId) ?? child;
  // This form starts from the changed row. Saving it must leave the manager's reason in place.
  await new AbsenceForm(app, { child: now, date: today }).save();
  const [confirmed = now] = await fetchStudentDays(app, [now], today);
  const again = new AbsenceForm(app, { child: confirmed, date: today });
  // The sheet shows what the parents wrote, while the form's own reason is the recorded one. The
  // two differ only because of the write above.
  expect([again.shownReason, again.reason]).toEqual([child.absenceReason, theirs.reason]);
});

test('a failure keeps what was typed, for another try', async () => {
  const { app, school, form, found } = await openForm('newer', false);
  form.usePreset({ reason: 'Con xin nghỉ ốm' });
  // The preset before it names no permission, so this choice is made separately and must survive
  // the failure as well.
  form.choosePermission(false);
  school.faults.add({ path: 'Batch', status: 503 });
  expect(await form.save()).toBe(false);
  expect([app.toasts.toast?.kind, form.reason]).toEqual(['error', 'Con xin nghỉ ốm']);
  // The fault has hit one request only; the same form, with nothing typed again, now gets through.
  expect(await form.save()).toBe(true);
  expect(await found()).toMatchObject({ status: AttendanceStatus.absentNoPermission });
});

test('one day of a month is changed by itself, whatever the request covers', async () => {
  const day = new Date('2025-10-16T00:00');
  // The child has a request, but inMonth keeps the form from treating it as one. So the title
  // speaks of recording, and a single entry for the 16th is sent in place of an approval.
  const { form, school } = await openForm('newer', true, { date: day, inMonth: true });
  expect(form.title).toBe('Ghi nhận bé Nghỉ học thứ 5, ngày 16/10');
  await form.save();
  expect(school.log.at(-1)?.body).toMatchObject([{ model: { attendanceDate: '2025-10-16' } }]);
});

test('a day of a month takes her own words and permission, also where a request still waits', async () => {
  const { app, child, found } = await openForm('teacher', true);
  const { studentId, fullName, classroomId } = child;
  // The row is rebuilt without the request's id, so the form can't tell that one is waiting; only
  // the service knows.
  const unmarked = { studentId, fullName, classroomId, status: AttendanceStatus.notAttend };
  const form = new AbsenceForm(app, { child: unmarked, date: today, inMonth: true });
  // In this area the sheet is otherwise plain and takes no permission. With inMonth it isn't, so
  // the preset's false counts.
  form.usePreset({ reason: 'Con xin nghỉ không phép', withPermission: false });
  expect(await form.save()).toBe(true);
  const absence = { status: AttendanceStatus.absentNoPermission };
  expect(await found()).toMatchObject({ ...absence, absenceReason: 'Con xin nghỉ không phép' });
});

test('a ready reason also chooses the permission that it names', async () => {
  const { app, form } = await openForm('newer', false);
  // The first two presets name no permission and are skipped.
  const [, , excused, unexcused] = reasonPresets as [Preset, Preset, Preset, Preset];
  const chosen = () => [form.reason, form.withPermission];
  form.usePreset(unexcused);
  expect(chosen()).toEqual(['Con xin nghỉ không phép', false]);
  form.usePreset(excused);
  expect(chosen()).toEqual(['Con xin nghỉ có phép', true]);
  form.setDays({ start: today, end: new Date('2025-10-17T00:00') });
  // Over three days the permission is refused, and then the reason isn't taken either: both stay
  // as the preset before left them.
  form.usePreset(unexcused);
  expect(chosen()).toEqual(['Con xin nghỉ có phép', true]);
  expect(app.toasts.toast?.kind).toBe('info');
});

describe('what a colleague has recorded meanwhile', () => {
  const theirs = { status: AttendanceStatus.absent, reason: 'Bé đi viện' } as const;

  test.each([false, true])('stays, also where parents have asked for it: %s', async (isRequest) => {
    const { app, school, form, child, found } = await openForm('newer', isRequest);
    const { studentLeaveRequestId } = child;
    const absence = { ...theirs, days: [today] };
    // The colleague answers the request where there is one, and otherwise records the absence
    // directly. The form still holds the row from before.
    await (studentLeaveRequestId
      ? approveLeaveRequest(app.service, child, { date: today, reason: theirs.reason, absence })
      : postAbsence(app.service, child, absence));
    // A request may cover more days, so both cases are brought down to today, the day that the
    // colleague has recorded.
    form.setDays({ start: today, end: today });
    form.setReason('Con xin nghỉ ốm');
    // The sheet closes, and the list shows what there is.
    expect(await form.save()).toBe(true);
    // True from save only means that the sheet may close. The error toast is what tells this
    // outcome from a real success.
    expect(app.toasts.toast).toMatchObject({ kind: 'error' });
    expect((await found())?.absenceReason).toBe(theirs.reason);
    // The one write is the colleague's; a second would mean that the form had sent its own.
    expect(school.log.filter(({ path }) => /Batch|Approve/.test(path))).toHaveLength(1);
  });

  test('is never wiped out by an absence of several days', async () => {
    const { app, school, form, child, found } = await openForm('newer', false);
    const tomorrow = new Date('2025-10-16T00:00');
    await postAbsence(app.service, child, { ...theirs, days: [tomorrow] });
    // Monday the 13th to Friday the 17th takes in two days on which the child was at school. They
    // block the whole save, and the toast names them.
    form.setDays({ start: new Date('2025-10-13T00:00'), end: new Date('2025-10-17T00:00') });
    expect(await form.save()).toBe(false);
    expect(app.toasts.toast?.text).toMatch(/^Đi học 13\/10, 14\/10: .* đã thay đổi/);
    form.setDays({ start: today, end: new Date('2025-10-17T00:00') });
    expect(await form.save()).toBe(true);
    const sent = school.log.at(-1)?.body as { model: { attendanceDate: string } }[];
    // The 16th is left out, since the colleague has recorded it; only the days around it are sent.
    expect(sent.map(({ model }) => model.attendanceDate)).toEqual(['2025-10-15', '2025-10-17']);
    expect((await found(tomorrow))?.absenceReason).toBe(theirs.reason);
  });

  test('stands beside the own words before it is replaced', async () => {
    const { app, child, found } = await openForm('newer', false);
    // The later empty reason replaces the one from theirs, so the form opens on an absence without
    // words.
    await postAbsence(app.service, child, { ...theirs, days: [today], reason: '' });
    const recorded = (await found()) as StudentAttendanceRow;
    const form = new AbsenceForm(app, { child: recorded, date: today, editing: true });
    form.setReason('Con xin nghỉ ốm');
    await postAbsence(app.service, child, { ...theirs, days: [today] });
    // The first try writes nothing over the colleague. It puts both texts into the form, theirs
    // first and the own below, so that the teacher sees them before the second try sends them.
    expect(await form.save()).toBe(false);
    expect(form.reason).toBe('Bé đi viện\nCon xin nghỉ ốm');
    expect(await form.save()).toBe(true);
    expect((await found())?.absenceReason).toBe('Bé đi viện\nCon xin nghỉ ốm');
  });
});

// Covers today and the day after, as the form may be saved for either.
test.each([15, 16])(
  'an absence on the %ith without an answer is not asked for again',
  async (day) => {
    const { app, school, form } = await openForm('newer', false);
    form.setDays({ start: new Date(2025, 9, day), end: new Date(2025, 9, day) });
    // Unlike a fault with a status, this leaves open whether the absence was stored. The success
    // toast shows that the form has settled it as saved.
    school.faults.add({ path: 'Batch', cut: true });
    expect(await form.save()).toBe(true);
    expect(app.toasts.toast?.kind).toBe('success');
  },
);
