/*
 * Builds the name and the vCard text under which a relative is saved in the phone's contacts.
 */
import { formatDate } from '#text/dates.ts';
import { withChildTitle } from '#text/names.ts';
import type { ContactArgs } from './contact-page';

/** Says whose parent it is: among many contacts a name alone would not. */
export function nameInContacts({ child, relative }: ContactArgs): string {
  const { fullName, relation } = relative;
  // The nickname wins over the full name, and a missing relation leaves no stray space.
  const ofChild = [relation, withChildTitle(child.nickName || child.fullName)].filter(Boolean);
  return fullName ? `${fullName} (${ofChild.join(' ')})` : ofChild.join(' ');
}

/** What every phone reads as a contact. */
export function vCard(contact: ContactArgs): string {
  const { phoneNumber, dateOfBirth } = contact.relative;
  const name = escaped(nameInContacts(contact));
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `N:;${name};;;`,
    `FN:${name}`,
    phoneNumber && `TEL;TYPE=CELL:${escaped(phoneNumber)}`,
    dateOfBirth && `BDAY:${formatDate(dateOfBirth, 'yyyy-MM-dd')}`,
    contact.child.address && `ADR;TYPE=HOME:;;${escaped(contact.child.address)};;;;`,
    'END:VCARD',
    '',
  ]
    .filter((line) => line !== undefined)
    .join('\r\n');
}

function escaped(value: string): string {
  // Line breaks are replaced last: done first, their new backslash would itself be doubled. So
  // `a;` followed by a break and `b` becomes `a\;\nb`, on one line.
  return value.replace(/[\\;,]/g, '\\$&').replace(/\r?\n/g, '\\n');
}
