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
  toasts: { show(kind: 'error', text: string, about: string): void };
  task<T>(work: () => Promise<T>): Promise<T | undefined>;
  finishWrites(): Promise<void>;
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
      // Once the session is over, that is what the user is told. The next try takes this away.
      if (app.session.isLoggedIn === isLoggedIn) app.toasts.show('error', explain(error), '');
      return undefined;
    }),
  );
}

/** Sends one of the requests that are answered with a session; some also change the account. */
export async function requestSession(
  service: Service,
  path: string,
  body: object,
  options: { lasting?: boolean } = {},
) {
  const login = await service.post('auth', path, { ...options, body, reply: LoginResult });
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
  if (!isCurrentSchool(app.session, login.User ?? {})) {
    for (const key of KNOWN_OF_THE_SCHOOL) storage.remove(key);
  }
  app.session.saveLogin(login);
  app.host.call('ActionLogin', hostLogin(login), remembered);
  app.openHome();
}

/** The schools at which the signed-in user works. */
export function fetchSchools(service: Service): Promise<TenantItem[]> {
  return service.get('auth', 'accounts/tenants', { reply: list(TenantItem), signedIn: true });
}

export function isCurrentSchool(
  { tenantId }: Session,
  { TenantId }: Pick<TenantItem, 'TenantId'>,
): boolean {
  return !!tenantId && tenantId.toLowerCase() === TenantId?.toLowerCase();
}

/** For a request that carries the token itself: a question before it has one that ran out renewed. */
async function workingToken({ service, session }: SignInApp): Promise<string> {
  await fetchSchools(service);
  return session.token;
}

/**
 * Signs in to another school. In the middle of a sign-in the token of that one is given, since there
 * is no session yet; the host hears of the request where it is to be told.
 */
export async function switchSchool(
  app: SignInApp,
  { TenantId, TenantName }: TenantItem,
  { signInToken = '', tellRequest = false } = {},
) {
  if (!TenantId || !TenantName || !(signInToken || app.session.token)) return;
  await accountTask(app, async () => {
    await app.finishWrites();
    const token = signInToken || (await workingToken(app));
    const request = { TenantId, TenantName, Token: token.replaceAll('Bearer', '').trim() };
    const login = await requestSession(app.service, 'accounts/loginwithtenant', request);
    if (tellRequest) app.host.call('ActionLogin', hostLogin(login), request);
    await completeSignIn(app, login);
  });
}
