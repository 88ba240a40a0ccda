import http, {
  type IncomingMessage,
  type OutgoingHttpHeaders,
  type RequestOptions,
} from 'node:http';
import https from 'node:https';
import { Readable } from 'node:stream';
import type { Context, Handler } from 'hono';
import type { Env } from './server';

interface Options {
  /** Whether a server in front names the caller. */
  isBehindProxy?: boolean;
  /** How long nothing may move on the line, in milliseconds. */
  patience?: number;
}

/** A write goes on without its page, which may come back for the answer. */
export const PATIENCE_FOR_WRITES = 5 * 60_000;

/** What belongs to one connection or to the app's own address, or makes a request pass for another. */
const NOT_FORWARDED =
  /^(host|connection|keep-alive|transfer-encoding|upgrade|expect|te|trailer|proxy-.*|cookie|origin|referer|forwarded|idempotency-key|x-(?!tavo-).*)$/;

/** What tells of the answer itself. Others could act on the app's own address, or lead away from it. */
const PASSED_BACK =
  /^(content-(type|length|encoding|disposition|range)|accept-ranges|etag|last-modified|cache-control)$/;

/** Dots and slashes in disguise: the service may take them for steps to another folder. */
const HIDDEN_STEPS = /%(25)*(2e|2f|5c)|\/\.\.?;/i;

/** Sends requests on to a service and its answers back, both as they come, never held whole. */
export function forwardTo(service: string, options: Options = {}): Handler<Env> {
  return async (c) => {
    const { pathname, search } = new URL(c.req.url);
    if (HIDDEN_STEPS.test(pathname)) return c.json({ Message: 'No such address' }, 400);
    const signal = nameOf(c) ? unfinished(c) : c.req.raw.signal;
    try {
      return toResponse(await ask(c, new URL(pathname + search, service), signal, options));
    } catch (error) {
      const isSlow = error === SILENCE;
      const Message = isSlow
        ? 'The school service does not answer'
        : 'No way to the school service';
      if (!signal.aborted) console.warn(`${Message}: ${error}`);
      return c.json({ Message }, isSlow ? 504 : 502);
    }
  };
}

const SILENCE = new Error('Nothing moved on the line');

/** The name of a write, which is done once. */
export function nameOf({ req }: Context<Env>): string | undefined {
  return req.header('Idempotency-Key');
}

/** The address that a request comes from. */
export function callerOf({ req, env }: Context<Env>, isBehindProxy = false): string {
  const named = isBehindProxy && req.header('X-Forwarded-For')?.split(',').at(-1)?.trim();
  return named || (env.incoming.socket.remoteAddress ?? '');
}

/** Tells that the page has gone before all of its request had come. */
function unfinished({ req, env }: Context<Env>): AbortSignal {
  const broken = new AbortController();
  req.raw.signal.addEventListener('abort', () => {
    if (!env.incoming.readableEnded) broken.abort();
  });
  return broken.signal;
}

async function ask(c: Context<Env>, address: URL, signal: AbortSignal, options: Options) {
  const { incoming } = c.env;
  const { method = 'GET' } = incoming;
  const sent = Object.entries(incoming.headers).filter(([name]) => !NOT_FORWARDED.test(name));
  const headers: OutgoingHttpHeaders = Object.fromEntries(sent);
  headers['x-forwarded-for'] = callerOf(c, options.isBehindProxy);
  // What the answer to a write is decides whether it is kept.
  if (nameOf(c)) headers['accept-encoding'] = 'identity';

  const isRead = method === 'GET' || method === 'HEAD';
  if (isRead) delete headers['content-length'];
  // Node marks the end of a DELETE's body only when told to. Without that mark the service takes the
  // body for the next request, on a connection that all users share.
  else if (incoming.headers['transfer-encoding']) headers['transfer-encoding'] = 'chunked';

  const timeout = nameOf(c) ? PATIENCE_FOR_WRITES : (options.patience ?? 60_000);
  const request = { method, headers, timeout, signal };
  if (!isRead) return send(address, request, incoming);
  return send(address, request).catch((error) => {
    // The service may close a connection that it has kept just when the request sets out.
    if (error.code !== 'ECONNRESET') throw error;
    return send(address, { ...request, agent: false });
  });
}

function send(address: URL, options: RequestOptions, body?: IncomingMessage) {
  const { request } = address.protocol === 'https:' ? https : http;
  return new Promise<IncomingMessage>((resolve, reject) => {
    const outgoing = request(address, options);
    outgoing.on('timeout', () => outgoing.destroy(SILENCE));
    outgoing.on('response', resolve).on('error', reject);
    if (body) body.pipe(outgoing);
    else outgoing.end();
  });
}

function toResponse(answer: IncomingMessage): Response {
  const { statusCode: status = 502, statusMessage: statusText = '' } = answer;
  const headers = Object.entries(answer.headers).filter(([name]) => PASSED_BACK.test(name));
  const hasBody = ![204, 205, 304].includes(status);
  const body = hasBody ? (Readable.toWeb(answer) as ReadableStream) : null;
  return new Response(body, { status, statusText, headers: headers as [string, string][] });
}
