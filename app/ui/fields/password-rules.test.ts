/*
 * Checks which rules of `passwordRules` a sample password breaks, named in the order in which the
 * result lists them.
 */
import { expect, test } from 'vitest';
import { passwordRules } from './password-rules';

// 'Ăbcdefg1' breaks `letterCase` because only A to Z count as capitals.
test.each([
  ['Abcdefg1', []],
  ['Ab 12345', []],
  ['abcdefg1', ['letterCase']],
  ['ABCDEFG1', ['letterCase']],
  ['Ăbcdefg1', ['letterCase']],
  ['Abcdefgh', ['digit']],
  ['Abc1234', ['length']],
  ['', ['length', 'letterCase', 'digit']],
])('%s breaks %j', (password, broken) => {
  const rules = Object.entries(passwordRules(password));
  expect(rules.filter(([, kept]) => !kept).map(([rule]) => rule)).toEqual(broken);
});
