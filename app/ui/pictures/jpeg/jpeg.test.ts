/*
 * Checks the two pure choices behind an upload, the starting quality and the target size, and the
 * loop that lowers quality to meet a limit. The loop gets a fake encoder that returns blobs of
 * listed sizes, so no canvas is needed.
 */
import { expect, test } from 'vitest';
import { shrunkSize, withinLimit } from './encode';
import { uploadQuality } from './shrink';

// Each bound belongs to the better quality: 5,000,000 bytes still gives 85, one more gives 70.
test.each([
  [1, 100],
  [1_000_000, 100],
  [1_000_001, 85],
  [5_000_000, 85],
  [5_000_001, 70],
  [15_000_000, 70],
  [15_000_001, 55],
])('a photo of %i bytes is encoded at quality %i', (bytes, quality) => {
  expect(uploadQuality(bytes)).toBe(quality);
});

const square = { width: 1440, height: 1440 };
// The smaller ratio decides: 9000/1440 is 6.25 but 1500/1440 about 1.04, so the panorama becomes
// 8640 by 1440. Ratios below 1 never enlarge.
test.each([
  ['a camera photo', [4000, 3000], [1920, 1440]],
  ['an upright one', [3000, 4000], [1440, 1920]],
  ['a panorama', [9000, 1500], [8640, 1440]],
  ['one with a short side', [4000, 1000], [4000, 1000]],
  ['a small one', [800, 600], [800, 600]],
])('%s keeps both sides above the least', (_, [width = 0, height = 0], expected) => {
  const size = shrunkSize({ width, height }, square);
  expect([size.width, size.height]).toEqual(expected);
});

test.each([
  ['the first that fits', [900, 700, 590, 400], 590, 3],
  ['the first of all when it fits', [600, 500], 600, 1],
  ['the smallest when none fits', [900, 800, 700, 720, 750], 700, 19],
])('within a limit it gives %s', async (_, sizes, expected, encodings) => {
  const qualities: number[] = [];
  const result = await withinLimit({ quality: 95, limit: 600 }, async (quality) => {
    // Past the end of the list the last size repeats, so 750 lasts until quality 5, the 19th try.
    const size = sizes[Math.min(qualities.length, sizes.length - 1)] ?? 0;
    qualities.push(quality);
    return new Blob([new Uint8Array(size)]);
  });
  expect(result.size).toBe(expected);
  expect(qualities).toHaveLength(encodings);
  expect(qualities.at(-1)).toBe(95 - 5 * (encodings - 1));
});
