/*
 * Lets a signed-in user change a password and leads someone without it through a recovery of
 * several requests. Forgot sends a code and hands out a recovery token, CodeForgot sends another
 * code for that token, Verify exchanges token and code for a reset token, and Reset takes the
 * reset token with the new password. The tokens carry the user name from one request to the next,
 * so the steps work in this order. A failure the user can mend is answered with a false Status,
 * while a token without a user is refused with 400.
 */
import { null_, nullable, picklist, strictObject, string } from 'valibot';
import type { SampleSchool } from '../index';
import { bodyOf, endpoints } from '../service/endpoints';
import { findUser, identityOf } from '../service/identity';
import { refusal } from '../service/refusal';
import { LIFETIME } from '../service/tokens';

/** Changing a password, and getting back in without it. */
export const passwords = endpoints();

const ACCOUNT = '/apis/g1/kids/teacher-mobile/api/Account';
const RECOVERY = '/apis/g1/kids/teacher-mobile/api/User/Teacher';

const Change = strictObject({
  OldPassword: string(),
  NewPassword: string(),
  ConfirmPassword: string(),
  UserName: string(),
});

passwords.post(`${ACCOUNT}/TAVOID/CheckExistTAVOID`, async (c) => {
  // The body is checked for its shape and then dropped; the answer depends on the session's user
  // alone.
  await bodyOf(c, Change);
  return c.json(c.var.user.account.local ? failure('Tài khoản không hợp lệ') : success({}));
});

for (const [path, isLocal] of [
  ['TAVOID/ChangePasswordTAVOID', false],
  ['ChangePasswordLocalTeacher', true],
] as const) {
  passwords.post(`${ACCOUNT}/${path}`, async (c) => {
    const { user } = c.var;
    const { OldPassword, NewPassword, ConfirmPassword, UserName } = await bodyOf(c, Change);
    // Compares objects, not names, so findUser has to return the very object that the session
    // holds. Boolean turns a missing local flag into false, which then fits the first path and not
    // the second.
    if (findUser(c.env.sample, UserName) !== user || isLocal !== Boolean(user.account.local)) {
      return c.json(failure('Tài khoản không hợp lệ'));
    }
    // Has to come before changePassword, which is not given the old password and so can't check
    // it.
    if (OldPassword !== user.password) return c.json(failure('Mật khẩu hiện tại không đúng'));
    const fault = user.changePassword(NewPassword, ConfirmPassword);
    return c.json(fault ? failure(fault) : success({}));
  });
}

/**
 * May be null, but the key itself has to be in the body.
 */
const CompanyCode = nullable(string());

passwords.post(`${RECOVERY}/Forgot`, async (c) => {
  const { UserName } = await bodyOf(c, strictObject({ UserName: string(), CompanyCode: null_() }));
  return c.json(sendCode(c.env.sample, UserName, EMAIL));
});

const SendAgain = strictObject({
  TransactionID: string(),
  CompanyCode,
  SendMethod: picklist([0, 1]),
});
passwords.post(`${RECOVERY}/CodeForgot`, async (c) => {
  const { TransactionID, SendMethod } = await bodyOf(c, SendAgain);
  // If the token reads as nothing, undefined goes on as the name and sendCode decides the answer,
  // whereas Verify refuses.
  const bearer = c.env.sample.tokens.read('recovery', TransactionID);
  return c.json(sendCode(c.env.sample, bearer?.userName, SendMethod));
});

const Verify = strictObject({ TransactionID: string(), CompanyCode, Code: string() });
passwords.post(`${RECOVERY}/Verify`, async (c) => {
  const { sample } = c.env;
  const { TransactionID, Code } = await bodyOf(c, Verify);
  const user = findUser(sample, sample.tokens.read('recovery', TransactionID)?.userName);
  if (!user) throw refusal(400, 'TransactionID is not that of a running recovery');
  // The last argument follows the length of the code: 4 for an account that only the school knows,
  // otherwise 6.
  const fault = user.faultOfCode(Code, sample.now(), user.account.local ? 4 : 6);
  if (fault) return c.json(failure(fault));
  // Issued after the code has passed, since this token is what lets Reset set a password without
  // the old one.
  const AccessToken = sample.tokens.issue('reset', { userName: user.account.userName });
  const identity = { AccessToken, ExpiresIn: LIFETIME, User: identityOf(sample, user) };
  return c.json(success({ VerifyTavoid: identity, TransactionID, AccessToken }));
});

const Reset = strictObject({
  TransactionID: string(),
  AccessToken: string(),
  CompanyCode,
  Password: string(),
  ConfirmPassword: string(),
});
passwords.post(`${RECOVERY}/Reset`, async (c) => {
  const { sample } = c.env;
  const { AccessToken, Password, ConfirmPassword } = await bodyOf(c, Reset);
  const user = findUser(sample, sample.tokens.read('reset', AccessToken)?.userName);
  if (!user) throw refusal(400, 'AccessToken is not the one that Verify gave');
  const fault = user.changePassword(Password, ConfirmPassword);
  return c.json(fault ? failure(fault) : success({}));
});

/**
 * The handlers above may use these constants because they run on a request, after the whole module
 * has loaded.
 */
const EMAIL = 0;
const PHONE = 1;

function sendCode(sample: SampleSchool, name: string | undefined, SendMethod: number) {
  const user = findUser(sample, name);
  if (!user) return failure('Tài khoản không tồn tại');
  user.sendCode(sample.now());
  const User = identityOf(sample, user);
  // A SendMethod of 1 gives 'PhoneNumber' and 0 gives 'Email'; the number itself is returned
  // beside it.
  const way = { SendMethod: SendMethod === PHONE ? 'PhoneNumber' : 'Email', User };
  return success({
    // An account that only the school knows gets a code of four digits instead.
    ...(!user.account.local && { ForgotTavoid: way }),
    TransactionID: sample.tokens.issue('recovery', { userName: User.UserName }),
    Phone: User.PhoneNumber,
    Email: User.Email,
    SendMethod,
  });
}

/** These addresses answer with a flag and a text that holds the record as JSON. */
function success(record: object) {
  return { Status: true, Data: JSON.stringify(record) };
}

/**
 * The text repeats the flag: failure('x') has Status false outside and
 * {"Status":false,"Data":null,"Message":"x","ErrorCode":1} as its Data.
 */
function failure(Message: string) {
  return {
    Status: false,
    Data: JSON.stringify({ Status: false, Data: null, Message, ErrorCode: 1 }),
  };
}
