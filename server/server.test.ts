/*
 * Runs the app's server on a free local port before a school service that the test itself plays,
 * and checks what passes between the two. The service mostly echoes or records what reached it,
 * and the test compares that with what it sent or got back. The servers are closed with their
 * connections after each test, so a service may leave a request unanswered.
 */
import { createServer, METHODS, type RequestListener } from 'node:http';
import { connect, type Socket } from 'node:net';
import { gzipSync } from 'node:zlib';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { describe, expect, test, vi } from 'vitest';
import { forwardTo } from './forward';
import type { Env } from './server';
import { listen, serverBefore } from './test-server';

/** Sends what no client would, and gives all that comes back. */
function sendRaw(address: string, request: string, rest: string): Promise<string> {
  const socket = connect(Number(new URL(address).port), '127.0.0.1');
  return new Promise((resolve, reject) => {
    let reply = '';
    socket.on('data', (data) => {
      reply += data;
    });
    socket.on('close', () => resolve(reply)).on('error', reject);
    // The request asks for the connection to be closed, since the promise waits for that. What is
    // passed as rest goes on among the headers and has to bring the blank line that ends them.
    socket.write(`${request} HTTP/1.1\r\nHost: a\r\nConnection: close\r\n${rest}`);
  });
}

describe('requests to the school service', () => {
  test('go there whole and come back whole, without the cookies of the page', async () => {
    const { address } = await serverBefore(async (request, response) => {
      const { method, url, headers } = request;
      const body = await new Response(request as unknown as BodyInit).text();
      response.writeHead(422, { 'Content-Type': 'application/json', 'Set-Cookie': 'a=b' });
      response.end(JSON.stringify({ method, url, headers, body }));
    });
    const reply = await fetch(`${address}/apis/g1/kids/Students?name=%C3%81n`, {
      method: 'PUT',
      body: 'picture',
      headers: { Authorization: 'token', Cookie: 'secret=1', TenantId: 'school' },
    });
    expect(reply.status).toBe(422);
    expect(reply.headers.get('Set-Cookie')).toBeNull();
    const sent = await reply.json();
    expect(sent).toMatchObject({ method: 'PUT', url: '/apis/g1/kids/Students?name=%C3%81n' });
    expect(sent.body).toBe('picture');
    expect(sent.headers).toMatchObject({ authorization: 'token', tenantid: 'school' });
    expect(sent.headers).not.toHaveProperty('cookie');
  });

  test('come back without what would act on the app itself', async () => {
    const { address } = await serverBefore((_request, response) => {
      const acts = { 'Clear-Site-Data': '"*"', Refresh: '0;url=//evil.example', Link: '</x>' };
      const leads = { Location: 'https://evil.example', 'Alt-Svc': 'h2="evil.example:443"' };
      response.writeHead(200, { ...acts, ...leads, ETag: 'a', 'Accept-Ranges': 'bytes' }).end();
    });
    const { headers } = await fetch(`${address}/apis/x`);
    // asData sets headers of the kinds left out here. The rest must match exactly, so one more
    // header let through fails the test; connection, date, keep-alive and transfer-encoding are
    // Node's own.
    expect(
      [...headers.keys()].filter((name) => !/^(cache-control|x-|content-)/.test(name)),
    ).toEqual(['accept-ranges', 'connection', 'date', 'etag', 'keep-alive', 'transfer-encoding']);
  });

  test('stream: the answer begins before the upload has ended', async () => {
    const { address } = await serverBefore((request, response) => {
      request.once('data', (first) => response.write(first));
      request.on('end', () => response.end());
    });
    const { readable: body, writable } = new TransformStream<Uint8Array, Uint8Array>();
    const upload = writable.getWriter();
    const options = { method: 'POST', body, duplex: 'half' } as RequestInit;
    const reply = fetch(`${address}/apis/platform/file/Files`, options);
    void upload.write(new TextEncoder().encode('first piece'));
    // The upload is closed only further down, so this would wait in vain if the server held the
    // body back until it was whole.
    const reader = (await reply).body?.getReader();
    expect(new TextDecoder().decode((await reader?.read())?.value)).toBe('first piece');
    void upload.close();
    expect((await reader?.read())?.done).toBe(true);
  });

  test('never hold another one in their body', async () => {
    const reached: string[] = [];
    const { address } = await serverBefore((request, response) => {
      reached.push(`${request.method} ${request.url}`);
      request.resume().on('end', () => response.end());
    });
    // Looks like a request of its own, with an open last header that would swallow the first line
    // of the next one. It is 34 characters long, so its chunk is announced as 22 in hexadecimal.
    const hidden = 'GET /secret HTTP/1.1\r\nHost: a\r\nX: ';
    const length = hidden.length;
    // Node hands CONNECT to an event of its own, not to the request listener.
    for (const method of METHODS.filter((one) => one !== 'CONNECT')) {
      for (const body of [
        `Transfer-Encoding: chunked\r\n\r\n${length.toString(16)}\r\n${hidden}\r\n0\r\n\r\n`,
        `Content-Length: ${length}\r\n\r\n${hidden}`,
      ]) {
        reached.length = 0;
        await sendRaw(address, `${method} /apis/x`, body);
        // This follows at once, perhaps on the same connection to the service, so bytes left over
        // from the body would show up before it or spoil it.
        await (await fetch(`${address}/apis/next`)).text();
        expect(reached.filter((one) => one !== `${method} /apis/x`)).toEqual(['GET /apis/next']);
        if (method === 'TRACE') expect(reached).toHaveLength(1);
      }
    }
  });

  // Spellings of a step out of /apis, some of which show only after decoding: %252e becomes %2e
  // and then a dot.
  test.each([
    '/apis/../health',
    '/apis/%2e%2e/health',
    '/apis/x%2F..%2fhealth',
    '/apis/x%5c..%5chealth',
    '/apis/%252e%252e%252fhealth',
    '/apis/..;/health',
  ])('%s goes nowhere', async (path) => {
    const reached = vi.fn();
    const { address } = await serverBefore((request, response) => {
      reached(request.url);
      response.end();
    });
    // fetch would resolve .. and %2e%2e before sending, and the path under test would never leave.
    const reply = await sendRaw(address, `GET ${path}`, '\r\n');
    expect(reply).toMatch(/^HTTP\/1.1 \d/);
    expect(reached).not.toHaveBeenCalled();
  });

  test('tell who sent them, and nothing that would turn them into others', async () => {
    const { address } = await serverBefore(({ headers }, response) => {
      response.end(JSON.stringify(headers));
    });
    const headers = {
      'x-tavo-version': 'ios-10.4',
      'X-Forwarded-For': '10.0.0.1',
      'X-Forwarded-Host': 'evil.example',
      'X-Original-URL': '/admin',
      'X-HTTP-Method-Override': 'DELETE',
      Forwarded: 'for=10.0.0.1',
    };
    // In the query the same signs are allowed: only if the service is reached do its headers come
    // back.
    const sent = await (await fetch(`${address}/apis/x?to=%2F..%2F`, { headers })).json();
    const names = Object.keys(sent).filter((name) => /^x-|^forwarded/.test(name));
    expect(names.sort()).toEqual(['x-forwarded-for', 'x-tavo-version']);
    expect(sent['x-forwarded-for']).toBe('127.0.0.1');
  });

  test('come from whom the server in front names last, when there is one', async () => {
    const answer: RequestListener = ({ headers }, response) => {
      response.end(headers['x-forwarded-for']);
    };
    const { address } = await serverBefore(answer, { BEHIND_PROXY: '1' });
    // A server in front adds the address that it saw at the end. What stands before came with the
    // request and could say anything.
    const headers = { 'X-Forwarded-For': '10.0.0.1, 203.0.113.7' };
    expect(await (await fetch(`${address}/apis/x`, { headers })).text()).toBe('203.0.113.7');
  });

  test('may take longer than the five minutes that Node allows', async () => {
    const { server } = await serverBefore(() => {});
    expect(server.requestTimeout).toBe(0);
  });

  test('are repeated once when the service closes the connection that it had kept', async () => {
    const answered = new Map<Socket, number>();
    const { address } = await serverBefore(({ socket, method }, response) => {
      const before = answered.get(socket) ?? 0;
      answered.set(socket, before + 1);
      if (before) socket.destroy();
      else response.end(method);
    });
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const ask = async (method: string) => {
      const reply = await fetch(`${address}/apis/x`, { method });
      await reply.text();
      return reply.status;
    };
    // These run one after another. The first GET opens a connection, the second breaks it and is
    // repeated on a new one, which the third GET breaks in turn. The POST meets the same on the
    // connection after that, but is not repeated, hence 502.
    expect([await ask('GET'), await ask('GET')]).toEqual([200, 200]);
    // A write may have been done before the connection broke.
    expect([await ask('GET'), await ask('POST')]).toEqual([200, 502]);
  });

  test('end at the service when the page gives them up', async () => {
    const closed = vi.fn();
    const started = vi.fn();
    const { address } = await serverBefore((request, response) => {
      response.on('close', closed);
      started();
      if (request.url === '/apis/half') response.write('half');
    });
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    // Never closed, so this upload is still running when the page gives up.
    const body = new ReadableStream({ start: (upload) => upload.enqueue(new Uint8Array(9)) });
    const upload = { method: 'POST', body, duplex: 'half' } as RequestInit;
    for (const [path, options] of [['silent'], ['half'], ['upload', upload]] as const) {
      const page = new AbortController();
      const reply = fetch(`${address}/apis/${path}`, { ...options, signal: page.signal });
      // Aborting rejects the fetch where no answer has begun; without a handler that would be an
      // unhandled rejection and fail the run.
      reply.catch(() => {});
      // An earlier abort might never reach the service, and then nothing would close there.
      await vi.waitFor(() => expect(started).toHaveBeenCalled());
      page.abort();
      await vi.waitFor(() => expect(closed).toHaveBeenCalled());
      // Otherwise the next round would pass its waits on the calls of this one.
      started.mockClear();
      closed.mockClear();
    }
  });

  test('get a clear error when the service is down or says nothing', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const silent = await listen(createServer(() => {}));
    const door = new Hono<Env>();
    // The routes are built by hand because serverBefore has no way to shorten the patience. One
    // target refuses the connection, the other accepts it and stays silent.
    door.post('/down', forwardTo('http://127.0.0.1:1'));
    door.post('/silent', forwardTo(silent, { patience: 100 }));
    const address = await listen(createServer(getRequestListener(door.fetch)));
    const photo = { method: 'POST', body: new Uint8Array(3e6) };
    const status = async (path: string) => (await fetch(address + path, photo)).status;
    expect([await status('/down'), await status('/silent')]).toEqual([502, 504]);
  });
});

// The last column is what the page gets. A picture with status 200 is kept for a week at most:
// 31536000 seconds shrink to 604800, 60 stays, and no wish means a week. A no-cache, a 404 or
// another type ends in no-store.
test.each([
  ['application/json', 200, 'public, max-age=600', 'no-store'],
  ['text/html', 200, undefined, 'no-store'],
  ['image/jpeg', 200, undefined, 'private, max-age=604800'],
  ['image/svg+xml', 200, 'public, max-age=31536000', 'private, max-age=604800'],
  ['image/png', 200, 'max-age=60', 'private, max-age=60'],
  ['image/png', 200, 'no-cache', 'no-store'],
  ['image/png', 404, undefined, 'no-store'],
])('%s (%i, %s) of the service runs nothing and is kept: %s', async (type, status, wish, kept) => {
  const { address } = await serverBefore((_request, response) => {
    const headers = { 'Content-Type': type, 'Content-Security-Policy': "script-src 'self'" };
    response.writeHead(status, { ...headers, ...(wish && { 'Cache-Control': wish }) }).end();
  });
  const { headers } = await fetch(`${address}/apis/x`);
  expect(headers.get('Cache-Control')).toBe(kept);
  expect(headers.get('X-Content-Type-Options')).toBe('nosniff');
  // The word script must not follow anywhere, which shows that the service's own policy was
  // replaced, not joined.
  expect(headers.get('Content-Security-Policy')).toMatch(/^default-src 'none'(?!.*script)/);
});

test('the compressed body of the service is passed on as it is', async () => {
  const { address } = await serverBefore((_request, response) => {
    response.writeHead(200, { 'Content-Encoding': 'gzip' });
    response.end(gzipSync('["An"]'));
  });
  // fetch unpacks by the Content-Encoding header, so the text is readable only if header and bytes
  // still belong together.
  expect(await (await fetch(`${address}/apis/x`)).json()).toEqual(['An']);
});
