/*
 * Runs the notification centre against a sample school that stands in for the service. Each test
 * signs in, starts a centre and then changes the school or adds faults, to see what the lists,
 * toasts, analytics and calls to the host make of it. Tests share no app, as `testApp` is called
 * anew in each. The table at the end checks the wording of times by itself.
 */
import { expect, test, vi } from 'vitest';
import { TabShell } from '#shell/tab-shell.tsx';
import { testApp } from '#test-app.ts';
import { conversationsOf } from '../../../../sample-school/messages/conversations';
import { happens, newsOf } from '../../../../sample-school/notifications/news';
import { keyOf, NotificationCentre } from './notification-centre';
import { timeText } from './time-text';

/**
 * Gives a centre that has already read its lists, so spies set afterwards count only what comes
 * later. The account decides the area: `newer` is used where all can be marked as read.
 */
async function opened(account = 'teacher') {
  const test = testApp();
  test.signIn(account);
  // Any page would do: what opens is not looked at here.
  vi.spyOn(test.app.navigator, 'open').mockResolvedValue(undefined);
  const centre = new NotificationCentre(test.app, false);
  await centre.start();
  const [school] = test.school.schools;
  return { ...test, centre, news: centre.lists.Teacher, school, sample: test.school };
}

test('while news arrives, pages hold none twice and miss none', async () => {
  const { news, school } = await opened();
  const before = newsOf(school).map(({ Id }) => Id);
  const [child] = school.children;
  if (!child) throw new Error('No child');
  // Before each further page one more notification arrives on top. Pages counted by plain offset
  // would shift by one and bring a row twice. The expected ids were taken before the loop, so the
  // newcomers must stay out until the refresh.
  while (news.state === 'ready') {
    happens(school, { kind: 2, child, title: 'Thực đơn', text: `Món ${news.rows.length}` });
    await news.more();
  }
  expect(news.rows.map(keyOf)).toEqual(before);
  await news.refresh();
  expect(news.rows[0]?.text).toMatch('Món');
});

test('what parents write just now is told, and leads to their message', async () => {
  const { news, school } = await opened();
  const [child] = school.children;
  if (!child) throw new Error('No child');
  const { StudentMessageId } = conversationsOf(school).parentWrites(child, 'Con bị sốt');
  await news.refresh();
  expect(news.rows[0]).toMatchObject({
    text: expect.stringContaining('Con bị sốt'),
    target: { messageId: StudentMessageId },
  });
});

test('another class brings the news again; after the sign-out nothing is asked for', async () => {
  const { app } = await opened();
  const get = vi.spyOn(app.service, 'get');
  app.session.selectClass({ ClassroomId: 'other' });
  // Nothing is awaited after the class is chosen, so both requests must start at once. The count
  // staying at two after the sign-out shows that nothing was added.
  expect(get).toHaveBeenCalledTimes(2);
  await app.signOut();
  expect(get).toHaveBeenCalledTimes(2);
});

test('the tab reads its news again when it is chosen after a while', async () => {
  const { app } = await opened();
  // Only `Date` is faked: waiting goes on in real time, while the clock can be moved by hand.
  vi.useFakeTimers({ toFake: ['Date'] });
  const layer = { id: 1, open: true, close() {}, remove() {} };
  const shell = new TabShell(app, 'classic', layer);
  shell.select(2);
  // The page of a tab comes up a little later; its controller must be there before its requests
  // can be counted.
  await vi.waitFor(() => expect(shell.pages[2]?.controller).toBeDefined());
  const get = vi.spyOn(app.service, 'get');
  const asked = [11, 9, 11].map((seconds) => {
    shell.select(3);
    vi.setSystemTime(Date.now() + seconds * 1000);
    // Forgets what choosing tab 3 may have asked for, so that only the return to tab 2 counts.
    get.mockClear();
    shell.select(2);
    return get.mock.calls.length;
  });
  vi.useRealTimers();
  expect(asked).toEqual([2, 0, 2]);
});

test('a tapped row is read at once, told once, and unread again when that fails', async () => {
  const { centre, news, sample } = await opened();
  // Looks the row up afresh each time, since marking it may put another object in its place.
  const at = (index: number) => {
    const row = news.rows[index];
    if (!row) throw new Error('No row');
    return row;
  };
  centre.open('Teacher', at(0));
  expect(at(0).isRead).toBe(true);
  // The row is read by now, so this second tap must not tell the service again: the log still ends
  // with one entry.
  centre.open('Teacher', at(0));
  await vi.waitFor(() => expect(sample.log).toHaveLength(1));
  sample.faults.add({ path: 'Notifications/Status', status: 500 });
  centre.open('Teacher', at(1));
  // The row counts as read before the service replies, and goes back when the reply is an error.
  // No toast tells of it.
  expect(at(1).isRead).toBe(true);
  await vi.waitFor(() => expect(at(1).isRead).toBe(false));
  expect(centre.app.toasts.toast).toBeUndefined();
  // Reading again shows that the service holds the same: the first row read, the second not.
  await centre.refresh();
  expect([at(0).isRead, at(1).isRead]).toEqual([true, false]);
});

test('all are marked as read in both lists; a failure says so and leaves them as they are', async () => {
  const { centre, sample } = await opened('newer');
  const unread = () =>
    Object.values(centre.lists).some(({ rows }) => rows.some(({ isRead }) => !isRead));
  sample.faults.add({ path: 'Reads/Status', times: 1, status: 500 });
  await centre.markAllRead();
  expect([unread(), centre.app.toasts.toast?.kind]).toEqual([true, 'error']);
  // Unlike the status 500 before, a cut call still ends with all rows read, and the earlier error
  // toast is gone.
  sample.faults.add({ path: 'Reads/Status', cut: true });
  await centre.markAllRead();
  expect([unread(), centre.app.toasts.toast]).toEqual([false, undefined]);
});

test('odd rows cost no others, and go to the host; the count of today goes with the event', async () => {
  // The app runs on the real clock here, because the expected count takes its day from `new
  // Date()` too.
  const test = testApp({ now: () => new Date() });
  test.signIn('teacher');
  const [school] = test.school.schools;
  const [first, second, third] = newsOf(school);
  // Three rows are spoilt in different ways: broken JSON and an unreadable date, fields of the
  // wrong type, and no extra data. The list must still have its 20 rows.
  Object.assign(first ?? {}, { ExtraData: '{"broken', CreatedDate: 'yesterday' });
  Object.assign(second ?? {}, { Title: 7, NotificationType: 'x', Id: null });
  Object.assign(third ?? {}, { ExtraData: null });
  const log = vi.spyOn(test.app.analytics, 'log');
  const centre = new NotificationCentre(test.app, false);
  await centre.start();
  expect(centre.lists.Teacher.rows).toHaveLength(20);
  for (const row of centre.lists.Teacher.rows.slice(0, 3)) centre.open('Teacher', row);
  expect(test.calls.map(({ method }) => method)).toEqual(Array(3).fill('ActionClickNotification'));
  const today = new Date().toDateString();
  const ofToday = centre.lists.Teacher.rows.filter(
    (row) => row.createdAt?.toDateString() === today,
  );
  // The whole list of calls is compared, so opening the three rows may not log anything of its
  // own.
  expect(log.mock.calls).toEqual([['Khác', 'Thông báo', 'Xem tin tức', ofToday.length]]);
});

// Now is 12:00:00 on 3 March. Under a minute, even 59 seconds ahead, reads as just now; 60 seconds
// make a minute and 60 minutes an hour, always rounded down, so 24 and a half hours read as 24. At
// 25 hours the date itself is shown, day before month.
test.each([
  [undefined, ''],
  ['2025-03-03T12:00:59', 'Vừa xong'],
  ['2025-03-03T11:59:01', 'Vừa xong'],
  ['2025-03-03T11:59:00', '1 phút trước'],
  ['2025-03-03T11:00:01', '59 phút trước'],
  ['2025-03-03T11:00:00', '1 giờ trước'],
  ['2025-03-02T11:30:00', '24 giờ trước'],
  ['2025-03-02T11:00:00', '11:00 02/03/2025'],
])('a notification of %s reads "%s"', (date, text) => {
  expect(timeText(date ? new Date(date) : undefined, new Date('2025-03-03T12:00:00'))).toBe(text);
});
