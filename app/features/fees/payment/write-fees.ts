import type { App } from '#app.ts';
import { Overtaken } from '#service/error.ts';

const KEY = 'fees';

/**
 * One payment, correction or cancellation at a time, in all windows of the app: two could else both
 * find that nothing has been paid yet.
 *
 * True when what the user has seen is out of date, by this write or by what somebody else has done.
 */
export async function writeFees(
  app: App,
  write: () => Promise<void>,
  /** The toast when it is done. */
  success: string,
): Promise<boolean> {
  const writeNext = () => {
    // Another window may just have kept the name of a payment that this one has to know.
    app.followOtherWindows();
    return write();
  };
  const work = async () => {
    try {
      await app.storage.alone(KEY, writeNext);
      app.toasts.show('success', success, KEY);
    } catch (error) {
      if (!(error instanceof Overtaken)) throw error;
      app.tellFailure(error, undefined, KEY);
    }
    return true;
  };
  return (await app.task(work, { key: KEY, cover: true, changes: ['fees'] })) ?? false;
}
