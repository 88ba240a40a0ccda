import type { RequestListener } from 'node:http';
import { connect } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { serverBefore } from './test-server';

/** Notes each write that has come whole, and answers when the test lets it. */
function cashDesk() {
  const begun = vi.fn();
  const paid: string[] = [];
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  const service: RequestListener = async (request, response) => {
    request.once('data', begun).on('error', () => {});
    const sums = await request.toArray().catch(() => []);
    if (!request.complete) return;
    paid.push(String(sums[0]));
    await opened;
    response.end(`Receipt ${paid.length}`);
  };
  return { begun, paid, open, service };
}

/** A phone's connection, which the test can break. */
function send(address: string, body: string, length = body.length) {
  const phone = connect(Number(new URL(address).port), '127.0.0.1').on('error', () => {});
  const head = `POST /apis/pay HTTP/1.1\r\nHost: a\r\nX-Request-Id: name\r\nAuthorization: old`;
  phone.write(`${head}\r\nContent-Length: ${length}\r\n\r\n${body}`);
  return phone;
}

/** What the browser sends by itself, or the page with a renewed token. */
function sendCopy(address: string, body: string) {
  const headers = { 'X-Request-Id': 'name', Authorization: 'new' };
  return fetch(`${address}/apis/pay`, { method: 'POST', headers, body });
}

test('a write goes on when the connection breaks, and its copies get the answer', async () => {
  const { paid, open, service } = cashDesk();
  const { address, server } = await serverBefore(service);
  const broken = new Promise((resolve) =>
    server.once('connection', (socket) => socket.on('close', resolve)),
  );
  const phone = send(address, '1000');
  await vi.waitFor(() => expect(paid).toEqual(['1000']));
  phone.destroy();
  await broken;
  const copy = send(address, '10', 4);
  const answer = vi.fn((data: Buffer) => String(data));
  copy.on('data', answer);
  open();
  await pause(50);
  // A browser would take it for a broken line.
  expect(answer).not.toHaveBeenCalled();
  copy.write('00');
  await vi.waitFor(() => expect(answer.mock.results[0]?.value).toContain('Receipt 1'));
  expect(await (await sendCopy(address, '1000')).text()).toBe('Receipt 1');
  expect(paid).toHaveLength(1);
});

test('a copy takes the place of a write that has come only in part', async () => {
  const { begun, paid, open, service } = cashDesk();
  const { address } = await serverBefore(service);
  open();
  const phone = send(address, '10', 4);
  const closed = new Promise((resolve) => phone.on('close', resolve));
  await vi.waitFor(() => expect(begun).toHaveBeenCalled());
  expect(await (await sendCopy(address, '1000')).text()).toBe('Receipt 1');
  await closed;
  expect(paid).toEqual(['1000']);
});

test.each([
  ['is answered in the same way', 201, 10, [201, 201], 1],
  ['is not done again, though its answer was too long to keep', 200, 20_000, [200, 504], 1],
  ['is tried again after a refusal', 422, 10, [422, 422], 2],
  ['is tried again when the service had a fault', 500, 10, [500, 500], 2],
])('a second try %s', async (_, status, length, statuses, writes) => {
  const service = vi.fn<RequestListener>((_request, response) => {
    response.writeHead(status).end('x'.repeat(length));
  });
  const { address } = await serverBefore(service);
  const first = await sendCopy(address, '');
  expect(await first.text()).toHaveLength(length);
  expect([first.status, (await sendCopy(address, '')).status]).toEqual(statuses);
  expect(service).toHaveBeenCalledTimes(writes);
});

test('one caller who writes very much pushes out only their own answers', async () => {
  let writes = 0;
  const { address } = await serverBefore(
    (_request, response) => response.end(String(++writes).padEnd(16_000)),
    { BEHIND_PROXY: '1' },
  );
  const write = async (caller: string, name: number) => {
    const headers = { 'X-Forwarded-For': caller, 'X-Request-Id': `${caller} ${name}` };
    const reply = await fetch(`${address}/apis/x`, { method: 'POST', headers });
    return Number(await reply.text());
  };
  expect([await write('teacher', 0), await write('stranger', 0)]).toEqual([1, 2]);
  await Promise.all(Array.from({ length: 250 }, (_, name) => write('stranger', name + 1)));
  expect(await write('teacher', 0)).toBe(1);
  expect(writes).toBe(252);
  expect(await write('stranger', 0)).toBe(253);
});

test('a server that is to stop waits for a write whose page has gone', async () => {
  const { paid, open, service } = cashDesk();
  const { address, stop } = await serverBefore(service);
  const phone = send(address, '1000');
  await vi.waitFor(() => expect(paid).toHaveLength(1));
  phone.destroy();
  const stopped = vi.fn();
  void stop().then(stopped);
  await pause(100);
  expect(stopped).not.toHaveBeenCalled();
  open();
  await vi.waitFor(() => expect(stopped).toHaveBeenCalled());
});
