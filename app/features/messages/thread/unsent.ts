import type { App } from '#app.ts';
import type { Draft } from '#session/drafts.ts';
import type { MessageThreadItem } from '../records';

/** An answer, or the change of one, that the service hasn't confirmed yet. */
export interface Unsent {
  answer: MessageThreadItem;
  rootId: string | undefined;
  /** The answer as it was, when it is only changed. */
  old: MessageThreadItem | undefined;
  hasFailed: boolean;
  /** What the thread held before the first attempt: none of it can be this answer. */
  known?: ReadonlySet<string>;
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
  return !!unsentAt(app, place).content?.some(({ hasFailed }) => hasFailed);
}
