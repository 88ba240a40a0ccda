import { parseJson, pipe, string, union } from 'valibot';
import { int, list, type Read, record, type Schema, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';

/** A word that the service finds wrong, with what may stand in its place, the best first. */
const TextCorrection = record({
  startPst: int,
  endPst: int,
  word: text,
  correctWord: list(text),
});
export type TextCorrection = Read<typeof TextCorrection>;

const found = list(TextCorrection);
/** The reply is a text that holds the list; where it comes without quotes, it is the list itself. */
const Corrections: Schema<TextCorrection[]> = union([pipe(string(), parseJson(), found), found]);

export function checkSpelling(service: Service, text: string, signal: AbortSignal) {
  const options = { body: text, reply: Corrections, signal };
  return service.ask('comment', 'zel/Zels/SpellingCorrection', options);
}

/** What became of the suggestions, from which the service learns. */
export interface SpellCheckLog {
  ErrorSentence: string[];
  ListError: string[];
  /** The text as it was sent in the end. */
  RevisedSentence: string;
  UseZelCheck: boolean;
}

export function postSpellcheck(service: Service, log: SpellCheckLog) {
  return service.post('comment', 'zel/Zels/InsertZelSpellcheck', { body: log });
}
