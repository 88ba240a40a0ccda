export interface TextPart {
  text: string;
  /** What this part matched; absent in plain text. */
  term?: string;
}

/** Terms match in any letter case. A longer one is found first, so that no shorter one splits it. */
export function highlightTerms(text: string, terms: string[]): TextPart[] {
  return longestFirst(terms).reduce<TextPart[]>(
    (parts, term) => {
      const pattern = new RegExp(`(${escapePattern(term)})`, 'iu');
      return parts.flatMap((part) => (part.term ? part : splitAt(part.text, pattern, term)));
    },
    [{ text }],
  );
}

export interface TextRange {
  start: number;
  /** The first character behind it. */
  end: number;
}

/** Where keywords stand in a text: as whole words, in their own letter case. */
export function findKeywords(text: string, keywords: string[]): TextRange[] {
  const choices = longestFirst(keywords).map(escapePattern).join('|');
  if (!choices) return [];
  const letter = '[\\p{L}\\p{M}\\p{N}_]'; // \b knows no Vietnamese letters
  // Without a bound, "hahahaha…" could be split in so many ways that the page hangs.
  const pattern = new RegExp(`(?<!${letter})(?:${choices}){1,8}(?!${letter})`, 'gu');
  return [...text.matchAll(pattern)].map(({ 0: word, index }) => ({
    start: index,
    end: index + word.length,
  }));
}

function longestFirst(terms: string[]): string[] {
  return terms.filter((term) => term.trim()).sort((a, b) => b.length - a.length);
}

function escapePattern(term: string): string {
  return term.replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&');
}

function splitAt(text: string, pattern: RegExp, term: string): TextPart[] {
  return text
    .split(pattern)
    .map((piece, index) => (index % 2 ? { text: piece, term } : { text: piece }))
    .filter((part) => part.text);
}
