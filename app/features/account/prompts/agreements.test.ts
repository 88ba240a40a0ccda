/*
 * Tests which documents call for agreement, how their addresses are formed, and what becomes of
 * the answer. The first two tables check pendingDocuments alone. The others run checkAgreements
 * against the simulated school with a faked clock, since the question comes after a pause.
 * askedForAgreement brings them to the open dialog, which each then closes in its own way.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { checkAgreements, pendingDocuments } from './agreements';

/**
 * Shadows the global document within these tests. The status alone decides whether one is pending.
 */
const document = (Status: number | undefined, Uri = '/a') => ({ Id: '1', Uri, Status });
const PRIVACY = 'Chính sách quyền riêng tư';
const TERMS = 'Thỏa thuận sử dụng';

test.each([
  [document(0), document(0), [PRIVACY, TERMS]],
  [document(1), document(0), [TERMS]],
  [document(0), undefined, [PRIVACY]],
  [document(1), document(2), []],
  [undefined, document(undefined), []],
])('privacy %j and terms %j ask for %j', (Privacy, TermsOfService, names) => {
  // Status 0 is the one that asks; 1, 2, a missing status and a missing document do not. Privacy
  // comes first when both are pending.
  const pending = pendingDocuments({ Privacy, TermsOfService });
  expect(pending.map(({ name }) => name)).toEqual(names);
});

test.each([
  [
    'https://a.example/b?c=1&d.pdf',
    'https://view.example/viewer?url=https%3A%2F%2Fa.example%2Fb%3Fc%3D1%26d.pdf',
  ],
  ['https://a.example/b.PDF', 'https://a.example/b.PDF'],
  ['https://a.example/b', 'https://a.example/b'],
])('the document %s opens at %s', (uri, address) => {
  // The first address ends in pdf although that is part of its query, so it goes to the viewer,
  // encoded whole. The ending .PDF does not count, as case matters.
  const [pending] = pendingDocuments({ Privacy: document(0, uri) }, 'https://view.example');
  expect(pending?.address).toBe(address);
});

// Just setTimeout and Date are faked; other timing functions stay real.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] }));
afterEach(() => void vi.useRealTimers());

async function askedForAgreement(userName: string) {
  const { app, school, signIn } = testApp();
  signIn(userName);
  const ended = checkAgreements(app);
  // The pause begins after the service has answered. Waiting for its timer first makes sure the
  // 2000 ms that follow are counted against it.
  await vi.waitFor(() => expect(vi.getTimerCount()).toBeGreaterThan(0));
  await vi.advanceTimersByTimeAsync(2000);
  const accepted = () => school.log.find(({ path }) => path.endsWith('AgreementAccept'))?.body;
  return { app, school, ended, accepted };
}

test('agreeing is told to the service, which then asks no more', async () => {
  const { app, ended, accepted } = await askedForAgreement('agreement');
  // Going back must leave the dialog open, so one layer remains.
  await app.layers.back();
  expect(app.layers.openCount).toBe(1);
  // The same value the dialog's button gives.
  app.layers.top?.close(true);
  await ended;
  expect(accepted()).toMatchObject({
    TermsOfServiceId: expect.any(String),
    PrivacyId: expect.any(String),
    TavoIdKey: app.session.login.User?.TavoId,
    ConfirmationDate: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{6}$/),
  });
  // Nothing is pending any more, so this returns before the pause and needs no turn of the clock.
  await checkAgreements(app);
  expect(app.layers.openCount).toBe(0);
});

test('an agreement that does not arrive is told, a question that fails is not', async () => {
  const { app, school, ended } = await askedForAgreement('agreement');
  school.faults.add({ path: 'AgreementAccept', status: 500 });
  app.layers.top?.close(true);
  await ended;
  expect(app.toasts.toast?.kind).toBe('error');
  app.toasts.close();
  // Now the question itself fails. It is merely logged, hence no toast.
  school.faults.add({ path: 'Agreements', status: 500 });
  await checkAgreements(app);
  expect(app.toasts.toast).toBeUndefined();
});

test('what closes the question otherwise is no agreement', async () => {
  const { app, ended, accepted } = await askedForAgreement('agreement');
  // Closing without a value gives undefined, which must send nothing.
  app.layers.top?.close();
  await ended;
  expect(accepted()).toBeUndefined();
});
