/*
 * Checks the text functions with strings in which a bar marks the cursor: which sentences are
 * offered for a line, how a sentence replaces that line, and how the length limit cuts it.
 */
import { expect, test } from 'vitest';
import { findQuickComments, insertLine, lineAt } from './quick-comments';

/** The cursor stands at "|". */
function at(marked: string) {
  const start = marked.indexOf('|');
  return { text: marked.replace('|', ''), selection: { start, end: start } };
}

/**
 * The fourth holds both words of 'con an' in the other order, and so must not be offered for it.
 */
const sentences = ['Con ăn hết suất', 'Con ăn chậm', 'Con ngủ ngon', 'Ăn CON cá', 'Con ăn ngoan'];

test.each([
  ['con an|', ['Con ăn hết suất', 'Con ăn chậm', 'Con ăn ngoan']],
  ['Sáng: khóc\n  NGỦ| \nChiều: vui', ['Con ngủ ngon']],
  ['con an\n|', []],
  ['   |', []],
  ['con x|', []],
])('%j is offered %j', (marked, offered) => {
  const { text, selection } = at(marked);
  expect(findQuickComments(text, selection, sentences)).toEqual(offered);
});

test.each([
  ['một\nha|i\nba', 'một\nHAI\n|\nba'],
  ['một\nhai|', 'một\nHAI\n|'],
  ['|', 'HAI\n|'],
])('in %j the sentence takes the place of the line', (marked, expected) => {
  const { text, selection } = at(marked);
  const inserted = insertLine(text, lineAt(text, selection), 'HAI');
  expect(inserted).toEqual({ text: at(expected).text, cursor: at(expected).selection.start });
});

test('what does not fit is cut from the sentence, never from what was typed', () => {
  // 1200 and 1290 letters leave room for 10 of 2500, just 'Con ăn hết', which puts the cursor at
  // 1210.
  const typed = `${'a'.repeat(1200)}|${'b'.repeat(1290)}`;
  const { text, selection } = at(typed);
  const inserted = insertLine(text, selection, 'Con ăn hết suất');
  expect(inserted.text).toBe(`${'a'.repeat(1200)}Con ăn hết${'b'.repeat(1290)}`);
  expect(inserted.cursor).toBe(1210);
  // A text already over the limit stays whole: the room is then 0, not negative.
  expect(insertLine('x'.repeat(2600), { start: 0, end: 0 }, 'y').text).toHaveLength(2600);
});
