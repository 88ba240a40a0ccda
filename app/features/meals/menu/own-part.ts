/**
 * A note in which two write: the part that she had before gives way to what she has made of it. Where
 * that part isn't there any more, hers goes below. `parts` are all that it may have been: of a try
 * without an answer nobody knows whether it has arrived.
 */
export function withOwnPart(there: string, parts: readonly string[], own: string): string {
  // One may be the beginning of another.
  const [before = ''] = parts
    .filter((part) => there.includes(part))
    .toSorted((a, b) => b.length - a.length);
  if (there === before || there === own) return own;
  if (before.trim()) return there.replace(before, () => own).trim();
  return [there, own].filter(Boolean).join('\n');
}
