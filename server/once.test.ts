/*
 * Checks that a write with an Idempotency-Key is done once, however often it is sent. Each test
 * puts a small service of its own behind the app's server and counts what reaches it. Writes come
 * in two ways: send uses a bare socket, so that a body can stop halfway or the line can break, and
 * sendCopy makes a whole request with fetch. Both use the same key but different tokens, so a copy
 * must be recognised even after the token was renewed.
 */
import type { RequestListener } from 'node:http';
import { connect } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { gzipSync } from 'node:zlib';
import { expect, test, vi } from 'vitest';
import { serverBefore } from './test-server';

/** Notes each write that has come whole, and answers when the test lets it. */
function cashDesk() {
  // Called at the first piece of a body, whereas paid gets only the writes that came whole.
  const begun = vi.fn();
  const paid: string[] = [];
  // Replaced at once, as a promise runs its executor synchronously, so the object returned below
  // holds the function that resolves it.
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  const service: RequestListener = async (request, response) => {
    request.once('data', begun).on('error', () => {});
    const sums = await request.toArray().catch(() => []);
    // When a body breaks off, toArray fails and gives an empty list; this check keeps that from
    // counting as a payment.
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
  const head = `POST /apis/pay HTTP/1.1\r\nHost: a\r\nIdempotency-Key: name\r\nAuthorization: old`;
  // A length above that of the body leaves the server waiting: '10' with length 4 is the first
  // half of '1000'.
  phone.write(`${head}\r\nContent-Length: ${length}\r\n\r\n${body}`);
  return phone;
}

/** What the browser sends by itself, or the page with a renewed token. */
function sendCopy(address: string, body: string) {
  const headers = { 'Idempotency-Key': 'name', Authorization: 'new' };
  return fetch(`${address}/apis/pay`, { method: 'POST', headers, body });
}

test('a write goes on when the connection breaks, and its copies get the answer', async () => {
  const { paid, open, service } = cashDesk();
  const { address, server } = await serverBefore(service);
  // Listens before the phone connects, or the event would be missed. Waiting for the close makes
  // sure that the server has noticed the break before the copy arrives.
  const broken = new Promise((resolve) =>
    server.once('connection', (socket) => socket.on('close', resolve)),
  );
  const phone = send(address, '1000');
  await vi.waitFor(() => expect(paid).toEqual(['1000']));
  phone.destroy();
  await broken;
  // This copy lacks two of its four bytes, so the answer must wait although the first write is
  // done.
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
  // Opened beforehand, so the service answers as soon as a write has come whole.
  open();
  const phone = send(address, '10', 4);
  const closed = new Promise((resolve) => phone.on('close', resolve));
  await vi.waitFor(() => expect(begun).toHaveBeenCalled());
  expect(await (await sendCopy(address, '1000')).text()).toBe('Receipt 1');
  // The test never closes the first phone's line itself, so this waits for the server to do it.
  await closed;
  expect(paid).toEqual(['1000']);
});

const page = '\n<!doctype html>';
const long = (body: string) => body.padEnd(20_000, 'x');

// After the name come the service's status and body, the statuses of both tries, and how many
// writes reach the service. In the long case the write counts as done but its answer is gone, so
// the copy gets 504 and the service is called once.
test.each([
  ['is answered in the same way', 201, 'done', [201, 201], 1],
  ['is answered in the same way, though only half of the answer came', 200, '{"Id', [200, 200], 1],
  ['is not done again, though its answer was too long to keep', 200, long('{'), [200, 504], 1],
  ['is tried again after a refusal', 422, 'no', [422, 422], 2],
  ['is tried again when the service had a fault', 500, '', [500, 500], 2],
  ['is tried again after a page of something on the way', 200, page, [200, 200], 2],
  ['is tried again after a long one, too', 200, long(page), [200, 200], 2],
])('a second try %s', async (_, status, body, statuses, writes) => {
  const service = vi.fn<RequestListener>(({ headers }, response) => {
    response.statusCode = status;
    if (body.startsWith(page)) response.setHeader('Content-Type', 'text/html');
    // The server asks for an unpacked answer to a named write, so gzip here would mean that this
    // request was lost on the way.
    const isPacked = headers['accept-encoding']?.includes('gzip');
    if (isPacked) response.setHeader('Content-Encoding', 'gzip');
    response.end(isPacked ? gzipSync(body) : body);
  });
  const { address } = await serverBefore(service);
  const first = await sendCopy(address, '');
  expect(await first.text()).toBe(body);
  expect([first.status, (await sendCopy(address, '')).status]).toEqual(statuses);
  expect(service).toHaveBeenCalledTimes(writes);
});

test('an answer is kept for five minutes, and then the next one', async () => {
  // Only Date is faked; real timers are left for the network.
  vi.useFakeTimers({ toFake: ['Date'] });
  let writes = 0;
  const { address } = await serverBefore((_request, response) => response.end(`${++writes}`));
  const write = async (minutes: number) => {
    vi.setSystemTime(Date.now() + minutes * 60_000);
    return Number(await (await sendCopy(address, '')).text());
  };
  // The writes come at minutes 0, 4, 6 and 10. The first answer still serves at 4 but has run out
  // at 6, where the second is made, and that one serves at 10.
  expect([await write(0), await write(4), await write(2), await write(4)]).toEqual([1, 1, 2, 2]);
  vi.useRealTimers();
});

test('one caller who writes very much pushes out only their own answers', async () => {
  let writes = 0;
  const { address } = await serverBefore(
    (_request, response) => response.end(String(++writes).padEnd(16_000)),
    { BEHIND_PROXY: '1' },
  );
  const write = async (caller: string, name: number) => {
    // With BEHIND_PROXY set, the server takes the caller from X-Forwarded-For, so one machine can
    // play two.
    const headers = { 'X-Forwarded-For': caller, 'Idempotency-Key': `${caller} ${name}` };
    const reply = await fetch(`${address}/apis/x`, { method: 'POST', headers });
    return Number(await reply.text());
  };
  expect([await write('teacher', 0), await write('stranger', 0)]).toEqual([1, 2]);
  // Two writes and these 250 make 252. The teacher's answer is still kept, while the stranger's
  // first was pushed out and is done again as number 253.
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
  // With the line gone, only the unfinished write can hold up the stop.
  phone.destroy();
  const stopped = vi.fn();
  void stop().then(stopped);
  await pause(100);
  expect(stopped).not.toHaveBeenCalled();
  open();
  await vi.waitFor(() => expect(stopped).toHaveBeenCalled());
});
