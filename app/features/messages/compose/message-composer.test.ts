/*
 * Drives the composer without its page against the sample school. `start` signs in and returns
 * helpers; the tests open composers, add faults that make a request fail or lose its answer, and
 * compare what the school holds with the text left in the composer. Composers opened for the same
 * child or the same message share a draft, so a second one shows what the first has left behind.
 */
import { expect, test, vi } from 'vitest';
import type { StudentSummary } from '#session/students.ts';
import { testApp } from '#test-app.ts';
import { conversationsOf, type Message } from '../../../../sample-school/messages/conversations';
import type { StudentMessageDetail } from '../records';
import { fetchStudentMessages } from '../requests';
import { MessageComposer } from './message-composer';

/**
 * Signs in and picks two children of the first school, so that a test can tell the drafts of one
 * from those of the other.
 */
async function start(userName = 'teacher') {
  const started = testApp({ children: 50 });
  const { app, school } = started;
  await started.enter(userName);
  const conversations = conversationsOf(school.schools[0]);
  const [child, other] = school.schools[0].children.map(({ StudentId }) => ({
    studentId: StudentId,
  })) as [StudentSummary, StudentSummary];
  // Makes a composer the way the screen does. Its `start` is not awaited, so a test that needs the
  // freshly loaded message has to await `composer.start()` itself.
  const open = (student = child, argumentReminder?: StudentMessageDetail) => {
    // Only `close` matters to the composer; as a spy it shows whether the page was left, and with
    // which result.
    const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };
    const args = { argumentStudent: student, ...(argumentReminder && { argumentReminder }) };
    const composer = new MessageComposer(app, 'newer', args, page);
    void composer.start();
    return { page, composer };
  };
  /** What the teacher has sent about the child, the newest first. */
  const sent = () =>
    conversations
      .of(school.schools[0].child(child.studentId))
      .filter(({ CreatorType }) => CreatorType === 1)
      .map(({ MessageContent }) => MessageContent);
  // The sample already has messages about the child. With 3 of them before and 5 now, `slice(0, 5
  // - 3)` leaves the two new ones, as the newest come first.
  const before = sent().length;
  // Goes through the service like the app does, so the result has the shape that a composer takes
  // as `argumentReminder`.
  const newest = async () => {
    const all = await fetchStudentMessages(app.service, child.studentId, { skip: 0, take: 10 });
    return all[0] as StudentMessageDetail;
  };
  return {
    app,
    school,
    open,
    other,
    newest,
    // The school's own record and not a reply: altering it plays a change made on another phone.
    newestAtSchool: () => conversations.of(school.schools[0].child(child.studentId))[0] as Message,
    sent: () => sent().slice(0, sent().length - before),
  };
}

const photo = (name: string) => new File(['x'], name, { type: 'image/jpeg' });

test('what was typed waits for its own child until the service has it', async () => {
  const { school, open, other, sent } = await start();
  // This composer is dropped right away; the text has to outlive it and turn up in the next one
  // for the same child.
  open().composer.written.write('Mai lớp đi dã ngoại');
  expect(open(other).composer.written.text).toBe('');

  const { composer, page } = open();
  // The fault is used up by one request, so the first `send` fails and the second goes through.
  school.faults.add({ path: 'StudentMessages', method: 'POST', status: 500 });
  await composer.send();
  expect([sent(), composer.written.text]).toEqual([[], 'Mai lớp đi dã ngoại']);
  expect(page.close).not.toHaveBeenCalled();
  await composer.send();
  expect(page.close).toHaveBeenCalledWith(true);
  // Once the service has the message, a new composer for the child starts empty.
  expect([sent(), open().composer.written.text]).toEqual([['Mai lớp đi dã ngoại'], '']);
  // What the parents wrote before hasn't been seen by that.
  expect(school.log.some(({ path }) => path.includes('/Read/'))).toBe(false);
});

test('where only the answer got lost, the message is there once, and the next one beside it', async () => {
  const { school, open, sent } = await start();
  // With `cut` the school stores the message but the answer never arrives, unlike a fault with a
  // status, after which nothing is stored.
  const lose = () => school.faults.add({ path: 'StudentMessages', method: 'POST', cut: true });
  const { composer, page } = open();
  composer.written.write('Con ngủ ngon');
  lose();
  await composer.send();
  // The composer looks for its message among the newest ones, finds it and ends as after a normal
  // send.
  expect(page.close).toHaveBeenCalledWith(true);
  expect([sent(), open().composer.written.text]).toEqual([['Con ngủ ngon'], '']);

  composer.written.write('Con ăn ngoan');
  lose();
  // Now the look at the newest messages fails as well, so the composer can't know whether the
  // message arrived and has to keep the text.
  school.faults.add({ path: 'StudentMessages/Student', status: 503 });
  await composer.send();
  expect(composer.written.text).toBe('Con ăn ngoan');
  // Sending again must find the message that is already there: a second post would put "Con ăn
  // ngoan" in the list twice.
  await composer.send();
  expect(sent()).toEqual(['Con ăn ngoan', 'Con ngủ ngon']);
});

test('a message that was changed on another phone shows both texts before anything is sent', async () => {
  const { app, school, open, newest, sent, newestAtSchool } = await start();
  const first = open().composer;
  first.written.write('Mai đi dã ngoại');
  first.written.photos.add([photo('a.jpg')]);
  await first.send();

  const { composer } = open(undefined, await newest());
  // Waits until the message has been read from the service, so that the loaded state can't replace
  // `edited` in the middle of the steps below.
  await composer.start();
  composer.written.write('Mai đi dã ngoại nhé');
  const there = newestAtSchool();
  // The photo is gone at the school while the composer was opened with it. Changing only the text
  // must not bring it back, which the empty `Attachments` below confirm.
  there.Attachments = [];
  // The change is stored and only its answer is lost, so it has to end as a success.
  school.faults.add({ path: 'StudentMessages', method: 'PUT', cut: true });
  await composer.send();
  expect(app.toasts.toast?.kind).toBe('success');
  expect([sent(), there.Attachments]).toEqual([['Mai đi dã ngoại nhé'], []]);

  composer.written.write('Mốt đi dã ngoại');
  // The text at the school is no longer the one this change started from, so `send` must not
  // overwrite it.
  there.MessageContent = 'Mai mang mũ';
  await composer.send();
  expect(app.toasts.toast?.text).toContain('Nội dung đã thay đổi');
  // Nothing was saved: the school still has the other text alone, and the composer now holds both,
  // the foreign one first, with a line break between them.
  expect([sent(), composer.written.text]).toEqual([
    ['Mai mang mũ'],
    'Mai mang mũ\nMốt đi dã ngoại',
  ]);
  // The teacher has seen both texts by now, so the joined one may replace what is there.
  await composer.send();
  expect(sent()).toEqual(['Mai mang mũ\nMốt đi dã ngoại']);
  // The page stays a moment longer.
  expect(composer.written.text).toBe('Mai mang mũ\nMốt đi dã ngoại');
});

test('a change of a message that was deleted on another phone is kept, and told as such', async () => {
  const { app, school, open, newest } = await start();
  const { composer, page } = open(undefined, await newest());
  await composer.start();
  composer.written.write('Mai đi dã ngoại');
  const { id } = composer.edited ?? {};
  // Any request for this one message is answered as not found, which is how a deleted message
  // looks to the composer.
  school.faults.add({ path: `StudentMessages/${id}`, status: 404 });
  await composer.send();
  expect(app.toasts.toast?.text).toContain('Tin nhắn đã bị xóa');
  expect(composer.written.text).toBe('Mai đi dã ngoại');
  expect(page.close).not.toHaveBeenCalled();
});

test('pictures are kept, taken out and added as the teacher wants', async () => {
  const { school, open, newest } = await start();
  const attach = (composer: MessageComposer, ...names: string[]) =>
    composer.written.photos.add(names.map(photo));
  const first = open().composer;
  first.written.write('Ảnh của con');
  attach(first, 'a.jpg', 'b.jpg', 'c.jpg');
  await first.send();

  const { composer } = open(undefined, await newest());
  // The text isn't empty, but nothing differs from the message as it was, so there is nothing to
  // send yet.
  expect(composer.canSend).toBe(false);
  // Positions count from 0, so this takes out b.jpg and leaves a.jpg and c.jpg.
  composer.written.photos.remove(1);
  expect(composer.canSend).toBe(true);
  attach(composer, 'd.jpg');
  await composer.send();
  const names = (await newest()).attachments.map(({ FileName }) => FileName);
  expect(names).toEqual(['a.jpg', 'c.jpg', 'd.jpg']);
  // The last matching request is the change; the first message went out with another method.
  const { body } = school.log.findLast(
    ({ method, path }) => method === 'PUT' && path.endsWith('StudentMessages'),
  ) as {
    body: { model: { AttachmentCount: number; Attachments: { State: number }[] } };
  };
  // The count covers the three pictures that remain, while the list has four entries: b.jpg stays
  // in its place with a `State` of 3, the two kept ones have 0 and the added d.jpg has 1.
  expect(body.model.AttachmentCount).toBe(3);
  expect(body.model.Attachments.map(({ State }) => State)).toEqual([0, 3, 0, 1]);
});

test('what became of the corrections is told with a new message, not with a change', async () => {
  const { school, open, newest } = await start();
  const reports = () => school.log.filter(({ path }) => path.endsWith('InsertZelSpellcheck'));
  // Types a misspelt text and skips the suggestions, so each round would have something to report.
  const writeTo = async (message?: StudentMessageDetail) => {
    const { composer } = open(undefined, message);
    composer.assistant.type(`${composer.written.text} Con ngũ ngon`);
    composer.assistant.skip();
    await composer.send();
  };
  await writeTo();
  // `send` doesn't wait for the report, so it may arrive a little later.
  await vi.waitFor(() => expect(reports()).toHaveLength(1));
  await writeTo(await newest());
  expect(reports()).toHaveLength(1);
});

// Blanks and line breaks alone count as no text.
test.each([
  ['', false],
  ['  \n ', false],
  ['Chào cô', true],
])('a message of "%s" can be sent: %s', async (text, canSend) => {
  const { composer } = (await start()).open();
  composer.written.write(text);
  expect(composer.canSend).toBe(canSend);
});

test("a message belongs to the child's own class, whatever class the teacher works in", async () => {
  const { app, school, open } = await start();
  // A child from outside the class that the session works in, so that the two classes can't be
  // mixed up unnoticed.
  const other = school.schools[0].children.find(
    ({ ClassroomId }) => ClassroomId !== app.session.classroom.ClassroomId,
  );
  const classroomId = other?.ClassroomId;
  const { composer } = open({ studentId: other?.StudentId ?? '', classroomId });
  composer.written.write('Con ngoan');
  await composer.send();
  const { body } = school.log.findLast(({ path }) => path.endsWith('StudentMessages')) ?? {};
  expect(body).toMatchObject({ model: { ClassroomId: classroomId } });
});

test('a manager, whose class is the whole school, names none where that of the child is not known', async () => {
  const { school, open } = await start('manager');
  // The child is passed with its id alone, so no class is known for it.
  const { composer } = open();
  composer.written.write('Con ngoan');
  await composer.send();
  const { body } = school.log.findLast(({ path }) => path.endsWith('StudentMessages')) ?? {};
  // Comes first so that a request that was never made fails here.
  expect(body).toMatchObject({ model: { MessageContent: 'Con ngoan' } });
  expect(body).not.toHaveProperty('model.ClassroomId');
});
