/*
 * Tests CommentEditor as a teacher uses it: choosing children, typing, adding photos, sending and
 * leaving. open() sets up a school and returns helpers that all share one app, so what one editor
 * leaves unsent can turn up in the next. Faults make requests fail, lose their answers or take
 * long, and colleagueWrites changes a comment behind the editor's back. Most tests then compare
 * three things: what was sent, what the school has saved and what the editor still shows. The rule
 * behind them is that no text is lost, overwritten or sent twice.
 */
import { expect, test, vi } from 'vitest';
import type { App } from '#app.ts';
import { testApp } from '#test-app.ts';
import { CommentCriterionKind } from '../records';
import { readCriteria } from '../requests';
import type { WriteArgs } from '../routes';
import { commentsOf } from '../test-comments';
import { CommentEditor } from './comment-editor';

const { general, eat } = CommentCriterionKind;

/** The editor on the morning of a school day, in a school of 25 children. */
async function open({ user = 'teacher' } = {}) {
  // A fixed clock keeps the listed children, the editor's date and the school's records on the
  // same day.
  const now = () => new Date('2025-10-15T09:00');
  const { app, school, signIn } = testApp({ children: 25, now });
  signIn(user);
  const [place] = school.schools;
  // The children who have no comment yet; those under status 1 already have one. Both lists are
  // taken before the test writes anything and don't follow later changes.
  const rows = await list(0);
  const written = await list(1);

  async function list(status: number) {
    const { fetchCommentsByStatus } = await import('../requests');
    const query = { classroomId: undefined, day: now(), kind: CommentCriterionKind.general };
    // The cast only satisfies the type, as both 0 and 1 come in here. Taking 99 covers all 25
    // children in one page.
    return fetchCommentsByStatus(app.service, query, status as 0, { skip: 0, take: 99 });
  }

  // Each call makes a new editor on the same app and waits until its criteria and the comment are
  // looked up, so a test that types before that must make the lookup fail.
  const edit = async (args: Omit<WriteArgs, 'argumentDate'>) => {
    const close = vi.fn();
    const page = { id: 1, open: true, close, remove: () => {} };
    const editor = new CommentEditor(app, { argumentDate: now(), ...args }, page);
    editor.start();
    await settled(editor);
    // Typing into a criterion that the editor doesn't offer does nothing and raises no error.
    const type = (kind: number, text: string) =>
      editor.written.fields
        .find(({ criterion }) => criterion.DictionaryKey === kind)
        ?.assistant.type(text);
    return { editor, close, type };
  };
  const records = commentsOf(place, '2025-10-15');
  // The bodies in the order they were logged, found by the end of the path: "StudentMulti" for new
  // comments, "Batch" for changed ones. The cast lets each test compare them with the shape it
  // expects.
  const sent = (path: string) =>
    school.log.filter((write) => write.path.endsWith(path)).map(({ body }) => body) as never[];
  return { app, school, rows, written, list, edit, sent, ...records };
}

/**
 * Both loaders have to be at rest: the fields come from the criteria, their texts from the comment
 * found.
 */
const settled = ({ criteria, written: { found } }: CommentEditor) =>
  vi.waitFor(() => expect(criteria.loading || found.loading).toBe(false));

/** The question whether she wants to go on with what isn't sent. */
async function answer({ layers }: App, goesOn: boolean) {
  // The question opens only some time after the sheet before it has closed, so it has to be waited
  // for; closing the top layer too early would hit the wrong one or none.
  await vi.waitFor(() => expect(layers.openCount).toBe(1));
  layers.top?.close(goesOn);
}

const first = <Row>([row]: readonly Row[]): Row => {
  if (!row) throw new Error('Nobody there');
  return row;
};

test('a new comment is sent once, with its criteria and pictures', async () => {
  const { rows, edit, sent, list } = await open();
  const child = first(rows);
  const { editor, close, type } = await edit({ argumentStudent: [child] });
  expect(editor.written.canSend).toBe(false);
  // Blanks alone are no comment, so the button must stay off.
  type(eat, '  ');
  expect(editor.written.canSend).toBe(false);
  type(eat, 'Con ăn hết suất');
  // The second call starts while the first is under way. As toMatchObject also compares the length
  // of arrays, the one body expected below proves that it sent nothing, and that the criteria left
  // empty were not sent.
  await Promise.all([editor.send(), editor.send()]);
  expect(sent('StudentMulti')).toMatchObject([
    {
      studentIds: [{ studentId: child.studentId, classroomId: child.classroomId }],
      isApproved: true,
      commentCriterias: [
        { commentContent: 'Con ăn hết suất', CommentType: 1 },
        { commentContent: '[]', CommentType: 2 },
      ],
    },
  ]);
  expect(close).toHaveBeenCalledOnce();
  const ids = (await list(1)).map(({ studentId }) => studentId);
  expect(ids).toContain(child.studentId);
});

test('a comment that is there is changed by the ids of its own lines', async () => {
  const { written, edit, sent } = await open();
  const { editor, type } = await edit({ argumentStudent: [first(written)] });
  // Taken before sending, since its line ids are what the request must carry.
  const { comment } = editor.written;
  expect(editor.isNew).toBe(false);
  // An existing comment that nobody has touched has nothing to send.
  expect(editor.written.canSend).toBe(false);
  type(general, 'Con ngoan');
  await editor.send();
  expect(sent('StudentMulti')).toEqual([]);
  const [batch] = sent('Batch') as { model: Record<string, unknown> }[][];
  const line = comment?.lines.find(({ CommentCriteriaName }) =>
    CommentCriteriaName?.includes('chung'),
  );
  // The batch may hold other lines too; what matters is that this one carries the id it already
  // had, so that it is changed and not added a second time.
  expect(batch?.map(({ model }) => model)).toContainEqual(
    expect.objectContaining({
      StudentCommentId: line?.StudentCommentId,
      commentContent: 'Con ngoan',
      studentId: first(written).studentId,
    }),
  );
});

test('what is typed before the comment was found is not sent without it, nor over it', async () => {
  const { app, school, written, edit, sent } = await open();
  const child = first(written);
  // This first editor finds the comment and serves only to know what is saved; the one under test
  // comes after the faults are set.
  const { comment } = (await edit({ argumentStudent: [child] })).editor.written;
  // Two failures: one for the lookup on opening, one for the lookup at the first send.
  school.faults.add({ path: 'StudentBydate', status: 500, times: 2 });
  const { editor, type } = await edit({ argumentStudent: [child] });
  await editor.chooseChildren();
  // While it is unknown whether a comment exists, choosing other children gives a warning and
  // opens no sheet.
  expect([app.layers.top, app.toasts.toast?.kind]).toEqual([undefined, 'warning']);
  type(general, 'Con ngoan');
  editor.written.photos.add([new File(['x'], 'new.jpg')]);
  await editor.send();
  expect(editor.isNew).toBe(true);
  // Now the lookup succeeds and finds the comment. Still nothing is sent: the typed text is put
  // below the saved one, and she gets to see both before she sends again.
  await editor.send();
  expect(editor.isNew).toBe(false);
  expect([...sent('StudentMulti'), ...sent('Batch')]).toEqual([]);
  const saved = comment?.lines.find(({ CommentCriteriaName: name }) => name?.includes('chung'));
  expect(editor.written.fields[0]?.text).toBe(`${saved?.CommentContent}\nCon ngoan`);
  expect(editor.written.photos.all).toHaveLength((comment?.images.length ?? 0) + 1);
});

test.each([1, 3])('of %s: what got no answer is not sent again once it is there', async (count) => {
  const { app, school, rows, edit, sent } = await open();
  const children = rows.slice(0, count);
  const { editor, close, type } = await edit({ argumentStudent: children });
  type(general, 'Con ngoan');
  // The school saves the comment, but its answer never arrives.
  school.faults.add({ path: 'StudentMulti', cut: true });
  const sending = editor.send();
  // The second fault may be added only once the comment is on its way; earlier, it would hit the
  // lookup that comes before sending.
  await vi.waitFor(() => expect(sent('StudentMulti')).toHaveLength(1));
  // Nor can it be looked up.
  school.faults.add({ path: 'StudentBydate', status: 500 });
  await sending;
  expect(app.toasts.toast?.text).toContain('chưa rõ');
  expect(close).not.toHaveBeenCalled();
  // This time the comment is found in place, so the editor closes as after a success, and the
  // single request counted below is still the first one.
  await editor.send();
  expect(close).toHaveBeenCalledWith({ children, status: 1 });
  expect([...sent('StudentMulti'), ...sent('Batch')]).toHaveLength(1);
});

test('of what a colleague was faster to write about a child, nothing is lost', async () => {
  const { rows, edit, colleagueWrites, texts } = await open();
  const child = first(rows);
  const { editor, close, type } = await edit({ argumentStudent: [child] });
  type(general, 'Con ngoan');
  // Written after the editor had looked, so it still believes the child has no comment.
  colleagueWrites(child, general, 'Con vui');
  colleagueWrites(child, eat, 'Con ăn ít');
  await editor.send();
  // The send held back; her own words are only in the field, below those of the colleague.
  expect(texts(child)).toEqual(['Con vui', 'Con ăn ít']);
  expect(editor.written.fields[0]?.text).toBe('Con vui\nCon ngoan');
  // She goes on writing, too.
  colleagueWrites(child, eat, 'Con ăn hết');
  await editor.send();
  expect(close).toHaveBeenCalledOnce();
  // Only the line she wrote in has changed. The editor had last seen "Con ăn ít", yet the
  // colleague's newer "Con ăn hết" stays.
  expect(texts(child)).toEqual(['Con vui\nCon ngoan', 'Con ăn hết']);
});

test('what a colleague writes while the photos go up is not written over', async () => {
  const { rows, edit, school, colleagueWrites, texts } = await open();
  const child = first(rows);
  const { editor, type } = await edit({ argumentStudent: [child] });
  type(general, 'Con ngoan');
  editor.written.photos.add([new File(['x'], 'new.jpg')]);
  school.faults.add({ path: 'files/multi', delay: 300 });
  const sending = editor.send();
  // Waits until the upload has begun, so the colleague's comment falls between it and the sending
  // of the text. A check made only before the upload would miss it.
  await vi.waitFor(() => expect(school.log.at(-1)?.path).toContain('files/multi'));
  colleagueWrites(child, general, 'Con vui');
  await sending;
  expect(texts(child)).toEqual(['Con vui']);
});

test('a ready sentence goes where the cursor stands, however the lines before it end', async () => {
  const { rows, edit, colleagueWrites } = await open();
  const child = first(rows);
  colleagueWrites(child, general, 'Con ngoan\r\nCon vui');
  const { editor } = await edit({ argumentStudent: [child] });
  const field = first(editor.written.fields);
  // Counted with plain line feeds, as a text field does: 9 + 1 + 7 = 17. In the saved text with
  // its "\r\n" the same place is 18, so an unconverted text would take the sentence one character
  // too early.
  const end = 'Con ngoan\nCon vui'.length;
  field.select({ start: end, end });
  field.insert(', ăn hết suất');
  expect(field.text).toBe('Con ngoan\nCon vui, ăn hết suất\n');
});

test('a comment for several goes only to those who still have none', async () => {
  const { app, rows, edit, sent, colleagueWrites, texts, school } = await open();
  const [an, binh, chi] = rows;
  if (!an || !binh || !chi) throw new Error('Too few children');
  const { editor, close, type } = await edit({ argumentStudent: [an, binh, chi] });
  type(general, 'Cả lớp đi dã ngoại');
  // One of the three gets a comment after the editor has opened, so the children must be checked
  // again when sending.
  colleagueWrites(an, general, 'Con hơi ho');
  school.faults.add({ path: 'StudentMulti', cut: true });
  await editor.send();
  expect([an, binh, chi].flatMap(texts)).toEqual([
    'Con hơi ho',
    'Cả lớp đi dã ngoại',
    'Cả lớp đi dã ngoại',
  ]);
  // The page reports only those who got the comment, although the answer to the request was lost.
  expect(close).toHaveBeenCalledWith({ children: [binh, chi], status: 1 });
  expect(app.toasts.toast?.text).toContain(`Bỏ qua ${an.fullName}:`);

  const late = await edit({ argumentStudent: [an, binh] });
  late.type(general, 'Cả lớp vẽ tranh');
  await late.editor.send();
  // With nobody left to write to, the page stays open and keeps the text, and no further request
  // goes out.
  expect(late.close).not.toHaveBeenCalled();
  expect(late.editor.written.leftOut).toEqual([an, binh]);
  expect(sent('StudentMulti')).toHaveLength(1);
});

test('what was written stays with its children and criterion, and goes along with more', async () => {
  const { app, rows, edit } = await open();
  const [an, binh, chi, dung] = rows;
  if (!an || !binh || !chi || !dung) throw new Error('Too few children');
  const { editor, type } = await edit({ argumentStudent: [an, binh] });
  type(general, 'An và Bình giúp cô');
  editor.written.photos.add([new File(['x'], 'new.jpg')]);
  // Opens another editor and returns its texts followed by its number of photos: "0" means nothing
  // was kept, and a "1" at the end means the photo came along.
  const textFor = async (args: Omit<WriteArgs, 'argumentDate'>) => {
    const { written } = (await edit(args)).editor;
    return written.fields.map(({ text }) => text).join('') + written.photos.all.length;
  };
  expect(await textFor({ argumentStudent: [chi, dung] })).toBe('0');
  const { learning } = CommentCriterionKind;
  const aboutLearning = { argumentStudent: [an, binh], argumentCommentCriteria: learning };
  expect(await textFor(aboutLearning)).toBe('0');
  // The order in which the children were chosen makes no difference.
  expect(await textFor({ argumentStudent: [binh, an] })).toBe('An và Bình giúp cô1');

  // First closes the sheet with the chosen children, then, where an answer is given, the question
  // after it. Without one, no question is expected.
  const choose = async (children: typeof rows, goesOn?: boolean) => {
    const chosen = editor.chooseChildren();
    app.layers.top?.close(children);
    if (goesOn !== undefined) await answer(app, goesOn);
    await chosen;
    return editor.written.fields[0]?.text;
  };
  expect(await choose([an, binh])).toBe('An và Bình giúp cô');
  // The two are still among the three, so text and photo go along unasked.
  expect(await choose([an, binh, chi])).toBe('An và Bình giúp cô');
  expect(editor.written.photos.all).toHaveLength(1);
  // They have moved to the three children, leaving nothing behind for the two.
  expect(await textFor({ argumentStudent: [an, binh] })).toBe('0');
  // None of it is for entirely others.
  expect(await choose([dung], true)).toBe('An và Bình giúp cô');
  // Going on, as before, keeps the three children. Declining moves to the other child with empty
  // fields, yet what was written for the three is still there when they are opened again.
  expect(await choose([dung], false)).toBe('');
  expect(await textFor({ argumentStudent: [an, binh, chi] })).toBe('An và Bình giúp cô1');
});

test('what went along to more children after a refusal is not undone for the first one', async () => {
  const { app, rows, edit, school, texts } = await open();
  const [an, binh] = rows;
  if (!an || !binh) throw new Error('Too few children');
  const { editor, type } = await edit({ argumentStudent: [an] });
  type(general, 'Con ngoan');
  school.faults.add({ path: 'StudentMulti', status: 500 });
  await editor.send();
  const chosen = editor.chooseChildren();
  app.layers.top?.close([an, binh]);
  await chosen;
  await editor.send();
  expect([an, binh].flatMap(texts)).toEqual(['Con ngoan', 'Con ngoan']);
  const { written } = (await edit({ argumentStudent: [an] })).editor;
  // The text comes from the saved comment alone. A leftover from the refused attempt would show as
  // a change still to be sent.
  expect([written.fields[0]?.text, written.isChanged]).toEqual(['Con ngoan', false]);
});

test('for one criterion it comes first, and for several children alone', async () => {
  const { rows, edit } = await open();
  const argumentCommentCriteria = CommentCriterionKind.sleep;
  const kinds = async (count: number) => {
    const { editor } = await edit({
      argumentStudent: rows.slice(0, count),
      argumentCommentCriteria,
    });
    return editor.written.fields.map(({ criterion }) => criterion.DictionaryKey);
  };
  // Sleep, 4, moves to the front and the others keep their order. Two children get it alone, as
  // either may already have a comment on another criterion.
  expect(await kinds(1)).toEqual([4, 1, 2, 3, 5, 6]);
  expect(await kinds(2)).toEqual([4]);
});

test('criteria that would be called alike show their own names', async () => {
  const { app, rows, edit } = await open();
  const names = async () => {
    const { written } = (await edit({ argumentStudent: rows.slice(0, 1) })).editor;
    return written.fields.map(({ criterion }) => criterion.CommentCriteriaName);
  };
  const [first, second, ...others] = await names();
  expect([first, second]).toEqual(['Chung', 'Ăn uống']);
  const criteria = await readCriteria(app, new AbortController().signal);
  // A key without a look of its own falls back to "Chung", the label of the general criterion. Now
  // two share it, so both show their own names, while "Ăn uống" stays as it is.
  const other = { CommentCriteriaId: 'other', CommentCriteriaName: 'Khác', DictionaryKey: -1 };
  // The next editor takes its criteria from this stored list.
  app.storage.write('cacheCommentCriteria', [...criteria, other]);
  expect(await names()).toEqual(['Nhận xét chung', second, ...others, 'Khác']);
});

test('only the picture that was taken away here goes, whatever a colleague has added since', async () => {
  const { written, edit, school, saved, colleagueWrites } = await open();
  const child = written.find((one) => saved(one)?.images.length);
  if (!child) throw new Error('No comment has pictures');
  const filesOf = () => saved(child)?.images.map(({ FileId }) => FileId);
  const [gone, ...kept] = filesOf() ?? [];
  const { editor } = await edit({ argumentStudent: [child] });
  editor.written.photos.remove(0);
  editor.written.photos.add([new File(['x'], 'new.jpg')]);
  expect(editor.written.canSend).toBe(true);
  school.faults.add({ path: 'Batch', status: 500 });
  await editor.send();
  // The refused request left the saved pictures alone; taking away and adding both wait for the
  // next attempt.
  expect(filesOf()).toEqual([gone, ...kept]);
  colleagueWrites(child, eat, 'Con ăn ít');
  saved(child)?.images.push({ FileId: 'hers', Extension: '.jpg', ImageUrl: '/hers.jpg' });
  // An address holds for a while only.
  for (const image of saved(child)?.images ?? []) image.ImageUrl += '?later';
  // All addresses have changed by now, so the removed picture can be recognised only by its
  // FileId. The colleague's picture stays, and the new one comes last.
  await editor.send();
  expect(filesOf()).toEqual([...kept, 'hers', expect.any(String)]);
});

test('leaving asks while something is not sent; what is given up there is gone', async () => {
  const { app, rows, edit } = await open();
  const argumentStudent = rows.slice(0, 1);
  const { editor } = await edit({ argumentStudent });
  // With nothing written there is no question.
  expect(await editor.mayClose()).toBe(true);
  editor.written.photos.add([new File(['x'], 'new.jpg')]);
  const leaving = editor.mayClose();
  expect(app.layers.openCount).toBe(1);
  // Neither answer was given.
  await app.layers.back();
  // Dismissing the question counts as staying, so nothing is lost by accident.
  expect(await leaving).toBe(false);

  // Nothing was given up when the session ended on this page.
  const again = await edit({ argumentStudent });
  expect(again.editor.written.photos.all).toHaveLength(1);
  const givingUp = again.editor.mayClose();
  app.layers.top?.close(false);
  // Here "false" means not going on with what is unsent, so the page may close, and the editor
  // opened next finds no trace of it.
  expect(await givingUp).toBe(true);
  expect((await edit({ argumentStudent })).editor.written.isChanged).toBe(false);
});

test('another child gets nothing of the comment that was open', async () => {
  const { app, rows, written, edit, sent } = await open();
  const other = first(rows);
  const { editor, type } = await edit({ argumentStudent: [first(written)] });
  type(general, 'Chỉ cho bé đầu');
  const chosen = editor.chooseChildren();
  app.layers.top?.close([other]);
  await answer(app, false);
  await chosen;
  // Another child means another lookup, which has to end before the fields can be judged.
  await settled(editor);
  expect(editor.children).toEqual([other]);
  expect(editor.isNew).toBe(true);
  expect(editor.written.fields.map(({ text }) => text).join('')).toBe('');
  type(general, 'Cho bé sau');
  await editor.send();
  // A "Batch" would have changed the first child's comment with text meant for the second.
  expect(sent('Batch')).toEqual([]);
  expect(sent('StudentMulti')).toMatchObject([{ studentIds: [{ studentId: other.studentId }] }]);
});
