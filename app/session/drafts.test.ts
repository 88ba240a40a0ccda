/*
 * Follows one draft through the end of a session and sign-ins by two users.
 */
import { expect, it } from 'vitest';
import { testApp } from '#test-app.ts';

it('gives a draft back to its writer alone, also after a new sign-in', async () => {
  const { app, signIn } = testApp();
  signIn('teacher');
  const draft = app.drafts.at<string>('message 1');
  draft.content = 'Con ăn hết suất';
  expect(app.drafts.at('message 2').content).toBeUndefined();

  app.endExpiredSession();
  // The draft in hand is still the kept object, so what is added between sessions is found later.
  draft.content += ' rồi ạ';
  signIn('manager');
  expect(app.drafts.at('message 1').content).toBeUndefined();
  signIn('teacher');
  expect(app.drafts.at('message 1').content).toBe('Con ăn hết suất rồi ạ');
});
