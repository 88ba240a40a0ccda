import { createMiddleware } from 'hono/factory';
import type { Call } from './endpoints';

/** A write that has arrived, also when it was refused. */
export interface Write {
  method: string;
  path: string;
  /** Copies of the same write have the same. */
  name: string | undefined;
  query: Record<string, string>;
  /** What was sent; of a form, its fields with the names of the files. */
  body: unknown;
}

export const recordWrites = createMiddleware<Call>(async (c, next) => {
  const { method, path } = c.req;
  if (method !== 'GET' && c.env.sample.isLogged) {
    const isForm = c.req.header('Content-Type')?.startsWith('multipart/form-data');
    const body = isForm ? fields(await c.req.formData()) : json(await c.req.text());
    c.env.sample.log.push({
      method,
      path,
      name: c.req.header('Idempotency-Key'),
      query: c.req.query(),
      body,
    });
  }
  await next();
});

function fields(form: FormData) {
  return [...form].map(([name, value]) => [name, typeof value === 'string' ? value : value.name]);
}

function json(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
