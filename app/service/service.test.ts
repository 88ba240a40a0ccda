/*
 * Runs `Service` against a fake `fetch` to pin down what it sends and how it sorts the answers.
 * Most tests get their service from `serviceThatAnswers`, which gives back one fixed response or
 * throws one fixed error. The first group looks at the address, headers and path that go out. The
 * second follows replies through `readBody` and the schemas, and failures to the `kind` of their
 * `ServiceError`.
 */
import { picklist } from 'valibot';
import { describe, expect, test, vi } from 'vitest';
import { at } from './groups';
import { bool, int, list, personName, record, text } from './reply';
import { type Exchange, Service } from './service';

const Child = record({ Name: text, Age: int });

function serviceThatAnswers(answer: Response | Error, watch?: (exchange: Exchange) => void) {
  const fetch = vi.fn(async (_address: string | URL | Request, _init?: RequestInit) => {
    if (answer instanceof Error) throw answer;
    // A response body can be read once, so one helper service is good for one request.
    return answer;
  });
  // `renew` says no, so a 401 would not be sent a second time.
  const caller = { token: 'secret', tenantId: 'school-1', renew: async () => false };
  return { service: new Service({ caller, fetch, watch }), fetch };
}

describe('what a request says', () => {
  test.each([
    { group: 'business', address: '/apis/g1/kids/x?day=1', token: 'secret' },
    { group: 'notification', address: '/apis/platform/notification/x?day=1', token: 'secret' },
    { group: 'auth', address: '/apis/platform/auth/x?day=1', token: undefined },
  ] as const)('in the group $group', async ({ group, address, token }) => {
    const { service, fetch } = serviceThatAnswers(Response.json({}));
    // `child` is undefined and must be left out of the address, not written there as text.
    await service.get(group, 'x', { query: { day: 1, child: undefined } });
    const [sentTo, init] = fetch.mock.calls[0] ?? [];
    expect(sentTo).toBe(address);
    // The whole set of headers is compared: a read carries no `Idempotency-Key`, and the group
    // `auth` gets no `Authorization` even though the caller has a token.
    expect(init?.headers).toEqual({
      'Content-Type': 'application/json',
      'x-tavo-version': 'ios-10.4',
      TenantId: 'school-1',
      ...(token && { Authorization: token }),
    });
  });

  test('an empty identifier in a path is refused before anything is sent', () => {
    expect(at`Students/${'a/b'}/Notes`).toBe('Students/a%2Fb/Notes');
    // `at` throws at once, not through a promise, so the call has to be wrapped in a function.
    expect(() => at`Students/${''}/Notes`).toThrow();
  });
});

describe('what a reply may be', () => {
  test('odd fields are absent and odd rows left out', async () => {
    // In the second row neither field fits: an array has no other form, and 'four' becomes NaN.
    // The row itself is an object, so it stays as {}. The text and the null are no objects and
    // drop out.
    const rows = [{ Name: 'An', Age: 4 }, { Name: ['An'], Age: 'four' }, 'rubbish', null];
    const { service } = serviceThatAnswers(Response.json(rows));
    const children = await service.get('business', 'x', { reply: list(Child) });
    expect(children).toEqual([{ Name: 'An', Age: 4 }, {}]);
  });

  // A field that fails its schema is tried in another form: 1 is offered as '1' and as true, and a
  // boolean field takes the second. Blank text is offered in no form, or '' would be read as the
  // age 0.
  test.each([
    [{ Name: 12 }, { Name: '12' }],
    [{ Age: '4' }, { Age: 4 }],
    [{ Age: true }, { Age: 1 }],
    [{ IsHere: 1 }, { IsHere: true }],
    [{ IsHere: 0 }, { IsHere: false }],
    [{ Gender: '1' }, { Gender: 1 }],
    [{ Age: '', IsHere: 'yes', Gender: '7' }, {}],
    [{ NickName: 'Bin ' }, { NickName: 'Bin' }],
    [{ Days: ['1', 2, null, ''] }, { Days: [1, 2] }],
  ])('%j is read as %j', async (row, child) => {
    // The other form must pass the schema too: '1' becomes 1 and fits, '7' becomes 7 and doesn't.
    const gender = picklist([0, 1]);
    const fields = {
      Name: text,
      NickName: personName,
      Age: int,
      IsHere: bool,
      Gender: gender,
      Days: list(int),
    };
    const { service } = serviceThatAnswers(Response.json(row));
    expect(await service.get('business', 'x', { reply: record(fields) })).toEqual(child);
  });

  // The first body has quotes and parses as JSON. The second doesn't parse, but begins with none
  // of the signs of a broken answer, so it is passed on as it stands.
  test.each([Response.json('/a.jpg'), new Response('/a.jpg')])(
    'a result that is one text comes with or without quotes',
    async (answer) => {
      const { service } = serviceThatAnswers(answer);
      expect(await service.get('business', 'x', { reply: text })).toBe('/a.jpg');
    },
  );

  // Broken JSON fails in `readBody`, before a status is attached, hence 0; a parsed reply of the
  // wrong shape keeps its 200. With status 500 the page is kept as the body of a refusal.
  test.each([
    ['no connection', new TypeError('Failed to fetch'), { kind: 'unreachable' }],
    ['no answer in time', new DOMException('', 'TimeoutError'), { kind: 'unreachable' }],
    ['half an answer', new Response('[{"Name":"An'), { kind: 'unreadable', status: 0 }],
    ['a web page', new Response('<html>'), { kind: 'unreadable' }],
    ['a text for a list', Response.json('nobody'), { kind: 'unreadable', status: 200 }],
    ['done without content', new Response(null, { status: 204 }), { kind: 'refused', status: 204 }],
    [
      'a refusal in words',
      Response.json({ Error: '12', Message: 'Sai lớp' }, { status: 422 }),
      { kind: 'refused', response: { Error: '12', Message: 'Sai lớp' } },
    ],
    [
      'a refusal as a page',
      new Response('<html>', { status: 500 }),
      { kind: 'refused', status: 500, body: '<html>' },
    ],
  ])('%s is a clear error', async (_what, answer, error) => {
    const { service } = serviceThatAnswers(answer);
    const reply = service.get('business', 'x', { reply: list(Child) });
    await expect(reply).rejects.toMatchObject(error);
  });

  // The group `business` sends the token, so these writes may have been done. 502 and 504 leave
  // that open, while 500 and a plain `false` count as a no.
  test.each([
    ['no answer', new TypeError('Failed to fetch'), 'lost'],
    ['the service breaks off', new Response('', { status: 502 }), 'lost'],
    ['the service says nothing', new Response('', { status: 504 }), 'lost'],
    ['an answer in other words', Response.json('done'), 'lost'],
    ['a plain no', Response.json(false), 'refused'],
    ['a refusal', new Response('', { status: 500 }), 'refused'],
  ])('a write may have been done, unless it was refused: %s', async (_what, answer, kind) => {
    const { service } = serviceThatAnswers(answer);
    const reply = service.post('business', 'x', { reply: list(Child) });
    await expect(reply).rejects.toMatchObject({ kind });
  });

  test('a time-out is told as such, also where it looks like a cancelled request', async () => {
    const caller = { token: 'secret', tenantId: 'school-1', renew: async () => false };
    const fetch = (_address: unknown, { signal }: RequestInit = {}) =>
      new Promise<Response>((_resolve, reject) => {
        // Rejects with the name of a cancellation although the time ran out; the service has to
        // look at its own timer to tell them apart.
        signal?.addEventListener('abort', () => reject(new DOMException('', 'AbortError')));
      });
    const service = new Service({ caller, fetch });
    const asked = service.get('business', 'x', { patience: 1 });
    await expect(asked).rejects.toMatchObject({ kind: 'unreachable' });
  });

  test('a cancelled request stays a cancelled one', async () => {
    // The same error, but long before the default 30 seconds are over, so it is passed on
    // unchanged.
    const { service } = serviceThatAnswers(new DOMException('', 'AbortError'));
    await expect(service.get('business', 'x')).rejects.toMatchObject({ name: 'AbortError' });
  });
});
