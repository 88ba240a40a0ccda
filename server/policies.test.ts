/*
 * Builds the page's policy from settings read out of small environments, and checks that the hosts
 * for push messages and for events appear only with the key of each.
 */
import { expect, test } from 'vitest';
import { pagePolicy } from './policies';
import { readSettings } from './settings';

const project = {
  FIREBASE_PROJECT_ID: 'school',
  FIREBASE_API_KEY: 'key',
  FIREBASE_APP_ID: '1:2:web:3',
  FIREBASE_SENDER_ID: '2',
};

test.each([
  ['nothing', {}, false, false],
  ['the project alone', project, false, false],
  ['push messages', { ...project, FIREBASE_PUSH_KEY: 'B' }, true, false],
  ['events', { ...project, FIREBASE_MEASUREMENT_ID: 'G' }, false, true],
])('with %s set, the page reaches only the hosts of that', (_, env, forPush, forEvents) => {
  const policy = pagePolicy(readSettings(env));
  expect(policy.includes('https://fcmregistrations.googleapis.com')).toBe(forPush);
  // The pattern can't pass a semicolon, so a host named in another directive doesn't count.
  expect(/connect-src [^;]*google-analytics/.test(policy)).toBe(forEvents);
  expect(/script-src 'self' https:/.test(policy)).toBe(forEvents);
});
