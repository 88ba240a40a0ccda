const linesOf = (text: string) => text.split(/\r?\n/);

/**
 * A text in which two write: only the lines that one of them has typed or taken away change, the
 * others stay as they are by now. `over` are the texts that may have been there before: the one on
 * which she has typed first, then those that she has sent without an answer.
 */
export function mergeLines(there: string, over: readonly string[], own: string): string {
  if (over.includes(there)) return own;
  const [lines, typed] = [linesOf(there), linesOf(own)];
  const known = [...linesOf(over[0] ?? ''), ...lines];
  const added = typed.filter((line) => !known.includes(line));
  const before = over.flatMap(linesOf);
  const isGone = (line: string) => !!line && before.includes(line) && !typed.includes(line);
  const index = lines.findIndex(isGone);
  lines.splice(index < 0 ? lines.length : index, 0, ...added);
  const merged = lines.filter((line) => !isGone(line));
  return merged.join('\n').trim();
}
