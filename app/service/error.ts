import { type InferOutput, safeParse, unknown } from 'valibot';
import { record, text } from './reply';

const DEFAULT_TEXT = 'Có lỗi xảy ra, vui lòng liên hệ Tavo!';

/** The envelope in which the service explains a refusal (status 422). */
export const ApiResponse = record({ Error: text, Data: unknown(), Message: text });
export type ApiResponse = InferOutput<typeof ApiResponse>;

/**
 * Why a request gave no result.
 * - refused: the service said no, with a status or in its reply
 * - unreachable: no connection, no answer in time, an answer that broke off
 * - unreadable: an answer that is not what was asked for
 * - lost: a write that got no such answer as tells what became of it; the service may have done it
 * - missing: such a write, and the service hadn't got it when it was asked; it may still arrive
 */
type ServiceErrorKind = 'refused' | 'unreachable' | 'unreadable' | 'lost' | 'missing';

export class ServiceError extends Error {
  override readonly name = 'ServiceError';

  constructor(
    readonly kind: ServiceErrorKind,
    /** What the user may be told. */
    message: string = DEFAULT_TEXT,
    readonly status = 0,
    readonly body: unknown = undefined,
  ) {
    super(message || DEFAULT_TEXT);
  }

  /** What the service says about a refused input. */
  get response(): ApiResponse | undefined {
    const read = safeParse(ApiResponse, this.body);
    return this.status === 422 && read.success ? read.output : undefined;
  }
}

/**
 * Somebody else has changed the very same thing. Nothing was sent; now the user sees both, or is told
 * in the message what it is.
 */
export class Overtaken extends Error {}

/** Whether something on the way has answered with a page; the service itself may do so with 401. */
function isPage({ status, body }: ServiceError): boolean {
  return status !== 401 && typeof body === 'string' && /^\s*</.test(body);
}

/** Whether the service no longer has what was to be read. Some refuse that with an explanation. */
export function isGone(error: unknown): error is ServiceError {
  if (!(error instanceof ServiceError) || isPage(error)) return false;
  return [204, 404].includes(error.status) || !!error.response;
}

/** For a reading before a write: the user is told that it is gone, in place of trying again. */
export function tellIfGone(text: string): (error: unknown) => never {
  return (error) => {
    throw isGone(error) ? new Overtaken(text) : error;
  };
}

/** Whether the service may have done what was asked all the same, or may still do it. */
export function wasLost(error: unknown): boolean {
  return isUnclear(error) || (error instanceof ServiceError && error.kind === 'missing');
}

/** Whether nobody can tell what became of a write. */
export function isUnclear(error: unknown): boolean {
  return error instanceof ServiceError && error.kind === 'lost';
}

/** Too slow, too often: the same may be asked again later. */
const COME_LATER = [408, 429];

/** Whether the service itself has said no; a status from 500 on may be something on the way. */
export function wasRefused(error: unknown): error is ServiceError {
  if (!(error instanceof ServiceError) || error.kind !== 'refused' || isPage(error)) return false;
  return error.status < 500 && !COME_LATER.includes(error.status);
}

/** A request that its own screen no longer wants; nobody is told. */
export function wasCancelled(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'AbortError';
}
