/*
 * Tests PhotoAttendance without a real camera or page. The first test follows one photo through a
 * failed upload, a colleague's marking in between and a second try pressed twice; the second goes
 * through when marking without a photo is offered.
 */
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { Attendance, attendanceOn } from '../../../../sample-school/attendance/attendance-days';
import { AttendanceStatus } from '../records';
import { putStatus } from '../requests';
import type { StudentAttendanceRow } from '../rows';
import { PhotoAttendance } from './photo-attendance';

const now = new Date('2025-10-15T08:00');

test('a photo that did not arrive stays, and comes with the child when it is sent again', async () => {
  const { app, school, signIn } = testApp({ now: () => now });
  signIn('newer');
  const [first] = school.schools;
  // Picks a child the sample school has no mark for today, so that an arrival is a real change.
  const isUnmarked = (kid: (typeof first.children)[number]) =>
    attendanceOn(first, kid, first.today).AttendanceStatus === Attendance.none;
  const kid = first.children.find(isUnmarked);
  // Stays as it was read here, unmarked, even after the colleague's change below.
  const child = {
    studentId: kid?.StudentId ?? '',
    classroomId: kid?.ClassroomId,
    status: AttendanceStatus.notAttend,
  };
  let closedWith: StudentAttendanceRow | undefined;
  // The controller needs only open and close of its layer, so a plain object will do, and close
  // keeps the row it is given.
  const page = new PhotoAttendance(
    app,
    { argumentAttendanceFor: AttendanceStatus.attended, argumentStudent: child, argumentDate: now },
    {
      open: true,
      close: (row) => {
        closedWith = row;
      },
    },
  );
  // Puts a file in the place of a shot, as choosing from the gallery does.
  page.camera.hold(new File(['jpeg'], 'photo.jpg', { type: 'image/jpeg' }));
  school.faults.add({ path: 'file/Files', status: 500 });
  await page.usePhoto();
  // The error is told and the page isn't closed, which leaves the held photo ready for another
  // try.
  expect([app.toasts.toast?.kind, closedWith]).toEqual(['error', undefined]);

  // A colleague marks the child meanwhile, without one.
  await putStatus(app.service, 'StatusInClass', child, now);
  // Two presses at once, as from an impatient user.
  await Promise.all([page.usePhoto(), page.usePhoto()]);
  expect(closedWith).toMatchObject({
    status: AttendanceStatus.attended,
    arrivalImage: expect.stringContaining('/sample/files/'),
  });
  // One request is the colleague's and one carries the photo. The failed try never got as far as
  // the status, and the double press counted once.
  expect(school.log.filter(({ path }) => path.endsWith('StatusInClass'))).toHaveLength(2);
});

// Offered only while it would change the status: going home changes a child at school, but
// arriving changes neither one at school nor one gone home.
test.each([
  ['arrival', 'unmarked', AttendanceStatus.attended, AttendanceStatus.notAttend, true],
  ['arrival', 'at school', AttendanceStatus.attended, AttendanceStatus.attended, false],
  ['arrival', 'gone home', AttendanceStatus.attended, AttendanceStatus.goneHome, false],
  ['departure', 'at school', AttendanceStatus.goneHome, AttendanceStatus.attended, true],
  ['departure', 'gone home', AttendanceStatus.goneHome, AttendanceStatus.goneHome, false],
] as const)(
  'an %s without a photo, of a child who is %s',
  (_, __, direction, status, isOffered) => {
    const { app, signIn } = testApp();
    // This user's area has to name the child, or every row would come out false.
    signIn('newer');
    const args = { argumentAttendanceFor: direction, argumentDate: now };
    const page = { open: true, close: () => {} };
    const argumentStudent = { studentId: '1', status };
    const { mayDoWithoutPhoto } = new PhotoAttendance(app, { ...args, argumentStudent }, page);
    expect(mayDoWithoutPhoto).toBe(isOffered);
  },
);
