import { foldName } from '#text/names.ts';

/** What is selected in a text; a cursor starts where it ends. */
export interface Selection {
  start: number;
  end: number;
}

const MOST_LETTERS = 2500;
const MOST_OFFERED = 3;

/** The line with the cursor, without its break. */
export function lineAt(text: string, { start, end }: Selection): Selection {
  const lineEnd = text.indexOf('\n', end);
  return {
    start: text.slice(0, start).lastIndexOf('\n') + 1,
    end: lineEnd < 0 ? text.length : lineEnd,
  };
}

/** The ready sentences that hold what stands in the cursor's line, whatever the accents. */
export function findQuickComments(
  text: string,
  selection: Selection,
  sentences: readonly string[],
): string[] {
  const { start, end } = lineAt(text, selection);
  const typed = foldName(text.slice(start, end));
  if (!typed) return [];
  return sentences.filter((one) => foldName(one).includes(typed)).slice(0, MOST_OFFERED);
}

/** Puts a line in the place of the selection. What doesn't fit is cut from it, never from the rest. */
export function insertLine(text: string, { start, end }: Selection, sentence: string) {
  const room = Math.max(0, MOST_LETTERS - (text.length - (end - start)));
  const inserted = `${sentence}\n`.slice(0, room);
  return {
    text: text.slice(0, start) + inserted + text.slice(end),
    cursor: start + inserted.length,
  };
}
