import type { MiddlewareHandler } from 'hono';

/** Much longer than a browser waits before it sends a copy. */
const MEMORY = 5 * 60_000;

/**
 * When a connection breaks before the answer, a browser sends the request again by itself, even one
 * that pays. What must arrive once has a name: a copy waits until the first one is through and goes
 * no further, so that the app asks what became of it.
 */
export function onlyOnce(): MiddlewareHandler {
  const known = new Map<string, Promise<void>>();
  return async (c, next) => {
    const name = c.req.header('X-Request-Id');
    if (!name) return next();
    const first = known.get(name);
    if (first) {
      await first;
      return c.json({ Message: 'This request has come before' }, 502);
    }
    const work = next();
    known.set(name, work);
    setTimeout(() => known.delete(name), MEMORY).unref();
    await work;
  };
}
