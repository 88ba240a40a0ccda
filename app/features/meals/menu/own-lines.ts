const linesOf = (note: string) => note.split('\n').filter(Boolean);

/**
 * A note in which two write: only the lines that she has typed or taken away change, the others stay
 * as they are by now. `over` is what stood in her field before, and what she has sent without an answer.
 */
export function withOwnLines(there: string, over: readonly string[], own: string): string {
  if (over.includes(there)) return own;
  const [before = ''] = over;
  const gone = over.flatMap(linesOf).filter((line) => !linesOf(own).includes(line));
  const lines = linesOf(there);
  const known = [...linesOf(before), ...lines];
  const added = linesOf(own).filter((line) => !known.includes(line));
  const place = lines.findIndex((line) => gone.includes(line));
  lines.splice(place < 0 ? lines.length : place, 0, ...added);
  return lines.filter((line) => !gone.includes(line)).join('\n');
}
