import type { IncomingMessage } from 'node:http';
import { finished } from 'node:stream/promises';
import type { Context, MiddlewareHandler } from 'hono';
import { callerOf, nameOf } from './forward';
import type { Env } from './server';

/** Much longer than a browser waits before it sends a copy. */
const MEMORY = 5 * 60_000;
/** A longer answer is not kept, only that there was one. */
const LONGEST = 16 * 1024;
/** For each caller's address. A school's Wi-Fi is one, with thirty teachers who write at once. */
const MOST = 4 * 1024 * 1024;
/** What an answer takes beside its body, in bytes. */
const FRAME = 1024;

interface Running {
  incoming: IncomingMessage;
  answer: Promise<Answer>;
}

/**
 * When a connection breaks before the answer, a browser sends the request again by itself, even one
 * that pays. So each write has a name that nobody guesses: it is done once, whatever becomes of its
 * page, and its copies get the same answer. They may come with a renewed token and from another
 * network.
 */
export class NamedWrites {
  readonly #running = new Map<string, Running>();
  readonly #answers = new Answers();

  constructor(private readonly settings: { isBehindProxy: boolean }) {}

  readonly handle: MiddlewareHandler<Env> = async (c, next) => {
    const { incoming } = c.env;
    const name = nameOf(c);
    if (!name) return next();
    const key = `${incoming.method} ${incoming.url} ${name}`;
    const first = this.#running.get(key);
    const known = this.#answers.get(key) ?? (first?.incoming.readableEnded && first.answer);
    if (known) {
      // A browser may take an answer that comes before the end of its upload for a broken line.
      await finished(incoming.resume()).catch(() => {});
      return toResponse(c, await known);
    }
    // The rest of what has come only in part won't come any more.
    first?.incoming.destroy();
    const reply = next();
    const answer = reply.then(() => readAnswer(c.res.clone()));
    void this.#follow(key, { incoming, answer }, callerOf(c, this.settings.isBehindProxy));
    return reply;
  };

  /** When the service has answered all that runs now. */
  async ended() {
    await Promise.allSettled([...this.#running.values()].map(({ answer }) => answer));
  }

  async #follow(key: string, write: Running, caller: string) {
    this.#running.set(key, write);
    const answer = await write.answer.catch(() => undefined);
    if (this.#running.get(key) !== write) return;
    this.#running.delete(key);
    // What was refused may be tried again, and so may what never came as far as the service.
    const isDone = answer?.status === 200 || answer?.status === 201;
    if (isDone && !isPage(answer)) this.#answers.keep(key, answer, caller);
  }
}

interface Answer {
  status: number;
  headers: [string, string][];
  /** Absent when it was too long or broke off. */
  body: Uint8Array<ArrayBuffer> | undefined;
}

/** Something on the way has answered in place of the service. */
function isPage({ headers, body }: Answer): boolean {
  if (body) return /^\s*</.test(new TextDecoder().decode(body));
  return new Headers(headers).get('Content-Type')?.includes('html') ?? false;
}

async function readAnswer({ status, headers, body }: Response): Promise<Answer> {
  return { status, headers: [...headers], body: await readShort(body).catch(() => undefined) };
}

async function readShort(body: ReadableStream<Uint8Array> | null) {
  const pieces: Uint8Array[] = [];
  let length = 0;
  const reader = body?.getReader();
  for (;;) {
    const piece = (await reader?.read())?.value;
    if (!piece) return Buffer.concat(pieces);
    pieces.push(piece);
    length += piece.length;
    if (length <= LONGEST) continue;
    // The page that the answer is for reads on.
    void reader?.cancel();
    return undefined;
  }
}

function toResponse(c: Context, { status, headers, body }: Answer): Response {
  if (!body) return c.json({ Message: 'There was an answer, but it is not kept' }, 504);
  return new Response(body.length > 0 ? body : null, { status, headers });
}

interface Kept {
  answer: Answer;
  caller: string;
  size: number;
  at: number;
}

/** The latest answers, the oldest first. */
class Answers {
  readonly #kept = new Map<string, Kept>();
  readonly #sizes = new Map<string, number>();

  get(key: string): Answer | undefined {
    const now = Date.now();
    for (const [old, kept] of this.#kept) {
      if (kept.at >= now - MEMORY) break;
      this.#drop(old, kept);
    }
    return this.#kept.get(key)?.answer;
  }

  keep(key: string, answer: Answer, caller: string) {
    const size = FRAME + key.length + (answer.body?.length ?? 0);
    this.#kept.set(key, { answer, caller, size, at: Date.now() });
    this.#resize(caller, size);
    // Of a caller who has too much, the oldest go.
    for (const [old, kept] of this.#kept) {
      if ((this.#sizes.get(caller) ?? 0) <= MOST) return;
      if (kept.caller === caller) this.#drop(old, kept);
    }
  }

  #drop(key: string, { caller, size }: Kept) {
    this.#kept.delete(key);
    this.#resize(caller, -size);
  }

  #resize(caller: string, change: number) {
    const size = (this.#sizes.get(caller) ?? 0) + change;
    if (size > 0) this.#sizes.set(caller, size);
    else this.#sizes.delete(caller);
  }
}
