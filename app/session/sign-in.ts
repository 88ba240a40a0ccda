import type { Host } from '#platform/host.ts';
import type { PasswordStore } from '#platform/password-store.ts';
import { ServiceError } from '#service/error.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { hostLogin } from './host-records';
import { failureText } from './login-result-code';
import { type LoginRequest, LoginResult, TenantItem } from './records';
import type { Session } from './session';

/** What a sign-in needs of the app. */
interface SignInApp {
  session: Session;
  service: Service;
  host: Host;
  platform: { passwords: PasswordStore };
  toasts: { show(kind: 'error', text: string): void };
  task<T>(work: () => Promise<T>): Promise<T | undefined>;
  openHome(): void;
}

/** What was read at one school is wrong at another. */
const KNOWN_OF_THE_SCHOOL = [
  'cacheTeacherInfo',
  'classroomAssignment',
  'cacheAllClass',
  'cacheDbOption',
  'cacheHolidayList',
  'cacheCommentCriteria',
  'modeType',
  'cacheIsShowOneTimePerDay',
] as const;

/** A task of the account; when it fails, the user reads why in the service's own words. */
export function accountTask<T>(
  app: SignInApp,
  work: () => Promise<T>,
  explain: (error: unknown) => string = failureText,
): Promise<T | undefined> {
  const { isLoggedIn } = app.session;
  return app.task(() =>
    work().catch((error) => {
      // Once the session is over, that is what the user is told.
      if (app.session.isLoggedIn === isLoggedIn) app.toasts.show('error', explain(error));
      return undefined;
    }),
  );
}

/** Sends one of the requests that are answered with a session. */
export async function requestSession(service: Service, path: string, body: object) {
  const login = await service.post('auth', path, { body, reply: LoginResult });
  if (!login.Token) throw new ServiceError('unreadable');
  return login;
}

/** Keeps what the next sign-in begins with. An empty password forgets the one before. */
export async function rememberAccount(
  { session, platform }: SignInApp,
  name: string,
  password: string,
) {
  session.storage.write('cacheUsername', name);
  await platform.passwords.write(name, password);
}

/** Ends every sign-in: stores the session, tells the host, opens the home. */
export async function completeSignIn(app: SignInApp, login: LoginResult) {
  const { storage } = app.session;
  const UserName = storage.read('cacheUsername') ?? '';
  const Password = await app.platform.passwords.read(UserName);
  const remembered: LoginRequest = { UserName, Password, DeviceId: null };
  for (const key of KNOWN_OF_THE_SCHOOL) storage.remove(key);
  app.session.saveLogin(login);
  app.host.call('ActionLogin', hostLogin(login), remembered);
  app.openHome();
}

/** The schools at which the signed-in user works. */
export function fetchSchools(service: Service): Promise<TenantItem[]> {
  return service.get('auth', 'accounts/tenants', { reply: list(TenantItem), signedIn: true });
}

export function isCurrentSchool({ tenantId }: Session, { TenantId }: TenantItem): boolean {
  return !!tenantId && tenantId.toLowerCase() === TenantId?.toLowerCase();
}

/**
 * Signs in to another school. The page that asks for the school during a sign-in gives the token of
 * that sign-in; there the host hears of the request too.
 */
export async function switchSchool(app: SignInApp, school: TenantItem, signInToken?: string) {
  const { TenantId, TenantName } = school;
  const Token = (signInToken ?? app.session.token).replaceAll('Bearer', '').trim();
  if (!TenantId || !TenantName || !Token) return;
  const request = { TenantId, TenantName, Token };
  await accountTask(app, async () => {
    const login = await requestSession(app.service, 'accounts/loginwithtenant', request);
    if (signInToken) app.host.call('ActionLogin', hostLogin(login), request);
    await completeSignIn(app, login);
  });
}
