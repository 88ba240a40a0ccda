/*
 * Takes a user from a name to an open session. Login checks the account's state, the password, the
 * second step and the number of schools, in that order, and the first check that isn't met ends it
 * with a rejection whose code tells the app what to do next. For the second step and the choice of
 * a school the rejection also brings a token, which loginwithotp or loginwithtenant reads under
 * the same kind. Login, these two and the activation all end in openSession, while a refresh just
 * issues new tokens.
 */
import { boolean, literal, nullable, object, picklist, strictObject, string } from 'valibot';
import type { SampleSchool } from '../index';
import type { School } from '../school';
import { readSession } from '../service/checks';
import { bodyOf, endpoints, queryOf } from '../service/endpoints';
import { findUser, identityOf } from '../service/identity';
import { refusal, rejection } from '../service/refusal';
import { LIFETIME } from '../service/tokens';
import type { User } from '../service/user';
import { type Account, ONE_TIME_CODE } from './accounts';
import { firstSchoolOf, schoolsOf } from './schools';

/** Signing in and staying signed in. */
export const signIn = endpoints();

const Code = {
  locked: '101',
  wrongPassword: '102',
  wrongOneTimeCode: '111',
  twoSteps: '122',
  noPasswordYet: '130',
  ready: '135',
  severalSchools: '201',
  unknownUser: '204',
};
const LOCKED = 'Tài khoản đã bị khoá. Vui lòng liên hệ quản lý trường.';

const text = nullable(string());

signIn.get('/apis/platform/auth/accounts/checkaccount', (c) => {
  const { username } = queryOf(c, object({ username: string() }));
  // An unknown or locked user is no error here: the answer has Error false and the state in
  // ErrorCode, such as '101' together with the text for a locked account.
  const ErrorCode = stateOf(findUser(c.env.sample, username));
  const Message = ErrorCode === Code.locked ? LOCKED : null;
  return c.json({ Type: null, Code: null, Message, Error: false, ErrorCode });
});

const Login = strictObject({ UserName: text, Password: text, DeviceId: text });
signIn.post('/apis/platform/auth/accounts/login', async (c) => {
  const { sample } = c.env;
  const { UserName, Password, DeviceId } = await bodyOf(c, Login);
  const user = findUser(sample, UserName);
  const state = stateOf(user);
  // The state goes before the password, so a locked account gets 101 even with the right password,
  // and one without a password gets 130 instead of 102.
  if (!user || state !== Code.ready) throw rejection(state, state === Code.locked ? LOCKED : null);
  if (Password !== user.password) throw rejection(Code.wrongPassword);

  const { userName, twoStep } = user.account;
  // The code is skipped for a device in user.devices, to which loginwithotp adds those that are to
  // be remembered.
  if (twoStep && !user.devices.has(DeviceId ?? '')) {
    throw rejection(Code.twoSteps, null, {
      Token: sample.tokens.issue('two steps', { userName }),
      Data: {
        Message: null,
        User: { Username: userName },
        Default: { Email: false, PhoneNumber: false, AppAuthenticator: true },
      },
    });
  }
  const schools = schoolsOf(sample, user.account);
  // Comes after the second step, so a user with both is asked for the code first, and loginwithotp
  // then opens the first school. The token has "Bearer" in front here, but loginwithtenant wants
  // it without.
  if (schools.length > 1) {
    throw rejection(Code.severalSchools, null, {
      Token: `Bearer ${sample.tokens.issue('choose school', { userName })}`,
      Tenants: schools.map(tenant),
    });
  }
  return c.json(openSession(sample, user));
});

signIn.get('/apis/platform/auth/accounts/anotherway', (c) => {
  const { UserName } = queryOf(c, object({ UserName: string() }));
  const user = findUser(c.env.sample, UserName);
  if (!user) throw rejection(Code.unknownUser);
  return c.json({ HasAuthenticator: true, User: identityOf(c.env.sample, user) });
});

const SendCode = strictObject({
  Value: string(),
  Context: picklist(['twoFactorAuthen', 'ContextSendOTPParamEnum.confirmAccount']),
  Language: literal('vi'),
});
signIn.post('/apis/platform/auth/accounts/sendotp', async (c) => {
  // Context is limited to two values but changes nothing: both get the same kind of code.
  const { Value } = await bodyOf(c, SendCode);
  const user = findUser(c.env.sample, Value);
  if (!user) throw rejection(Code.unknownUser);
  user.sendCode(c.env.sample.now());
  return c.json(true);
});

const LoginWithCode = strictObject({
  Code: text,
  UseAppAuthenticator: nullable(boolean()),
  Remember: nullable(boolean()),
  Token: text,
  DeviceType: literal(1),
  DeviceID: text,
});
signIn.post('/apis/platform/auth/accounts/loginwithotp', async (c) => {
  const { sample } = c.env;
  const sent = await bodyOf(c, LoginWithCode);
  const user = findUser(sample, sample.tokens.read('two steps', sent.Token)?.userName ?? null);
  if (!user) throw refusal(401, 'Token must be the one that came with code 122');
  // An authenticator app makes its codes itself; they are always fresh.
  if (sent.UseAppAuthenticator && sent.Code === ONE_TIME_CODE) user.sendCode(sample.now());
  // Has to follow the sendCode above, so that a code from the app is judged as one just sent.
  const fault = user.faultOfCode(sent.Code, sample.now());
  if (fault) throw rejection(Code.wrongOneTimeCode, fault);
  // The device is remembered after the code has passed, and just if the app asked for it and gave
  // an id.
  if (sent.Remember && sent.DeviceID) user.devices.add(sent.DeviceID);
  return c.json(openSession(sample, user));
});

/** The one address here that needs the session's token: it says whose schools are meant. */
signIn.get('/apis/platform/auth/accounts/tenants', (c) =>
  c.json(schoolsOf(c.env.sample, readSession(c).user.account).map(tenant)),
);

const LoginWithTenant = strictObject({ TenantId: string(), TenantName: string(), Token: string() });
signIn.post('/apis/platform/auth/accounts/loginwithtenant', async (c) => {
  const { sample } = c.env;
  const { TenantId, Token } = await bodyOf(c, LoginWithTenant);
  // The first kind comes from a login that stopped at the choice of school; the access token lets
  // somebody already signed in change schools.
  const bearer = sample.tokens.read('choose school', Token) ?? sample.tokens.read('access', Token);
  const user = findUser(sample, bearer?.userName ?? null);
  if (!user) throw refusal(401, 'Token must be a valid one, without "Bearer"');
  // Searches the user's own schools, so the id of another existing school ends in 404 too.
  // TenantName is not used.
  const school = schoolsOf(sample, user.account).find(({ id }) => id === TenantId);
  if (!school) throw refusal(404, `${user.account.userName} has no school "${TenantId}"`);
  return c.json(openSession(sample, user, school));
});

const Activation = strictObject({
  UserName: text,
  Password: text,
  ConfirmPassword: text,
  Code: text,
  CheckAccountCode: text,
});
signIn.post('/apis/platform/auth/accounts/active', async (c) => {
  const { sample } = c.env;
  const sent = await bodyOf(c, Activation);
  const user = findUser(sample, sent.UserName);
  if (!user) throw rejection(Code.unknownUser);
  // The code is checked before the password is changed, so a wrong code leaves the password as it
  // was.
  const faultOfCode = user.faultOfCode(sent.Code, sample.now());
  if (faultOfCode) throw rejection(Code.wrongOneTimeCode, faultOfCode);
  const faultOfPassword = user.changePassword(sent.Password, sent.ConfirmPassword);
  if (faultOfPassword) throw rejection('VALIDATE', faultOfPassword);
  return c.json(openSession(sample, user));
});

const Refresh = strictObject({ RefreshToken: text, AccessToken: text });
signIn.post('/apis/platform/auth/Accounts/RefreshToken', async (c) => {
  const { tokens } = c.env.sample;
  const { RefreshToken } = await bodyOf(c, Refresh);
  // Both new tokens get the bearer that redeem returns, which keeps the session with its user and
  // school. The AccessToken in the body is not used.
  const bearer = tokens.redeem(RefreshToken);
  if (!bearer) throw refusal(400, 'The refresh token is not valid (any more)');
  return c.json({
    AccessToken: tokens.issue('access', bearer),
    RefreshToken: tokens.issue('refresh', bearer),
    TokenTimeout: LIFETIME,
  });
});

/**
 * The order matters: an account that is locked and has no password counts as locked, 101, not as
 * 130.
 */
function stateOf(user: User | undefined): string {
  if (!user) return Code.unknownUser;
  if (user.account.locked) return Code.locked;
  return user.password ? Code.ready : Code.noPasswordYet;
}

function tenant({ id, name, address, picture }: School) {
  return { TenantId: id, TenantName: name, Address: address, Image: picture };
}

/** What the service answers when somebody is in. */
export function openSession(
  sample: SampleSchool,
  user: User,
  school = firstSchoolOf(sample, user.account),
) {
  const { id, account } = user;
  // Name, role and EmployeeId belong to the person's job at this school, so they can differ from
  // one school to the next, while TavoId is the user's own id.
  const { EmployeeId, FullName, Role } = school.employeeWith(account);
  // The school is part of both tokens, so choosing another school means issuing new ones.
  const bearer = { userName: account.userName, schoolId: school.id };
  return {
    Token: sample.tokens.issue('access', bearer),
    RefreshToken: sample.tokens.issue('refresh', bearer),
    TokenTimeout: LIFETIME,
    User: {
      UserName: account.userName,
      FullName,
      TavoId: id,
      UserId: EmployeeId,
      TenantId: school.id,
      TenantName: school.name,
      Roles: [Role],
    },
    Permission: permissionOf(account, school),
    AbTesting: account.newer ?? false,
  };
}

/**
 * These names become the keys of Permission.
 */
const MODULES = [
  ...['Student', 'RaisingChildren', 'StudentAttendance', 'StudentComment', 'Evaluation'],
  ...['Measurement', 'Meal', 'Dashboard', 'Classroom', 'Employee', 'Organization'],
  ...['TeachingAssignment', 'Profile', 'Activity', 'UsersInRole'],
];
const CLOSED = [1];
const ALLOWED = [2, 3];
const NEEDS_APPROVAL = [2, 3, 4];

/**
 * A closed module wins over one that needs approval. With attendanceOnly and approval both on,
 * StudentAttendance gets [2, 3] and the rest get [1], StudentComment included; without
 * attendanceOnly, StudentComment gets [2, 3, 4].
 */
function permissionOf({ attendanceOnly }: Account, { options }: School) {
  return Object.fromEntries(
    MODULES.map((module) => {
      const isClosed = attendanceOnly && module !== 'StudentAttendance';
      const isChecked = module === 'StudentComment' && options.IsCommentApprovalRequired;
      return [module, isClosed ? CLOSED : isChecked ? NEEDS_APPROVAL : ALLOWED];
    }),
  );
}
