import type { App } from '#app.ts';
import type { Draft } from '#session/drafts.ts';
import type { MessageThreadItem } from '../records';
import type { Written } from '../writing-edits';

/** What the teacher writes and the service doesn't have yet: a new answer, or the change of one. */
export interface Unsent {
  /** That of the answer; a new one has one of ours until the service gives it another. */
  readonly id: string;
  /** Absent while she writes it. */
  readonly state?: 'sending' | 'failed' | undefined;
  /** What she answers, where it isn't the message itself. */
  readonly target?: MessageThreadItem;
  /** The answer as it was when she began to change it. */
  readonly old?: MessageThreadItem;
  readonly attempt?: AnswerAttempt;
}

/** By which a new answer is known in the thread, where the service has got it after all. */
export interface AnswerAttempt {
  readonly written: Written;
  /** What the thread held before the first attempt: none of it can be this answer. */
  readonly known: ReadonlySet<string>;
}

/** Names a message among all things that can be answered. */
export function placeOfMessage(id: string): string {
  return `message ${id}`;
}

export function unsentAt({ drafts }: App, place: string): Draft<readonly Unsent[]> {
  return drafts.at(`unsent answers to ${place}`);
}

/** Whether an answer waits for another try, for pages that don't show the answers. */
export function hasFailedAnswers(app: App, place: string): boolean {
  return !!unsentAt(app, place).content?.some(({ state }) => state === 'failed');
}
