import { safeParse } from 'valibot';
import { ServiceError, wasCancelled } from './error';
import { type ApiGeneration, type ApiGroup, basePath } from './groups';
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
  status?: number;
  reply?: unknown;
  error?: unknown;
}

type Value = string | number | boolean | undefined;

export interface RequestOptions<Result> {
  query?: Record<string, Value>;
  /** Sent as JSON, or as a form when it is one. */
  body?: unknown;
  /** How the reply is read; without it the reply is passed on as it is. */
  reply?: Schema<Result>;
  /** In the group `auth`, which serves those who are not signed in: ask as the signed-in user. */
  signedIn?: boolean;
  /** For reads only: a write that has set out is not called back. */
  signal?: AbortSignal;
  /** How long an answer may take, in milliseconds; 0 for as long as it takes. */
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
  ): Promise<Result> {
    const { caller, generation = 'g1' } = this.#options;
    const address = basePath(group, generation) + path + queryText(options.query);
    // Signing in must never be answered by a renewal: a wrong password would let the last user in.
    const token = group === 'auth' && !options.signedIn ? undefined : caller.token;

    let answer = await this.#send(method, address, token, options);
    const isRefused = answer.status === 401 && token !== undefined;
    if (isRefused && (await unlessAborted(caller.renew(token), options.signal))) {
      answer = await this.#send(method, address, caller.token, options);
    }
    if (answer.status !== 200 && answer.status !== 201) {
      throw new ServiceError('refused', undefined, answer.status, answer.body);
    }
    if (!options.reply) return answer.body as Result;
    const read = safeParse(options.reply, answer.body);
    if (!read.success) throw new ServiceError('unreadable', undefined, answer.status, answer.body);
    return read.output;
  }

  async #send<Result>(
    method: string,
    address: string,
    token: string | undefined,
    { body, signal, patience = 30_000 }: RequestOptions<Result>,
  ) {
    const { caller, fetch: send = fetch, watch } = this.#options;
    const { userId, tenantId } = caller;
    const headers: Record<string, string> = { 'x-tavo-version': 'ios-10.4' };
    if (token !== undefined) headers.Authorization = token;
    if (tenantId) headers.TenantId = tenantId;
    // The server does once what a browser may send twice.
    if (method !== 'GET' && !signal) headers['X-Request-Id'] = `${Date.now()}-${Math.random()}`;
    // A form names its own type, with the boundary between its parts.
    if (!(body instanceof FormData)) headers['Content-Type'] = 'application/json';

    const exchange: Exchange = { method, address, headers, body };
    const signals = [signal, patience ? AbortSignal.timeout(patience) : undefined];
    try {
      const response = await send(address, {
        method,
        headers,
        body: body === undefined || body instanceof FormData ? body : JSON.stringify(body),
        signal: AbortSignal.any(signals.filter((one) => one !== undefined)),
      });
      const text = await response.text();
      // Nothing of a session that has ended may come into the next one.
      if (tenantId && (tenantId !== caller.tenantId || userId !== caller.userId)) {
        throw new DOMException('The session has ended', 'AbortError');
      }
      const reply = readJson(text, response.ok);
      watch?.({ ...exchange, status: response.status, reply });
      return { status: response.status, body: reply };
    } catch (error) {
      watch?.({ ...exchange, error });
      if (wasCancelled(error) || error instanceof ServiceError) throw error;
      throw new ServiceError('unreachable');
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

/** An empty body is nothing. A refusal may come as plain text, a result may not. */
function readJson(body: string, isResult: boolean): unknown {
  if (body === '') return undefined;
  try {
    return JSON.parse(body);
  } catch {
    if (isResult) throw new ServiceError('unreadable');
    return body;
  }
}
