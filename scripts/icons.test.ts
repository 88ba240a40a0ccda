/*
 * Draws the icon files afresh in memory and fails at the first whose text on disk differs.
 */
import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { iconFiles } from './icons';

it('has drawn the icons since the last change: else run `npm run icons`', () => {
  for (const [file, text] of Object.entries(iconFiles())) {
    expect(readFileSync(file, 'utf8') === text, file).toBe(true);
  }
});
