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
