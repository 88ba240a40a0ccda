import { type Context, Hono } from 'hono';
import {
  digits,
  type GenericSchema,
  getDotPath,
  type InferOutput,
  pipe,
  regex,
  safeParse,
  string,
  transform,
} from 'valibot';
import type { SampleSchool } from '..';
import { readDay } from '../data/days';
import type { Employee } from '../data/people';
import type { School } from '../school';
import { refusal } from './refusal';
import type { User } from './user';

/** What a handler finds in `c.env` and `c.var`; the latter only where a token is asked for. */
export interface Call {
  Bindings: { sample: SampleSchool };
  Variables: { user: User; school: School; employee: Employee };
}

export function endpoints(): Hono<Call> {
  return new Hono<Call>();
}

/** The JSON that was sent. Use `strictObject`, so that a misspelt key is refused too. */
export async function bodyOf<S extends GenericSchema>(c: Context, schema: S) {
  const text = await c.req.text();
  try {
    return check(schema, JSON.parse(text), 'body');
  } catch (error) {
    throw error instanceof SyntaxError ? refusal(400, `The body is no JSON: "${text}"`) : error;
  }
}

export function queryOf<S extends GenericSchema>(c: Context, schema: S): InferOutput<S> {
  return check(schema, c.req.query(), 'query');
}

/** A date in exactly the form that the service reads at this place. */
export const dateAs = (form: RegExp) =>
  pipe(
    string(),
    regex(form),
    transform((text) => readDay(text)),
  );
export const day = dateAs(/^\d{4}-\d\d-\d\d$/);
export const moment = dateAs(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}$/);

/** A whole number in a query. */
export const count = pipe(string(), digits(), transform(Number));
/** The query fields of a list that is read page by page. */
export const paging = { skip: count, take: count };

/** A `take` of -1 asks for all. */
export function pageOf<Row>(rows: readonly Row[], { skip, take }: { skip: number; take: number }) {
  return rows.slice(skip, take < 0 ? undefined : skip + take);
}

function check<S extends GenericSchema>(schema: S, input: unknown, where: string): InferOutput<S> {
  const read = safeParse(schema, input);
  if (read.success) return read.output;
  const issues = read.issues.map((issue) => `${getDotPath(issue) ?? where}: ${issue.message}`);
  throw refusal(400, `Wrong ${where}. ${issues.join('; ')}`);
}
