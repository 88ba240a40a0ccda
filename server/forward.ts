import type { IncomingMessage } from 'node:http';
import http from 'node:http';
import https from 'node:https';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';

/** How long nothing may move on the line, in milliseconds. */
const PATIENCE = 60_000;

/** What belongs to one connection only, and the app's own address. */
const NOT_FORWARDED = new Set([
  'host',
  'connection',
  'keep-alive',
  'transfer-encoding',
  'upgrade',
  'expect',
  'te',
  'trailer',
  'proxy-authorization',
  'cookie',
  'origin',
  'referer',
]);

/** Sends a request on to the service and its answer back, both as they come, never held whole. */
export function forward(
  incoming: IncomingMessage,
  address: URL,
  patience = PATIENCE,
): Promise<Response> {
  const { request } = address.protocol === 'https:' ? https : http;
  const headers = Object.fromEntries(
    Object.entries(incoming.headers).filter(([name]) => !NOT_FORWARDED.has(name)),
  );
  return new Promise((resolve) => {
    const outgoing = request(address, { method: incoming.method, headers, timeout: patience });
    outgoing.on('timeout', () => outgoing.destroy(new Error('timeout')));
    outgoing.on('error', (error) => {
      const isSlow = error.message === 'timeout';
      const Message = isSlow
        ? 'The school service does not answer'
        : 'No way to the school service';
      console.warn(`${Message}: ${error.message}`);
      resolve(Response.json({ Message }, { status: isSlow ? 504 : 502 }));
    });
    outgoing.on('response', (answer) => resolve(toResponse(answer)));
    pipeline(incoming, outgoing).catch(() => outgoing.destroy());
  });
}

function toResponse(answer: IncomingMessage): Response {
  const { statusCode: status = 502, statusMessage } = answer;
  const headers = new Headers();
  for (const [name, value] of Object.entries(answer.headers)) {
    if (NOT_FORWARDED.has(name) || name === 'set-cookie' || value === undefined) continue;
    headers.set(name, [value].flat().join(', '));
  }
  const hasBody = status !== 204 && status !== 304;
  const body = hasBody ? (Readable.toWeb(answer) as ReadableStream) : null;
  return new Response(body, { status, statusText: statusMessage ?? '', headers });
}
