import type { DeviceStorage } from '#platform/storage.ts';

/** What the windows of one browser share; each gets its own way to it. */
export function testStorage(): () => DeviceStorage {
  const values = new Map<string, string>();
  const listeners = new Set<() => void>();
  const locks = new Map<string, Promise<unknown>>();
  return () => {
    let listener = () => {};
    /** The others hear of it a little later, as in a browser. */
    const tellOthers = () => {
      for (const other of listeners) if (other !== listener) setTimeout(other);
    };
    return {
      readAll: () => Object.fromEntries(values),
      write(key, value) {
        values.set(key, value);
        tellOthers();
        return true;
      },
      remove(key) {
        if (values.delete(key)) tellOthers();
      },
      onChange(changed) {
        listener = changed;
        listeners.add(changed);
      },
      async alone(lock, work) {
        const done = (locks.get(lock) ?? Promise.resolve()).then(work);
        locks.set(
          lock,
          done.catch(() => undefined),
        );
        return done;
      },
    };
  };
}
