/*
 * Checks two ways of finding words in a text: parts marked for showing, in any letter case, and
 * ranges of whole keywords in their exact case. The last test guards the time that joined keywords
 * take.
 */
import { expect, test } from 'vitest';
import { findKeywords, highlightTerms, type TextPart } from './highlight';

/**
 * Writes matched parts in brackets and a bar between parts, so that a wrong split shows as well.
 */
const show = (parts: TextPart[]) =>
  parts.map(({ text, term }) => (term ? `[${text}]` : text)).join('|');

// In "abcd" the longer "bcd" is taken first; the "a" that is left no longer holds "ab". Signs such
// as "+" and "(" must match as plain text, and blank terms match nothing.
test.each([
  [
    'Bé có 3 ngày chưa điểm danh, 3 ngày nữa',
    ['3 ngày'],
    'Bé có |[3 ngày]| chưa điểm danh, |[3 ngày]| nữa',
  ],
  ['Xác nhận bé Đi học 12/03', ['đi học'], 'Xác nhận bé |[Đi học]| 12/03'],
  ['3 ngày, ngày', ['ngày', '3 ngày'], '[3 ngày]|, |[ngày]'],
  ['abcd', ['ab', 'bcd'], 'a|[bcd]'],
  ['aaaa', ['aa'], '[aa]|[aa]'],
  ['1+1 (2)', ['+', '(2)'], '1|[+]|1 |[(2)]'],
  ['di hoc', ['đi học', ' ', ''], 'di hoc'],
])('%j with %j', (text, terms, expected) => {
  expect(show(highlightTerms(text, terms))).toBe(expected);
});

test('a part tells its term, as the caller wrote it', () => {
  expect(highlightTerms('Đi học', ['đi học'])).toEqual([{ text: 'Đi học', term: 'đi học' }]);
});

// Keywords may join to one range, but it must end at a word's end. With "aba" and "ab" in "abab",
// "aba" stops before a letter, so "ab" twice wins: 0 to 4.
test.each([
  ['ab cd', ['ab', 'cd'], ['ab@0', 'cd@3']],
  ['abab', ['ab'], ['abab@0']],
  ['an toàn, an', ['an', 'an toàn'], ['an toàn@0', 'an@9']],
  ['bản án an', ['n', 'an'], ['an@7']],
  ['An mang', ['an'], []],
  ['khoẻ (', ['khoẻ', '('], ['khoẻ@0', '(@5']],
  ['ab', ['', ' '], []],
  ['abab', ['aba', 'ab'], ['abab@0']],
])('keywords: %j with %j', (text, keywords, expected) => {
  const found = findKeywords(text, keywords);
  expect(found.map(({ start, end }) => `${text.slice(start, end)}@${start}`)).toEqual(expected);
});

// The "z" at the end lets no chain of laughs end as a whole word, so all of them fail. Trying
// every order of the nine keywords would take exponential time; remembering the places reached
// keeps it short.
test('a long laugh is looked through at once', () => {
  const laughs = [1, 2, 3, 4, 5, 6, 7, 8, 9].map((times) => 'ha'.repeat(times));
  const begun = performance.now();
  findKeywords(`${'ha'.repeat(99)}z`, laughs);
  expect(performance.now() - begun).toBeLessThan(1000);
});
