/*
 * Runs three class identifiers through studentSummary and compares just the classroomId of each
 * result: one stays, two become undefined.
 */
import { expect, test } from 'vitest';
import { studentSummary } from './students';

test('a child without a class does not belong to the whole school', () => {
  const classes = ['lá-1', '', '00000000-0000-0000-0000-000000000000'];
  const read = classes.map((ClassroomId) => studentSummary({ ClassroomId }).classroomId);
  expect(read).toEqual(['lá-1', undefined, undefined]);
});
