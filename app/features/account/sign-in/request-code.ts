import type { App } from '#app.ts';
import { refusalText } from '#session/login-result-code.ts';
import { accountTask } from '#session/sign-in.ts';
import { type CodePurpose, sendCode } from './requests';

/** Has a one-time code sent to an address or a user; true only once it has gone out. */
export async function requestCode(app: App, receiver: string, purpose: CodePurpose) {
  const send = async () => {
    await sendCode(app.service, receiver, purpose);
    return true;
  };
  return (await accountTask(app, send, refusalText)) ?? false;
}
