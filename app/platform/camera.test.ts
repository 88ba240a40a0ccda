/*
 * Checks which quarter turn comes out of the two tilt angles, and that a phone lying nearly flat
 * gives undefined instead of a guess.
 */
import { expect, test } from 'vitest';
import { turnedLeft } from './camera';

test.each([
  ['upright', 90, 0, 0],
  ['upright, aimed at a small child', 55, 5, 0],
  ['upright, the sideways angle tipping over', 89, 85, 0],
  ['on its left side', 0, -90, 90],
  ['on its right side', 5, 80, 270],
  ['upside down', -80, 0, 180],
  ['flat on a table', 3, -4, undefined],
])('a phone held %s', (_, beta, gamma, expected) => {
  expect(turnedLeft(beta, gamma)).toBe(expected);
});
