import { expect, test } from 'vitest';
import { highlightTerms, markKeywords, type TextPart } from './highlight';

const show = (parts: TextPart[]) =>
  parts.map(({ text, term }) => (term ? `[${text}]` : text)).join('|');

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

test.each([
  ['ab cd', ['ab', 'cd'], '[ab]| |[cd]'],
  ['abab', ['ab'], '[abab]'],
  ['an toàn, an', ['an', 'an toàn'], '[an toàn]|, |[an]'],
  ['bản án an', ['n', 'an'], 'bản án |[an]'],
  ['An mang', ['an'], 'An mang'],
  ['khoẻ (', ['khoẻ', '('], '[khoẻ]| |[(]'],
  ['ab', ['', ' '], 'ab'],
])('keywords: %j with %j', (text, keywords, expected) => {
  expect(show(markKeywords(text, keywords))).toBe(expected);
});
