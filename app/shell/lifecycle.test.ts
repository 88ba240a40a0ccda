/*
 * Runs Lifecycle against a test app whose clock, connection and visibility the tests control. Most
 * cases follow one path: started() signs a user in and fills the cache, start() opens the first
 * page and the 15-second watch, then the clock is moved and a return, a check or a tap lets the
 * app notice the new day. The outcome is read from the names of the open pages, the notices and
 * the events. The order matters: the visibility callback exists only after start(), and spies set
 * after it miss what the start itself does.
 */
import { autorun } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { answerHost } from './host-calls';
import { Lifecycle } from './lifecycle';
import { isToday } from './today';

// The homes stay empty: what they read is not looked at here.
vi.mock('./tabs', () => ({ tabs: { classic: [], newer: [], branch: [] } }));

beforeEach(() => {
  // Only these are faked; promises settle as usual, which is why the tests use the async way of
  // advancing timers.
  const toFake = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] as const;
  vi.useFakeTimers({ now: new Date('2025-10-15T08:00'), toFake: [...toFake] });
});
afterEach(() => void vi.useRealTimers());

/** The app as it runs, with a phone whose user comes and goes. */
function started(userName: string) {
  const test = testApp();
  const { app } = test;
  test.signIn(userName);
  // A test that removes this entry before start() begins at the bridge page instead of a home.
  app.storage.write('cacheTeacherInfo', {});
  app.storage.write('cacheDbOption', {});
  // Does nothing until start() registers the real callback.
  let show = (_visible: boolean) => {};
  vi.spyOn(app.platform.device, 'onVisibility').mockImplementation((changed) => {
    show = changed;
  });
  // Without a mocked answer the spy passes the call on to the test app's own device.
  const isOnline = vi.spyOn(app.platform.device, 'isOnline');
  const openTapped = vi.fn();
  const lifecycle = new Lifecycle(app, openTapped);
  const start = () => lifecycle.start();
  const tap = () => lifecycle.followDay();
  // The wrapper looks show up at each call; handing out the variable itself would keep the empty
  // function from before start().
  return { ...test, isOnline, openTapped, start, tap, show: (visible: boolean) => show(visible) };
}

test('a lost connection is told of every 15 seconds, in the foreground only', async () => {
  const { app, isOnline, start, show } = started('teacher');
  isOnline.mockResolvedValue(false);
  start();
  const toldWithin = async (seconds: number) => {
    // Clears what an earlier check has shown, so that only a new notice counts.
    app.toasts.closeNotice();
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    return app.toasts.notice !== undefined;
  };
  expect(await toldWithin(14)).toBe(false);
  // 14 and 1 seconds make up the first 15, when the first check runs.
  expect(await toldWithin(1)).toBe(true);
  expect(await toldWithin(15)).toBe(true);
  show(false);
  expect(await toldWithin(60)).toBe(false);
  // The return starts a new interval, so the next check comes a full 15 seconds later.
  show(true);
  expect(await toldWithin(15)).toBe(true);
});

test('a check that the background has broken off tells nothing', async () => {
  const { app, isOnline, start, show } = started('teacher');
  isOnline.mockImplementationOnce(() => new Promise((answer) => setTimeout(answer, 5000, false)));
  start();
  // The check begins at 15 s and would answer at 20 s. Hiding and showing at 16 s puts another
  // watch in place, so the answer belongs to an old one and is dropped; the new watch first checks
  // at 31 s.
  await vi.advanceTimersByTimeAsync(16_000);
  show(false);
  show(true);
  await vi.advanceTimersByTimeAsync(5000);
  expect(app.toasts.notice).toBeUndefined();
});

test('after a screen of the host only posts are read again, after the next return all is', async () => {
  const { app, start, show } = started('teacher');
  start();
  // Set after start(), which asks for a renewal itself and would spoil the count.
  const renew = vi.spyOn(app.renewal, 'ifNearExpiry');
  app.storage.write('isOpenNativeView', true);
  const { mark } = app.changes;
  // The first return finds the flag, clears it and stops after the posts. The second finds it
  // cleared and asks for a renewal.
  for (const renewals of [0, 1]) {
    show(false);
    show(true);
    expect(renew).toHaveBeenCalledTimes(renewals);
    expect(app.changes.since(mark)).toEqual(['posts']);
  }
});

test('the first return of a day, also from the host, goes back to the home and reads all again', async () => {
  const { app, school, calls, start, show } = started('teacher');
  school.faults.add({ path: 'Classrooms/All', status: 500 });
  start();
  void app.navigator.open('/appInfo');
  const refreshed = vi.fn();
  app.events.on('refreshAppplicationEvent', refreshed);
  app.storage.write('isOpenNativeView', true);
  vi.setSystemTime(new Date('2025-10-16T06:00'));
  for (const _return of [1, 2]) {
    show(false);
    show(true);
    await vi.waitFor(() => expect(calls.at(-1)?.method).toBe('reloadContentWhenActive'));
  }
  expect(app.navigator.pages.map(({ name }) => name)).toEqual(['/mainTabBar']);
  // Two returns, one refresh: the day is noted before the reading begins, so the second return no
  // longer sees a new day.
  expect(refreshed).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(app.session.schoolClasses()).not.toEqual([]));
});

const opened = ({ navigator }: ReturnType<typeof started>['app']) =>
  navigator.pages.map(({ name }) => name);

test('left in front overnight, the app is at the new day’s home in the morning', async () => {
  const { app, start } = started('teacher');
  start();
  void app.navigator.open('/appInfo');
  await vi.advanceTimersByTimeAsync(15_000);
  expect(opened(app)).toEqual(['/mainTabBar', '/appInfo']);
  const refreshed = vi.fn();
  app.events.on('refreshAppplicationEvent', refreshed);
  // Moving the clock fires no timer; the check that notices the new date needs its own 15 seconds.
  vi.setSystemTime(new Date('2025-10-16T00:00'));
  await vi.advanceTimersByTimeAsync(15_000);
  await vi.waitFor(() => expect(refreshed).toHaveBeenCalledOnce());
  expect(opened(app)).toEqual(['/mainTabBar']);
});

test('after a night without a line the new day begins with it, or with the first tap', async () => {
  const { app, isOnline, start, tap } = started('teacher');
  start();
  // Lets the delayed sync of the start begin on the old day, while the line is up.
  await vi.advanceTimersByTimeAsync(1000);
  isOnline.mockResolvedValue(false);
  // Both rounds first pass a check without a line, which must leave the pages alone. Then one
  // check finds the line again, or a tap calls followDay, which doesn't ask for a connection. The
  // second round needs a further date, because the first has already begun the 16th.
  for (const [day, begin] of [
    ['2025-10-16', () => isOnline.mockResolvedValueOnce(true)],
    ['2025-10-17', tap],
  ] as const) {
    void app.navigator.open('/appInfo');
    vi.setSystemTime(new Date(`${day}T06:00`));
    await vi.advanceTimersByTimeAsync(15_000);
    expect(opened(app)).toEqual(['/mainTabBar', '/appInfo']);
    begin();
    await vi.advanceTimersByTimeAsync(15_000);
    await vi.waitFor(() => expect(opened(app)).toEqual(['/mainTabBar']));
  }
});

test('a camera with a photo of last evening looks at nobody else for that day', async () => {
  const { app, start } = started('teacher');
  start();
  void app.navigator.open('/appInfo');
  app.layers.noteEntry();
  await vi.advanceTimersByTimeAsync(1000);
  vi.setSystemTime(new Date('2025-10-16T06:00'));
  await vi.advanceTimersByTimeAsync(15_000);
  expect(opened(app)).toEqual(['/mainTabBar', '/appInfo']);
  // Once the entry is forgotten, the waiting condition in followDay comes true and starts the day
  // by itself.
  app.layers.forgetEntries();
  await vi.waitFor(() => expect(opened(app)).toEqual(['/mainTabBar']));
});

test.each(['saved', 'given up'])(
  'what was entered the evening before stays until it is left, %s',
  async (end) => {
    const { app, start, show } = started('teacher');
    start();
    void app.navigator.open('/attendance');
    void app.navigator.open('/appInfo');
    app.layers.noteEntry();
    await vi.advanceTimersByTimeAsync(1000);
    const evening = new Date();
    let saysToday: boolean | undefined;
    // Observes the date as a page would: isToday has to change although the pages are held up.
    const stop = autorun(() => (saysToday = isToday(evening)));
    vi.setSystemTime(new Date('2025-10-16T06:00'));
    show(false);
    show(true);
    await vi.advanceTimersByTimeAsync(15_000);
    // Saving alone must not release the pages; the user is still on the one where she typed.
    if (end === 'saved') await app.task(async () => {}, { changes: ['comments'] });
    await vi.advanceTimersByTimeAsync(15_000);
    expect(opened(app)).toEqual(['/mainTabBar', '/attendance', '/appInfo']);
    // The new day is told before followDay looks at what holds it up.
    expect(saysToday).toBe(false);
    stop();
    // Closing the page with the entry ends the wait, and the new day then closes the attendance
    // page too.
    await app.layers.back();
    await vi.waitFor(() => expect(opened(app)).toEqual(['/mainTabBar']));
  },
);

test('after a sign-in on a new day the first return closes nothing', async () => {
  const { app, start, show } = started('teacher');
  app.storage.write('isLoginKey', false);
  start();
  // The date changes while nobody is signed in, so followDay returns early and the day last read
  // stays the 15th.
  vi.setSystemTime(new Date('2025-10-16T06:00'));
  await vi.advanceTimersByTimeAsync(15_000);
  expect(opened(app)).toEqual(['/login']);
  app.storage.write('isLoginKey', true);
  // Opening the home notes the 16th as read; otherwise the return below would take it for a new
  // day and close the page.
  app.openHome();
  await vi.waitFor(() => expect(opened(app)).toEqual(['/mainTabBar']));
  void app.navigator.open('/appInfo');
  show(false);
  show(true);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(opened(app)).toEqual(['/mainTabBar', '/appInfo']);
});

test('who has another role since the last start gets its home', async () => {
  const { app, start } = started('manager');
  // The cached role differs from the one the school gives. The first home follows the cache, and
  // the sync a second later puts the right one in its place.
  app.storage.write('cacheTeacherInfo', { Role: { DictionaryKey: 3 } });
  start();
  expect(app.navigator.pages.map(({ name }) => name)).toEqual(['/mainTabBar']);
  await vi.waitFor(() => expect(app.navigator.pages[0]?.name).toBe('/mainTabBarFacility'));
});

test('until it is known whom she teaches, no home tells a teacher that she has no class', async () => {
  const { app, start } = started('newer');
  app.storage.remove('cacheTeacherInfo');
  start();
  expect(app.navigator.pages.map(({ name }) => name)).toEqual(['/bridgeScreenChangeMode']);
  await vi.waitFor(() => expect(app.navigator.pages[0]?.name).toBe('/mainTabBarTeacherNew'));
  expect(app.session.classes).not.toEqual([]);
});

test('a tap that brings the app back on a new day opens its page after all is read again', async () => {
  const { app, callApp, openTapped, start, show } = started('teacher');
  answerHost(app);
  start();
  show(false);
  vi.setSystemTime(new Date('2025-10-16T06:00'));
  openTapped.mockImplementation(() => void app.navigator.open('/appInfo'));
  // The tap comes before the app is visible again, so it is the tap that starts the new day; the
  // page waits for that reading. Only the outer JSON is parsed, and ExtraData stays a string.
  callApp('DataFromNoti', '{"ExtraData":"{}"}');
  show(true);
  await vi.waitFor(() => expect(openTapped).toHaveBeenCalledWith({ ExtraData: '{}' }));
  // Leaves time for anything from the return that might still close the page just opened.
  await vi.advanceTimersByTimeAsync(2000);
  expect(app.navigator.pages.map(({ name }) => name)).toEqual(['/mainTabBar', '/appInfo']);
});

test('a tap that starts the app waits for the home', async () => {
  const { app, openTapped, start } = started('newer');
  app.storage.remove('cacheTeacherInfo');
  start();
  openTapped.mockImplementation(() => void app.navigator.open('/appInfo'));
  // Fired while the bridge page is still at the bottom; the tap is held until another page has
  // taken its place.
  app.events.fire('notificationTapped', { data: {} });
  const opened = () => app.navigator.pages.map(({ name }) => name);
  await vi.waitFor(() => expect(opened()).toEqual(['/mainTabBarTeacherNew', '/appInfo']));
});

test.each(['/attendance', '/teacher-new/attendanceSearch', '/menuMeal', '/activityPlan'] as const)(
  '%s is read as soon as its day is known to be no day off',
  async (route) => {
    const { app, enter, start } = started('teacher');
    await enter('teacher');
    const today = '2025-10-15T00:00:00';
    // With today as a holiday, the lists open without asking for anything.
    app.storage.write('cacheHolidayList', [{ FromDate: today, ToDate: today }]);
    start();
    void app.navigator.open(route);
    await vi.waitFor(() => expect(app.navigator.pages[1]?.opened).toBeDefined());
    // Spied on only after the page has opened, so that its own start doesn't count. Either way of
    // reading will do.
    const read = [vi.spyOn(app.service, 'get'), vi.spyOn(app.service, 'ask')];
    // The changed holidays announce schoolDays, and the page has to begin reading at once: nothing
    // is awaited before the check.
    app.storage.write('cacheHolidayList', []);
    expect(read.flatMap(({ mock }) => mock.calls)).not.toEqual([]);
  },
);
