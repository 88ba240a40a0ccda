/*
 * Runs the three homes and the features tab against a sample school, from reading the figures to
 * opening pages. `openHome` signs a user in and builds the home without starting it, so that a
 * test can first set faults, spies or the clock. Faults added to `school.faults` shape the
 * answers, and changes to the school's staff reach the session only when the app reads again. Most
 * checks wait with `settled`, as figures arrive on their own time; checks made without waiting
 * show what must hold at once.
 */
import { addDays, subDays } from 'date-fns';
import { describe, expect, test, vi } from 'vitest';
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { EAttendanceMethod, EmployeeRoleKind } from '#session/records.ts';
import { refreshSession } from '#shell/area.ts';
import { TabShell } from '#shell/tab-shell.tsx';
import { testApp } from '#test-app.ts';
import type { SampleOptions, SampleSchool } from '../../../sample-school';
import { BranchHome } from './branch/branch-home';
import { ClassicHome } from './classic/classic-home';
import { FeaturesTab } from './features/features-tab';
import type { Figure } from './figures/day-figures';
import { NewerHome } from './newer/newer-home';
import type { Feature } from './offers/feature';

/**
 * The keys are also the names of the areas that the TabShell is given.
 */
const homes = { classic: ClassicHome, newer: NewerHome, branch: BranchHome };
/**
 * The shell needs a layer to stand on; closing or removing this one does nothing.
 */
const layer = { id: 1, open: true, close() {}, remove() {} };

/**
 * Navigation is replaced by a spy, so opening a page is only recorded. The sample school has 60
 * children unless `sample` says otherwise.
 */
async function openHome<Area extends keyof typeof homes>(
  area: Area,
  userName: string,
  sample: SampleOptions = {},
) {
  const started = testApp({ children: 60, ...sample });
  await started.enter(userName);
  const { app } = started;
  const shell = new TabShell(app, area, layer);
  const home = new homes[area](app, shell) as InstanceType<(typeof homes)[Area]>;
  const open = vi.spyOn(app.navigator, 'open').mockResolvedValue(undefined);
  const { dashboard, figures } = home;
  const names = Object.keys(figures) as Figure[];
  // A function, so that each call looks at the figures anew. A figure counts as known as soon as
  // its value isn't undefined, be it 0 or an empty list.
  const known = () => names.filter((name) => figures[name].value !== undefined);
  return { ...started, shell, home, dashboard, figures, open, names, known };
}

/**
 * Repeats the check until it stops throwing, or fails when vitest's time limit is reached.
 */
const settled = (check: () => void) => vi.waitFor(check);

describe('the figures', () => {
  test.each([
    ['classic', 'teacher'],
    ['classic', 'attendance'],
    ['classic', 'noclass'],
    ['newer', 'newer'],
    ['branch', 'manager'],
    ['branch', 'media'],
  ] as const)('of the %s home of %s all arrive', async (area, userName) => {
    const { home, dashboard, figures, names, known } = await openHome(area, userName);
    // Both lists are filtered from `names` and so have the same order. Their equality shows that
    // the figures on the page arrive and that the hidden ones aren't filled.
    const shown = names.filter((name) => dashboard.shows(name));
    home.start();
    await settled(() => expect(known()).toEqual(shown));
    expect(names.filter((name) => figures[name].failed)).toEqual([]);
  });

  test('come one by one: a slow and a failed one hold nobody up', async () => {
    const { school, home, dashboard, figures, known } = await openHome('newer', 'newer');
    // This request stays without an answer, while the two below are answered with an error.
    school.faults.add({ path: 'StudentAttendances/Dashboard', silent: true });
    school.faults.add({ path: 'StudentLeaveRequests', status: 500 });
    school.faults.add({ path: 'MedicineMessages', status: 500 });
    home.start();
    // This home has 11 figures, as a test below counts; without attendance, leave and medicine 8
    // remain.
    await settled(() => expect(known()).toHaveLength(8));
    expect(figures.leave.failed).toBeTruthy();

    // The two failed figures now arrive, which makes 10. Attendance still waits for its first
    // answer and must be neither given up nor shown as failed.
    dashboard.retry();
    await settled(() => expect(known()).toHaveLength(10));
    expect(figures.attendance.loading).toBe(true);
  });

  test('are never those of the class before', async () => {
    // An odd number splits into classes of 31 and 30, so each total tells which class it belongs
    // to.
    const { app, school, home, figures } = await openHome('newer', 'newer', { children: 61 });
    home.start();
    await settled(() => expect(figures.attendance.value?.TotalStudent).toBe(31));
    await settled(() => expect(figures.faceSetup.value).toBeDefined());

    // The answer for the first class comes after the second one was chosen.
    school.faults.add({ path: 'StudentAttendances/Dashboard', delay: 50 });
    // Not awaited, because the class has to change while this request is still on its way.
    void home.refresh();
    app.session.selectClass(app.session.classes[1] ?? {});
    // Checked without waiting: the old figures must go with the choice itself, not with the next
    // answer.
    expect([figures.attendance.value, figures.faceSetup.value]).toEqual([undefined, undefined]);
    await settled(() => expect(figures.attendance.value?.TotalStudent).toBe(30));
    // Outlasts the delay of 50 ms, so a late answer for the first class would have replaced the 30
    // by now.
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(figures.attendance.value?.TotalStudent).toBe(30);
    // Each class has a reminder of its own.
    expect(figures.faceSetup.value?.TotalStudent).toBe(30);
  });

  test('are read again as far as a change touches them', async () => {
    const { home, known, app } = await openHome('newer', 'newer');
    home.start();
    await settled(() => expect(known()).toHaveLength(11));
    // Set after all 11 figures are there, so it records only what the refresh reads.
    const get = vi.spyOn(app.service, 'get');
    await home.refresh(['messages', 'posts']);
    expect(get.mock.calls.map(([, path]) => path)).toEqual([
      expect.stringMatching(/Message/),
      expect.stringMatching(/Posts/),
    ]);
  });
});

test('nothing is asked for after the sign-out', async () => {
  const { app, home, known } = await openHome('newer', 'newer');
  home.start();
  await settled(() => expect(known()).toHaveLength(11));
  // The spy comes after the first reading, so any call it sees would stem from the sign-out.
  const get = vi.spyOn(app.service, 'get');
  await app.signOut();
  expect(get).not.toHaveBeenCalled();
});

test.each([
  ['classic', 'noclass'],
  ['newer', 'newer'],
] as const)('the %s home of %s finds a class that was given her since', async (area, userName) => {
  const { app, school, home } = await openHome(area, userName);
  home.start();
  const given = giveClass(school, app);
  // Without topics the refresh covers everything, and outside the school-wide area that includes
  // the teacher's classes.
  await home.refresh();
  const ids = app.session.classes.map(({ ClassroomId }) => ClassroomId);
  expect(ids).toContain(given?.ClassroomId);
});

/**
 * Assigns the school's last class to the signed-in teacher and returns it. Only the school's
 * record changes; the session knows nothing of it until the classes are read again.
 */
function giveClass(school: SampleSchool, { session }: App) {
  const [{ staff, classrooms }] = school.schools;
  const teacher = staff.find(({ EmployeeId }) => EmployeeId === session.teacher.EmployeeId);
  teacher?.ClassroomTeachingAssignment.push(...classrooms.slice(-1));
  return classrooms.at(-1);
}

test('a teacher whose last class was taken from her has no requests for medicine to see to', async () => {
  const { app, school, shell } = await openHome('newer', 'newer');
  const tab = new FeaturesTab(app, shell);
  const count = () => tab.figures.medicineCount.value;
  tab.start();
  await settled(() => expect(count()).toBeGreaterThan(0));
  const [{ staff }] = school.schools;
  const teacher = staff.find(({ EmployeeId }) => EmployeeId === app.session.teacher.EmployeeId);
  // Empties the array in place, so the school's own record loses the classes.
  teacher?.ClassroomTeachingAssignment.splice(0);
  await tab.refresh();
  expect(app.session.classes).toEqual([]);
  // Undefined and not 0: without a class the earlier count must vanish.
  expect(count()).toBeUndefined();
});

test('another role shows with the next sync, not in the middle of an open home', async () => {
  const { app, school, home } = await openHome('classic', 'teacher');
  const [{ staff }] = school.schools;
  const teacher = staff.find(({ EmployeeId }) => EmployeeId === app.session.teacher.EmployeeId);
  const manager = staff.find(({ Role }) => Role.DictionaryKey === EmployeeRoleKind.principal);
  if (!teacher || !manager) throw new Error('Not among the staff');
  // The role changes in the school only; the refresh below must leave the area as it is.
  teacher.Role = manager.Role;
  await home.refresh();
  expect(app.area).toBe('classic');
  // Keeps the sync from really opening the other home and counts that it tried to, once.
  const openNext = vi.spyOn(app, 'openHome').mockReturnValue();
  await refreshSession(app);
  expect([app.area, openNext.mock.calls.length]).toEqual(['branch', 1]);
});

test('a chosen day is counted until the next morning', async () => {
  let now = new Date('2026-12-28T15:00');
  // Only Date is faked. Real timers keep running, which `settled` and delayed answers depend on.
  // The school reads the same `now`, so both clocks agree.
  vi.useFakeTimers({ now, toFake: ['Date'] });
  const { home, dashboard, figures } = await openHome('newer', 'newer', { now: () => now });
  home.start();
  await dashboard.chooseDay(new Date('2026-12-25T15:00'));
  expect(figures.attendance.value?.TotalWentHome).toBeGreaterThan(0);
  // Still the afternoon of the 28th, so the chosen 25th has to survive a refresh.
  await home.refresh();
  expect(dashboard.day.getDate()).toBe(25);

  // School and device move on together to the next morning, when the refresh drops the chosen day
  // for the current one.
  now = new Date('2026-12-29T07:00');
  vi.setSystemTime(now);
  await home.refresh();
  expect(dashboard.day).toEqual(now);
  vi.useRealTimers();
});

test('the greeting reaches an app that was open since the day before', async () => {
  vi.useFakeTimers({ now: new Date('2026-11-18T15:00'), toFake: ['Date'] });
  const { app, home } = await openHome('newer', 'newer');
  // Looks at the stored flag and not for the dialog, since the flag is written at once and the
  // dialog opens two seconds later.
  const isGreeted = () => app.storage.read('cacheIsShow2011Congratulation') === false;
  home.start();
  expect(isGreeted()).toBe(false);
  vi.setSystemTime(new Date('2026-11-19T07:00'));
  // Not awaited: the flag must be set before the refresh has read anything.
  void home.refresh();
  expect(isGreeted()).toBe(true);
  vi.useRealTimers();
});

test('on another day than today nobody clocks in', async () => {
  const { home, dashboard } = await openHome('branch', 'manager');
  expect(home.ownTime.mayClock).toBe(true);
  // Any day but today will do; yesterday is one whatever the date of the run.
  await dashboard.chooseDay(subDays(new Date(), 1));
  expect(home.ownTime.mayClock).toBe(false);
});

test('a manager to whom no class could be told at the start has them with the next look', async () => {
  const { app, home } = await openHome('branch', 'manager');
  // The list starts out empty, and the refresh that follows has to fill it without a new sign-in.
  expect(app.session.schoolClasses()).toEqual([]);
  void home.refresh();
  await settled(() => expect(app.session.schoolClasses().length).toBeGreaterThan(1));
});

test('missing faces are told of once a day, and never when there are none', async () => {
  const { app, school, home, dashboard, figures } = await openHome('branch', 'manager');
  const path = 'TotalStudentNotSetupFace';
  // The first answer counts nobody as missing. A later one, without this fault, does find some.
  school.faults.add({ path, body: { TotalStudentNotSetupFace: 0, TotalStudent: 60 } });
  home.start();
  expect(dashboard.mayRemind).toBe(true);
  await settled(() => expect(figures.faceSetup.value?.TotalStudentNotSetupFace).toBe(0));

  // The reminder is used up as soon as the refresh begins, yet the figure it asks for must still
  // arrive and show.
  void home.refresh();
  expect(dashboard.mayRemind).toBe(false);
  await settled(() => expect(figures.faceSetup.value?.TotalStudentNotSetupFace).toBeGreaterThan(0));

  // While it shows, it follows what the user does about it.
  school.faults.add({ path, body: { TotalStudentNotSetupFace: 1, TotalStudent: 60 } });
  await home.refresh();
  expect(figures.faceSetup.value?.TotalStudentNotSetupFace).toBe(1);

  // With the figure gone, a refresh doesn't bring it back while the storage holds the mark of the
  // day. Once the mark is removed, the next refresh reads it again.
  figures.faceSetup.clear();
  await home.refresh();
  expect(figures.faceSetup.value).toBeUndefined();
  app.storage.remove('cacheIsShowOneTimePerDay');
  await home.refresh();
  expect(figures.faceSetup.value).toBeDefined();
});

test('two quick taps remind the teachers once of the missing faces', async () => {
  const { app, school, home } = await openHome('branch', 'manager');
  // Kept as a promise, so that the second tap can follow the success message without waiting for
  // the first call to end.
  const first = home.remindTeachers();
  await settled(() => expect(app.toasts.toast?.kind).toBe('success'));
  await Promise.all([first, home.remindTeachers()]);
  // The log of the school counts the requests that really went out, so a second reminder would
  // show here.
  expect(school.log.filter(({ path }) => path.includes('NotSetupFace'))).toHaveLength(1);
});

describe('a card opens', () => {
  // The cards of the class need only pass some date; the tests further down compare exact days.
  const argumentDate = expect.any(Date);
  const { attended, goneHome, absent } = AttendanceStatus;

  // A row holds the name of the card, the tap, the expected route and the arguments that must be
  // among those passed.
  test.each<[string, (home: NewerHome) => unknown, string, object]>([
    ['attendance', (home) => home.openAttendance(), '/teacher-new/attendance', { argumentDate }],
    [
      'requests for leave',
      (home) => home.openLeave(),
      '/teacher-new/managementAbsent',
      { argumentDate },
    ],
    [
      'comments of a kind',
      (home) => home.openComments(2),
      '/comment',
      { argumentDate, argumentCommentCriteria: 2 },
    ],
    [
      'the measuring of the month',
      (home) => home.openMeasurement(home.figures.measurement.value),
      '/list-measurement-page',
      { measurementPeriod: expect.objectContaining({ MeasurementPeriodName: 'Cân đo tháng 12' }) },
    ],
    [
      'the clock',
      (home) => home.ownTime.clockIn(),
      '/teacher-new/timeKeepingByFaceRecognize',
      { argumentAttendanceFor: attended },
    ],
  ])('%s of the class', async (_, tap, route, args) => {
    const { home, figures, open } = await openHome('newer', 'newer', {
      now: () => new Date('2024-12-27T15:00'),
    });
    // The device's clock isn't faked, so this day isn't today and the cards have to pass it on.
    // Waiting for the choice also loads the measuring period that one of the taps hands over. The
    // school's clock stands in December 2024, hence the period of month 12.
    await home.dashboard.chooseDay(new Date('2024-12-27T15:00'));
    tap(home);
    expect(open).toHaveBeenCalledWith(route, expect.objectContaining(args));
    expect(figures.measurement.failed).toBeFalsy();
  });

  test('the camera where attendance is taken by face, and the list where nobody arrives', async () => {
    const { app, home, open } = await openHome('newer', 'newer');
    const AttendanceSetup = EAttendanceMethod.faceRecognize;
    // Stored before the tap, so that the home finds the school set to attendance by face.
    app.storage.write('cacheDbOption', { AttendanceSetup });
    const argumentDate = new Date('2024-12-27T08:00');
    await home.dashboard.chooseDay(argumentDate);
    home.openAttendance(goneHome);
    expect(open).toHaveBeenCalledWith('/teacher-new/attendanceByFaceRecognize', {
      argumentAttendanceFor: goneHome,
      argumentClassroom: app.session.classroom,
      argumentDate,
    });
    // 29 December 2024 is a Sunday, and the other day is tomorrow. On both the list opens although
    // the school still takes attendance by face.
    for (const dayOff of [new Date('2024-12-29T08:00'), addDays(new Date(), 1)]) {
      await home.dashboard.chooseDay(dayOff);
      home.openAttendance();
      const shown = { argumentDate: dayOff };
      expect(open).toHaveBeenLastCalledWith('/teacher-new/attendance', shown);
    }
  });

  test('the children in a state, of the whole school, on another day than today', async () => {
    const { home, open } = await openHome('branch', 'manager');
    const route = '/facility-management/attendance';
    // On today's figures the state goes alone; the date joins it only after another day was
    // chosen.
    home.openAttendance(absent);
    expect(open).toHaveBeenLastCalledWith(route, { argumentStatus: absent });

    const argumentDate = subDays(new Date(), 1);
    await home.dashboard.chooseDay(argumentDate);
    home.openAttendance(absent);
    expect(open).toHaveBeenLastCalledWith(route, { argumentStatus: absent, argumentDate });
  });
});

describe('a feature', () => {
  // Only `opens` matters for these tests; title and icon merely complete the record.
  const feature = (opens: Feature['opens']) =>
    ({ title: 'other', icon: 'ic_list', opens }) as const;

  test('of the newer area needs a class, and opens with one that was given just now', async () => {
    const { app, school, shell, open } = await openHome('newer', 'noclass');
    const tab = new FeaturesTab(app, shell);
    tab.openFeature(feature('newsfeed'));
    tab.openFeature(feature('/comment'));
    await settled(() => expect(app.toasts.toast?.text).toMatch('Cô chưa phụ trách lớp nào.'));
    // Neither tap got through: no page was opened and the shell still stands on its first tab.
    expect([open.mock.calls, shell.current]).toEqual([[], 0]);

    giveClass(school, app);
    // No refresh comes between: the tap itself must look for classes again and find the one just
    // given.
    tab.openFeature(feature('/comment'));
    await settled(() => expect(open).toHaveBeenCalledWith('/comment'));
  });

  test('can be what another tab shows', async () => {
    const { app, home, shell } = await openHome('branch', 'manager');
    home.start();
    const tab = new FeaturesTab(app, shell);
    tab.openFeature(feature('newsfeed'));
    expect(shell.current).toBe(1);
    // Selects the first tab and fires 'showFees', so the home that was started above has to switch
    // to its fees.
    tab.openFeature(feature('fees'));
    await settled(() => expect(home.feeTabSelected).toBe(true));
    expect(shell.current).toBe(0);
    await settled(() => expect(shell.pages[0]?.opened).toBeDefined());
  });
});
