/*
 * Tests CriterionTemplates against the school of testApp, whose faults make chosen requests fail,
 * lag or lose their answer. They cover hearts, added and changed sentences, and changes by
 * colleagues. Most compare what rows show at once with what a fresh read brings, since the list
 * shows a tap before the service has it.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import type { CriterionText } from '../editor/criterion-text';
import { readCriteria, updateCommentTemplate } from '../requests';
import { chooseTemplate } from './template-sheets';
import { CriterionTemplates } from './templates';

/**
 * Waits for the first read, so that each test begins with the sentences in place. The functions
 * hearts and texts read the rows anew at each call.
 */
async function open() {
  const { app, school, signIn } = testApp({ children: 25 });
  signIn('teacher');
  const criteria = await readCriteria(app, new AbortController().signal);
  const { CommentCriteriaId = '' } = criteria.find((one) => one.DictionaryKey === 2) ?? {};
  const templates = new CriterionTemplates(app, CommentCriteriaId);
  await templates.want();
  const hearts = () => templates.rows.map(({ IsFavorite }) => IsFavorite ?? false);
  const texts = () => templates.rows.map(({ CommentContent }) => CommentContent);
  return { app, faults: school.faults, templates, hearts, texts };
}

test('a heart that the service refuses goes back', async () => {
  const { faults, templates, hearts } = await open();
  const [first] = templates.rows;
  if (!first) throw new Error('No templates');
  expect(hearts()).toEqual([false, false, true, false]);
  await templates.favour(first, true);
  expect(hearts()).toEqual([true, false, true, false]);
  faults.add({ path: 'Favorite', status: 500 });
  // The copy has to say true, because first dates from before the first tap, and favour falls back
  // to the state of the template it is given.
  await templates.favour({ ...first, IsFavorite: true }, false);
  expect(hearts()).toEqual([true, false, true, false]);
});

test('a sentence is added at the end or takes the place of the old one', async () => {
  const { faults, templates, texts } = await open();
  const [first, ...others] = texts();
  // A fault is used up by one request: the first save fails and the same one succeeds right after.
  faults.add({ path: 'CommentTemplates', method: 'POST', status: 500 });
  expect(await templates.save('Con uống sữa')).toBe(false);
  expect(await templates.save('Con uống sữa')).toBe(true);
  expect(texts()).toEqual([first, ...others, 'Con uống sữa']);
  expect(await templates.save('Con ăn hai bát', templates.rows[0])).toBe(true);
  expect(texts()).toEqual(['Con ăn hai bát', ...others, 'Con uống sữa']);
});

test('what a colleague has made of a sentence shows before it is replaced', async () => {
  const { app, templates, texts } = await open();
  const [first = {}] = templates.rows;
  // Goes past templates straight to the service, as a colleague's change would, so the list here
  // still has the old sentence.
  await updateCommentTemplate(app, first, 'Con ăn hết suất');
  expect(await templates.save('Con ăn hai bát', first)).toBe(false);
  expect(texts()[0]).toBe('Con ăn hết suất');
  // The refused save has put the colleague's sentence into the list, so latest now gives a version
  // that matches the service's.
  expect(await templates.save('Con ăn hai bát', templates.latest(first))).toBe(true);
  await templates.all.refresh();
  expect(texts()[0]).toBe('Con ăn hai bát');
});

test('what a colleague has made of a sentence shows when they are opened again', async () => {
  const { app, templates, texts } = await open();
  const [first = {}] = templates.rows;
  await updateCommentTemplate(app, first, 'Con ăn hết suất');
  // Not awaited, since it would go on until the sheet is closed. Only templates is needed of the
  // field as long as nothing is picked.
  void chooseTemplate(app, { templates } as CriterionText);
  expect(texts()[0], 'the known ones show meanwhile').toBe(first.CommentContent);
  await vi.waitFor(() => expect(texts()[0]).toBe('Con ăn hết suất'));
});

test('a heart tapped twice ends as the last tap wants it', async () => {
  const { faults, templates, hearts } = await open();
  // Reads the row at the moment of the tap, so a second tap sees the heart that the first has just
  // set and turns it back.
  const tapFirst = () => {
    const [first] = templates.rows;
    return templates.favour(first ?? {}, !first?.IsFavorite);
  };
  faults.add({ path: 'Favorite', delay: 20 });
  // From false, two taps go to true and back to false, even though the first is still being saved
  // when the second comes.
  await Promise.all([tapFirst(), tapFirst()]);
  await templates.all.refresh();
  expect(hearts()).toEqual([false, false, true, false]);
  faults.add({ path: 'Favorite', cut: true });
  // Three taps end at true. The lost answer of one request must change neither that nor what the
  // service has in the end.
  await Promise.all([tapFirst(), tapFirst(), tapFirst()]);
  expect(hearts()).toEqual([true, false, true, false]);
  await templates.all.refresh();
  expect(hearts()).toEqual([true, false, true, false]);
});

test('a heart stays as it was tapped while the sentences are read again', async () => {
  const { faults, templates, hearts } = await open();
  faults.add({ path: 'Favorite', delay: 50 });
  const [first = {}] = templates.rows;
  // Begins before the tap, and its answer comes before the slow heart is saved, so it brings the
  // old state. The pending heart has to cover it.
  void templates.refresh();
  const saving = templates.favour(first, true);
  await vi.waitFor(() => expect(templates.all.loading).toBe(false));
  expect(hearts()[0]).toBe(true);
  await saving;
  await templates.refresh();
  expect(hearts()[0]).toBe(true);
});

test('a sentence whose answer was lost is there once', async () => {
  const { faults, templates, texts } = await open();
  const before = texts();
  faults.add({ path: 'CommentTemplates', method: 'POST', cut: true });
  const saving = templates.save('Con uống sữa');
  // The check that follows the lost answer fails as well, so the save can't tell what became of
  // the sentence and gives false.
  faults.add({ path: 'CommentTemplates', method: 'GET', status: 500 });
  expect(await saving).toBe(false);
  expect(await templates.save('Con uống sữa')).toBe(true);
  // The fresh read shows what the service holds: a second copy would turn up here even if the list
  // had hidden it.
  await templates.all.refresh();
  expect(texts()).toEqual([...before, 'Con uống sữa']);
});
