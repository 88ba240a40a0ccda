import { HTTPException } from 'hono/http-exception';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

/** Thrown to refuse a request. The message is for the developer who reads it in the console. */
export function refusal(status: ContentfulStatusCode, message: string): HTTPException {
  return new HTTPException(status, { res: Response.json({ Message: message }, { status }) });
}

/** A refusal that the app acts on: a code, a text for the user, and what belongs to the code. */
export function rejection(code: string, text: string | null = null, data: unknown = null) {
  const body = { Error: code, Data: data, Message: text };
  return new HTTPException(422, { res: Response.json(body, { status: 422 }) });
}
