/*
 * Checks the list of a child's messages against a sample school that can be told to fail or to be
 * slow. `start` enters as a teacher and builds the controller, and the tests then act on both
 * sides: parents write straight into the school while the teacher works through the controller.
 * What is expected is looked up in the rows and in the school's own data. The cases cover paging,
 * marking as read, deleting and likes.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { timeText } from '../../../../sample-school/data/days';
import {
  blank,
  conversationsOf,
  Status,
  staffAuthor,
} from '../../../../sample-school/messages/conversations';
import { Conversations } from '../conversations/conversations';
import { MessageReadFilter } from '../records';
import { StudentMessages } from './student-messages';

/**
 * Leaves the list unloaded, so that a test can first add messages or faults and then call
 * `messages.start()`.
 */
async function start() {
  const started = testApp({ children: 50 });
  const { app, school } = started;
  await started.enter('teacher');
  const [first] = school.schools;
  const child = first.childrenOf(first.classrooms[0]?.ClassroomId ?? '')[1];
  if (!child) throw new Error('No second child');
  const args = { argumentStudent: { studentId: child.StudentId } };
  const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };
  const messages = new StudentMessages(app, 'classic', args, page);
  return { app, school, child, conversations: conversationsOf(first), messages };
}

test('pages hold every message once, also while parents write', async () => {
  const { conversations, child, messages } = await start();
  // Taken before anything is loaded, so what parents write later is not among the expected ids.
  const before = conversations.of(child).map(({ StudentMessageId }) => StudentMessageId);
  await messages.start();
  // Each new message moves the others down by one. After a first page of ten, the tenth message
  // stands eleventh and would come again at the head of the next page.
  while (messages.rows.state === 'ready') {
    conversations.parentWrites(child, 'Cô ơi');
    await messages.rows.more();
  }
  expect(messages.rows.rows.map(({ id }) => id)).toEqual(before);
  await messages.refresh();
  expect(messages.rows.rows.map(({ messageContent }) => messageContent).slice(0, 2)).toEqual([
    'Cô ơi',
    'Cô ơi',
  ]);
});

test('a child is unread in the list of the class until its messages were shown', async () => {
  const { app, school, conversations, child, messages } = await start();
  conversations.parentWrites(child, 'Cô ơi');
  const list = new Conversations(app, '/reminder', {});
  const isRead = async () => {
    await list.refresh();
    // A child missing from the list counts as unread too.
    return !!list.rows.value?.find(({ StudentId }) => StudentId === child.StudentId)?.IsRead;
  };
  // Makes the first load fail, and messages that never showed must not be marked. The refresh
  // after it succeeds.
  school.faults.add({ path: 'StudentMessages/Student', status: 500 });
  await messages.start();
  expect(await isRead()).toBe(false);
  await messages.refresh();
  expect(await isRead()).toBe(true);
  // `filter` starts a refresh without waiting for it, hence the awaited one below before the
  // check.
  messages.filter(MessageReadFilter.notRead);
  conversations.parentWrites(child, 'Con sốt ạ');
  await messages.refresh();
  expect(await isRead()).toBe(false);
});

test('no message is deleted with an answer that the teacher has not seen', async () => {
  const { app, school, child, conversations, messages } = await start();
  const [{ staff }] = school.schools;
  const teacher = staff.find(({ EmployeeId }) => EmployeeId === app.session.teacher.EmployeeId);
  if (!teacher) throw new Error('No teacher');
  const now = timeText(new Date());
  const own = { ...staffAuthor(teacher), ...blank('own', 'Mai con mang áo ấm', now), child };
  const message = { ...own, Status: Status.waiting, StartDate: now, EndDate: now };
  conversations.add(message);
  await messages.start();
  const remove = async () => {
    const [row] = messages.rows.rows;
    if (!row) throw new Error('No message');
    const removed = messages.chooseAction(row, { isConnected: true } as Element);
    // Answers two layers in turn, the choice of action and then the question whether to delete.
    // Waiting until the first has gone keeps the second answer from reaching it.
    for (const answer of ['delete', true]) {
      await vi.waitFor(() => expect(app.layers.top).toBeDefined());
      app.layers.top?.close(answer);
      await vi.waitFor(() => expect(app.layers.top).toBeUndefined());
    }
    await removed;
  };
  // The row was loaded with no answers and the service now has one. The first try cannot read the
  // list again, so nothing is deleted. The second reads a count of 1 against the 0 seen and stops,
  // but the row now shows 1. The third finds 1 on both sides and deletes.
  conversations.parentWrites(child, 'Con sốt ạ', message);
  school.faults.add({ path: 'StudentMessages/Student', status: 503 });
  await remove();
  expect(conversations.of(child)).toContain(message);
  await remove();
  expect(conversations.of(child)).toContain(message);
  expect(messages.rows.rows[0]?.replyCount).toBe(1);
  await remove();
  expect(conversations.of(child)).not.toContain(message);
});

test('a like that fails is taken back; of several taps the last one holds', async () => {
  const { school, child, conversations, messages } = await start();
  await messages.start();
  // Looked up anew at each call, because a like puts another object in the place of the row.
  const row = () => messages.rows.rows[0] as NonNullable<(typeof messages.rows.rows)[0]>;
  const like = () => messages.like(row());
  school.faults.add({ path: 'Like', status: 500 });
  const failing = like();
  // Checked before the request is awaited: the like shows at once.
  expect([row().isLove, row().loveCount]).toEqual([true, 1]);
  await failing;
  expect([row().isLove, row().loveCount]).toEqual([false, 0]);
  // The list is read again while the first one is on its way.
  school.faults.add({ path: 'Like', delay: 20 });
  // From not liked, three taps give liked, not liked, liked. The four taps after that start at
  // liked and end there again.
  await Promise.all([like(), like(), like(), messages.refresh()]);
  expect([row().isLove, row().loveCount]).toEqual([true, 1]);
  await Promise.all([like(), like(), like(), like()]);
  expect([row().isLove, row().loveCount]).toEqual([true, 1]);
  expect(conversations.of(child)[0]?.likes.size).toBe(1);
});
