/*
 * Checks the whole text of a contact whose name holds a comma, a semicolon and a line break, and
 * that birthday and address leave no line behind when absent.
 */
import { expect, test } from 'vitest';
import { vCard } from './vcard';

test('a name with the signs of the format stays one name; what is not known is left out', () => {
  const relative = {
    fullName: 'Trần, Hoa;\nLan',
    relation: 'Mẹ',
    isFather: false,
    phoneNumber: '0912 345 678',
    dateOfBirth: undefined,
  };
  const child = { studentId: '1', fullName: 'Lê An', nickName: 'Bé Na' };
  // The empty last element shows that the text ends with a line break.
  expect(vCard({ child, relative }).split('\r\n')).toEqual([
    'BEGIN:VCARD',
    'VERSION:3.0',
    'N:;Trần\\, Hoa\\;\\nLan (Mẹ Bé Na);;;',
    'FN:Trần\\, Hoa\\;\\nLan (Mẹ Bé Na)',
    'TEL;TYPE=CELL:0912 345 678',
    'END:VCARD',
    '',
  ]);
});
