/*
 * Logs one sign-in exchange and searches what went to `console.debug`.
 */
import { expect, test, vi } from 'vitest';
import { logExchange } from './request-log';

test('the log shows the exchange, but no password, token or code', () => {
  const print = vi.spyOn(console, 'debug').mockImplementation(() => {});
  logExchange({
    method: 'POST',
    address: '/apis/platform/auth/accounts/login',
    headers: { Authorization: 'secret-1', 'Idempotency-Key': 'secret-9', TenantId: 'school-1' },
    body: { UserName: 'teacher', Password: 'secret-2', Code: 'secret-3', VerifyOTP: 'secret-4' },
    response: new Response('', { headers: { 'X-Access-Token': 'secret-8' } }),
    reply: {
      Token: 'secret-5',
      RefreshToken: 'secret-6',
      User: { FullName: 'Lan' },
      Data: '{"VerifyTavoid":{"AccessToken":"secret-7"}}',
    },
  });
  const printed = print.mock.calls.flat().join('\n');
  expect(printed).toContain('"FullName": "Lan"');
  // The values to be hidden all contain this word, so one check covers headers, body, reply and
  // the JSON text inside `Data`. The number after it tells which one was printed.
  expect(printed).not.toContain('secret');
});
