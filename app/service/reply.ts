/**
 * How replies are read. They are outside input: a field that is missing or of another kind is
 * absent, and an odd row is left out of its list. Only a reply of another shape altogether fails.
 */
import {
  type BaseIssue,
  type BaseSchema,
  boolean,
  check,
  fallback,
  type InferOutput,
  integer,
  lazy,
  number as numberSchema,
  object,
  optional,
  parse,
  pipe,
  safeParse,
  string,
  toLowerCase,
  transform,
  trim,
  unknown,
} from 'valibot';

export type Schema<Value> = BaseSchema<unknown, Value, BaseIssue<unknown>>;
export type Read<S extends Schema<unknown>> = InferOutput<S>;

export const text = string();
/** Of a person: typed by hand, often with a blank too many. */
export const personName = pipe(text, trim());
/** Of something that two requests tell of: one may write it in capitals. */
export const guid = pipe(text, toLowerCase());
export const number = numberSchema();
export const int = pipe(numberSchema(), integer());
export const bool = boolean();
export const anything = unknown();

type Fields = Record<string, Schema<unknown>>;

/** An object whose fields may all be absent. */
export function record<F extends Fields>(
  fields: F,
): Schema<{ [Name in keyof F]?: InferOutput<F[Name]> }> {
  let schema: ReturnType<typeof recordSchema<F>> | undefined;
  // Made when first read with: to make them all would hold up the start of a cheap phone.
  return lazy(() => {
    schema ??= recordSchema(fields);
    return schema;
  });
}

function recordSchema<F extends Fields>(fields: F) {
  const entries = Object.fromEntries(
    Object.entries(fields).map(([name, field]) => {
      const read = fallback(
        field,
        (failed?: { value: unknown }) => inOtherForm(field, failed?.value)[0],
      );
      return [name, optional(read)];
    }),
  );
  return pipe(
    unknown(),
    check((input) => typeof input === 'object' && input !== null && !Array.isArray(input)),
    object(entries),
  ) as Schema<{ [Name in keyof F]?: InferOutput<F[Name]> }>;
}

/**
 * Some requests write as text what others write as a number, or 1 and 0 for true and false. Gives
 * nothing where no form fits.
 */
function inOtherForm<Value>(schema: Schema<Value>, value: unknown): Value[] {
  const forms = {
    string: () => (String(value).trim() ? [Number(value)] : []),
    number: () => [String(value), value === 1],
    boolean: () => [Number(value)],
  }[typeof value as string];
  const reads = forms?.().map((form) => safeParse(schema, form)) ?? [];
  return reads.flatMap((read) => (read.success ? [read.output] : []));
}

/** No list is an empty one; a single row is one. */
const rows = pipe(
  unknown(),
  check((input) => input === undefined || input === null || typeof input === 'object'),
  transform((input): unknown[] => [input ?? []].flat()),
);

/** Gives nothing where it cannot be read. */
function readRow<Row>(row: Schema<Row>, item: unknown): Row[] {
  if (item === null || item === undefined) return [];
  const read = safeParse(row, item);
  return read.success ? [read.output] : inOtherForm(row, item);
}

/** A list without the rows that cannot be read. */
export function list<Row>(row: Schema<Row>): Schema<Row[]> {
  return pipe(
    rows,
    transform((items) => items.flatMap((item) => readRow(row, item))),
  );
}

/**
 * A page of a longer list. What cannot be read stands there without any fields, since the number of
 * rows tells where the next page begins and whether there is one; `PagedList` leaves it out.
 */
export function pageOf<Row>(row: Schema<Row>): Schema<Row[]> {
  return pipe(
    rows,
    transform((items) => items.map((item) => readRow(row, item)[0] ?? parse(row, {}))),
  );
}
