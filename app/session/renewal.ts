import { fallback } from 'valibot';
import type { Host } from '#platform/host.ts';
import type { PasswordStore } from '#platform/password-store.ts';
import { wasRefused } from '#service/error.ts';
import { randomId } from '#service/random-id.ts';
import type { Service } from '#service/service.ts';
import { hostLogin, hostTokens } from './host-records';
import { type LoginRequest, LoginResult, TokenRefreshResult } from './records';
import type { Session } from './session';

interface RenewalParts {
  service: () => Service;
  session: Session;
  passwords: PasswordStore;
  host: Host;
  deviceId: string;
  /** Another window of the app may have renewed the token already, or signed out. */
  followOtherWindows: () => void;
  /** The service lets this user in no longer. */
  onExpired: () => void;
}

const HOURS_16 = 57_600;

/** Gets a new access token: by the refresh token, else by signing in with what is remembered. */
export class Renewal {
  #running: Promise<boolean> | undefined;

  constructor(private readonly parts: RenewalParts) {}

  /**
   * The service has refused this token. One renewal serves all that were refused at once. False
   * when the session is over; a lost connection is no refusal and fails instead.
   */
  async afterRefusal(refusedToken: string): Promise<boolean> {
    const { session, onExpired } = this.parts;
    if (!session.isLoggedIn) return false;
    const hasNewer = () => session.isLoggedIn && session.token !== refusedToken;
    // The user may have signed in anew while the renewal was refused.
    if (hasNewer() || (await this.#renew()) || hasNewer()) return true;
    onExpired();
    return false;
  }

  /** Renews in the last fifth of the token's life, at most 16 hours before its end. */
  async ifNearExpiry(now = Date.now()): Promise<void> {
    const { storage, isLoggedIn, tokenLife: life } = this.parts.session;
    const created = Date.parse(storage.read('createdDateRefreshTokenKey') ?? '');
    const age = Math.trunc((now - created) / 1000);
    const window = Math.min(Math.trunc(life / 5), HOURS_16);
    if (!isLoggedIn || !(age > life - window && age < life - 60)) return;
    await this.#renew().catch((error) => console.debug('No early renewal:', error));
  }

  #renew(): Promise<boolean> {
    this.#running ??= this.#renewAlone().finally(() => {
      this.#running = undefined;
    });
    return this.#running;
  }

  /** A refresh token works once, and all windows of the app have the same. */
  #renewAlone(): Promise<boolean> {
    const { session, followOtherWindows } = this.parts;
    const { token } = session;
    return session.storage.alone('renewal', async () => {
      followOtherWindows();
      if (session.token !== token) return session.isLoggedIn;
      try {
        return await this.#refreshOrSignIn();
      } catch (error) {
        if (wasRefused(error)) return false;
        throw error;
      }
    });
  }

  async #refreshOrSignIn(): Promise<boolean> {
    const { service, session, host, followOtherWindows } = this.parts;
    const { token, refreshToken, storage } = session;
    if (token || refreshToken) {
      const body = { RefreshToken: refreshToken || null, AccessToken: token || null };
      // It works once. Whoever got no answer gets it by asking again under the same name.
      const name = storage.read('renewalName') ?? randomId();
      storage.write('renewalName', name);
      const options = { body, name, reply: fallback(TokenRefreshResult, {}) };
      const result = await service().post('auth', 'Accounts/RefreshToken', options);
      // Meanwhile the user may have signed out, or in again.
      followOtherWindows();
      if (session.token !== token) return session.isLoggedIn;
      if (result.AccessToken && result.RefreshToken) {
        session.saveTokens(result);
        host.call('ActionUpdateToken', hostTokens(result));
        return true;
      }
    }
    return this.#signInSilently();
  }

  async #signInSilently(): Promise<boolean> {
    const { service, session, passwords, host, deviceId, followOtherWindows } = this.parts;
    const { token } = session;
    const UserName = session.storage.read('cacheUsername');
    const Password = await passwords.read(UserName ?? '');
    // A user who has signed out stays out, whatever request comes late.
    if (!session.isLoggedIn || !UserName || !Password) return false;
    const body: LoginRequest = { UserName, Password, DeviceId: deviceId };
    const login = await service().post('auth', 'accounts/login', {
      body,
      reply: fallback(LoginResult, {}),
    });
    followOtherWindows();
    if (session.token !== token) return session.isLoggedIn;
    if (!login.Token || !login.RefreshToken || !session.isLoggedIn) return false;
    session.saveLogin(login);
    host.call('ActionLogin', hostLogin(login), body);
    return true;
  }
}
