import type { AnalyticsSink } from './platform/analytics';
import type { Device } from './platform/device';
import type { Host } from './platform/host';
import type { PasswordStore } from './platform/password-store';
import type { Push } from './platform/push';
import type { PageSettings } from './platform/settings';
import type { DeviceStorage } from './platform/storage';
import { isUnclear, Overtaken, ServiceError, wasCancelled } from './service/error';
import { randomId } from './service/random-id';
import { type Exchange, Service } from './service/service';
import { AppStorage } from './session/app-storage';
import { Drafts } from './session/drafts';
import { unregisterDevice } from './session/push-device';
import { Renewal } from './session/renewal';
import { type AppMode, type Area, appModes } from './session/roles';
import { Session } from './session/session';
import { Analytics } from './shell/analytics';
import { EventBus } from './shell/events';
import { Navigator } from './shell/navigator';
import type { PlainRouteName } from './shell/routes';
import { Changes, type Topic } from './state/changes';
import { Task, type TaskOptions } from './state/task';
import { t } from './text/translate';
import { Layers, type ShownLayer } from './ui/layers';
import { Cover } from './ui/overlays/cover';
import { Toasts } from './ui/overlays/toasts';

/** What the phone and its host give. */
export interface Platform {
  settings: PageSettings;
  storage: DeviceStorage;
  passwords: PasswordStore;
  host: Host;
  device: Device;
  analytics: AnalyticsSink;
  push: Push;
  fetch?: typeof fetch;
}

interface WriteOptions extends TaskOptions {
  /** What it changes, for the pages that show it. */
  changes?: readonly Topic[];
  /** She only looks at something: nothing is saved by it, and what the last try has told stays in sight. */
  isRead?: boolean;
  /** Where it was typed, for a write that comes later: by then something else may lie on top. */
  typedOn?: ShownLayer<unknown> | undefined;
}

/** Milliseconds that what was tapped last has to reach the service before a session is left. */
const LONGEST_WAIT = 10_000;
const LOOK_EVERY = 100;
/** Milliseconds that she waits for what she can also do without. */
const LONGEST_READING = 5000;

/** All that a screen may use. Made once and handed down. */
export class App {
  readonly storage: AppStorage;
  readonly session: Session;
  readonly drafts: Drafts;
  readonly service: Service;
  readonly renewal: Renewal;
  readonly analytics: Analytics;
  readonly events = new EventBus();
  readonly changes = new Changes();
  readonly layers = new Layers(() => this.cover.visible);
  readonly navigator = new Navigator(this, this.layers);
  readonly toasts = new Toasts();
  readonly cover = new Cover();
  readonly #tasks = new Task({
    cover: () => this.cover.show(),
    failed: (error, text, key) => this.tellFailure(error, text, key),
  });
  /** How many tasks that change something are under way. */
  #writes = 0;

  constructor(readonly platform: Platform) {
    const { settings, storage, passwords, host, analytics } = platform;
    this.storage = new AppStorage(storage);
    this.session = new Session(this.storage, host);
    this.drafts = new Drafts(this.session);
    storage.onChange(this.followOtherWindows);
    this.renewal = new Renewal({
      service: () => this.service,
      session: this.session,
      passwords,
      host,
      deviceId: this.deviceId,
      followOtherWindows: this.followOtherWindows,
      onExpired: () => this.endExpiredSession(),
    });
    const { session, renewal } = this;
    this.service = new Service({
      generation: settings.apiGeneration,
      fetch: platform.fetch,
      watch: settings.logRequests ? logExchange : undefined,
      caller: {
        get token() {
          return session.token;
        },
        get tenantId() {
          return session.tenantId;
        },
        get userId() {
          return session.login.User?.UserId;
        },
        renew: (refusedToken) => renewal.afterRefusal(refusedToken),
      },
    });
    this.analytics = new Analytics(session, analytics);
  }

  /** Whoever signs in or out in another window of the app is in or out here, too. */
  readonly followOtherWindows = () => {
    const { account } = this.session;
    this.storage.refresh();
    if (this.session.account === account) return;
    if (this.session.isLoggedIn) this.openHome();
    else this.navigator.reset('/login');
  };

  /** The same on every start, so that the service knows the device again. */
  get deviceId(): string {
    const known = this.storage.read('deviceId');
    if (known) return known;
    const id = randomId();
    this.storage.write('deviceId', id);
    return id;
  }

  get host(): Host {
    return this.platform.host;
  }

  /**
   * Writes something: one at a time, with the overlay, and the error toast when it fails. Gives what
   * the work gives, or nothing after a failure: work that gives nothing can't be asked how it went.
   */
  task(work: () => Promise<void>, options?: WriteOptions): Promise<void>;
  task<T>(work: () => Promise<T>, options?: WriteOptions): Promise<T | undefined>;
  task<T>(
    work: () => Promise<T>,
    { changes = [], isRead, typedOn = this.layers.top, ...options }: WriteOptions = {},
  ): Promise<T | undefined> {
    const { views } = this.changes;
    const unsaved = typedOn?.unsaved;
    const saves = changes.length > 0 && !isRead;
    const write = async () => {
      let isShown = false;
      if (saves) this.#writes++;
      try {
        const result = await work();
        // What was entered meanwhile is still to be saved.
        if (typedOn && saves && typedOn.unsaved === unsaved) typedOn.unsaved = 0;
        // The page in sight doesn't know what was written on the one before it.
        isShown = views === this.changes.views;
        return result;
      } finally {
        if (saves) this.#writes--;
        // Nor what a failure has left, or what somebody else has done that led to it.
        if (isShown) this.changes.note(...changes);
        else this.changes.announce(...changes);
      }
    };
    if (!isRead) this.toasts.closeAbout(options.key ?? '');
    return this.#tasks.run(write, options);
  }

  /** Covers the page while it is read again; on a dead line not until the request is given up. */
  async waitFor(reading: Promise<unknown>): Promise<void> {
    const patience = new Promise((end) => setTimeout(end, LONGEST_READING));
    await this.task(() => Promise.race([reading, patience]), { isRead: true });
  }

  isWriting(key?: string): boolean {
    return this.#tasks.isRunning(key);
  }

  /** For whoever is about to leave the session: what is still on its way would be lost unseen. */
  async finishWrites() {
    for (let waited = 0; this.#writes > 0 && this.session.isLoggedIn; waited += LOOK_EVERY) {
      if (waited >= LONGEST_WAIT) return this.tellFailure(new ServiceError('lost'));
      await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY));
    }
  }

  /** `about` is the key of the write that failed. */
  tellFailure(error: unknown, text: string = t('Có lỗi xảy ra, vui lòng thử lại'), about?: string) {
    if (wasCancelled(error)) return;
    console.debug(error);
    // Once the session is over, that is what the user is told.
    if (this.session.isLoggedIn) this.toasts.show('error', explained(error) ?? text, about);
  }

  /** Opens the home of whoever is signed in, after a sign-in or a change of school or role. */
  openHome() {
    this.navigator.reset('/bridgeScreenChangeMode');
  }

  openNetworkHelp() {
    const name = 'networkHelp';
    if (this.navigator.pages.at(-1)?.name === name) return;
    const load = () => import('./features/account/information/network-help');
    void this.navigator.openScreen(name, async () => (await load()).screen);
  }

  get mode(): AppMode {
    return this.session.mode;
  }

  /** The first page of whoever is signed in. */
  get home(): PlainRouteName {
    return appModes[this.mode].home;
  }

  get area(): Area {
    return appModes[this.mode].area;
  }

  /** Signs out. The device may stay registered when the service can't be asked; the session never. */
  async signOut() {
    const unregister = () => unregisterDevice(this.service, this.session).catch(() => undefined);
    await this.task(() => Promise.all([this.finishWrites(), unregister()]));
    // The service may have ended it meanwhile.
    if (!this.session.isLoggedIn) return;
    this.#clearSession();
    this.navigator.reset('/login');
  }

  /** The service or the host says that the session is over, maybe several times at once. */
  endExpiredSession() {
    if (!this.session.isLoggedIn) return;
    this.#clearSession();
    this.navigator.reset('/login');
    const text = 'Phiên làm việc đã hết hạn. Vui lòng đăng nhập lại';
    setTimeout(() => {
      // It takes the place of whatever was told before.
      this.toasts.close();
      this.toasts.show('warning', text);
    }, 500);
  }

  #clearSession() {
    // The host tells its token only once, and a payment may still be under way.
    const kept = ['deviceToken', 'openPayments'] as const;
    this.storage.erase('cacheUsername', 'isFirstShowIntro', 'deviceId', ...kept);
    const { push } = this.platform;
    if (push.permission) {
      // From the browser the next user gets a token of their own.
      this.storage.remove('deviceToken');
      push.giveUp().catch((error) => console.debug('Push messages go on:', error));
    }
    this.host.call('ActionLogout');
  }
}

/** Where trying again at once would be the wrong advice. */
function explained(error: unknown): string | undefined {
  if (error instanceof Overtaken) {
    const text = t('Nội dung đã thay đổi, vui lòng xem lại trước khi tiếp tục');
    return error.message ? `${error.message}: ${text}` : text;
  }
  return isUnclear(error) ? t('Có lỗi xảy ra, chưa rõ đã ghi nhận hay chưa') : undefined;
}

async function logExchange(exchange: Exchange) {
  const log = await import('./service/request-log');
  log.logExchange(exchange);
}
