import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { AttendanceStatus } from './records';
import { fetchStudents, postAbsence, putStatus } from './requests';
import { stateOf } from './rows';
import { changeStatus, type StatusChangeName } from './status-changes';

const now = new Date('2025-10-15T08:00');
const { notAttend, attended, goneHome, absent } = AttendanceStatus;

const colleague = {
  arrive: 'StatusInClass',
  goHome: 'StatusWentHome',
  cancelArrival: 'StatusNotCheckedIn',
} as const;

test.each<
  [
    StatusChangeName,
    typeof notAttend | typeof attended,
    keyof typeof colleague | 'absence',
    AttendanceStatus,
    'success' | 'error',
  ]
>([
  ['arrive', notAttend, 'arrive', attended, 'success'],
  ['arrive', notAttend, 'absence', absent, 'error'],
  ['goHome', attended, 'goHome', goneHome, 'success'],
  ['goHome', attended, 'cancelArrival', notAttend, 'error'],
  ['cancelArrival', attended, 'goHome', goneHome, 'error'],
])(
  '%s on a child in state %i does not undo the %s of a colleague',
  async (name, seenAs, theirs, left, toast) => {
    const { app, school, signIn } = testApp({ now: () => now, children: 100 });
    signIn('teacher');
    const { service } = app;
    const classroomId = school.schools[0].classrooms[0]?.ClassroomId ?? '';
    const query = { classroomId, date: now, statuses: [seenAs] };
    const seen = (await fetchStudents(service, query)).find(
      (child) => stateOf(child) !== 'requested',
    );
    if (!seen) throw new Error('No such child');
    if (theirs === 'absence') {
      await postAbsence(service, seen, { days: [now], status: absent, reason: 'Bé sốt' });
    } else await putStatus(service, colleague[theirs], seen, now);

    const marks = () => school.log.filter(({ method }) => method === 'PUT').length;
    const before = marks();
    const shown = await changeStatus(app, name, seen, now);
    expect(marks()).toBe(before);
    expect(shown).toMatchObject({
      status: left,
      ...(left === absent && { absenceReason: 'Bé sốt', approveBy: expect.any(String) }),
    });
    expect(app.toasts.toast?.kind).toBe(toast);
  },
);
