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

/** What belongs to one connection or to the app's own address, or makes a request pass for another. */
const NOT_FORWARDED =
  /^(host|connection|keep-alive|transfer-encoding|upgrade|expect|te|trailer|proxy-.*|(set-)?cookie|origin|referer|forwarded|x-(?!tavo-).*)$/;

/** Dots and slashes in disguise: the service may take them for steps to another folder. */
const HIDDEN_STEPS = /%(25)*(2e|2f|5c)|\/\.\.?;/i;

/** Sends requests on to a service and its answers back, both as they come, never held whole. */
export function forwardTo(service: string, options: Options = {}): Handler<Env> {
  return async (c) => {
    const { pathname, search } = new URL(c.req.url);
    if (HIDDEN_STEPS.test(pathname)) return c.json({ Message: 'No such address' }, 400);
    try {
      return toResponse(await ask(c, new URL(pathname + search, service), options));
    } catch (error) {
      const isSlow = error === SILENCE;
      const Message = isSlow
        ? 'The school service does not answer'
        : 'No way to the school service';
      if (!c.req.raw.signal.aborted) console.warn(`${Message}: ${error}`);
      return c.json({ Message }, isSlow ? 504 : 502);
    }
  };
}

const SILENCE = new Error('Nothing moved on the line');

async function ask(c: Context<Env>, address: URL, { isBehindProxy, patience = 60_000 }: Options) {
  const { incoming } = c.env;
  const { method = 'GET', socket } = incoming;
  const headers = passedOn(incoming);
  const named = isBehindProxy && c.req.header('X-Forwarded-For')?.split(',').at(-1)?.trim();
  headers['x-forwarded-for'] = named || socket.remoteAddress;

  const isRead = method === 'GET' || method === 'HEAD';
  if (isRead) delete headers['content-length'];
  // Node marks the end of a DELETE's body only when told to. Without that mark the service takes the
  // body for the next request, on a connection that all users share.
  else if (incoming.headers['transfer-encoding']) headers['transfer-encoding'] = 'chunked';

  const options = { method, headers, timeout: patience, signal: c.req.raw.signal };
  if (!isRead) return send(address, options, incoming);
  return send(address, options).catch((error) => {
    // The service may close a connection that it has kept just when the request sets out.
    if (error.code !== 'ECONNRESET') throw error;
    return send(address, { ...options, agent: false });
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
  const headers = new Headers();
  for (const [name, value] of Object.entries(passedOn(answer))) {
    headers.set(name, [value].flat().join(', '));
  }
  const hasBody = ![204, 205, 304].includes(status);
  const body = hasBody ? (Readable.toWeb(answer) as ReadableStream) : null;
  return new Response(body, { status, statusText, headers });
}

function passedOn({ headers }: IncomingMessage): OutgoingHttpHeaders {
  return Object.fromEntries(Object.entries(headers).filter(([name]) => !NOT_FORWARDED.test(name)));
}
