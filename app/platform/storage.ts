/** Texts kept on the device from one run to the next. */
export interface DeviceStorage {
  readAll(): Record<string, string>;
  write(key: string, value: string): void;
  remove(key: string): void;
}

/** Where the browser forbids it or it is full, the app runs on without what it would have kept. */
export function browserStorage(prefix = 'app.'): DeviceStorage {
  return {
    readAll: () => attempt(() => ownEntries(prefix)) ?? {},
    write: (key, value) => attempt(() => localStorage.setItem(prefix + key, value)),
    remove: (key) => attempt(() => localStorage.removeItem(prefix + key)),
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
