/** An answer in a thread, with the answers to it. */
export interface Answer<Self> {
  readonly id: string;
  readonly answers: readonly Self[];
}

/** An answer as a list shows it. */
export interface ThreadRow<Reply> {
  reply: Reply;
  /** How deep it stands; 0 answers the message itself. */
  level: number;
  /** The very last one below an answer of level 0: no line of the tree goes on from it. */
  lastInThread: boolean;
}

/** The whole tree from top to bottom, each answer before the answers to it. */
export function flattenThread<Reply extends Answer<Reply>>(
  replies: readonly Reply[],
  level = 0,
): ThreadRow<Reply>[] {
  return replies.flatMap((reply) => {
    const below = flattenThread(reply.answers, level + 1);
    const last = below.at(-1);
    if (level === 0 && last) last.lastInThread = true;
    return [{ reply, level, lastInThread: false }, ...below];
  });
}

/** The answer of level 0 under which this one stands, which may be itself. */
export function rootOf<Reply extends Answer<Reply>>(
  replies: readonly Reply[],
  id: string | undefined,
): Reply | undefined {
  return replies.find((reply) => flattenThread([reply]).some((row) => row.reply.id === id));
}

/** Puts an answer at the end of those under a root; without one, at the end of them all. */
export function addAnswer<Reply extends Answer<Reply>>(
  replies: readonly Reply[],
  answer: Reply,
  rootId?: string,
): readonly Reply[] {
  if (rootId === undefined) return [...replies, answer];
  return replies.map((reply) =>
    reply.id === rootId ? { ...reply, answers: [...reply.answers, answer] } : reply,
  );
}

/** Changes one answer wherever it stands. Given nothing in its place, it goes with all below it. */
export function changeAnswer<Reply extends Answer<Reply>>(
  replies: readonly Reply[],
  id: string,
  change: (reply: Reply) => Reply | undefined,
): readonly Reply[] {
  return replies.flatMap((reply) => {
    if (reply.id === id) return change(reply) ?? [];
    return { ...reply, answers: changeAnswer(reply.answers, id, change) };
  });
}
