/*
 * Runs MessageThread against a sample school and compares two things: the rows as the teacher sees
 * them and the answers as the school holds them. Each test begins with start(), which enters as a
 * teacher, lets a parent write one message and opens a thread on it. Failures are put into
 * school.faults before the step that is to meet them, and changes from elsewhere are made on the
 * school's records behind the thread's back, so the order of lines within a test matters.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { conversationsOf, type Message } from '../../../../sample-school/messages/conversations';
import type { MessageThreadItem, StudentMessageDetail } from '../records';
import { MessageThread } from './message-thread';
import type { Unsent } from './unsent';

async function start() {
  const started = testApp({ children: 50 });
  const { app, school } = started;
  await started.enter('teacher');
  const conversations = conversationsOf(school.schools[0]);
  const [child] = school.schools[0].children;
  if (!child) throw new Error('No child');
  conversations.parentWrites(child, 'Con hơi mệt ạ');
  const [message] = conversations.of(child) as [Message];
  const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };
  // Builds another thread on the same app and message, as if the page were opened again. What it
  // shows beyond the school's answers must have been kept outside the first thread.
  const open = async () => {
    const thread = new MessageThread(
      app,
      'newer',
      {
        argumentReminder: { id: message.StudentMessageId },
        argumentStudent: { studentId: child.StudentId },
      },
      page,
    );
    await thread.start();
    return thread;
  };
  const thread = await open();
  // Returns the promise of submit without awaiting it, so a test can look at the rows while the
  // answer is still on its way.
  const write = (text: string, to = thread) => {
    to.talk.composer.box.write(text);
    return to.talk.submit();
  };
  /** What the school has: "words" of each answer, those below it in brackets. */
  const atSchool = () => message.Messages.map(textOf).join(' ');
  return { app, school, child, conversations, message, page, thread, open, write, atSchool };
}

type Answers = Message['Messages'];
/**
 * Calls itself for the answers below: "một" with "ba" and "bốn" under it becomes "một(ba bốn)",
 * and one without answers gets no brackets.
 */
const textOf = ({ MessageContent, Messages }: Answers[number]): string =>
  MessageContent + (Messages.length ? `(${Messages.map(textOf).join(' ')})` : '');

/** "Vâng >Dạ sending:Ạ": what the teacher sees. */
const seen = ({ talk }: MessageThread) =>
  talk.answers.rows
    .map(
      ({ reply, level, unsent }) =>
        `${'>'.repeat(level)}${unsent ? `${unsent.state}:` : ''}${reply.messageContent}`,
    )
    .join(' ');

test('an answer shows at once and stands at the end of its thread', async () => {
  const { thread, write, atSchool } = await start();
  // Not awaited yet: the row must be there as sending, and the box empty, before the school has
  // replied.
  const first = write('một');
  expect([seen(thread), thread.talk.composer.box.text]).toEqual(['sending:một', '']);
  await first;
  await write('hai');
  const [one] = thread.talk.answers.rows;
  if (one) thread.talk.composer.startReplyTo(one.reply);
  await write('ba');
  // "ba" is itself below "một". The answer to it still goes under "một", beside "ba", so both
  // stand at level one and the school nests no deeper.
  const three = thread.talk.answers.rows[1];
  if (three) thread.talk.composer.startReplyTo(three.reply);
  await write('bốn');
  expect(seen(thread)).toBe('một >ba >bốn hai');
  expect(atSchool()).toBe('một(ba bốn) hai');
});

test('what others write while she answers shows before it counts as read', async () => {
  const { school, child, conversations, message, thread, write } = await start();
  const reads = () => school.log.filter(({ path }) => path.includes('/Read/')).length;
  // Opening the thread has made requests of its own, so only the difference from here counts.
  const before = reads();
  conversations.parentWrites(child, 'À con dị ứng sữa ạ', message);
  await write('Dạ vâng');
  expect([seen(thread), reads()]).toEqual(['À con dị ứng sữa ạ Dạ vâng', before + 1]);
  conversations.parentWrites(child, 'Cô nhớ giúp con', message);
  // The parent's second answer is at the school, but the answers can't be read again after
  // sending. She hasn't seen it, so no further read request may go out.
  school.faults.add({ path: 'reply/', method: 'GET', status: 503, times: 3 });
  await write('Cô nhớ rồi');
  expect(reads()).toBe(before + 1);
});

test('an answer belongs to the class in which its page was opened', async () => {
  const { app, school, open, write } = await start();
  // Not every reply about a child names its class.
  school.faults.add({ path: 'Students/edit', status: 500 });
  // The thread takes the session's class when it is built. With the student's profile failing,
  // that is the class the answer must carry, whatever is selected afterwards.
  const thread = await open();
  const [{ ClassroomId } = {}, other] = app.session.classes;
  app.session.selectClass(other ?? {});
  await write('một', thread);
  const answer = school.log.find(({ path }) => path.endsWith('StudentMessages'));
  expect(answer?.body).toMatchObject({ model: { ClassroomId } });
});

test('one that failed stays, on the next page too, until it is sent or given up', async () => {
  const { school, write, open, atSchool } = await start();
  // Used up by "một" and "hai", so "ba" gets through and stands before the two that failed.
  school.faults.add({ path: 'StudentMessages', method: 'POST', status: 500, times: 2 });
  await write('một');
  await write('hai');
  await write('ba');
  // Unsent answers are kept by app and place, and the place comes from the message's id, so a new
  // thread on the same message finds them.
  const again = await open();
  expect(seen(again)).toBe('ba failed:một failed:hai');
  // Both are taken before the resend, which changes the rows. The first row, "ba", is skipped
  // because it has been sent.
  const [, one, two] = again.talk.answers.rows;
  if (one?.unsent) await again.talk.answers.send(one.unsent);
  if (two?.unsent) again.talk.composer.drop(two.unsent);
  expect([seen(again), atSchool()]).toEqual(['ba một', 'ba một']);
});

test('one that is refused can be written anew', async () => {
  const { school, thread, write, atSchool } = await start();
  await write('một');
  const [one] = thread.talk.answers.rows;
  if (one) thread.talk.composer.startReplyTo(one.reply);
  thread.talk.composer.attach(new File(['x'], 'odd.jpg', { type: 'image/jpeg' }));
  // The photo is refused, so the answer stays as failed in its place below "một".
  school.faults.add({ path: 'file/Files', status: 415 });
  await write('hai');
  expect(seen(thread)).toBe('một >failed:hai');
  thread.talk.edit(thread.talk.answers.rows[1]?.unsent as Unsent);
  expect([seen(thread), thread.talk.composer.box.text]).toEqual(['một', 'hai']);
  // Takes out the photo and adds none. The answer keeps its target, so "hai" goes below "một"
  // again, now without an upload.
  thread.talk.composer.attach(undefined);
  await thread.talk.submit();
  expect([seen(thread), atSchool()]).toEqual(['một >hai', 'một(hai)']);
});

test('where only the reply got lost, the answer is not sent again', async () => {
  const { school, thread, write, atSchool } = await start();
  const { answers } = thread.talk;
  // The same words twice on purpose: finding them at the school doesn't yet show that the second
  // answer has arrived.
  await write('Dạ vâng ạ');
  // The school stores the answer but its reply is cut off. The thread must find it there by itself
  // and show it as sent.
  school.faults.add({ path: 'StudentMessages', method: 'POST', cut: true });
  await write('Dạ vâng ạ');
  expect(seen(thread)).toBe('Dạ vâng ạ Dạ vâng ạ');

  // Two ways out of the same doubt: sending the answer again, or merely reading the answers anew.
  // Both must end with exactly one more answer at the school.
  for (const again of [() => answers.send(answers.rows.at(-1)?.unsent as Unsent), answers.load]) {
    const before = seen(thread);
    school.faults.add({ path: 'StudentMessages', method: 'POST', cut: true });
    // Reading fails as well, so the thread can't find out that the answer has arrived and shows it
    // as failed, although the school has it.
    school.faults.add({ path: 'StudentMessages/reply', status: 503 });
    await write('Dạ vâng ạ');
    expect(seen(thread)).toBe(`${before} failed:Dạ vâng ạ`);
    await again();
    expect([seen(thread), atSchool()]).toEqual(Array(2).fill(`${before} Dạ vâng ạ`));
  }
});

test('an answer that was changed on another phone shows both texts before anything is sent', async () => {
  const { app, thread, write, message, atSchool } = await start();
  await write('Mai');
  const { answers, composer } = thread.talk;
  composer.startEdit(answers.rows[0]?.reply as MessageThreadItem);
  const [there] = message.Messages;
  // Changed in the school's record only, so her edit still rests on "Mai" when she submits it.
  if (there) there.MessageContent = 'Mốt';
  await write('Kia');
  // Nothing has been overwritten: the school keeps "Mốt", and the row offers both texts, the other
  // one first. Sending that row again stores both.
  expect([seen(thread), atSchool()]).toEqual(['failed:Mốt\nKia', 'Mốt']);
  expect(app.toasts.toast?.text).toContain('Nội dung đã thay đổi');
  await answers.send(answers.rows[0]?.unsent as Unsent);
  expect([seen(thread), atSchool()]).toEqual(['Mốt\nKia', 'Mốt\nKia']);
});

test('a change of what was deleted on another phone is kept, and told as such', async () => {
  const { app, thread, write, message, atSchool } = await start();
  await write('Mai');
  const { answers, composer } = thread.talk;
  composer.startEdit(answers.rows[0]?.reply as MessageThreadItem);
  // Empties the school's list while the edit is open. What she typed must stay as a failed row,
  // and must not bring the answer back at the school.
  message.Messages = [];
  await write('Mốt');
  expect([seen(thread), atSchool()]).toEqual(['failed:Mốt', '']);
  expect(app.toasts.toast?.text).toContain('Phản hồi đã bị xóa');
});

test('a change and a deletion that fail leave the truth, and what was typed', async () => {
  const { school, app, thread, write, atSchool } = await start();
  await write('một');
  const [one] = thread.talk.answers.rows;
  if (!one) throw new Error('No answer');
  // Plays the teacher's choice: waits for a layer to open, closes it with the result and waits
  // until it is gone.
  const answer = async (result: unknown) => {
    await vi.waitFor(() => expect(app.layers.top).toBeDefined());
    app.layers.top?.close(result);
    await vi.waitFor(() => expect(app.layers.top).toBeUndefined());
  };
  school.faults.add({ path: 'StudentMessages', method: 'PUT', status: 500 });
  // Both run together because chooseAction waits for the choice; awaiting it first would never
  // end. Choosing to edit sends nothing, so the PUT fault is still there for the write below.
  await Promise.all([thread.talk.chooseAction(one.reply), answer('edit')]);
  expect(thread.talk.composer.box.text).toBe('một');
  await write('hai');
  expect([seen(thread), atSchool()]).toEqual(['failed:hai', 'một']);
  await thread.talk.answers.send(thread.talk.answers.rows[0]?.unsent as Unsent);
  expect([seen(thread), atSchool()]).toEqual(['hai', 'hai']);

  school.faults.add({ path: 'StudentMessages', method: 'DELETE', status: 500 });
  await thread.talk.answers.remove(one.reply);
  expect(seen(thread)).toBe('hai');
  // Unlike the 500 before, the deletion does reach the school and only its reply is lost, so the
  // answer must vanish from the thread too.
  school.faults.add({ path: 'StudentMessages', method: 'DELETE', cut: true });
  await thread.talk.answers.remove(one.reply);
  expect([seen(thread), atSchool()]).toEqual(['', '']);
});

test('no answer is deleted with one to it that the teacher has not seen', async () => {
  const { app, child, conversations, message, thread, write } = await start();
  await write('một');
  const [one] = thread.talk.answers.rows;
  if (!one) throw new Error('No answer');
  const below = conversations.parentWrites(child, 'Con sốt ạ', message);
  // The parent's answer was put directly below the message. These two lines move it under "một",
  // which the thread can't know before it reads again.
  message.Messages = message.Messages.filter((answer) => answer !== below);
  message.Messages[0]?.Messages.push(below);
  await thread.talk.answers.remove(one.reply);
  expect(app.toasts.toast?.text).toContain('Nội dung đã thay đổi');
  expect(seen(thread)).toBe('một >Con sốt ạ');
  // The refused attempt has brought the parent's answer into view, so the same call now goes
  // through and takes both away.
  await thread.talk.answers.remove(one.reply);
  expect(seen(thread)).toBe('');
});

test('what was typed comes back after an answer to somebody else', async () => {
  const { thread, write } = await start();
  await write('một');
  const { answers, composer } = thread.talk;
  const one = answers.rows[0]?.reply as MessageThreadItem;
  composer.box.write('hai');
  composer.startReplyTo(one);
  expect(composer.box.text).toBe('');
  composer.box.write('ba');
  // Finds the answer already begun to the same target and keeps "ba". The edit then lies on top of
  // it until cancel drops the edit alone.
  composer.startReplyTo(one);
  composer.startEdit(one);
  composer.cancel();
  expect([composer.box.text, composer.current.target]).toEqual(['ba', one]);
  // Once "ba" is sent, the next one below it in the composer is "hai", begun first and meant for
  // the message itself.
  await thread.talk.submit();
  expect([seen(thread), composer.box.text]).toEqual(['một >ba', 'hai']);
});

const inWords = { Error: '19', Message: 'Tin nhắn không tồn tại', Data: null };

// Neither status nor body decides alone: a 404 counts as gone with the service's own words but not
// with an HTML page, and a 500 doesn't count even with those words.
test.each([
  [204, true, inWords],
  [404, true, inWords],
  [404, false, '<html></html>'],
  [422, true, inWords],
  [500, false, inWords],
])('where the service answers %i, the message is gone: %s', async (status, isGone, body) => {
  const { app, school, message, page, thread } = await start();
  // Added after start() has read the message, so it is the refresh that meets it.
  school.faults.add({ path: `StudentMessages/${message.StudentMessageId}`, status, body });
  await thread.refresh();
  expect([page.close.mock.calls.length > 0, app.layers.openCount > 0]).toEqual([isGone, isGone]);
});

test('message and answers can be liked, the message also before it has been read again', async () => {
  const { app, school, thread, write, message } = await start();
  await write('một');
  const [one] = thread.talk.answers.rows;
  if (one) await thread.likeReply(one.reply);
  await thread.like();
  expect([thread.shown?.loveCount, thread.talk.answers.rows[0]?.reply.loveCount]).toEqual([1, 1]);
  expect([message.likes.size, message.Messages[0]?.likes.size]).toEqual([1, 1]);

  // A whole message instead of an id, so the new thread can show and like it before its own read
  // is done.
  const args = { argumentReminder: thread.shown as StudentMessageDetail };
  const again = new MessageThread(app, 'newer', args, {
    id: 2,
    open: true,
    close: vi.fn(),
    remove: vi.fn(),
  });
  // Holds the read back so that the like falls into the middle of it.
  school.faults.add({ path: message.StudentMessageId, method: 'GET', delay: 50 });
  const opening = again.start();
  const liking = again.like();
  // The message came with her like, so the toggle takes it away at once: 1 becomes 0. The late
  // read must not bring it back.
  expect(again.shown?.loveCount).toBe(0);
  await Promise.all([opening, liking]);
  expect([again.shown?.loveCount, message.likes.size]).toEqual([0, 0]);
});

test('who opens a message to answer it can write before it has been read', async () => {
  const { app, message } = await start();
  const args = { argumentReminder: { id: message.StudentMessageId }, argumentReminderReply: true };
  const page = { id: 2, open: true, close: vi.fn(), remove: vi.fn() };
  const thread = new MessageThread(app, 'newer', args, page);
  // Not awaited: the composer must ask for the cursor before the first request is answered, while
  // the message is still unknown.
  const opening = thread.start();
  expect([thread.shown, thread.talk.composer.focus]).toEqual([undefined, {}]);
  await opening;
});

test('messages count as read once they could be read', async () => {
  const { school, child, conversations, message, open, write } = await start();
  expect(conversations.isRead(child)).toBe(true);
  conversations.parentWrites(child, 'Cô ơi');
  // The message can be read but its answers can't, so opening the thread must not mark anything as
  // read.
  school.faults.add({ path: 'StudentMessages/reply', status: 500 });
  const thread = await open();
  expect(conversations.isRead(child)).toBe(false);
  // This thread has not marked anything yet, so even a count of no answers differs from what it
  // remembers, and the refresh marks the child as read.
  await thread.refresh();
  expect(conversations.isRead(child)).toBe(true);
  conversations.parentWrites(child, 'Con đỡ rồi ạ', message);
  await thread.refresh();
  expect(conversations.isRead(child)).toBe(true);
  // She looks at another one while this comes.
  conversations.parentWrites(child, 'Con sốt cao, cô gọi mẹ ngay ạ');
  // The number of answers here hasn't changed, so the refresh marks nothing. It would otherwise
  // cover the new message as well, since reading is recorded for the child and not for a single
  // message.
  await thread.refresh();
  school.faults.add({ path: 'StudentMessages', method: 'POST', status: 500 });
  await write('Dạ', thread);
  expect(conversations.isRead(child)).toBe(false);
});
