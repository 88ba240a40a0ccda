/** What screens tell one another, so that none has to know which others are open. */
interface AppEvents {
  /** The first page shows. */
  started: undefined;
  /** The app leaves the screen, maybe for good. */
  hidden: undefined;
  /** The user comes back to the app. */
  returned: undefined;
  /** The home opens: at the start, after a sign-in, another school or role. */
  homeOpened: undefined;
  /** The area was refreshed as a whole. */
  refreshAppplicationEvent: undefined;
  /** Outside the app: the data of a push message, or what the host has made of one. */
  notificationTapped: { data: unknown };
  /** The fees are wanted on the home of the branch area. */
  showFees: undefined;
}

type Name = keyof AppEvents;
type Listener = (event: never) => void;

export class EventBus {
  readonly #listeners = new Map<Name, Set<Listener>>();

  /** Returns the function that ends the subscription. */
  on<N extends Name>(name: N, listener: (event: AppEvents[N]) => void): () => void {
    const listeners = this.#listeners.get(name) ?? new Set();
    this.#listeners.set(name, listeners.add(listener));
    return () => listeners.delete(listener);
  }

  /** Reaches those who listen now, after the caller has gone on. */
  fire<N extends Name>(name: N, ...[event]: AppEvents[N] extends undefined ? [] : [AppEvents[N]]) {
    for (const listener of this.#listeners.get(name) ?? []) {
      queueMicrotask(() => (listener as (event: unknown) => void)(event));
    }
  }
}
