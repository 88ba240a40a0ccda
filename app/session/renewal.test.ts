/*
 * Replaces refused and ageing access tokens in a signed-in test app and checks what that costs and
 * leaves behind. Each test starts from `signedIn`, then usually expires the tokens or plants a
 * fault for a path, sends a request and compares three things: the requests in the school's log,
 * the calls that reached the host, and the session. The order matters, because a fault must be in
 * place before the request that is to meet it. Where a user changes in mid-renewal, a delayed
 * reply holds the old request open while the test acts.
 */
import { describe, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { fetchTeacherInfo } from './sync';

/**
 * The log is compared by the exact path, so the capital in `Accounts` counts here, while the login
 * is written small. Both must stay as `Renewal` posts them, or the counts silently become 0.
 */
const REFRESH = '/apis/platform/auth/Accounts/RefreshToken';
const LOGIN = '/apis/platform/auth/accounts/login';

function signedIn() {
  const test = testApp();
  test.signIn('teacher');
  const { app, school } = test;
  return {
    ...test,
    askedFor: (path: string) => school.log.filter((write) => write.path === path).length,
    told: () => test.calls.map(({ method }) => method),
    ask: () => fetchTeacherInfo(app.service),
  };
}

describe('a refused token', () => {
  test('is renewed once for all who were refused, and each request is repeated', async () => {
    const { school, ask, askedFor, told, app } = signedIn();
    const old = app.session.token;
    school.tokens.expire();
    const teachers = await Promise.all([ask(), ask(), ask()]);
    expect(teachers.map((teacher) => teacher.FullName)).not.toContain(undefined);
    // All three are refused with the same token. Whoever reaches `afterRefusal` during the renewal
    // shares its `#running` promise, and whoever comes later finds a newer token, so the count is
    // 1 in either order.
    expect(askedFor(REFRESH)).toBe(1);
    expect(told()).toEqual(['ActionUpdateToken']);
    expect(app.session.token).not.toBe(old);
  });

  test('without a new one in the reply, the remembered password signs in', async () => {
    const { school, ask, askedFor, told } = signedIn();
    school.tokens.expire();
    // An empty `AccessToken` fails the check in `#refreshOrSignIn`, which then goes on to
    // `#signInSilently`. The host therefore hears `ActionLogin` with a whole session instead of
    // `ActionUpdateToken`.
    school.faults.add({ path: 'RefreshToken', body: { AccessToken: '' } });
    await ask();
    expect(askedFor(LOGIN)).toBe(1);
    expect(told()).toEqual(['ActionLogin']);
  });

  // The first two replies count as an answer without tokens, so the password is tried. The page
  // makes the request fail without being a refusal: `afterRefusal` throws, and neither the login
  // nor `onExpired` is reached.
  test.each([
    ['nothing', null, true],
    ['an empty body', '', true],
    ['the page of a hotspot', '<html></html>', false],
  ])('whose renewal is answered with %s is dealt with by the password: %s', async (_, body, is) => {
    const { school, ask, askedFor, app } = signedIn();
    school.tokens.expire();
    school.faults.add({ path: 'RefreshToken', body });
    await ask().catch(() => undefined);
    expect([askedFor(LOGIN) > 0, app.session.isLoggedIn]).toEqual([is, true]);
  });

  test('is renewed under the same name until an answer has come, also after a restart', async () => {
    const { school, signIn, openWindow } = signedIn();
    const renew = async () => {
      school.tokens.expire();
      await fetchTeacherInfo(openWindow().service).catch(() => undefined);
    };
    // None of these replies ends the session or clears `renewalName`, so the next window finds the
    // name in the storage and asks under it again.
    for (const status of [502, 429, 503, 403]) {
      school.faults.add({ path: 'RefreshToken', status, body: '<html></html>' });
      await renew();
    }
    await renew();
    signIn('teacher');
    await renew();
    const names = school.log.flatMap(({ path, name }) => (path === REFRESH ? name : []));
    // Four failed renewals and the first successful one share a name. `saveTokens` then removes
    // it, so the sixth request draws a new one: 6 requests, 1 name among the first five, 2 in all.
    expect([names.length, new Set(names.slice(0, 5)).size, new Set(names).size]).toEqual([6, 1, 2]);
  });

  test('that nobody renews ends the session once, and again after the next sign-in', async () => {
    const { school, ask, app, calls, signIn } = signedIn();
    // The second round shows that ending a session once leaves nothing behind that would silence
    // the next end.
    for (const _run of [1, 2]) {
      signIn('teacher');
      calls.length = 0;
      school.tokens.expire();
      // A refusal of the refresh request leaves `#refreshOrSignIn` as an error, so the remembered
      // password isn't tried and `#renewAlone` gives false to both callers.
      school.faults.add({ path: 'RefreshToken', status: 400 });
      const replies = await Promise.allSettled([ask(), ask()]);
      expect(replies.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
      expect(app.session.isLoggedIn).toBe(false);
      expect(calls.map(({ method }) => method)).toEqual(['ActionLogout']);
      expect(app.storage.read('cacheUsername')).toBe('teacher');
    }
  });

  test('with the connection lost meanwhile, the session stays', async () => {
    const { school, ask, app } = signedIn();
    school.tokens.expire();
    school.faults.add({ path: 'RefreshToken', cut: true });
    // A cut connection is rethrown by `#renewAlone`, so `onExpired` is skipped and the caller gets
    // the connection's error.
    await expect(ask()).rejects.toMatchObject({ kind: 'unreachable' });
    expect(app.session.isLoggedIn).toBe(true);
  });

  test('on the way out ends the session only once', async () => {
    const { school, app, told } = signedIn();
    school.tokens.expire();
    school.faults.add({ path: 'RefreshToken', status: 400 });
    await app.signOut();
    // The session can end here through the failed renewal as well as through the sign-out itself.
    // Together they may tell the host only once.
    expect(told()).toEqual(['ActionLogout']);
  });

  test('keeps nobody from signing out when its renewal hangs', async () => {
    const { school, app } = signedIn();
    school.tokens.expire();
    school.faults.add({ path: 'RefreshToken', delay: 20_000 });
    // The real function is taken before the spy replaces it, since calling `AbortSignal.timeout`
    // inside the mock would reach the spy again. Only the next timeout asked for is cut to 50 ms.
    const { timeout } = AbortSignal;
    vi.spyOn(AbortSignal, 'timeout').mockImplementationOnce(() => timeout(50));
    const started = Date.now();
    await app.signOut();
    expect(Date.now() - started).toBeLessThan(5000);
  });

  test('after signing out signs nobody in again', async () => {
    const { school, ask, app, askedFor } = signedIn();
    await app.signOut();
    await expect(ask()).rejects.toMatchObject({ status: 401 });
    // `afterRefusal` returns false at once when nobody is signed in, so the 401 goes to the caller
    // without a renewal or a login.
    expect([askedFor(LOGIN), askedFor(REFRESH)]).toEqual([0, 0]);
    school.log.length = 0;
  });

  test('never brings a user back over the one who came after her', async () => {
    const { school, ask, app, signIn } = signedIn();
    school.tokens.expire();
    school.faults.add({ path: 'RefreshToken', body: { AccessToken: '' } });
    school.faults.add({ path: 'accounts/login', delay: 50 });
    const late = ask().catch(() => undefined);
    // Once the login is in the log, `#signInSilently` has noted the old token and passed its check
    // for a session. Ending the session before that would stop it there and never test the late
    // reply.
    await vi.waitFor(() => expect(school.log.at(-1)?.path).toBe(LOGIN));
    app.endExpiredSession();
    signIn('manager');
    await late;
    // The token has changed when the delayed login arrives, so its result is dropped before
    // `saveLogin`.
    expect(app.session.login.User?.UserName).toBe('manager');
  });

  test('leaves the next session alone when its renewal is refused too late', async () => {
    const { school, ask, app, signIn } = signedIn();
    school.tokens.expire();
    school.faults.add({ path: 'RefreshToken', delay: 50, status: 400 });
    const late = ask();
    // The new sign-in has to fall between the request and its 400. The renewal then gives false,
    // but the second `hasNewer()` in `afterRefusal` sees the new token, and the request is
    // repeated instead of ending the session.
    await vi.waitFor(() => expect(school.log.at(-1)?.path).toBe(REFRESH));
    signIn('teacher');
    await expect(late).resolves.toBeDefined();
    expect(app.session.isLoggedIn).toBe(true);
  });

  test('that is refused again after the renewal reaches its caller', async () => {
    const { school, ask, askedFor } = signedIn();
    // Two refusals cover the first attempt and its repetition. The second must reach the caller,
    // or a service that keeps refusing would cause endless renewals.
    school.faults.add({ path: 'TeacherInfo', status: 401, times: 2 });
    await expect(ask()).rejects.toMatchObject({ status: 401 });
    expect(askedFor(REFRESH)).toBe(1);
  });
});

test('what is refused late is not sent again in the name of the next user', async () => {
  const { app, school, signIn, askedFor } = signedIn();
  const path = '/apis/g1/kids/teacher-mobile/Employees/Picture';
  school.faults.add({ path, delay: 50, status: 401 });
  const late = app.service.post('business', 'teacher-mobile/Employees/Picture', { body: '1' });
  signIn('manager');
  await expect(late).rejects.toThrow();
  // The manager's token differs from the refused one, yet that must not count as a renewal for the
  // teacher's post.
  expect(askedFor(path)).toBe(1);
});

test('a wrong password is never answered by a renewal', async () => {
  const { app, askedFor } = signedIn();
  const body = { UserName: 'teacher', Password: 'wrong', DeviceId: '1' };
  const login = app.service.post('auth', 'accounts/login', { body });
  await expect(login).rejects.toMatchObject({ kind: 'refused' });
  // This 401-like refusal concerns the password sent, not the token, so it must neither start a
  // renewal nor touch the running session.
  expect(askedFor(REFRESH)).toBe(0);
  expect(app.session.isLoggedIn).toBe(true);
});

test('a renewal that names no lifetime leaves the one that is known', async () => {
  const { app, ask, school } = signedIn();
  const { tokenLife } = app.session;
  school.tokens.expire();
  const tokens = school.sessionOf('teacher');
  const body = { AccessToken: tokens.Token, RefreshToken: tokens.RefreshToken };
  school.faults.add({ path: 'RefreshToken', body });
  await ask();
  expect(app.session).toMatchObject({ token: tokens.Token, tokenLife });
  // `saveTokens` takes a missing lifetime as 0 and doesn't store it. Without this line the test
  // would also pass if the life were 0 before and after.
  expect(tokenLife).toBeGreaterThan(0);
});

describe('the early renewal', () => {
  const hours = 3600;
  // A life of 3600 gives a window of 720, so renewal needs an age above 2880 and below 3540. For 7
  // days a fifth would be 120,960, but the cap of 57,600 moves the start from 483,840 to 547,200.
  // For 48 hours the fifth, 34,560, is below the cap and the start is 138,240.
  test.each([
    { life: 3600, age: 2800, renews: false },
    { life: 3600, age: 3000, renews: true },
    { life: 3600, age: 3550, renews: false },
    { life: 7 * 24 * hours, age: 483_841, renews: false },
    { life: 7 * 24 * hours, age: 547_201, renews: true },
    { life: 48 * hours, age: 138_241, renews: true },
    { life: undefined, age: 10, renews: false },
  ])('after $age s of $life s: $renews', async ({ life, age, renews }) => {
    const { app, askedFor } = signedIn();
    app.storage.write('refreshTokenTimeOut', life);
    // Passing a later `now` ages the token without waiting.
    await app.renewal.ifNearExpiry(Date.now() + age * 1000);
    expect(askedFor(REFRESH)).toBe(renews ? 1 : 0);
  });
});
