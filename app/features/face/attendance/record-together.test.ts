/*
 * Runs `recordTogether` against the sample school, once for children who arrive and once for
 * children who go home. Both tests fetch rows with the app's own requests, hand them over and
 * judge the result by the returned rows and the toast. The arrival test changes the school between
 * fetching and marking, so its rows are out of date, and it also reads the school's request log.
 * The other test feeds the rows from one photo into the next.
 */
import { expect, test } from 'vitest';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { fetchStudents, postAbsence, putStatus } from '#features/attendance/requests.ts';
import { testApp } from '#test-app.ts';
import { Attendance, writeAttendance } from '../../../../sample-school/attendance/attendance-days';
import { LeaveStatus, leaveRequestOn } from '../../../../sample-school/leave/leave-requests';
import { RecognitionLog } from './recognition/recognition-log';
import { recordTogether } from './record-together';

/**
 * The app's clock and the dates asked for share this moment, so the result doesn't depend on the
 * day the tests run.
 */
const now = new Date('2025-10-15T08:00');

test('a photo marks whom no colleague has marked, once, and tells of the others', async () => {
  const { app, school, signIn } = testApp({ now: () => now, children: 100 });
  signIn('newer');
  const { service } = app;
  const { notAttend, attended, absent } = AttendanceStatus;
  const [classroom = { ClassroomId: '' }] = school.schools[0].classrooms;
  const query = { classroomId: classroom.ClassroomId, date: now };
  const unmarked = await fetchStudents(service, { ...query, statuses: [notAttend] });
  const asks = ({ studentLeaveRequestId }: (typeof unmarked)[0]) => !!studentLeaveRequestId;
  const asking = unmarked.filter(asks).slice(0, 1);
  // The child with a leave request has to stand first, because the next line picks `late` by
  // position. Without such a child the check for a rejected request further down would fail.
  const seen = [...asking, ...unmarked.filter((child) => !asks(child)).slice(0, 4)];
  const [late, ill, there] = seen;
  if (!late || !ill || !there) throw new Error('Too few children are unmarked');
  // Its parents have asked after it had come.
  const [first] = school.schools;
  const child = first.child(late.studentId);
  writeAttendance(first, child, first.today, { AttendanceStatus: Attendance.atSchool });
  // From here on `seen` is behind the school: its rows still say unmarked for `ill`, who is now
  // absent, and for `there`, who is now present.
  await postAbsence(service, ill, { days: [now], status: absent, reason: 'Bé sốt' });
  await putStatus(service, 'StatusInClass', there, now);

  // The answer to the batch gets lost, yet the log must show a single batch afterwards.
  school.faults.add({ path: 'StatusInClass/Batch', cut: true });
  const args = { argumentAttendanceFor: attended, argumentClassroom: classroom, argumentDate: now };
  const log = new RecognitionLog(app, classroom);
  const rows = await recordTogether(app, seen, args, log);
  const statusOf = (id: string) => rows?.find(({ studentId }) => studentId === id)?.status;
  expect(seen.map(({ studentId }) => statusOf(studentId))).toEqual([1, 3, 1, 1, 1]);
  // The suffix leaves out the single `StatusInClass` request that was made for `there`. Three
  // entries in the body mean that two of the five children were held back.
  const [batch, ...more] = school.log.filter(({ path }) => path.endsWith('StatusInClass/Batch'));
  expect([more, batch?.body]).toMatchObject([[], { StudentAttendances: [{}, {}, {}] }]);
  expect(leaveRequestOn(first, child, first.today)?.Status).toBe(LeaveStatus.rejected);
  expect(app.toasts.toast?.text).toMatch(new RegExp(`^${ill.fullName}.*đã thay đổi`));
});

test('on the way home a photo marks all who are on it, each once', async () => {
  const { app, school, signIn } = testApp({ now: () => now, children: 100 });
  signIn('newer');
  const [classroom = { ClassroomId: '' }] = school.schools[0].classrooms;
  const { notAttend, attended, goneHome, absent } = AttendanceStatus;
  const query = { classroomId: classroom.ClassroomId, date: now };
  const inState = (status: AttendanceStatus) =>
    fetchStudents(app.service, { ...query, statuses: [status] });
  const there = (await inState(attended)).slice(0, 2);
  const [forgotten, unlisted] = await inState(notAttend);
  const [ill] = await inState(absent);
  if (!forgotten || !unlisted || !ill) throw new Error('Too few children in each state');
  const args = { argumentAttendanceFor: goneHome, argumentClassroom: classroom, argumentDate: now };
  const log = new RecognitionLog(app, classroom);
  const shoot = (children: typeof there) => {
    const photo = new File([new Uint8Array([0xff, 0xd8])], 'photo.jpg', { type: 'image/jpeg' });
    return recordTogether(app, children, args, log, photo);
  };

  // `forgotten` was never marked as arrived and still goes home, while `ill` keeps the absence and
  // is named in the toast.
  const first = (await shoot([...there, forgotten, ill])) ?? [];
  expect(first.map(({ status }) => status)).toEqual([goneHome, goneHome, goneHome, absent]);
  expect(app.toasts.toast?.text).toMatch(new RegExp(`^${ill.fullName}.*đã thay đổi`));
  // Closed so that the last check can't read the toast of the first photo.
  app.toasts.close();
  const gone = first.slice(0, 3);
  const second = await shoot([...gone, { ...unlisted, status: attended }]);
  // Four rows with two different pictures: the three who had already left keep the first photo,
  // and `unlisted` gets the second. Had the second photo marked everybody again, one picture would
  // remain.
  const photos = new Set(second?.map(({ departureImage }) => departureImage));
  expect([second?.length, photos.size, app.toasts.toast?.kind]).toEqual([4, 2, 'success']);
});
