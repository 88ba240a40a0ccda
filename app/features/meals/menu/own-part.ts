/**
 * A note in which two write: the part that she had before gives way to what she has made of it. Where
 * that part isn't there any more, hers goes below.
 */
export function withOwnPart(there: string, before: string, own: string): string {
  if (there === before || there === own) return own;
  if (before.trim() && there.includes(before)) return there.replace(before, () => own).trim();
  return [there, own].filter(Boolean).join('\n');
}
