/*
 * Checks `changeStatus` against a simulated school: a colleague's mark made in between must stay,
 * a lost answer must be cleared up, and marks under way must survive leaving the account. Each
 * test reads a child first, then alters the service or its line, and only then makes the change,
 * because the change compares the day as seen with the day as it is now.
 */
import { expect, test, vi } from 'vitest';
import type { App } from '#app.ts';
import { fetchSchools, switchSchool } from '#session/sign-in.ts';
import { testApp } from '#test-app.ts';
import { AttendanceStatus } from './records';
import { fetchStudents, postAbsence, putStatus } from './requests';
import { stateOf } from './rows';
import { changeStatus, type StatusChangeName } from './status-changes';

const now = new Date('2025-10-15T08:00');
const { notAttend, attended, goneHome, absent } = AttendanceStatus;

/**
 * An absence is not among these, as it is recorded by `postAbsence` and not by a status path.
 */
const colleague = {
  arrive: 'StatusInClass',
  goHome: 'StatusWentHome',
  cancelArrival: 'StatusNotCheckedIn',
} as const;

// The columns are the user's change, the state she saw, the colleague's change, the state that
// must remain and the kind of toast. When both wanted the same, as in the first row, it counts as
// a success although nothing is sent.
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
    // A child with an open leave request would be written again even if a colleague had made the
    // same mark, and the count of writes below would rise.
    const seen = (await fetchStudents(service, query)).find(
      (child) => stateOf(child) !== 'requested',
    );
    if (!seen) throw new Error('No such child');
    if (theirs === 'absence') {
      await postAbsence(service, seen, { days: [now], status: absent, reason: 'Bé sốt' });
    } else await putStatus(service, colleague[theirs], seen, now);

    const marks = () => school.log.filter(({ method }) => method === 'PUT').length;
    // Counted after the colleague's mark, so that only a write by `changeStatus` itself could
    // change the number.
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

test('who has gone home gets the photo of the arrival all the same, also when the answer is lost', async () => {
  const { app, school, signIn } = testApp({ now: () => now, children: 100 });
  signIn('newer');
  const classroomId = school.schools[0].classrooms[0]?.ClassroomId ?? '';
  const inState = (status: AttendanceStatus) =>
    fetchStudents(app.service, { classroomId, date: now, statuses: [status] });
  const [there] = await inState(attended);
  if (!there) throw new Error('Nobody is at school');
  await putStatus(app.service, 'StatusWentHome', there, now);
  // The row is read again, so that the user has seen the child as gone home and the arrival only
  // adds its photo.
  const [gone = there] = await inState(goneHome);

  const photo = new File([new Uint8Array([0xff, 0xd8])], 'photo.jpg', { type: 'image/jpeg' });
  // The answer to the write is lost, so success has to be found by reading the day again and
  // seeing a new arrival photo.
  school.faults.add({ path: 'StatusInClass', cut: true });
  const shown = await changeStatus(app, 'arrive', gone, now, photo);
  expect(shown).toMatchObject({ status: goneHome, arrivalImage: expect.any(String) });
  expect(app.toasts.toast?.kind).toBe('success');
});

async function withUnmarked(userName: string) {
  const test = testApp({ now: () => now, children: 100 });
  test.signIn(userName);
  const classroomId = test.school.schools[0].classrooms[0]?.ClassroomId ?? '';
  const query = { classroomId, date: now, statuses: [notAttend] };
  const [child] = await fetchStudents(test.app.service, query);
  if (!child) throw new Error('All are marked');
  return { ...test, child };
}

async function changeSchool(app: App) {
  const [, other] = await fetchSchools(app.service);
  await switchSchool(app, other ?? {});
}

test.each([
  ['a sign-out', (app: App) => app.signOut()],
  ['a change of school', changeSchool],
])('marks that were tapped just before %s reach the service on a slow line', async (_, leave) => {
  const { app, school, child } = await withUnmarked('schools');
  const { account } = app.session;
  // Each change first reads the day through this path. The delay keeps the first one waiting while
  // the user leaves, and the second starts only after it.
  school.faults.add({ path: 'ByListId', delay: 300, times: 2 });
  // The second change gets the day that the first one returned. With the old `child` it would look
  // as if a colleague had marked the arrival, and going home would be refused.
  const marked = changeStatus(app, 'arrive', child, now).then(
    (day) => day && changeStatus(app, 'goHome', day, now),
  );
  await leave(app);
  expect((await marked)?.status).toBe(goneHome);
  // Makes sure that the user has really left, and that the marks didn't get through merely because
  // nothing changed.
  expect(app.session.account).not.toBe(account);
});

test('a mark that hangs holds up the sign-out for ten seconds, and the teacher is told', async () => {
  const { app, school, child } = await withUnmarked('teacher');
  school.faults.add({ path: 'ByListId', silent: true });
  void changeStatus(app, 'arrive', child, now);
  // Only `setTimeout` is replaced, so promises still settle by themselves. The steps of 9900 and
  // 200 milliseconds end just before and just after the ten seconds.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const left = app.signOut();
  await vi.advanceTimersByTimeAsync(9900);
  expect(app.session.isLoggedIn).toBe(true);
  await vi.advanceTimersByTimeAsync(200);
  await left;
  vi.useRealTimers();
  expect(app.session.isLoggedIn).toBe(false);
  expect(app.toasts.toast?.text).toContain('chưa rõ');
});
