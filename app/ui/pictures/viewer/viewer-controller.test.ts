/*
 * Checks that pictures named 300 milliseconds apart get successive seconds in their names.
 */
import { expect, test } from 'vitest';
import { pictureName } from './viewer-controller';

test('pictures saved within one second have names of their own', () => {
  // Months count from 0, so 11 becomes the 12 in the name.
  const now = new Date(2024, 11, 26, 3, 5, 9, 100).getTime();
  expect([now, now + 300, now + 600].map(pictureName)).toEqual([
    'image_241226_030509.jpg',
    'image_241226_030510.jpg',
    'image_241226_030511.jpg',
  ]);
});
