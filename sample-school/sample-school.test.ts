/*
 * Drives the sample school through its fetch function, as an app would, and checks the answers
 * along with some of the state behind them. Nearly every test makes its own sample, because
 * signing in, changing passwords and faults leave traces in it. Tests about time pass in a clock
 * and move it by assigning a new date. Most requests go through one helper that parses JSON; those
 * with another method, a form or a broken answer call fetch directly.
 */
import { describe, expect, it } from 'vitest';
import { createSampleSchool, type SampleSchool } from '.';
import { ONE_TIME_CODE } from './account/accounts';
import { Attendance, attendanceOn, writeAttendance } from './attendance/attendance-days';

const AUTH = '/apis/platform/auth/accounts';
const CLASSES = '/apis/g1/kids/teacher-mobile/Classrooms/All';
const HEADERS = { 'x-tavo-version': 'ios-10.4', 'Content-Type': 'application/json' };

/**
 * A request without a body is a GET, any other a POST. Headers given by the caller win over the
 * common ones. The answer is always parsed, so one that is not JSON makes this reject.
 */
async function send(sample: SampleSchool, path: string, body?: unknown, headers = {}) {
  const response = await sample.fetch(path, {
    method: body === undefined ? 'GET' : 'POST',
    headers: { ...HEADERS, ...headers },
    ...(body !== undefined && { body: JSON.stringify(body) }),
  });
  return { status: response.status, body: await response.json() };
}

/**
 * Takes a session straight from the sample, without a login request, for tests that are not about
 * signing in.
 */
function signedIn(sample: SampleSchool, userName = 'teacher') {
  const { Token, User } = sample.sessionOf(userName);
  return { Authorization: Token, TenantId: User.TenantId };
}

function login(sample: SampleSchool, UserName: string, Password = 'Matkhau1', DeviceId = 'phone') {
  return send(sample, `${AUTH}/login`, { UserName, Password, DeviceId });
}

describe('what the service asks of a request', () => {
  // One sample serves this whole block, since its requests change nothing that the other cases
  // look at.
  const sample = createSampleSchool();
  const session = signedIn(sample);
  const otherSchool = sample.schools[1].id;

  // Each refused case differs from the good one in a single header or in the address, so the
  // status can be put down to that. The token goes in bare: with "Bearer " before it the answer is
  // 401.
  it.each([
    ['a good one', CLASSES, session, 200],
    ['no version', CLASSES, { ...session, 'x-tavo-version': '' }, 400],
    ['no content type', CLASSES, { ...session, 'Content-Type': '' }, 400],
    ['no token', CLASSES, { ...session, Authorization: '' }, 401],
    [
      'a token with a scheme',
      CLASSES,
      { ...session, Authorization: `Bearer ${session.Authorization}` },
      401,
    ],
    ['another school', CLASSES, { ...session, TenantId: otherSchool }, 400],
    ['an unknown address', `${CLASSES}/x`, session, 404],
  ])('%s', async (_, path, headers, status) => {
    const answer = await send(sample, path, undefined, headers);
    expect(answer.status).toBe(status);
    if (status !== 200) expect(answer.body.Message).toMatch(/\w/);
  });

  it('names the fields of a body that are wrong', async () => {
    const answer = await send(sample, `${AUTH}/login`, {
      UserName: 1,
      Pasword: 'x',
      DeviceId: null,
    });
    expect(answer.status).toBe(400);
    // The misspelt field counts twice: Password is missing and Pasword is unknown. The pattern
    // also fixes the order in which they are named.
    expect(answer.body.Message).toMatch(/UserName.*Password.*Pasword/);
  });
});

describe('ways to sign in', () => {
  it.each([
    ['teacher', '135'],
    ['first', '130'],
    ['locked', '101'],
    ['nobody', '204'],
  ])('tells that the account "%s" is in state %s', async (username, code) => {
    const answer = await send(createSampleSchool(), `${AUTH}/checkaccount?username=${username}`);
    expect(answer.body.ErrorCode).toBe(code);
  });

  it('wants the right password', async () => {
    const sample = createSampleSchool();
    expect(await login(sample, 'teacher', 'wrong')).toMatchObject({
      status: 422,
      body: { Error: '102' },
    });
    const { status, body } = await login(sample, 'teacher');
    expect(status).toBe(200);
    // The session is put together from the login answer itself, which shows that its token and
    // tenant are enough to open the class list.
    const session = { Authorization: body.Token, TenantId: body.User.TenantId };
    expect((await send(sample, CLASSES, undefined, session)).status).toBe(200);
  });

  it('asks for a second step, but not again on a remembered device', async () => {
    // The sample asks this function for the time, so assigning to the variable moves its clock.
    let now = new Date('2025-10-15T08:00');
    const sample = createSampleSchool({ now: () => now });
    const refused = await login(sample, 'twostep');
    expect(refused.body.Error).toBe('122');
    const { Token, Data } = refused.body.Data;

    // The DeviceID must be the one that login sends by default, otherwise the remembered device
    // below would be a different one.
    const enter = (Code: string, UseAppAuthenticator: boolean) =>
      send(sample, `${AUTH}/loginwithotp`, {
        ...{ Code, UseAppAuthenticator, Remember: true, Token, DeviceType: 1, DeviceID: 'phone' },
      });
    expect((await enter('000000', true)).body.Error).toBe('111');
    // This is the right code, but none has been sent yet, so it fails just like a wrong one.
    expect((await enter(ONE_TIME_CODE, false)).body.Error).toBe('111');

    const ways = await send(sample, `${AUTH}/anotherway?UserName=${Data.User.Username}`);
    const code = { Value: ways.body.User.Email, Context: 'twoFactorAuthen', Language: 'vi' };
    await send(sample, `${AUTH}/sendotp`, code);
    // Six minutes after sending, the code has run out. Sending again at the new time makes the
    // same digits valid.
    now = new Date('2025-10-15T08:06');
    expect((await enter(ONE_TIME_CODE, false)).body.Message).toMatch(/hết hạn/);
    await send(sample, `${AUTH}/sendotp`, code);
    expect((await enter(ONE_TIME_CODE, false)).body.User.UserName).toBe('twostep');

    // The first login is from the remembered phone and goes straight through. The tablet was never
    // remembered and is asked for the second step again.
    expect((await login(sample, 'twostep')).status).toBe(200);
    expect((await login(sample, 'twostep', 'Matkhau1', 'tablet')).body.Error).toBe('122');
  });

  it('lets somebody with several schools choose one, and another later', async () => {
    const sample = createSampleSchool();
    const refused = await login(sample, 'schools');
    expect(refused.body.Error).toBe('201');
    const { Token, Tenants } = refused.body.Data;
    const choose = (index: number, token: string) =>
      send(sample, `${AUTH}/loginwithtenant`, {
        TenantId: Tenants[index].TenantId,
        TenantName: Tenants[index].TenantName,
        Token: token,
      });
    // The refused login hands out its token with "Bearer " in front. It is turned down in that
    // form and accepted once the prefix is cut off.
    expect((await choose(1, Token)).status).toBe(401);
    const chosen = await choose(1, Token.replace('Bearer ', ''));
    expect(chosen.body.User.TenantName).toBe('Mầm non Sao Mai');

    const headers = { Authorization: chosen.body.Token };
    expect((await send(sample, `${AUTH}/tenants`, undefined, headers)).body).toEqual(Tenants);
    // Choosing again works with the token of the running session, so no second login is needed.
    const switched = await choose(2, chosen.body.Token);
    expect(switched.body.User.TenantName).toBe('Mầm non Ánh Dương');
  });

  it('activates an account with a first password', async () => {
    const sample = createSampleSchool();
    const activate = (Password: string) =>
      send(sample, `${AUTH}/active`, {
        ...{ UserName: 'first', Password, ConfirmPassword: Password },
        ...{ Code: ONE_TIME_CODE, CheckAccountCode: '130' },
      });
    // The code counts only after it has been sent. After that a password without a capital letter
    // is refused, and the same code still works for the next try.
    expect((await activate('Abcdefg1')).body.Error).toBe('111');
    const Context = 'ContextSendOTPParamEnum.confirmAccount';
    await send(sample, `${AUTH}/sendotp`, { Value: 'first', Context, Language: 'vi' });
    expect((await activate('abcdefg1')).body.Error).toBe('VALIDATE');
    expect((await activate('Abcdefg1')).body.AbTesting).toBe(true);
    expect((await login(sample, 'first', 'Abcdefg1')).status).toBe(200);
  });

  it.each([
    ['teacher', 6],
    ['noclass', 4],
  ])('gives %s a new password for a code of %i digits', async (userName, digits) => {
    const sample = createSampleSchool();
    // Data arrives as a JSON string inside the JSON answer and needs a second parse. Status tells
    // whether the step succeeded.
    const recover = async (step: string, sent: object) => {
      const path = `/apis/g1/kids/teacher-mobile/api/User/Teacher/${step}`;
      const { body } = await send(sample, path, { ...sent, CompanyCode: null });
      return { done: body.Status, data: JSON.parse(body.Data) };
    };
    const { data } = await recover('Forgot', { UserName: userName });
    expect('ForgotTavoid' in data).toBe(digits === 6);
    const { TransactionID } = data;
    // A wrong code does not end the transaction: the next call verifies the same TransactionID.
    // For four digits the code is the first four characters of the constant. Reset then needs the
    // AccessToken that Verify gave.
    expect((await recover('Verify', { TransactionID, Code: '999999' })).done).toBe(false);
    const Code = ONE_TIME_CODE.slice(0, digits);
    const { AccessToken } = (await recover('Verify', { TransactionID, Code })).data;
    const password = { Password: 'Abcdefg1', ConfirmPassword: 'Abcdefg1' };
    await recover('Reset', { TransactionID, AccessToken, ...password });
    expect((await login(sample, userName)).body.Error).toBe('102');
    expect((await login(sample, userName, 'Abcdefg1')).status).toBe(200);
  });
});

it.each([
  ['teacher', 'TAVOID/ChangePasswordTAVOID', 'ChangePasswordLocalTeacher'],
  ['noclass', 'ChangePasswordLocalTeacher', 'TAVOID/ChangePasswordTAVOID'],
])('changes the password of "%s" at %s only', async (UserName, right, wrong) => {
  const sample = createSampleSchool();
  // Signs in anew on each call and returns Status, which is false when the change is refused.
  const change = async (path: string, OldPassword: string) => {
    const password = { OldPassword, NewPassword: 'Abcdefg1', ConfirmPassword: 'Abcdefg1' };
    const address = `/apis/g1/kids/teacher-mobile/api/Account/${path}`;
    const session = signedIn(sample, UserName);
    return (await send(sample, address, { ...password, UserName }, session)).body.Status;
  };
  expect(await change(wrong, 'Matkhau1')).toBe(false);
  expect(await change(right, 'Matkhau2')).toBe(false);
  // After two refusals the old password must still open the account; a false Status alone would
  // not show that nothing was changed.
  expect((await login(sample, UserName)).status).toBe(200);
  expect(await change(right, 'Matkhau1')).toBe(true);
  expect((await login(sample, UserName, 'Abcdefg1')).status).toBe(200);
});

it('asks for an agreement until it is given', async () => {
  const sample = createSampleSchool();
  const session = signedIn(sample, 'agreement');
  const read = async () =>
    (await send(sample, '/apis/platform/Agreements', undefined, session)).body;
  const { TermsOfService, Privacy } = await read();
  expect([TermsOfService.Status, Privacy.Status]).toEqual([0, 0]);
  await send(
    sample,
    '/apis/platform/Agreements/AgreementAccept',
    {
      TermsOfServiceId: TermsOfService.Id,
      TavoIdKey: sample.sessionOf('agreement').User.TavoId,
      ConfirmationDate: '2025-10-15T08:00:00.000000',
    },
    session,
  );
  // Only the terms were accepted, so the privacy statement must still stand at 0: each agreement
  // is given separately.
  expect(await read()).toMatchObject({ TermsOfService: { Status: 1 }, Privacy: { Status: 0 } });
});

describe('a session', () => {
  const renew = (sample: SampleSchool, RefreshToken: string) =>
    send(sample, '/apis/platform/auth/Accounts/RefreshToken', { RefreshToken, AccessToken: null });

  it('lasts as long as it says and can be renewed', async () => {
    let now = new Date('2025-10-15T08:00');
    const sample = createSampleSchool({ now: () => now });
    const { Token, RefreshToken, TokenTimeout, User } = sample.sessionOf('teacher');
    const ask = async (Authorization: string) =>
      (await send(sample, CLASSES, undefined, { Authorization, TenantId: User.TenantId })).status;
    // TokenTimeout is in seconds. With 3600, the token would hold at 3,599,999 ms and be refused
    // at 3,600,000, so the end itself no longer counts.
    now = new Date(now.getTime() + TokenTimeout * 1000 - 1);
    expect(await ask(Token)).toBe(200);
    now = new Date(now.getTime() + 1);
    expect(await ask(Token)).toBe(401);
    // An access token is not taken in place of a refresh token. The refresh token outlives it and
    // still works here, after the access token has run out.
    expect((await renew(sample, Token)).status).toBe(400);
    const renewed = await renew(sample, RefreshToken);
    expect(await ask(renewed.body.AccessToken)).toBe(200);

    // A token is base64 JSON, a dot and a signature. Putting another user name in the content
    // while keeping the signature gives 401.
    const [content = '', signature] = renewed.body.AccessToken.split('.');
    const { userName, ...rest } = JSON.parse(atob(content));
    const forged = btoa(JSON.stringify({ ...rest, userName: 'manager' }));
    expect(userName).toBe('teacher');
    expect(await ask(`${forged}.${signature}`)).toBe(401);

    // Ends the access tokens without moving the clock, and leaves the refresh token usable.
    sample.tokens.expire();
    expect(await ask(renewed.body.AccessToken)).toBe(401);
    expect((await renew(sample, renewed.body.RefreshToken)).status).toBe(200);
  });
});

describe('faults', () => {
  it('strike as often as told, where told', async () => {
    const sample = createSampleSchool();
    const session = signedIn(sample);
    // Faults on the same path are used up in the order they were added: two answers with 503, then
    // one with a body that is not JSON. The second fault has no times and strikes once, so the
    // fourth request succeeds.
    sample.faults.add({ path: 'Classrooms', times: 2, status: 503 });
    sample.faults.add({ path: 'Classrooms', body: '<html>' });
    const ask = () => sample.fetch(CLASSES, { headers: { ...HEADERS, ...session } });
    // This address does not contain the fault's path, so it passes and uses up none of the
    // strikes.
    expect((await send(sample, `${AUTH}/tenants`, undefined, session)).status).toBe(200);
    expect([(await ask()).status, (await ask()).status]).toEqual([503, 503]);
    await expect((await ask()).json()).rejects.toThrow();
    expect((await ask()).status).toBe(200);
  });

  it('can break an answer off, after the school has done what it was asked', async () => {
    const sample = createSampleSchool();
    // The list address has no "Status" in it, so only the PUT is hit.
    sample.faults.add({ path: 'Status', cut: true });
    const headers = { ...HEADERS, ...signedIn(sample) };
    const list = '/apis/platform/notification/Notifications/Teacher?skip=0&take=20';
    const [first] = (await send(sample, list, undefined, headers)).body;
    const path = `/apis/platform/notification/Notifications/Status?id=${first.Id}`;
    const response = await sample.fetch(path, { method: 'PUT', headers });
    // The response itself arrives and only reading its body fails. The row is read afterwards all
    // the same, so a client that tries again repeats something already done.
    await expect(response.text()).rejects.toThrow();
    expect((await send(sample, list, undefined, headers)).body[0].IsRead).toBe(true);
  });

  it('can leave a request without an answer until it is given up', async () => {
    const sample = createSampleSchool();
    sample.faults.add({ path: '', silent: true });
    // Only the signal ends this wait, after 20 ms. The usual headers are missing too, yet no
    // refusal comes back, so the fault takes hold before they are checked.
    const waiting = sample.fetch(CLASSES, { signal: AbortSignal.timeout(20) });
    await expect(waiting).rejects.toThrow(/time/);
  });
});

it('refuses what is too large to be kept', async () => {
  const sample = createSampleSchool();
  const headers = { ...HEADERS, ...signedIn(sample), 'Content-Length': '60000000' };
  // The body is a single character, so the refusal rests on the declared Content-Length. The empty
  // log shows that the request was turned away before being recorded.
  const options = { method: 'POST', headers, body: '…' };
  expect((await sample.fetch('/apis/platform/file/Files', options)).status).toBe(413);
  expect(sample.log).toEqual([]);
});

it('keeps a picture, shows it and logs the upload', async () => {
  const sample = createSampleSchool();
  const session = signedIn(sample);
  const [child] = sample.schools[0].children;
  const form = new FormData();
  form.append('file', new File(['picture'], 'a.b.PNG', { type: 'image/png' }));
  form.append('type', '12');
  const path = `/apis/platform/file/Files/avatar/${child?.StudentId}`;
  // Content-Type is left out on purpose of the form: fetch sets it itself, with the boundary that
  // separates the parts.
  const headers = { 'x-tavo-version': 'ios-10.4', ...session };
  const uploaded = await sample.fetch(path, { method: 'POST', headers, body: form });
  const { FileId } = await uploaded.json();

  const setPicture = '/apis/g1/kids/teacher-mobile/Students/Picture';
  const address = (await send(sample, setPicture, FileId, session)).body;
  // The child was taken before the upload and now shows the new address, so the school changes the
  // same object instead of replacing it.
  expect(child?.StudentAvatar).toBe(address);
  expect(await (await sample.fetch(address)).text()).toBe('picture');
  // The log holds the two POST requests but not the GET for the picture. A form is logged as
  // pairs, with the file's name in place of its content.
  expect(sample.log).toEqual([
    {
      method: 'POST',
      path,
      query: {},
      body: [
        ['file', 'a.b.PNG'],
        ['type', '12'],
      ],
    },
    { method: 'POST', path: setPicture, query: {}, body: FileId },
  ]);
});

describe('the school', () => {
  const now = () => new Date('2025-10-15T08:00');

  it('knows what every past day was like, until somebody writes something else', () => {
    const [school] = createSampleSchool({ now }).schools;
    const days = school.children.map((child) => attendanceOn(school, child, '2025-10-14'));
    expect(new Set(days.map((day) => day.AttendanceStatus))).toEqual(new Set([0, 2, 3, 4]));
    const [child] = school.children;
    if (!child) throw new Error('No child');
    const change = { AttendanceStatus: Attendance.absent, AbsenceReason: 'Bé bị sốt' };
    writeAttendance(school, child, '2025-10-14', change);
    // The days are in the order of the children, so days[0] belongs to this child. What is written
    // is laid over the earlier day, and fields not named in the change keep their values.
    expect(attendanceOn(school, child, '2025-10-14')).toEqual({ ...days[0], ...change });
    expect(attendanceOn(school, child, '2025-10-13').AttendanceStatus).not.toBe(Attendance.absent);
  });

  it('is the same for the same options', () => {
    const [a, b] = [createSampleSchool({ now }), createSampleSchool({ now })];
    // The two samples share no objects, so toEqual compares content. Names or ids drawn from real
    // randomness would fail here.
    expect(a.schools[0].children).toEqual(b.schools[0].children);
  });

  it.each([1, 150, 1000])('has %i children, each in one main class', (children) => {
    const [school] = createSampleSchool({ children, now }).schools;
    // Unique ids together with class sizes that add up to the same number check the spread over
    // the main classes. The reduce has no start value and would throw without any main class, even
    // for one child.
    expect(new Set(school.children.map(({ StudentId }) => StudentId)).size).toBe(children);
    const classes = school.classrooms.filter(({ ClassType }) => ClassType === 1);
    const counts = classes.map(({ ClassroomId }) => school.childrenOf(ClassroomId).length);
    expect(counts.reduce((sum, count) => sum + count)).toBe(children);
  });

  it('is open on the day it is made, be it a Sunday or a holiday', () => {
    // 2025-10-19 is a Sunday and 2025-09-02 is Vietnam's National Day. Each is a school day only
    // for a school made on that date; for one made on 2025-10-15 both are closed.
    for (const day of ['2025-10-19', '2025-09-02']) {
      const [school] = createSampleSchool({ now: () => new Date(`${day}T08:00`) }).schools;
      expect(school.isSchoolDay(day)).toBe(true);
    }
    expect(createSampleSchool({ now }).schools[0].isSchoolDay('2025-10-19')).toBe(false);
    expect(createSampleSchool({ now }).schools[0].isSchoolDay('2025-09-02')).toBe(false);
  });
});
