/*
 * Runs `withOwnPart` through a table of a note as it stands, the parts that may be in it, her new
 * text and the expected result.
 */
import { expect, test } from 'vitest';
import { withOwnPart } from './own-part';

// `$& 26` must arrive literally; as a plain replacement string it would become `25 suất 26`. With
// two matching parts the longer wins, or `cháo` would be left over.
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
  ['an earlier try has arrived', '26 suất', ['25 suất'], '26 suất', '26 suất'],
  ['the same, and she went on', '25 suất cháo', ['25 suất', '25 suất cháo'], '26 suất', '26 suất'],
  ['an earlier try has not arrived', '25 suất', ['25 suất', '2'], '26 suất', '26 suất'],
])('%s', (_case, there, parts, own, note) => {
  expect(withOwnPart(there, parts, own)).toBe(note);
});
