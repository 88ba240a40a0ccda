/*
 * Checks how a text that two people edit is put together, line by line. Each case gives the text
 * there now, the texts that may have been there before, her own text and the expected result.
 */
import { expect, test } from 'vitest';
import { mergeLines } from './merge-lines';

// In "both go on", "25 suất" was there before she typed, so it isn't added again beside "26 suất";
// only her changed second line replaces its old one. The "$&" must come out as typed, not as a
// replacement pattern.
test.each([
  ['nobody else has written', '25 suất', ['25 suất'], '26 suất', '26 suất'],
  ['both begin at once', 'Bé An kiêng cá', [''], '25 suất', 'Bé An kiêng cá\n25 suất'],
  [
    'one goes on, the other corrects',
    '25 suất\nBé An kiêng cá',
    ['25 suất'],
    '$& 26',
    '$& 26\nBé An kiêng cá',
  ],
  [
    'her part was corrected by somebody else',
    '30 suất',
    ['25 suất'],
    '26 suất',
    '30 suất\n26 suất',
  ],
  ['she takes her part away', '25 suất\nBé An kiêng cá', ['25 suất'], '', 'Bé An kiêng cá'],
  [
    'both go on, over what the other had before',
    '26 suất\nAn kiêng cá',
    ['25 suất\nAn kiêng cá'],
    '25 suất\nAn kiêng cá và tôm',
    '26 suất\nAn kiêng cá và tôm',
  ],
  [
    'with empty lines',
    'Ăn\n\nNgủ',
    ['Ăn\n\nNgủ\n\nChơi'],
    'Ăn\n\nNgủ\n\nVui chơi',
    'Ăn\n\nNgủ\nVui chơi',
  ],
  [
    'a computer ends lines in its own way',
    'Ăn ít\r\nNgủ',
    ['Ăn\r\nNgủ'],
    'Ăn\nNgủ ngon',
    'Ăn ít\nNgủ ngon',
  ],
  ['an earlier try has arrived', '26 suất', ['25 suất'], '26 suất', '26 suất'],
  [
    'an earlier try has arrived, and she went on',
    'An kiêng cá\n25 suất',
    ['', '25 suất'],
    '26 suất',
    'An kiêng cá\n26 suất',
  ],
])('%s', (_case, there, over, own, note) => {
  // The order of `over` counts: its first text is the one on which she began.
  expect(mergeLines(there, over, own)).toBe(note);
});
