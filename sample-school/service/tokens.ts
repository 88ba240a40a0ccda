import { createHmac } from 'node:crypto';

/**
 * Tokens that carry what they stand for, signed, so that a page stays signed in when the server of
 * the sample starts again with the same key.
 */
type TokenKind = 'access' | 'refresh' | 'choose school' | 'two steps' | 'recovery' | 'reset';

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
  readonly #key: string;
  #issued = 0;
  #refusedUpTo = 0;
  readonly #redeemed = new Set<string>();

  constructor(now: () => Date, key: string) {
    this.#now = now;
    this.#key = key;
  }

  issue(kind: TokenKind, bearer: Bearer): string {
    const seconds = kind === 'refresh' ? REFRESH_LIFETIME : LIFETIME;
    const expires = this.#now().getTime() + seconds * 1000;
    const content: Content = { ...bearer, kind, number: ++this.#issued, expires };
    const text = Buffer.from(JSON.stringify(content)).toString('base64url');
    return `${text}.${this.#sign(text)}`;
  }

  /** Who bears a token of this kind, if it is valid now. */
  read(kind: TokenKind, token: string | null | undefined): Bearer | undefined {
    const content = this.#open(token ?? '');
    if (content?.kind !== kind || content.expires <= this.#now().getTime()) return undefined;
    if (kind === 'access' && content.number <= this.#refusedUpTo) return undefined;
    return content;
  }

  /** Who bears a refresh token. It works once. */
  redeem(token: string | null): Bearer | undefined {
    const bearer = this.read('refresh', token);
    if (!token || this.#redeemed.has(token)) return undefined;
    this.#redeemed.add(token);
    return bearer;
  }

  /** Refuses all access tokens issued until now, as if their time had passed. */
  expire() {
    this.#refusedUpTo = this.#issued;
  }

  #sign(text: string): string {
    return createHmac('sha256', this.#key).update(text).digest('base64url');
  }

  #open(token: string): Content | undefined {
    const [text = '', signature] = token.split('.');
    if (signature !== this.#sign(text)) return undefined;
    return JSON.parse(Buffer.from(text, 'base64url').toString());
  }
}
