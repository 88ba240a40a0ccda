import { parseJson, pipe, safeParse } from 'valibot';
import { ServiceError } from '#service/error.ts';
import { bool, record, type Schema, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';

/** What the requests around passwords are answered with: a flag, and a record as JSON text. */
const ActionReply = record({ Status: bool, Data: text });
const Explanation = record({ Message: text });

/**
 * Sends one of them and gives the text. When the flag says no, it fails with the service's words.
 * Some only `ask`.
 */
export async function postAction(
  service: Service,
  action: string,
  body: object,
  way: 'post' | 'ask' = 'post',
) {
  const path = `teacher-mobile/api/${action}`;
  const { Status, Data } = await service[way]('business', path, { body, reply: ActionReply });
  if (Status) return Data;
  const why = safeParse(pipe(text, parseJson(), Explanation), Data);
  throw new ServiceError('refused', why.success ? why.output.Message : undefined);
}

export function readRecord<Value>(json: string | undefined, schema: Schema<Value>): Value {
  const read = safeParse(pipe(text, parseJson(), schema), json);
  if (!read.success) throw new ServiceError('unreadable');
  return read.output;
}
