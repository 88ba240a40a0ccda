import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { AttendanceStatus } from '../records';
import { fetchStudents } from '../requests';
import { type AbsenceArgs, AbsenceForm } from './absence-form';

const today = new Date('2025-10-15T08:00');

/** The form for a child who is not marked yet, with or without a parent's request. */
async function openForm(userName: string, isRequest: boolean, args: Partial<AbsenceArgs> = {}) {
  const { app, school, signIn } = testApp({ now: () => today, children: 100 });
  signIn(userName);
  const classroomId = school.schools[0].classrooms[0]?.ClassroomId ?? '';
  const day = (date = today) =>
    fetchStudents(app.service, { classroomId, date, statuses: [0, 1, 2, 3, 4] });
  const child = (await day()).find(
    ({ status, studentLeaveRequestId }) => status === 0 && !!studentLeaveRequestId === isRequest,
  );
  if (!child) throw new Error('No such child');
  const form = new AbsenceForm(app, { child, date: today, ...args });
  const found = async (date?: Date) =>
    (await day(date)).find(({ studentId }) => studentId === child.studentId);
  return { app, school, form, child, found };
}

test('several days are one entry each, always with permission', async () => {
  const { app, school, form } = await openForm('newer', false);
  form.choosePermission(false);
  expect([form.withPermission, form.mayConfirm]).toEqual([false, true]);
  form.setDays({ start: new Date(2025, 9, 30), end: new Date(2025, 10, 1) });
  form.choosePermission(false);
  expect(app.toasts.toast).toMatchObject({ kind: 'info' });
  expect([form.withPermission, form.daysText]).toEqual([true, '30/10/2025 - 01/11/2025']);
  expect(await form.save()).toBe(true);
  const entry = { attendanceStatus: 3, absenceReason: '' };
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
  form.setReason(' ');
  expect(form.mayConfirm).toBe(false);
  form.setReason(reason);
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

test('a failure keeps what was typed, for another try', async () => {
  const { app, school, form, found } = await openForm('newer', false);
  form.usePreset('Con xin nghỉ ốm');
  form.choosePermission(false);
  school.faults.add({ path: 'Batch', status: 503 });
  expect(await form.save()).toBe(false);
  expect([app.toasts.toast?.kind, form.reason]).toEqual(['error', 'Con xin nghỉ ốm']);
  expect(await form.save()).toBe(true);
  expect(await found()).toMatchObject({ status: AttendanceStatus.absentNoPermission });
});

test('one day of a month is changed by itself, whatever the request covers', async () => {
  const day = new Date('2025-10-14T00:00');
  const { form, school } = await openForm('newer', true, { date: day, inMonth: true });
  expect(form.title).toBe('Ghi nhận bé Nghỉ học thứ 3, ngày 14/10');
  await form.save();
  expect(school.log.at(-1)?.body).toMatchObject([{ model: { attendanceDate: '2025-10-14' } }]);
});
