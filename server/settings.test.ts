/*
 * Reads settings from small environments: first the links that fall back to a default, then wrong
 * values, which must throw an error with the setting's name and value.
 */
import { expect, test } from 'vitest';
import { readSettings } from './settings';

test('links that no setting names lead to the sample, or to the site of the school service', () => {
  const { links } = readSettings({}).page;
  expect(links).toMatchObject({ questions: '/sample/documents/questions', store: '/' });
  const env = { SCHOOL_SERVICE: 'https://school.example/', PRIVACY_POLICY: 'https://a.example/b' };
  expect(readSettings(env).page.links).toMatchObject({
    questions: 'https://school.example',
    privacy: 'https://a.example/b',
    store: '/',
  });
});

test.each([
  ['PORT', '80x'],
  ['PORT', '70000'],
  ['SAMPLE_CHILDREN', '0'],
  ['BEHIND_PROXY', 'yes'],
  ['SCHOOL_SERVICE', 'https://school.example/apis'],
  ['FACE_SERVICE', 'https://faces.example'],
  ['FACE_SERVICE_CA', 'package.json'],
  ['API_GENERATION', 'g3'],
  ['STORE_PAGE', 'javascript:alert(1)'],
  ['IDENTITY_SITE', 'school.example'],
  ['FIREBASE_PROJECT_ID', ''],
  ['SUPPORT_MAILBOX', 'help@school.example?cc=x'],
])('%s=%s stops the start and says which setting is wrong', (name, value) => {
  // The push key makes the project id needed, so that an empty one is refused. The other wrong
  // values are read before Firebase, so their errors come first.
  expect(() => readSettings({ FIREBASE_PUSH_KEY: 'key', [name]: value })).toThrow(
    `${name} is "${value}", but must be`,
  );
});
