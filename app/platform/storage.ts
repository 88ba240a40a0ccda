/** Texts kept on the device from one run to the next. */
export interface DeviceStorage {
  readAll(): Record<string, string>;
  /** False when it can't be kept. */
  write(key: string, value: string): boolean;
  remove(key: string): void;
  /** Calls back when another window of the app has written or removed something. */
  onChange(changed: () => void): void;
  /** Does the work while no other window does any under the same lock. */
  alone<T>(lock: string, work: () => Promise<T>): Promise<T>;
}

/** Where the browser forbids it or it is full, the app runs on without what it would have kept. */
export function browserStorage(prefix = 'app.'): DeviceStorage {
  return {
    readAll: () => attempt(() => ownEntries(prefix)) ?? {},
    write: (key, value) =>
      attempt(() => {
        localStorage.setItem(prefix + key, value);
        return true;
      }) ?? false,
    remove: (key) => attempt(() => localStorage.removeItem(prefix + key)),
    onChange(changed) {
      // Without a key, all was removed.
      addEventListener('storage', ({ key }) => (key?.startsWith(prefix) ?? true) && changed());
    },
    async alone(lock, work) {
      let hasBegun = false;
      const begin = () => {
        hasBegun = true;
        return work();
      };
      // Without https there are no locks.
      if (!navigator.locks) return begin();
      try {
        return await navigator.locks.request(prefix + lock, begin);
      } catch (error) {
        // Where the browser keeps nothing it gives no lock either, and no other window shares anything.
        if (hasBegun) throw error;
        return begin();
      }
    },
  };
}

function ownEntries(prefix: string): Record<string, string> {
  const entries = Object.entries({ ...localStorage }) as [string, string][];
  return Object.fromEntries(
    entries
      .filter(([key]) => key.startsWith(prefix))
      .map(([key, value]) => [key.slice(prefix.length), value]),
  );
}

function attempt<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch (error) {
    console.warn('The device keeps nothing:', error);
    return undefined;
  }
}
