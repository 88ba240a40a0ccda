import { makeAutoObservable, observableRef } from 'mobx';
import { Attempt } from '#service/attempt.ts';
import type { Session } from './session';

/** What stands in one place where the user writes. Replace the content, don't change it. */
export class Draft<Content> {
  content: Content | undefined = undefined;
  /** Brings it to the service once, if it is something new. */
  readonly attempt = new Attempt();

  constructor() {
    makeAutoObservable(this, { content: observableRef, attempt: false });
  }
}

/**
 * What was typed and has not been sent, for as long as the app runs. It survives the page on which
 * it was typed and the end of the session; only the one who typed it sees it again, at that school.
 */
export class Drafts {
  readonly #kept = new Map<string, unknown>();

  constructor(private readonly session: Session) {}

  /** `place` names the thing that is written, such as the answers to one message. */
  at<Content>(place: string): Draft<Content> {
    return this.keep(place, () => new Draft<Content>());
  }

  /** For what has more to it than a draft: made when it is first wanted, then always the same. */
  keep<Kept>(place: string, make: () => Kept): Kept {
    const { UserId, TenantId } = this.session.login.User ?? {};
    const key = [UserId, TenantId, place].join(' ');
    if (!this.#kept.has(key)) this.#kept.set(key, make());
    return this.#kept.get(key) as Kept;
  }
}
