/*
 * Looks up texts by key in one table for the whole app, Vietnamese until `showEnglish` has loaded
 * the other.
 */
import type { en } from './en';
import { vi } from './vi';

export type TextKey = keyof typeof en;

let texts: Partial<Record<TextKey, string>> = vi;

export function t(key: TextKey, params?: Record<string, string | number>): string {
  const text = texts[key] ?? key;
  if (!params) return text;
  return text.replace(/@(\w+)/g, (placeholder, name: string) => `${params[name] ?? placeholder}`);
}

export async function showEnglish(): Promise<void> {
  texts = (await import('./en')).en;
}
