import { type InferOutput, safeParse, unknown } from 'valibot';
import { record, text } from './reply';

const DEFAULT_TEXT = 'Có lỗi xảy ra, vui lòng liên hệ Tavo!';

/** The envelope in which the service explains a refusal (status 422). */
export const ApiResponse = record({ Error: text, Data: unknown(), Message: text });
export type ApiResponse = InferOutput<typeof ApiResponse>;

/**
 * Why a request gave no result.
 * - refused: the service answered with another status than 200 or 201
 * - unreachable: no connection, no answer in time, an answer that broke off
 * - unreadable: an answer that is not what was asked for
 */
type ServiceErrorKind = 'refused' | 'unreachable' | 'unreadable';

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

/** A request that its own screen no longer wants; nobody is told. */
export function wasCancelled(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'AbortError';
}
