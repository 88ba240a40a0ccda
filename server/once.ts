import type { MiddlewareHandler } from 'hono';

/** Much longer than a browser waits before it sends a copy. */
const MEMORY = 5 * 60_000;

/**
 * When a connection breaks before the answer, a browser sends the request again by itself, even one
 * that pays. Each write has a name: its copies go no further and get the answer of the first one.
 */
export function onlyOnce(): MiddlewareHandler {
  const known = new Map<string, Promise<Response>>();
  return async (c, next) => {
    const id = c.req.header('X-Request-Id');
    if (!id) return next();
    const name = `${id} ${c.req.header('Authorization')}`;
    const first = known.get(name);
    if (first) return (await first).clone();
    const answer = next().then(() => c.res.clone());
    known.set(name, answer);
    setTimeout(() => known.delete(name), MEMORY).unref();
    await answer;
  };
}
