/*
 * Checks how `Edits` behaves when a colleague writes to the same record or a save fails.
 * `openForm` holds that record in memory beside the copy the form last read, so a colleague's
 * change stays unseen until the next read. A save reads, writes the changed fields and reads
 * again. Some tests replace a single write with one that fails or takes in a new entry, then look
 * at what is held, shown and still counted as changed.
 */
import { expect, test, vi } from 'vitest';
import { Edits, type KeptEdits } from './edits';
import { Overtaken, ServiceError } from './error';

interface Fields {
  comment: string;
  level: number;
}

/** A form over a record that a colleague may change, too. */
function openForm() {
  let service: Fields = { comment: 'Ăn ngoan', level: 2 };
  // The snapshot the form last read. A change puts a new object in `service`, so the two differ
  // until `read` runs.
  let known = service;
  const draft = { content: undefined as KeptEdits | undefined };
  const edits = new Edits<Fields>(draft, () => known);
  const read = async () => {
    known = service;
  };
  const write = vi.fn(async () => {
    for (const name of edits.changed) service = { ...service, [name]: edits.get(name) };
  });
  return {
    edits,
    write,
    // When the write fails, the second read is skipped, and `known` keeps what the first one
    // found.
    save: () => edits.save(read, () => write().then(read)),
    held: () => service,
    colleague: (change: Partial<Fields>) => {
      service = { ...service, ...change };
    },
  };
}

test('only what was entered is saved; what a colleague has written stays', async () => {
  const { edits, save, held, colleague } = openForm();
  edits.set('comment', 'Ăn hết suất');
  colleague({ level: 5 });
  await save();
  expect(held()).toEqual({ comment: 'Ăn hết suất', level: 5 });
  expect(edits.changed).toEqual([]);
  // The first save has settled the comment, so the second sends the level alone and this text
  // survives.
  colleague({ comment: 'Ngủ ngon' });
  edits.set('level', 4);
  await save();
  expect(held()).toEqual({ comment: 'Ngủ ngon', level: 4 });
});

test('where both have changed the same thing, nothing is sent before the user has seen both', async () => {
  const { edits, write, save, held, colleague } = openForm();
  edits.set('comment', 'Ăn chậm');
  edits.set('level', 3);
  colleague({ comment: 'Bị sốt', level: 5 });
  await expect(save()).rejects.toThrow(Overtaken);
  expect(write).not.toHaveBeenCalled();
  expect(edits.get('comment')).toBe('Bị sốt\nĂn chậm');
  expect([edits.get('level'), edits.othersOf('level')]).toEqual([3, 5]);
  // The failed save has already read the colleague's values, so they now count as seen and this
  // one goes through.
  await save();
  expect(held()).toEqual({ comment: 'Bị sốt\nĂn chậm', level: 3 });
  expect(edits.changed).toEqual([]);
  // Each goes on with a line of her own.
  edits.set('comment', 'Bị sốt\nĂn hết');
  colleague({ comment: 'Hết sốt\nĂn chậm' });
  await expect(save()).rejects.toThrow(Overtaken);
  expect(edits.get('comment')).toBe('Hết sốt\nĂn hết');
});

test('what was put back as it was is no edit: a colleague may change it later', async () => {
  const { edits, save, held, colleague } = openForm();
  edits.set('comment', 'Ăn');
  edits.set('comment', 'Ăn ngoan');
  edits.set('level', 2);
  colleague({ comment: 'Bị sốt', level: 5 });
  await save();
  expect([edits.get('comment'), edits.get('level'), edits.changed]).toEqual(['Bị sốt', 5, []]);
  expect(held()).toEqual({ comment: 'Bị sốt', level: 5 });
});

test('a try whose answer was lost is known as done', async () => {
  const { edits, write, save, colleague } = openForm();
  edits.set('level', 4);
  write.mockRejectedValueOnce(new ServiceError('lost'));
  await expect(save()).rejects.toThrow(ServiceError);
  // Stands for the lost write arriving late: the 4 read back equals the user's own, so nobody has
  // overtaken her.
  colleague({ level: 4 });
  await save();
  expect(edits.changed).toEqual([]);
  colleague({ level: 1 });
  await save();
  expect(edits.get('level')).toBe(1);
});

test("what an unanswered try may have left there is put right, and is nobody else's", async () => {
  const { edits, write, save, held } = openForm();
  edits.set('level', 4);
  const send = write.getMockImplementation();
  write.mockImplementationOnce(async () => {
    await send?.();
    throw new ServiceError('lost');
  });
  await expect(save()).rejects.toThrow(ServiceError);
  // `over` is [2, 4] by now. The 4 may have arrived, so going back to 2 must still be sent,
  // although `known` says 2 as well.
  edits.set('level', 2);
  expect(edits.changed).toEqual(['level']);
  await save();
  expect(held().level).toBe(2);
});

test('what was refused and then put back as it was is no edit', async () => {
  const { edits, write, save } = openForm();
  edits.set('comment', 'Ăn hết suất');
  write.mockRejectedValueOnce(new ServiceError('refused'));
  await expect(save()).rejects.toThrow(ServiceError);
  expect(edits.get('comment')).toBe('Ăn hết suất');
  // The refusal has cut `over` back to the first text alone, so entering that text again drops the
  // edit.
  edits.set('comment', 'Ăn ngoan');
  expect(edits.changed).toEqual([]);
});

test('what is entered during a save stays, as entered over what was sent', async () => {
  const { edits, write, save, held } = openForm();
  edits.set('comment', 'Ăn hết');
  const send = write.getMockImplementation();
  write.mockImplementationOnce(async () => {
    await send?.();
    edits.set('comment', 'Ăn');
  });
  await save();
  // The sent 'Ăn hết' has become what the edit lies over, so reading it back isn't taken for a
  // colleague's text.
  expect([edits.get('comment'), edits.othersOf('comment')]).toEqual(['Ăn', undefined]);
  await save();
  expect(held().comment).toBe('Ăn');
});
