// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { browserCamera, type OpenCamera } from '#platform/camera.ts';
import { ServiceError } from '#service/error.ts';
import type { Topic } from '#state/changes.ts';
import { testApp } from '#test-app.ts';
import { CameraSession } from '#ui/pictures/camera/camera-session.ts';
import { defineScreen } from './screen';

/**
 * Starts an app with a page that shows meals and may be 10 seconds old. Its controller has just a
 * spy for `refresh`, so the recorded calls tell when the page read again and which topics it was
 * given. The page may still be loading on return.
 */
function openPages() {
  const { app } = testApp();
  const refresh = vi.fn();
  const meals = defineScreen(
    () => ({ refresh }),
    () => null,
    { shows: ['meals'], staleAfter: 10 },
  );
  const other = defineScreen(
    () => ({}),
    () => null,
  );
  void app.navigator.openScreen('meals', async () => meals);
  const openOther = async () => {
    void app.navigator.openScreen('other', async () => other);
    await vi.waitFor(() => expect(app.navigator.pages.at(-1)?.opened).toBeDefined());
  };
  const close = async () => {
    // Counted before closing, as the page may leave the list some time later; the wait ends when
    // there is one fewer.
    const open = app.navigator.pages.length;
    app.layers.top?.close();
    await vi.waitFor(() => expect(app.navigator.pages).toHaveLength(open - 1));
  };
  return { app, refresh, openOther, close };
}

test('a page reads again what was changed while another lay over it, and only that', async () => {
  const { app, refresh, openOther, close } = openPages();
  await openOther();
  // The page finds this topic when it is uncovered, but drops it because fees are not among what
  // it shows.
  app.changes.note('fees');
  await close();
  expect(refresh).not.toHaveBeenCalled();

  await openOther();
  await app.task(async () => {}, { changes: ['meals', 'fees'] });
  await close();
  // One call with one argument, the list of topics; fees were changed too and are left out.
  expect(refresh.mock.calls).toEqual([[['meals']]]);

  await openOther();
  await close();
  // The earlier catch-up moved the page's mark forward, so the meals change isn't found a second
  // time.
  expect(refresh).toHaveBeenCalledOnce();
});

test('what a page only counts is read again after another has shown it', async () => {
  const { app, close } = openPages();
  const refresh = vi.fn();
  // Both topics are shown, but just meals are counted. A look at meals elsewhere makes this page
  // read again, a look at fees doesn't.
  const counting = { shows: ['fees', 'meals'], counts: ['meals'] } as const;
  const home = defineScreen(
    () => ({ refresh }),
    () => null,
    counting,
  );
  const showing = (...shows: Topic[]) =>
    defineScreen(
      () => ({}),
      () => null,
      { shows },
    );
  const lookAt = async (...shows: Topic[]) => {
    void app.navigator.openScreen('list', () => showing(...shows));
    // Gives the opened page a turn to note its look, which happens in a `then` after its start,
    // before it is closed again.
    await Promise.resolve();
    await close();
  };
  void app.navigator.openScreen('home', async () => home);
  await vi.waitFor(() => expect(app.navigator.pages.at(-1)?.opened).toBeDefined());
  await lookAt('fees');
  expect(refresh).not.toHaveBeenCalled();
  await lookAt('meals');
  expect(refresh.mock.calls).toEqual([[['meals']]]);
});

test('its own writes show there already; news from elsewhere is read at once', async () => {
  const { app, refresh, openOther, close } = openPages();
  await openOther();
  await close();
  // Noted while the page is in sight, so its mark moves along and the later return finds nothing
  // new.
  app.changes.note('meals');
  await openOther();
  await close();
  expect(refresh).not.toHaveBeenCalled();
  app.changes.note('meals');
  app.changes.announce('messages');
  expect(refresh).not.toHaveBeenCalled();
  // No wait is needed here: the page's reaction runs within the announcement itself. The one for
  // messages ran too, but found nothing this page shows.
  app.changes.announce('meals');
  expect(refresh).toHaveBeenCalledOnce();
});

test('after a write that failed its own page reads again what led to that', async () => {
  const { app, refresh } = openPages();
  await vi.waitFor(() => expect(app.navigator.pages[0]?.opened).toBeDefined());
  const refused = () => Promise.reject(new ServiceError('refused'));
  await app.task(refused, { changes: ['meals'] });
  expect(refresh.mock.calls).toEqual([[['meals']]]);
});

test('a write that ends after its page was left is told to the page in sight', async () => {
  const { app, refresh, openOther, close } = openPages();
  await openOther();
  // Holds the promise's resolver, so that the test can end the write after its page has closed.
  let answer = () => {};
  const write = app.task(() => new Promise<void>((resolve) => (answer = resolve)), {
    changes: ['meals'],
  });
  await close();
  expect(refresh).not.toHaveBeenCalled();
  answer();
  await write;
  expect(refresh.mock.calls).toEqual([[['meals']]]);
});

test('a return to the app reads a page again once it is older than it may be', async () => {
  const { app, refresh } = openPages();
  const [page] = app.navigator.pages;
  await vi.waitFor(() => expect(page?.opened).toBeDefined());
  const opened = Date.now();
  // Ages are measured from the last refresh. With 10 seconds allowed, 9 is too early and 11
  // refreshes; 20 is then 9 seconds later and does nothing, while 22 is 11 later and refreshes
  // again.
  const returns = [9, 11, 20, 22].map((seconds) => {
    page?.refreshIfStale(opened + seconds * 1000);
    return refresh.mock.calls.length;
  });
  expect(returns).toEqual([0, 1, 1, 2]);
});

test('a camera is on only while its page is in sight, however late that starts or goes on', async () => {
  const { app } = testApp();
  vi.stubGlobal('Worker', class {});
  // Opened cameras less closed ones: 1 means exactly one is running, and a second opened by
  // mistake would show as 2.
  let on = 0;
  vi.spyOn(browserCamera, 'open').mockImplementation(async () => {
    on++;
    return { close: () => on-- } as Partial<OpenCamera> as OpenCamera;
  });
  const camera = new CameraSession(app.layers);
  const photo = defineScreen(
    () => ({ camera, start: camera.start }),
    () => null,
  );
  const other = defineScreen(
    () => ({}),
    () => null,
  );
  const settled = () => new Promise((resolve) => setTimeout(resolve));

  let arrive = (_screen: typeof photo) => {};
  const code = new Promise<typeof photo>((resolve) => (arrive = resolve));
  // The code of this page arrives after another page has covered it. Its controller must learn
  // that on creation, or the camera would start out of sight.
  void app.navigator.openScreen('photo', () => code);
  void app.navigator.openScreen('other', () => other);
  arrive(photo);
  await settled();
  expect(on).toBe(0);
  app.layers.top?.close();
  await settled();
  expect(on).toBe(1);

  // A sheet is a layer but no page, so the photo page still counts as seen and its camera runs on.
  void app.layers.show(() => 'A sheet');
  await settled();
  expect(on).toBe(1);
  app.layers.top?.close();

  const hide = (isHidden: boolean) => {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const cover = (isCovered: boolean) => {
    if (isCovered) void app.navigator.openScreen('other', () => other);
    else app.layers.top?.close();
  };
  for (const leave of [hide, cover]) {
    leave(true);
    // Even a direct call to resume must leave the camera off while the app is hidden or the page
    // covered.
    await camera.resume();
    expect(on).toBe(0);
    leave(false);
    await settled();
    expect(on).toBe(1);
  }
  vi.unstubAllGlobals();
});

test('an iPhone asks for its motion sensor in the very tap that opens a camera', async () => {
  const { app, signIn } = testApp();
  signIn('teacher');
  const requestPermission = vi.fn(() => Promise.reject(new Error('refused')));
  vi.stubGlobal('DeviceOrientationEvent', { requestPermission });
  void app.navigator.open('/attendance');
  expect(requestPermission).not.toHaveBeenCalled();
  // Checked without any await in between: iOS grants this request just within a user's gesture, so
  // it can't wait for the screen's code.
  void app.navigator.open('/face-recognizer-settings-camera', {} as never);
  expect(requestPermission).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
});
