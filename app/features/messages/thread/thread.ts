import type { MessageThreadItem } from '../records';

/** An answer as a list shows it. */
export interface ThreadRow {
  reply: MessageThreadItem;
  /** How deep it stands; 0 answers the message itself. */
  level: number;
  /** The very last one below an answer of level 0: no line of the tree goes on from it. */
  lastInThread: boolean;
}

/** The whole tree from top to bottom, each answer before the answers to it. */
export function flattenThread(replies: readonly MessageThreadItem[], level = 0): ThreadRow[] {
  return replies.flatMap((reply) => {
    const below = flattenThread(reply.answers, level + 1);
    const last = below.at(-1);
    if (level === 0 && last) last.lastInThread = true;
    return [{ reply, level, lastInThread: false }, ...below];
  });
}

/** The answer of level 0 under which this one stands, which may be itself. */
export function rootOf(
  replies: readonly MessageThreadItem[],
  id: string | undefined,
): MessageThreadItem | undefined {
  return replies.find((reply) => flattenThread([reply]).some((row) => row.reply.id === id));
}

/** Puts an answer at the end of those under a root; without one, at the end of them all. */
export function addAnswer(
  replies: readonly MessageThreadItem[],
  answer: MessageThreadItem,
  rootId?: string,
): readonly MessageThreadItem[] {
  if (rootId === undefined) return [...replies, answer];
  return replies.map((reply) =>
    reply.id === rootId ? { ...reply, answers: [...reply.answers, answer] } : reply,
  );
}

/** Changes one answer wherever it stands. Given nothing in its place, it goes with all below it. */
export function changeAnswer(
  replies: readonly MessageThreadItem[],
  id: string,
  change: (reply: MessageThreadItem) => MessageThreadItem | undefined,
): readonly MessageThreadItem[] {
  return replies.flatMap((reply) => {
    if (reply.id === id) return change(reply) ?? [];
    return { ...reply, answers: changeAnswer(reply.answers, id, change) };
  });
}
