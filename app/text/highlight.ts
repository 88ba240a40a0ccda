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
  const words = keywords.filter((word) => word.trim());
  const found: TextRange[] = [];
  for (let start = 0; start < text.length; start++) {
    if (isLetter(text.charAt(start - 1))) continue;
    const end = endOfWords(text, start, words);
    if (end <= start) continue;
    found.push({ start, end });
    start = end - 1;
  }
  return found;
}

/**
 * Several words may follow each other without a space. A regular expression would try them in every
 * order, and "hahaha…" would hold up the page for good.
 */
function endOfWords(text: string, start: number, words: string[]): number {
  const ends = new Set([start]);
  // Those that are added meanwhile have their turn, too.
  for (const end of ends) {
    for (const word of words) if (text.startsWith(word, end)) ends.add(end + word.length);
  }
  return Math.max(...[...ends].filter((end) => !isLetter(text.charAt(end))));
}

/** \b knows no Vietnamese letters. */
function isLetter(character: string): boolean {
  return /[\p{L}\p{M}\p{N}_]/u.test(character);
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
