import { afterEach, expect, test, vi } from 'vitest';
import { browserPasswordStore } from './password-store';

afterEach(() => void vi.unstubAllGlobals());

test('the password manager fills in nobody else’s password', async () => {
  const credentials = { get: async () => ({ id: 'lan', password: 'Matkhau1' }) };
  vi.stubGlobal('window', { PasswordCredential: class {} });
  vi.stubGlobal('navigator', { credentials });
  expect(await browserPasswordStore().read('mai')).toBe('');
  expect(await browserPasswordStore().read('lan')).toBe('Matkhau1');
});

test('nor does the page, when a colleague has signed in from another window', async () => {
  vi.stubGlobal('window', {});
  const passwords = browserPasswordStore();
  await passwords.write('lan', 'Matkhau1');
  expect([await passwords.read('mai'), await passwords.read('lan')]).toEqual(['', 'Matkhau1']);
});

test('a password is forgotten though the password manager fails', async () => {
  const refuse = async () => Promise.reject(new DOMException('No password manager here'));
  vi.stubGlobal('window', { PasswordCredential: class {} });
  vi.stubGlobal('navigator', { credentials: { preventSilentAccess: refuse, store: refuse } });
  const passwords = browserPasswordStore();
  await passwords.write('lan', 'Matkhau1');
  await passwords.write('lan', '');
  expect(await passwords.read('lan')).toBe('');
});
