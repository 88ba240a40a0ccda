import { createMiddleware } from 'hono/factory';
import {
  boolean,
  type InferInput,
  type InferOutput,
  number,
  optional,
  parse,
  strictObject,
  string,
  unknown,
} from 'valibot';
import type { Call } from './endpoints';

/** What goes wrong with the next requests that it fits. */
const Fault = strictObject({
  /** A piece of the path, such as "StatusInClass"; "" for every request. */
  path: string(),
  method: optional(string()),
  /** How many requests it hits. */
  times: optional(number(), 1),
  /** Milliseconds before anything else happens. */
  delay: optional(number(), 0),
  /** With a status or a body, the request never reaches the school; this is its answer. */
  status: optional(number()),
  /** A text is sent as it stands, anything else as JSON. */
  body: optional(unknown()),
  /** The school does what it is asked, but the connection breaks in the middle of its answer. */
  cut: optional(boolean(), false),
  /** No answer ever comes. */
  silent: optional(boolean(), false),
});

export class Faults {
  #coming: InferOutput<typeof Fault>[] = [];

  add(fault: InferInput<typeof Fault>) {
    this.#coming.push(parse(Fault, fault));
  }

  clear() {
    this.#coming = [];
  }

  take(method: string, path: string) {
    const fault = this.#coming.find(
      (one) => path.includes(one.path) && (one.method ?? method) === method,
    );
    if (fault && --fault.times <= 0) this.#coming = this.#coming.filter((one) => one !== fault);
    return fault;
  }
}

export const strikeFaults = createMiddleware<Call>(async (c, next) => {
  const fault = c.env.sample.faults.take(c.req.method, c.req.path);
  if (!fault) return next();
  if (fault.delay) await pause(fault.delay);
  if (fault.silent) return new Promise(() => {});
  if (fault.status !== undefined || fault.body !== undefined) {
    const { status = 200, body = { Message: 'A fault that was asked for' } } = fault;
    const text = typeof body === 'string' ? body : JSON.stringify(body);
    return new Response(status === 204 ? null : text, { status });
  }
  await next();
  if (fault.cut) c.res = await cut(c.res);
});

async function cut(response: Response): Promise<Response> {
  const whole = new Uint8Array(await response.arrayBuffer());
  const half = new ReadableStream({
    start: (stream) => stream.enqueue(whole.slice(0, whole.length / 2)),
    pull: async (stream) => {
      // The server sends nothing of an answer that breaks at once.
      await pause(50);
      stream.error(new Error('The connection broke, as was asked for'));
    },
  });
  return new Response(half, response);
}

function pause(milliseconds: number) {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}
