/*
 * Checks the lookup of texts, the filling of placeholders and the change to English. The tables
 * share one module-wide state, so the order of the tests matters.
 */
import { expect, test } from 'vitest';
import { en } from './en';
import { showEnglish, t } from './translate';
import { vi } from './vi';

test.each([
  ['a named text', t('student_list'), 'Danh sách học sinh'],
  ['a key that is its own text', t('Điểm danh'), 'Điểm danh'],
  ['a key whose text is another one', t('Lời nhắn @num', { num: 3 }), 'Tin nhắn (3)'],
  ['every placeholder', t('who_and_other', { who: 'Na', other: 0 }), 'Na và 0 bé khác'],
  ['a placeholder without value', t('student_count'), '@count bé'],
  ['a value that is not in the text', t('student_count', { name: 'Na' }), '@count bé'],
  [
    'a value that looks like a placeholder',
    t('who_and_other', { who: '@other', other: 2 }),
    '@other và 2 bé khác',
  ],
])('%s', (_, shown, expected) => {
  expect(shown).toBe(expected);
});

test('no screen shows the name of a key', () => {
  // Keys that begin with a small letter and hold an underscore are names, not readable text.
  // Without a Vietnamese entry, `t` would show the key itself.
  const names = Object.keys(en).filter((key) => /^[a-z]\w*_/.test(key));
  expect(names.filter((key) => !(key in vi))).toEqual([]);
});

test('English replaces Vietnamese when it is chosen', async () => {
  // Nothing sets the texts back to Vietnamese, so tests that expect those must run before.
  await showEnglish();
  expect(t('class_name', { name: 'A1' })).toBe('Class A1');
  expect(t('Điểm danh')).toBe('Attendance');
});
