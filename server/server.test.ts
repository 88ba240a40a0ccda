import { createServer, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { forward } from './forward';
import { createAppServer } from './server';
import { readSettings } from './settings';

const running: Server[] = [];

async function listen(server: Server): Promise<string> {
  running.push(server);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

afterEach(() => {
  for (const server of running.splice(0)) {
    server.closeAllConnections();
    server.close();
  }
});

/** The app's server in front of a school service that does what the test says. */
async function serverBefore(service: RequestListener) {
  const settings = readSettings({ SCHOOL_SERVICE: await listen(createServer(service)) });
  const appFiles = () => new Response('the app');
  return listen(createAppServer({ settings, sample: undefined, appFiles }));
}

describe('requests to the school service', () => {
  test('go there whole and come back whole, without the cookies of the page', async () => {
    const address = await serverBefore(async (request, response) => {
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

  test('stream: the answer begins before the upload has ended', async () => {
    const address = await serverBefore((request, response) => {
      request.once('data', (first) => response.write(first));
      request.on('end', () => response.end());
    });
    const { readable: body, writable } = new TransformStream<Uint8Array, Uint8Array>();
    const upload = writable.getWriter();
    const options = { method: 'POST', body, duplex: 'half' } as RequestInit;
    const reply = fetch(`${address}/apis/platform/file/Files`, options);
    void upload.write(new TextEncoder().encode('first piece'));
    const reader = (await reply).body?.getReader();
    expect(new TextDecoder().decode((await reader?.read())?.value)).toBe('first piece');
    void upload.close();
    expect((await reader?.read())?.done).toBe(true);
  });

  test.each(['/apis/../health', '/apis/%2e%2e/health'])('%s stays below /apis', async (path) => {
    const reached = vi.fn();
    const address = await serverBefore((request, response) => {
      reached(request.url);
      response.end();
    });
    await fetch(address + path);
    expect(reached).not.toHaveBeenCalled();
  });

  test('get a clear error when the service is down or says nothing', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const silent = await listen(createServer(() => {}));
    const door = createServer(async (request, response) => {
      const target = new URL(request.url === '/down' ? 'http://127.0.0.1:1' : silent);
      const { status } = await forward(request, target, 100);
      response.end(String(status));
    });
    const address = await listen(door);
    const status = async (path: string) => (await fetch(address + path)).text();
    expect([await status('/down'), await status('/silent')]).toEqual(['502', '504']);
  });
});

test('the compressed body of the service is passed on as it is', async () => {
  const address = await serverBefore((_request, response) => {
    response.writeHead(200, { 'Content-Encoding': 'gzip' });
    response.end(gzipSync('["An"]'));
  });
  expect(await (await fetch(`${address}/apis/x`)).json()).toEqual(['An']);
});

test.each([
  [{ PORT: 'http' }, 'PORT'],
  [{ PORT: '70000' }, 'PORT'],
  [{ SCHOOL_SERVICE: 'school.example' }, 'SCHOOL_SERVICE'],
  [{ SCHOOL_SERVICE: 'https://school.example/apis' }, 'SCHOOL_SERVICE'],
  [{ SAMPLE_CHILDREN: '0' }, 'SAMPLE_CHILDREN'],
  [{ API_GENERATION: 'g3' }, 'API_GENERATION'],
])('%o stops the start and names the setting', (env, name) => {
  expect(() => readSettings(env)).toThrow(new RegExp(`^${name} is .* but must be `));
});
