/*
 * Checks where a tapped notification leads, for three accounts that see different areas of the
 * app. Most tests replace the navigator's `open` by a mock and record the calls to the host, so a
 * tap ends in one of three ways: a page, the host, or nothing. A table covers the kinds; the tests
 * after it cover changes of class, missing fields, what the host receives and unreadable data. The
 * last one opens real pages, to show that a page keeps its own class when a notification selects
 * another.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { WHOLE_SCHOOL_ID, wholeSchool } from '#session/records.ts';
import { syncSession } from '#shell/area.ts';
import type { PlainRouteName } from '#shell/routes.ts';
import { testApp } from '#test-app.ts';
import { openTapped } from './open-notification';

/** Everything that a notification can say of where it leads. */
const about = {
  StudentID: 'an',
  FullName: 'Nguyễn Bảo An',
  Month: '3',
  Year: '2025',
  StudentMessageId: 'message',
  MedicineMessageId: 'medicine',
  ClassroomId: WHOLE_SCHOOL_ID,
  ListClassroomId: WHOLE_SCHOOL_ID,
};
/**
 * Matches in part, since the student that is passed on has more fields than these two.
 */
const an = expect.objectContaining({ studentId: 'an', fullName: 'Nguyễn Bảo An' });
/**
 * Month '3' of the data is index 2 here, as `Date` counts from 0.
 */
const march = new Date(2025, 2, 1);
const message = { argumentReminder: { id: 'message' }, argumentStudent: an };
const fees = { student: an, month: 3, year: 2025 };
const childMonth = { student: an, date: march };

/**
 * A route alone, or with the arguments it must get; 'host' stands for handing the tap over.
 */
type Opened = string | [route: string, args: object];

/** What each kind opens for the teacher, the newer teacher and the manager; '' for nothing. */
const opens: Record<number, [classic: Opened, newer: Opened, branch: Opened]> = {
  1: ['/activityPlan', '/teacher-new/activityPlan', '/activityPlanClone'],
  2: ['/menuMeal', '/teacher-new/menuMeal', '/facility-management/menuMeal'],
  3: ['/attendance', '/teacher-new/managementAbsent', '/facility-management/managementAbsent'],
  4: ['/comment', '/comment', ''],
  5: [
    '/monthAcademicAssessment',
    '/teacher-new/monthAcademicAssessment',
    '/monthAcademicAssessmentClone',
  ],
  6: ['/attendance', '/teacher-new/attendance', '/facility-management/attendance'],
  7: [['/reminderDetail', message], ['/reminderDetailV2', message], '/reminder-clone'],
  8: ['/measurement-period-page', '', ''],
  9: ['host', '', ''],
  12: Array(3).fill(['/medicineDetail', { argumentMedicine: { id: 'medicine' } }]) as never,
  13: Array(3).fill(['/listCollectionPeriods', fees]) as never,
  15: ['/attendance', '/teacher-new/attendance', '/facility-management/attendance'],
  18: [
    ['/teacher-new/attendanceStudentMonth', childMonth],
    ['/teacher-new/attendanceStudentMonth', childMonth],
    '',
  ],
  19: [['/reminderDetail', message], 'host', 'host'],
  21: ['host', '/teacher-new/faceRecognizerSetting', 'host'],
  24: [
    'host',
    ['/teacher-new/timeKeeping/detail', { month: march }],
    ['/facility-management/timeKeeping/detail', { month: march }],
  ],
  22: ['', '', ['/facility-management/listProfile', { argumentClassroom: wholeSchool }]],
  1140: ['host', 'host', 'host'],
  300: ['host', 'host', 'host'],
};

/**
 * In the order of the columns above, because the index of an account picks its column.
 */
const accounts = ['teacher', 'newer', 'manager'] as const;
/**
 * Object keys are strings, so the kinds are tapped as text, '12' and not 12, and have to be read
 * as numbers on the way.
 */
const cases = Object.entries(opens).flatMap(([kind, areas]) =>
  accounts.map((account, index) => ({ kind, account, opened: areas[index] ?? '' })),
);

function started(account: string) {
  const test = testApp();
  test.signIn(account);
  // The mock keeps pages from really opening, so only the route and its arguments are looked at.
  const open = vi.spyOn(test.app.navigator, 'open').mockResolvedValue(undefined);
  return { ...test, open, tap: (data: unknown) => openTapped(test.app, data) };
}

describe('a tapped notification', () => {
  // Reading and marking may report to the debug console, which would clutter the results.
  beforeEach(() => void vi.spyOn(console, 'debug').mockImplementation(() => {}));

  test.each(cases)('of kind $kind opens $opened for $account', ({ kind, account, opened }) => {
    const { calls, open, tap } = started(account);
    tap({ NotificationType: kind, ExtraData: JSON.stringify(about) });
    // A bare string becomes a route with empty arguments, so both forms go through the same
    // checks.
    const [route, args = {}] = typeof opened === 'string' ? [opened] : opened;
    const toHost = calls.filter(({ method }) => method === 'ActionClickNotification');
    // Checked for the other outcomes too: a page that opens must not also reach the host.
    expect(toHost).toHaveLength(route === 'host' ? 1 : 0);
    // Neither 'host' nor the empty string starts with a slash, so for them no page may have
    // opened.
    expect(open.mock.calls.map(([name]) => name)).toEqual(route.startsWith('/') ? [route] : []);
    // Empty arguments match whatever was passed; a row with a bare route checks the route only.
    expect(open.mock.lastCall?.[1] ?? {}).toMatchObject(args);
  });

  test('of a post that is gone says so, in every area', async () => {
    for (const account of accounts) {
      const { app, tap } = started(account);
      // Without `ExtraData` the kind comes from the outer field, and that is enough to show the
      // message.
      tap({ NotificationType: '1150' });
      await vi.waitFor(() => expect(app.layers.openCount).toBe(1));
    }
  });

  test.each([
    ['one of her other classes', 'newer', 15, '/teacher-new/attendance'],
    ['faces of one of them', 'newer', 21, '/teacher-new/faceRecognizerSetting', 'ListClassroomId'],
    ['a child who has come to one', 'newer', 22, '/teacher-new/lstProfile'],
    ['a child who has come to one', 'teacher', 22, '/studentProfile'],
  ])('about %s for %s goes to that class first', async (...aCase) => {
    // The first entry only names the case; the field is `ClassroomId` unless the row gives
    // another.
    const [, account, NotificationType, page, field = 'ClassroomId'] = aCase;
    const { app, open, tap } = started(account);
    // Brings in her classes, from which the next line takes the second and the third.
    await syncSession(app);
    const [, other, third] = app.session.classes;
    const tapOn = (ids: (string | undefined)[]) =>
      tap({ NotificationType, ExtraData: JSON.stringify({ [field]: ids.join(', ') }) });
    // An identifier that isn't among her classes must leave everything as it is.
    tapOn(['not hers']);
    expect(open).not.toHaveBeenCalled();
    // In upper case on purpose: identifiers are compared without regard to case.
    tapOn([other?.ClassroomId?.toUpperCase()]);
    expect(app.session.classroom.ClassroomId).toBe(other?.ClassroomId);
    // The class changes at once, but the page comes only after the area has been refreshed, so it
    // is waited for.
    await vi.waitFor(() => expect(open.mock.calls).toMatchObject([[page]]));
    // The third class stands first here, but the other one is selected by now and is in the list
    // too, so it must stay.
    if (field === 'ListClassroomId') tapOn([third?.ClassroomId, other?.ClassroomId]);
    expect(app.session.classroom.ClassroomId).toBe(other?.ClassroomId);
  });

  test('about a class of the school waits until a manager has the classes', async () => {
    const { school, open, tap } = started('manager');
    // The second class of the first school, which the session has to load before it can be found.
    const ClassroomId = school.schools[0].classrooms[1]?.ClassroomId;
    tap({ NotificationType: 22, ExtraData: JSON.stringify({ ClassroomId }) });
    // Loading takes a while, so `open` isn't called within the tap itself.
    await vi.waitFor(() => expect(open).toHaveBeenCalled());
    expect(open.mock.lastCall?.[1]).toMatchObject({ argumentClassroom: { ClassroomId } });
  });

  test.each([
    ['without its month', { NotificationType: 18, ExtraData: '{"StudentID":"an"}' }],
    ['without its message', { NotificationType: 7, ExtraData: '{}' }],
    ['without its medicine', { NotificationType: 12 }],
  ])('%s is read, and opens nothing', async (_, data) => {
    const { school, open, tap, app } = started('teacher');
    // Takes the identifier of a notification that the test service really has, for it to be marked
    // as read.
    const [news] = await app.service.get<{ Id: string }[]>(
      'notification',
      'Notifications/Teacher',
      {
        query: { skip: 0, take: 1 },
      },
    );
    tap({ Id: news?.Id, ...data });
    // Matching an array also compares its length: exactly one request is logged, the one that
    // marks it as read.
    await vi.waitFor(() => expect(school.log).toMatchObject([{ body: { id: news?.Id } }]));
    // Comes after the wait, so that a page opened late would be noticed as well.
    expect(open).not.toHaveBeenCalled();
  });

  test('goes to the host with all that came with it', () => {
    const { calls, tap } = started('teacher');
    // As the host wraps it: the notification and what it is about in one.
    const ByUser = '{"Name":"Cô Lan"}';
    const sent = { Id: '1', Title: 'Đăng ký', StudentId: 'an', PostId: 'post', ByUser };
    // The kind stands inside `ExtraData` here, with no outer fields at all, and must still be
    // found.
    tap({ ExtraData: JSON.stringify({ ...sent, NotificationType: 300 }) });
    // One spelling of each identifier was sent and the other is expected too; `ByUser` was text
    // and is an object now.
    const extra = { StudentID: 'an', StudentId: 'an', PostID: 'post', ByUser: { Name: 'Cô Lan' } };
    expect(calls[0]?.values).toMatchObject([
      { Id: '1', Title: 'Đăng ký', IsRead: null, NotificationType: 300, ExtraData: extra },
    ]);
    // A null kind inside gives way to the outer one, which arrives as the number 300.
    tap({ NotificationType: '300', ExtraData: '{"NotificationType":null}' });
    expect(calls[1]?.values).toMatchObject([{ ExtraData: { NotificationType: 300 } }]);
  });

  test('that can’t be read, or comes after signing out, opens nothing', async () => {
    const { app, calls, open, tap } = started('teacher');
    for (const data of [undefined, 'text', {}, { ExtraData: 'no JSON' }]) tap(data);
    app.endExpiredSession();
    // Forgets what the end of the session itself may have opened, so that only the tap after it
    // counts.
    open.mockClear();
    tap({ NotificationType: '1' });
    expect(open).not.toHaveBeenCalled();
    // The host heard of the sign-out alone: neither the unreadable taps nor the late one got
    // through to it.
    expect(calls.map(({ method }) => method)).toEqual(['ActionLogout']);
  });
});

afterEach(() => void vi.useRealTimers());

/** The pages of a class, with the account that has them. */
const ofClass = {
  teacher: [
    '/attendance',
    '/reminder',
    '/comment',
    '/menuMeal',
    '/activityPlan',
    '/monthAcademicAssessment',
    '/measurement-period-page',
    '/medicine',
    '/studentProfile',
  ],
  newer: [
    '/teacher-new/attendance',
    '/teacher-new/managementAbsent',
    '/teacher-new/managementMessage',
    '/teacher-new/menuMeal',
    '/teacher-new/activityPlan',
    '/teacher-new/lstProfile',
    '/teacher-new/faceRecognizerSetting',
  ],
} satisfies Record<string, PlainRouteName[]>;

test.each(
  Object.entries(ofClass).flatMap(([account, routes]) =>
    routes.map((route: PlainRouteName) => ({ route, account })),
  ),
)('$route stays with its class below a notification about another', async ({ route, account }) => {
  // On a day off some of them ask for nothing.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-10-15T08:00') });
  // The test app takes its time from the faked date, so both agree on the day.
  const { app, enter } = testApp({ children: 20, now: () => new Date() });
  await enter(account);
  const [own, other] = app.session.classes;
  void app.navigator.open(route);
  // The controller is taken before the tap, since it is this page that is refreshed later,
  // whatever lies above it by then.
  const page = await vi.waitFor(() => {
    expect(app.navigator.pages[0]?.controller).toBeDefined();
    return app.navigator.pages[0]?.controller;
  });
  // The whole class is sent as the extra fields; its `ClassroomId` is what leads to it.
  openTapped(app, { NotificationType: 22, ExtraData: JSON.stringify(other) });
  expect(app.session.classroom.ClassroomId).toBe(other?.ClassroomId);
  app.layers.top?.close();
  // The spies start only now, so they don't see requests made up to here, by the page's first load
  // or by the tap.
  const asked = [vi.spyOn(app.service, 'get'), vi.spyOn(app.service, 'ask')];
  await page?.refresh?.();
  const sent = JSON.stringify(asked.flatMap(({ mock }) => mock.calls));
  expect(sent).toContain(own?.ClassroomId);
  // The session is on the other class by now, so a page that asked the session for its class when
  // refreshing would fail here.
  expect(sent).not.toContain(other?.ClassroomId);
});
