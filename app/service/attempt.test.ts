import { expect, test } from 'vitest';
import { Attempt, type Entry, surely } from './attempt';
import { ServiceError } from './error';

/** A service that adds what comes under a new name, and whose answer can get lost. */
function openService() {
  const added = new Map<string, Entry>();
  const faults: ServiceError['kind'][] = [];
  return {
    added,
    faults,
    send: async (entry: Entry) => {
      const fault = faults.shift();
      if (fault !== 'refused') added.set(entry.name, entry);
      if (fault) throw new ServiceError(fault);
      return 'added';
    },
    find: async ({ time }: Entry) =>
      [...added.values()].some((one) => one.time === time) ? 'found' : undefined,
  };
}

test('without an answer the same is there once; anything else is added beside it', async () => {
  const { added, faults, send } = openService();
  const attempt = new Attempt();
  const photo = new File(['a'], 'a.jpg');
  const offline = () => Promise.reject(new ServiceError('unreachable'));
  faults.push('lost', 'lost');
  for (const tried of [send, offline, send]) {
    await expect(attempt.add(['Con ngoan', photo], tried)).rejects.toThrow();
  }
  await attempt.add(['Con ngoan', photo], send);
  expect(added.size).toBe(1);

  faults.push('lost');
  await expect(attempt.add(['Con ngoan', photo], send)).rejects.toThrow();
  await attempt.add(['Con ngoan', new File(['b'], 'b.jpg')], send);
  expect(added.size).toBe(3);
});

test('a refusal ends an attempt: the next one has a time of its own', async () => {
  const { faults, send } = openService();
  const attempt = new Attempt();
  const names: string[] = [];
  const watched = (entry: Entry) => {
    names.push(entry.name);
    return send(entry);
  };
  faults.push('refused');
  await expect(attempt.add([1], watched)).rejects.toThrow();
  await attempt.add([1], watched);
  expect(new Set(names).size).toBe(2);
});

test('what can be looked up is found, and not sent again', async () => {
  const { added, faults, send, find } = openService();
  const attempt = new Attempt();
  faults.push('lost');
  expect(await attempt.add(['x'], send, find)).toBe('found');
  expect(added.size).toBe(1);
  faults.push('refused');
  await expect(attempt.add(['x'], send, async () => 'something alike')).rejects.toThrow();

  const unreadable = () => Promise.reject(new ServiceError('unreachable'));
  faults.push('lost');
  for (const _try of ['first', 'second']) {
    await expect(attempt.add(['y'], send, unreadable)).rejects.toMatchObject({ kind: 'lost' });
  }
  expect(added.size).toBe(2);
});

test('after a fault of the service it is looked for, now or before the next try', async () => {
  const { added, send, find } = openService();
  const attempt = new Attempt();
  const unreadable = () => Promise.reject(new ServiceError('unreachable'));
  const fail = () => Promise.reject(new ServiceError('refused', '', 500));
  const doneAndFail = (entry: Entry) => send(entry).then(fail);
  expect(await attempt.add(['x'], doneAndFail, find)).toBe('found');
  await expect(attempt.add(['y'], doneAndFail, unreadable)).rejects.toMatchObject({ kind: 'lost' });
  expect(await attempt.add(['y'], send, find)).toBe('found');
  expect(added.size).toBe(2);

  // It won't come later: what another try may find is something alike.
  await expect(attempt.add(['z'], fail, find)).rejects.toMatchObject({ status: 500 });
  expect(await attempt.add(['z'], send, async () => 'something alike')).toBe('added');
});

type Row = [ServiceError['kind'], string, () => Promise<string | undefined>, string];
test.each<Row>([
  ['lost', 'done', async () => 'done', 'done'],
  ['lost', 'not done', async () => undefined, 'missing'],
  ['lost', 'not to be read', () => Promise.reject(new Error('no connection')), 'lost'],
  ['refused', 'done before', async () => 'done', 'done'],
  ['refused', 'not to be read', () => Promise.reject(new Error('no connection')), 'refused'],
])('after a %s write the service is asked: %s', async (kind, _what, find, outcome) => {
  const write = () => Promise.reject(new ServiceError(kind));
  const told = await surely(write, find).catch(({ kind }) => kind);
  expect(told).toBe(outcome);
});
