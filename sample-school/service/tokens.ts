/**
 * Tokens that carry what they stand for, so that a page stays signed in when the server of the
 * sample starts again.
 */
export type TokenKind = 'access' | 'refresh' | 'choose school' | 'two steps' | 'recovery' | 'reset';

export interface Bearer {
  userName: string;
  schoolId?: string;
}

interface Content extends Bearer {
  kind: TokenKind;
  number: number;
  expires: number;
}

export const LIFETIME = 3600;
const REFRESH_LIFETIME = 30 * 24 * 3600;

export class Tokens {
  readonly #now: () => Date;
  #issued = 0;
  #refusedUpTo = 0;

  constructor(now: () => Date) {
    this.#now = now;
  }

  issue(kind: TokenKind, bearer: Bearer): string {
    const seconds = kind === 'refresh' ? REFRESH_LIFETIME : LIFETIME;
    const expires = this.#now().getTime() + seconds * 1000;
    return btoa(JSON.stringify({ ...bearer, kind, number: ++this.#issued, expires }));
  }

  /** Who bears a token of this kind, if it is valid now. */
  read(kind: TokenKind, token: string | null | undefined): Bearer | undefined {
    const content = decode(token ?? '');
    if (content?.kind !== kind || content.expires <= this.#now().getTime()) return undefined;
    if (kind === 'access' && content.number <= this.#refusedUpTo) return undefined;
    return content;
  }

  /** Refuses all access tokens issued until now, as if their time had passed. */
  expire() {
    this.#refusedUpTo = this.#issued;
  }
}

function decode(token: string): Content | undefined {
  try {
    return JSON.parse(atob(token));
  } catch {
    return undefined;
  }
}
