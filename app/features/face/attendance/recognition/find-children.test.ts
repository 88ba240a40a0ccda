/*
 * Checks `findChildren` against a sample school, from the photo to the rows a teacher sees, and in
 * two tests on to `recordTogether`. `begin` signs in a user and gathers classes, arguments and
 * log; a test then sets who is in view or which requests fail, and runs `find`. What was shipped
 * to the log is polled, because nothing waits for those messages.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { AttendanceStatus } from '#features/attendance/records.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import { wholeSchool } from '#session/records.ts';
import { testApp } from '#test-app.ts';
import {
  Attendance,
  attendanceOn,
  writeAttendance,
} from '../../../../../sample-school/attendance/attendance-days';
import { facePhotosOf } from '../../../../../sample-school/face/faces';
import { recordTogether } from '../record-together';
import { findChildren } from './find-children';
import { RecognitionLog } from './recognition-log';

const now = new Date('2025-10-15T08:00');
/**
 * The contents don't decide who is found; the tests set that through `sample.sight.inView`.
 */
const photo = new File([new Uint8Array([0xff, 0xd8])], 'photo.jpg', { type: 'image/jpeg' });

/** A member of staff before a camera, and what the log of the service was told. */
function begin(userName: 'teacher' | 'newer') {
  const { app, school: sample, signIn } = testApp({ now: () => now });
  signIn(userName);
  const [school] = sample.schools;
  // With this option on, `mayMark` would let a teacher mark children of other classes, and the
  // stranger in the first test would be found too.
  app.storage.write('cacheDbOption', { AllowTeacherAttendanceWholeSchool: false });
  const [own, other] = school.classrooms;
  const subClass = school.classrooms.find(({ ClassType }) => ClassType === 2);
  if (!own || !other || !subClass) throw new Error('Too few classes');
  const idsOf = ({ ClassroomId }: typeof own) =>
    school.childrenOf(ClassroomId).map(({ StudentId }) => StudentId);
  const isUnmarked = (id: string) =>
    attendanceOn(school, school.child(id), school.today).AttendanceStatus === Attendance.none;
  // The log is always for the teacher's own class, even where a test looks in a sub class or the
  // whole school.
  const log = new RecognitionLog(app, own);
  const args = (argumentClassroom: FaceArgs['argumentClassroom']): FaceArgs => ({
    argumentAttendanceFor: AttendanceStatus.attended,
    argumentClassroom,
    argumentDate: now,
  });
  // Just the texts sent to the log endpoint, in the order they arrived; other requests are
  // ignored.
  const shipped = () =>
    sample.log
      .filter(({ path }) => path.endsWith('ElkMobiles'))
      .map(({ body }) => (body as { message: string }).message);
  return { app, sample, school, own, other, subClass, idsOf, isUnmarked, log, args, shipped };
}

type Scene = ReturnType<typeof begin>;

/**
 * Reduces the result to the students. The signal is never aborted here.
 */
const find = async ({ app, log }: Scene, args: FaceArgs) => {
  const found = await findChildren(app, photo, args, log, new AbortController().signal);
  return found.matches.map(({ student }) => student);
};

describe('the children on a photo whom a teacher may mark', () => {
  // Assigned here so that the variable has its type without being undefined; `beforeEach` replaces
  // it, so faults, sight and log entries don't carry over between tests.
  let scene = begin('newer');
  beforeEach(() => {
    scene = begin('newer');
  });

  test('are those of the class; of others the service is told the names', async () => {
    const { sample, school, own, other, idsOf, args, shipped } = scene;
    const staff = school.staff[0]?.EmployeeId ?? '';
    const [child = '', stranger = ''] = [idsOf(own)[1], idsOf(other)[1]];
    // Three kinds of person: staff, for whom the school has no student details, a child of another
    // class and one of the class. The first is dropped silently, the second is dropped and logged,
    // the third is found.
    sample.sight.inView = [staff, stranger, child];
    const found = await find(scene, args(own));
    expect(found.map(({ studentId }) => studentId)).toEqual([child]);
    await expect
      .poll(shipped)
      .toEqual([
        expect.stringMatching(
          `^Điểm danh khuôn mặt\naction: Học sinh ở lớp khác\nstudentName: ${school.child(stranger).FullName}\n`,
        ),
      ]);
    // For the whole school the class no longer matters, so child and stranger both count; the
    // member of staff is still left out, which makes two.
    expect(await find(scene, args(wholeSchool))).toHaveLength(2);
  });

  test('belong to the sub class that is open, and are marked there', async () => {
    const { app, sample, school, subClass, idsOf, isUnmarked, args, log } = scene;
    // Unmarked children, so that the recording below has something to write for both.
    const members = idsOf(subClass).filter(isUnmarked).slice(0, 2);
    const outsider = school.children.find(({ StudentId }) => !idsOf(subClass).includes(StudentId));
    sample.sight.inView = [...members, outsider?.StudentId ?? ''];
    const found = await find(scene, args(subClass));
    expect(found.map(({ studentId }) => studentId)).toEqual(members);
    expect(await recordTogether(app, found, args(subClass), log, photo)).toHaveLength(2);
    const batches = sample.log.filter(({ path }) => path.endsWith('/StatusInClass/Batch'));
    const classroomId = subClass.ClassroomId;
    // One batch with both children. Their `classroomId` is the sub class because `childAsShown`
    // puts it on the rows before they are recorded.
    expect(batches).toMatchObject([
      { body: { StudentAttendances: [{ classroomId }, { classroomId }] } },
    ]);
  });

  test('may have been recorded absent, which she is shown; gone home they stay as they are', async () => {
    const { app, sample, school, own, idsOf, args, log } = scene;
    // Looks for a child in the given state who has face photos, since the camera couldn't
    // recognise one without.
    const ofState = (status: number) =>
      idsOf(own).find((id) => {
        const { AttendanceStatus } = attendanceOn(school, school.child(id), school.today);
        return AttendanceStatus === status && facePhotosOf(school, id).size > 0;
      }) ?? '';
    const [ill, gone] = [ofState(Attendance.onLeave), ofState(Attendance.atSchool)];
    // Sent home only now: the child was picked above while still at school.
    writeAttendance(school, school.child(gone), school.today, { AttendanceStatus: 2 });
    sample.sight.inView = [ill, gone];
    const found = await find(scene, args(own));
    expect(found[0]?.status).toBe(AttendanceStatus.absent);
    const rows = await recordTogether(app, found, args(own), log, photo);
    const { attended, goneHome } = AttendanceStatus;
    // The absent child becomes attended. The one who has gone home is in the reply too, but with
    // the status unchanged.
    expect(rows?.map(({ status }) => status)).toEqual([attended, goneHome]);
  });

  // Two different failures precede the success: a 503, then a reply with an error code. The third
  // attempt finds the child, so the log has two entries.
  test('are looked for three times, each failure on the log', async () => {
    const { sample, own, idsOf, args, shipped } = scene;
    sample.sight.inView = idsOf(own).slice(0, 1);
    sample.faults.add({ path: 'RecognizeTopK', status: 503 });
    // Whoever else a reply names, with an error code it is none.
    sample.sight.refusal = 7;
    expect(await find(scene, args(own))).toHaveLength(1);
    await expect.poll(shipped).toHaveLength(2);
    expect(shipped()[1]).toMatch(/data: errorCode: 7\nerrorMessage: .*\nperson: \{\n {2}id: /);
    sample.sight.inView = [];
    // An empty view uses up all three attempts, and 2 + 3 gives the five entries expected next.
    expect(await find(scene, args(own))).toEqual([]);
    await expect.poll(shipped).toHaveLength(5);
  });

  // An empty result would make the page ask the user to choose by hand; a failed lookup of the
  // students has to reject instead.
  test('are not "nobody" when the school cannot say who they are', async () => {
    const { sample, own, args } = scene;
    sample.faults.add({ path: 'Students/ByListId', status: 500 });
    await expect(find(scene, args(own))).rejects.toThrow();
  });
});

// The child is on the photo twice and comes back once, as the very row from the list. The stranger
// isn't in that list and ends up in the log.
test('the classic area finds each child of its class once', async () => {
  const scene = begin('teacher');
  const { sample, school, own, other, idsOf, args, shipped } = scene;
  const [child = '', stranger = ''] = [idsOf(own)[1], idsOf(other)[1]];
  sample.sight.inView = [child, stranger, child];
  const argumentStudentList = [{ studentId: child, status: AttendanceStatus.notAttend }];
  const found = await find(scene, { ...args(own), argumentStudentList });
  expect(found).toEqual(argumentStudentList);
  await expect.poll(shipped).toEqual([expect.stringContaining(school.child(stranger).FullName)]);
});
