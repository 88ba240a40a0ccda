type Key = string | number;

/**
 * Chance without memory: the same keys always give the same draw, from 0 up to 1. What is derived
 * with it stays as it is when something else is added to the school.
 */
export function draw(...keys: Key[]): number {
  return hash(keys.join('|'), 0) / 2 ** 32;
}

export function pick<T>(list: readonly T[], ...keys: Key[]): T {
  return list[Math.floor(draw(...keys) * list.length)] as T;
}

/** A whole number between the two, both included. */
export function between(lowest: number, highest: number, ...keys: Key[]): number {
  return lowest + Math.floor(draw(...keys) * (highest - lowest + 1));
}

export function guid(...keys: Key[]): string {
  const text = keys.join('|');
  const hex = [1, 2, 3, 4].map((seed) => hash(text, seed).toString(16).padStart(8, '0')).join('');
  return hex.replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12})$/, '$1-$2-4$3-a$4-$5');
}

function hash(text: string, seed: number): number {
  let sum = Math.imul(seed + 1, 0x9e3779b1);
  for (let i = 0; i < text.length; i++) sum = Math.imul(sum ^ text.charCodeAt(i), 0x01000193);
  sum = Math.imul(sum ^ (sum >>> 16), 0x85ebca6b);
  sum = Math.imul(sum ^ (sum >>> 13), 0xc2b2ae35);
  return (sum ^ (sum >>> 16)) >>> 0;
}
