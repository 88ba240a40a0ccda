import { safeParse } from 'valibot';
import { ServiceError, wasCancelled } from './error';
import { type ApiGeneration, type ApiGroup, basePath } from './groups';
import { randomId } from './random-id';
import type { Schema } from './reply';

/** Who asks. The session gives this; the service knows nothing else of it. */
interface Caller {
  readonly token: string;
  readonly tenantId: string | undefined;
  readonly userId?: string | undefined;
  /**
   * The service has refused this token. True when there is a newer one now, false when the session
   * is over; fails when nobody could be asked.
   */
  renew(refusedToken: string): Promise<boolean>;
}

/** Told of every exchange, for the log. */
type Watcher = (exchange: Exchange) => void;

export interface Exchange {
  method: string;
  address: string;
  headers: Record<string, string>;
  body: unknown;
  response?: Response;
  /** Its body. */
  reply?: unknown;
  error?: unknown;
}

type Value = string | number | boolean | undefined;

export interface RequestOptions<Result> {
  query?: Record<string, Value>;
  /** Sent as JSON, or as a form when it is one. */
  body?: unknown;
  /** How the reply is read. Without it the reply is passed on, but `false` refuses a write. */
  reply?: Schema<Result>;
  /** In the group `auth`, which serves those who are not signed in: ask as the signed-in user. */
  signedIn?: boolean;
  /** Of a write in the group `auth`: what it has done stays, and can be looked up afterwards. */
  lasting?: boolean;
  /** For reads only: a write that has set out is not called back. */
  signal?: AbortSignal;
  /** Of a write. What comes again under the same name is done once. */
  name?: string;
  /** How long an answer may take, in milliseconds. */
  patience?: number;
}

interface ServiceOptions {
  caller: Caller;
  generation?: ApiGeneration;
  fetch?: typeof fetch;
  watch?: Watcher | undefined;
}

/** The one road to the school service. */
export class Service {
  readonly #options: ServiceOptions;

  constructor(options: ServiceOptions) {
    this.#options = options;
  }

  get<Result = unknown>(group: ApiGroup, path: string, options?: RequestOptions<Result>) {
    return this.#request('GET', group, path, options);
  }

  post<Result = unknown>(group: ApiGroup, path: string, options?: RequestOptions<Result>) {
    return this.#request('POST', group, path, options);
  }

  /** A question that needs a body: it is posted, but changes nothing. */
  ask<Result = unknown>(group: ApiGroup, path: string, options?: RequestOptions<Result>) {
    return this.#request('POST', group, path, options, true);
  }

  put<Result = unknown>(group: ApiGroup, path: string, options?: RequestOptions<Result>) {
    return this.#request('PUT', group, path, options);
  }

  delete<Result = unknown>(group: ApiGroup, path: string, options?: RequestOptions<Result>) {
    return this.#request('DELETE', group, path, options);
  }

  async #request<Result>(
    method: string,
    group: ApiGroup,
    path: string,
    options: RequestOptions<Result> = {},
    isRead = method === 'GET',
  ): Promise<Result> {
    const { caller, generation = 'g1' } = this.#options;
    const address = basePath(group, generation) + path + queryText(options.query);
    // Signing in must never be answered by a renewal: a wrong password would let the last user in.
    const token = group === 'auth' && !options.signedIn ? undefined : caller.token;

    // A sign-in that was lost leaves nothing behind.
    const mayBeDone = !isRead && (token !== undefined || options.lasting === true);
    const name = isRead ? undefined : (options.name ?? randomId());
    const send = (token: string | undefined) =>
      this.#send(method, address, token, { ...options, name }, mayBeDone);

    let answer = await send(token);
    const isRefused = answer.status === 401 && token !== undefined;
    if (isRefused && (await unlessAborted(caller.renew(token), options.signal))) {
      answer = await send(caller.token);
    }
    const { status, body } = answer;
    if (status !== 200 && status !== 201) {
      // Something on the way has given up waiting for the service.
      const isLost = mayBeDone && (status === 502 || status === 504);
      throw new ServiceError(isLost ? 'lost' : 'refused', undefined, status, body);
    }
    if (!options.reply) {
      if (!isRead && body === false) throw new ServiceError('refused', undefined, status, body);
      return body as Result;
    }
    const read = safeParse(options.reply, body);
    if (read.success) return read.output;
    const unclear = mayBeDone ? 'lost' : 'unreadable';
    throw new ServiceError(body === false ? 'refused' : unclear, undefined, status, body);
  }

  async #send<Result>(
    method: string,
    address: string,
    token: string | undefined,
    { body, signal, name, patience = 30_000 }: RequestOptions<Result>,
    mayBeDone: boolean,
  ) {
    const { caller, fetch: send = fetch, watch } = this.#options;
    const { userId, tenantId } = caller;
    const headers: Record<string, string> = { 'x-tavo-version': 'ios-10.4' };
    if (token !== undefined) headers.Authorization = token;
    if (tenantId) headers.TenantId = tenantId;
    if (name) headers['Idempotency-Key'] = name;
    // A form names its own type, with the boundary between its parts.
    if (!(body instanceof FormData)) headers['Content-Type'] = 'application/json';

    const exchange: Exchange = { method, address, headers, body };
    const end = AbortSignal.timeout(patience);
    try {
      const response = await send(address, {
        method,
        headers,
        body: body === undefined || body instanceof FormData ? body : JSON.stringify(body),
        signal: signal ? AbortSignal.any([signal, end]) : end,
      });
      const text = await response.text();
      // Nothing of a session that has ended may come into the next one.
      if (tenantId && (tenantId !== caller.tenantId || userId !== caller.userId)) {
        throw new DOMException('The session has ended', 'AbortError');
      }
      const reply = readBody(text, response.ok);
      watch?.({ ...exchange, response, reply });
      return { status: response.status, body: reply };
    } catch (error) {
      watch?.({ ...exchange, error });
      // Older browsers tell of both in the same way.
      if (wasCancelled(error) && !end.aborted) throw error;
      if (mayBeDone) throw new ServiceError('lost');
      throw error instanceof ServiceError ? error : new ServiceError('unreachable');
    }
  }
}

/** The renewal serves others, too: it goes on when this request is no longer wanted. */
function unlessAborted<T>(work: Promise<T>, signal: AbortSignal | undefined): Promise<T> {
  if (!signal) return work;
  return new Promise((resolve, reject) => {
    const leave = () => reject(signal.reason);
    if (signal.aborted) leave();
    signal.addEventListener('abort', leave, { once: true });
    work.then(resolve, reject);
  });
}

function queryText(query: Record<string, Value> = {}): string {
  const entries = Object.entries(query).filter(([, value]) => value !== undefined);
  if (!entries.length) return '';
  return `?${new URLSearchParams(entries.map(([name, value]) => [name, String(value)]))}`;
}

/**
 * An empty body is nothing. A single text, such as an address, may come as it stands, not as JSON.
 * Half an answer or the page of a hotspot is no result, but may be a refusal.
 */
function readBody(body: string, isResult: boolean): unknown {
  if (body === '') return undefined;
  try {
    return JSON.parse(body);
  } catch {
    if (isResult && /^\s*[<[{"]/.test(body)) throw new ServiceError('unreadable');
    return body;
  }
}
