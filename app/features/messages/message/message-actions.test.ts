/*
 * Tries confirming, liking and deleting against a sample school that can be told to fail at a
 * given path and method. The tests look at the kind of toast that is left and at what the actions
 * return.
 */
import { expect, test, vi } from 'vitest';
import type { App } from '#app.ts';
import { testApp } from '#test-app.ts';
import {
  conversationsOf,
  type Message,
  Status,
  Writer,
} from '../../../../sample-school/messages/conversations';
import { toggleLike } from '../likes/likes';
import { fetchMessage } from '../requests';
import { askToDelete, confirmMessage } from './message-actions';

/**
 * Without likes, so that the like under test starts from a message that the teacher does not like
 * yet.
 */
const isWaiting = (one: Message) => one.Status === Status.waiting && !one.likes.size;
const isByTeacher = (one: Message) => one.CreatorType === Writer.staff;

/**
 * The promise cannot be awaited first: it settles only after the question on the top layer has
 * been answered. The check for newer answers is replaced by one that agrees.
 */
async function remove(app: App, id: string) {
  const asked = askToDelete(app, id, async () => true);
  await vi.waitFor(() => expect(app.layers.top).toBeDefined());
  app.layers.top?.close(true);
  await asked;
}

/**
 * There is no page here, so nothing has to be changed on it.
 */
async function like(app: App, id: string) {
  await toggleLike(app, await fetchMessage(app.service, id), () => {});
}

async function open(isFit: (message: Message) => boolean) {
  const { app, school, enter } = testApp({ children: 50 });
  await enter('teacher');
  const [first] = school.schools;
  const messages = first.children.flatMap((child) => conversationsOf(first).of(child));
  const { StudentMessageId: id } = messages.find(isFit) as Message;
  return { app, school, id, toast: () => app.toasts.toast?.kind };
}

test.each([
  ['confirmed', 'PUT', isWaiting, confirmMessage],
  ['liked', 'PUT', isWaiting, like],
  ['deleted', 'DELETE', isByTeacher, remove],
])('a message that was %s counts as such without an answer', async (_done, method, isFit, act) => {
  const { app, school, id, toast } = await open(isFit);
  school.faults.add({ path: 'StudentMessage', method, cut: true });
  await act(app, id);
  expect(toast()).not.toBe('error');
});

// The first DELETE loses its answer and the 503 keeps the check from finding out, hence the error.
// The second try must then take the missing message for a success.
test('what an earlier try has deleted after all is not missed by the next one', async () => {
  const { app, school, id, toast } = await open(isByTeacher);
  school.faults.add({ path: 'StudentMessages', method: 'DELETE', cut: true });
  school.faults.add({ path: 'StudentMessages', method: 'GET', status: 503 });
  await remove(app, id);
  expect(toast()).toBe('error');
  app.toasts.close();
  await remove(app, id);
  expect(toast()).toBe('success');
});

// The status is read before anything is written, so a confirmed message gives true with no toast
// and nothing in the log.
test("a colleague's confirmation stays hers", async () => {
  const { app, school, id, toast } = await open(
    ({ Status: status }) => status === Status.confirmed,
  );
  expect(await confirmMessage(app, id)).toBe(true);
  expect([toast(), school.log]).toEqual([undefined, []]);
});
