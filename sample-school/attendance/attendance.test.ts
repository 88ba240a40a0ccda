/*
 * Drives the attendance routes through the sample school's own `fetch`, so that routing,
 * validation and stored marks are tested together. `open` builds a school with a fixed clock,
 * sends requests as the manager and hands out `ask` for a free request and `mark` for changing one
 * child. The expectations hang on that clock: 15 October 2025 is a Wednesday, which makes the 16th
 * a day to come and the 12th the Sunday before.
 */
import { describe, expect, it } from 'vitest';
import { createSampleSchool } from '../index';

const PATH = '/apis/g1/kids/student-attendance/mobile/StudentAttendances';
const MOMENT = '2025-10-15T08:00:00.000';

function open() {
  // The time has no zone, so it is read as local time and falls on the 15th wherever the tests
  // run.
  const sample = createSampleSchool({ now: () => new Date('2025-10-15T08:00'), children: 60 });
  const { Token, User } = sample.sessionOf('manager');
  const ask = async (method: string, path: string, body?: unknown) => {
    const response = await sample.fetch(path, {
      method,
      headers: {
        'x-tavo-version': 'ios-10.4',
        'Content-Type': 'application/json',
        Authorization: Token,
        TenantId: User.TenantId ?? '',
      },
      ...(body !== undefined && { body: JSON.stringify(body) }),
    });
    return { status: response.status, body: await response.json() };
  };
  const [school] = sample.schools;
  const [classroom] = school.classrooms;
  const ClassroomId = classroom?.ClassroomId ?? '';
  const children = school.childrenOf(ClassroomId);
  // `other` is spread last, so a test can replace one valid field or add one that the strict
  // schema does not know.
  const mark = (change: string, StudentId: string, other = {}) =>
    ask('PUT', `${PATH}/${change}`, {
      classroomId: ClassroomId,
      StudentId,
      AttendanceDate: MOMENT,
      AbsenceReason: null,
      AttendanceImages: null,
      ClassName: null,
      FullName: null,
      ...other,
    });
  return { ask, mark, school, children, ClassroomId };
}

describe('marking a child', () => {
  it('follows the order of a day and nothing else', async () => {
    const { ask, mark, ClassroomId } = open();
    // Status 0 with `take: 1` picks a child nobody has marked yet; the steps below need that
    // start.
    const list = { classroomId: ClassroomId, status: [0], filterDate: MOMENT, skip: 0, take: 1 };
    const [child] = (await ask('POST', `${PATH}/Detail`, list)).body;
    // Each step starts from what the accepted ones before it left, so the order matters. The first
    // CancelWentHome fails because the child has not gone home; the same call passes later, after
    // StatusWentHome.
    const steps = [
      ['CancelWentHome', 400],
      ['StatusInClass', 200],
      ['CancelWentHome', 400],
      ['StatusAbsent', 400],
      ['StatusWentHome', 200],
      ['StatusNotCheckedIn', 400],
      ['StatusInClass', 400],
      ['CancelWentHome', 200],
      ['StatusNotCheckedIn', 200],
      ['StatusAbsent', 200],
    ] as const;
    for (const [change, status] of steps) {
      expect([change, (await mark(change, child.StudentId)).status]).toEqual([change, status]);
    }
  });

  it.each([
    ['a day without its time', { AttendanceDate: '2025-10-15' }, 400],
    ['a day to come', { AttendanceDate: '2025-10-16T08:00:00.000' }, 400],
    ['a Sunday', { AttendanceDate: '2025-10-12T08:00:00.000' }, 400],
    ['the whole school as class', { classroomId: '00000000-0000-0000-0000-000000000000' }, 400],
    ['an unknown child', { StudentId: 'nobody' }, 404],
    ['a photo that was not uploaded', { AttendanceImages: [{ FileId: 'none' }] }, 404],
    ['a field too many', { studentId: 'x' }, 400],
  ])('refuses %s', async (_, other, status) => {
    const { mark, children } = open();
    expect((await mark('StatusInClass', children[0]?.StudentId ?? '', other)).status).toBe(status);
  });

  it('takes an absence that is told of the day before', async () => {
    const { mark, children } = open();
    // The same date is refused for StatusInClass above, so the limit on days to come depends on
    // the change.
    const tomorrow = { AttendanceDate: '2025-10-16T08:00:00.000' };
    const { body } = await mark('StatusAbsent', children[0]?.StudentId ?? '', tomorrow);
    expect(body.AttendanceStatus).toBe(3);
  });
});

it('tells the same figures in every overview', async () => {
  const { ask, ClassroomId, children } = open();
  const day = `filterDate=${MOMENT}`;
  const figures = await ask('GET', `${PATH}/Dashboard/v2?${day}&classroomId=${ClassroomId}`);
  const today = await ask('GET', `${PATH}/Classroom/${ClassroomId}/OverviewToday`);
  const classes = await ask('GET', `${PATH}/Dashboard-detailV2?${day}&classType=1`);
  // This route wants a blank between date and time, where `MOMENT` has a T.
  const older = `classroomId=${ClassroomId}&AttendanceDate=2025-10-15 08:00:00.000`;
  const list = (await ask('GET', `${PATH}?${older}`)).body as { AttendanceStatus: number }[];

  const notCheckedIn = list.filter(({ AttendanceStatus }) => AttendanceStatus === 0).length;
  expect(list).toHaveLength(children.length);
  expect([figures.body.NotCheckedIn, today.body.NotCheckedIn]).toEqual([
    notCheckedIn,
    notCheckedIn,
  ]);
  expect(classes.body[0]).toMatchObject({ ClassroomId, NotCheckedIn: notCheckedIn });
  // Both figures count children who have gone home as well as those still there.
  expect(figures.body.TotalInSchool).toBe(today.body.InSchool);
});
