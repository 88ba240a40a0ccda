/*
 * Checks when the version prompt appears, what it says and how often the service is asked.
 * `answered` plants one reply for the version request and returns ways to count the requests and
 * to look at the topmost page. Checks that open a prompt are started with `void`, because they go
 * on for as long as it is open.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { openTapped } from '#features/notifications/open-notification.ts';
import { testApp } from '#test-app.ts';
import { checkVersion, checkVersionDaily } from './new-version';

const PATH = 'Systems/NewVersion';

afterEach(() => void vi.useRealTimers());

function answered(body: object) {
  const { app, school, signIn } = testApp();
  school.faults.add({ path: PATH, body, times: 10 });
  const openScreen = vi.spyOn(app.navigator, 'openScreen');
  // The logged path is longer than `PATH`, hence the comparison of its end.
  const asked = () => school.log.filter(({ path }) => path.endsWith(PATH)).length;
  // Looks the page up anew at each call, so the tests see a prompt that was opened again.
  const prompt = () =>
    app.navigator.pages.at(-1)?.controller as Record<string, unknown> | undefined;
  return { app, school, signIn, openScreen, asked, prompt };
}

test.each([
  [
    { IsForceUpdate: true, IsUpdateNewVersion: true, UpdateNewVersionWhatNew: 'Mới' },
    { forced: true, title: 'NÂNG CẤP PHIÊN BẢN MỚI', content: expect.stringMatching(/^Phiên bản/) },
  ],
  [
    { IsForceUpdate: false, IsUpdateNewVersion: true, UpdateNewVersionWhatNew: 'Mới' },
    { forced: false, title: 'Cập nhật Ovan Giáo viên phiên bản mới nhất', content: 'Mới' },
  ],
  [{ IsUpdateNewVersion: true }, { forced: false, content: undefined }],
])('%j prompts', async (reply, shown) => {
  const { app, prompt } = answered(reply);
  void checkVersion(app);
  await vi.waitFor(() => expect(prompt()).toMatchObject(shown));
  // The page refuses to go back through `mayClose`, so the same prompt must still be on top.
  await app.layers.back();
  expect(prompt()).toMatchObject(shown);
});

// The last row is wrapped twice because `test.each` spreads the outer array; the reply itself is
// then a list instead of a record.
test.each([[{}], [{ IsForceUpdate: false, IsUpdateNewVersion: false }], [['no record']]])(
  '%j shows nothing',
  async (reply) => {
    const { app, openScreen } = answered(reply);
    await checkVersion(app);
    expect(openScreen).not.toHaveBeenCalled();
    expect(app.toasts.toast).toBeUndefined();
  },
);

test('a version that is no longer supported stays covered whatever opens or closes', async () => {
  const { app, prompt, signIn } = answered({ IsForceUpdate: true });
  signIn('teacher');
  void checkVersion(app);
  await vi.waitFor(() => expect(prompt()).toMatchObject({ forced: true }));
  openTapped(app, { NotificationType: 1 });
  expect(app.navigator.pages).toHaveLength(1);
  // This drops the open pages, and the loop in `checkVersion` has to put the prompt back.
  app.navigator.reset('/login');
  await vi.waitFor(() => expect(prompt()).toMatchObject({ forced: true }));
});

test('returns to the app ask once a day, and not while the prompt is open', async () => {
  // With `Date` alone replaced, real timers keep running for the waits below.
  vi.useFakeTimers({ now: new Date('2025-10-15T08:00'), toFake: ['Date'] });
  const { app, asked, prompt } = answered({ IsUpdateNewVersion: true });
  void checkVersionDaily(app);
  await vi.waitFor(() => expect(prompt()).toBeDefined());
  // It is another day by now, so the open prompt alone holds the second request back.
  vi.setSystemTime(new Date('2025-10-16T00:01'));
  await checkVersionDaily(app);
  expect(asked()).toBe(1);

  app.layers.top?.close();
  await vi.waitFor(() => expect(app.isWriting('newVersion')).toBe(false));
  // The first call stores the date before it waits for anything, so the second finds today's date
  // and returns: one request from before plus one makes 2.
  void checkVersionDaily(app);
  void checkVersionDaily(app);
  await vi.waitFor(() => expect(asked()).toBe(2));
});
