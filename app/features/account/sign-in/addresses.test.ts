/*
 * Pins how names and phone numbers are masked and which address a recovery code is said to have
 * gone to. The three functions come from different sign-in pages and are called directly, without
 * an app.
 */
import { expect, test } from 'vitest';
import { maskLoginName } from './activation/activation-page';
import { codeAddress } from './recovery/code-page';
import { maskPhoneNumber } from './two-step/code-ways';

test.each([
  ['', ''],
  ['lan', 'lan'],
  ['0912345678', '******5678'],
  ['nguyenlan@school.vn', 'ngu******@school.vn'],
  ['la@school.vn', 'la@school.vn'],
  ['@school', '@school'],
])('the user name "%s" shows as "%s"', (name, masked) => {
  expect(maskLoginName(name)).toBe(masked);
});

test.each([
  ['0912345678', '09*****678'],
  ['1080', '1080'],
])('the phone number %s shows as %s', (number, masked) => {
  expect(maskPhoneNumber(number)).toBe(masked);
});

/**
 * The two sources differ in both values, so each expected address also tells which one was read.
 */
const User = { Email: 'lan@id.vn', PhoneNumber: '0911' };
const own = { Email: 'lan@school.vn', Phone: '0922' };
// In these rows a `SendMethod` of 0 goes with the phone when `ForgotTavoid` is there, and with the
// email when it isn't.
test.each([
  [
    { ...own, ForgotTavoid: { SendMethod: 'Email', User } },
    { phone: false, address: 'lan@id.vn' },
  ],
  [
    { ...own, ForgotTavoid: { SendMethod: 'PhoneNumber', User } },
    { phone: true, address: '0911' },
  ],
  [
    { ...own, ForgotTavoid: { User }, SendMethod: 0 },
    { phone: true, address: '0922' },
  ],
  [
    { ...own, SendMethod: 1 },
    { phone: true, address: '0922' },
  ],
  [
    { ...own, SendMethod: 0 },
    { phone: false, address: 'lan@school.vn' },
  ],
])('a recovery code sent as %o', (sent, address) => {
  expect(codeAddress(sent)).toEqual(address);
});
