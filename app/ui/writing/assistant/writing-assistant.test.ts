/*
 * Runs the assistant against the sample school's service, from typing through marks and preview to
 * the log of what became of the suggestions. The helper write sets up an app with a signed-in
 * teacher and a text kept outside the assistant. Its type moves the faked clock past the rest and
 * then waits for the answer, so marks can be checked right after it.
 */
import { observable, runInAction } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { WritingAssistant } from './writing-assistant';

beforeEach(() => {
  // Only these two are faked. setImmediate must stay real, or answered would never end.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(() => vi.useRealTimers());

/** Until the service, which is in this process, has answered what it was asked. */
async function answered() {
  for (let turn = 0; turn < 20; turn++) await new Promise(setImmediate);
}

/**
 * The text is observable so that the assistant's computed marks and preview follow each write.
 */
function write(first = '') {
  const { app, school, signIn } = testApp();
  signIn('teacher');
  const written = observable({ text: first });
  const assistant = new WritingAssistant(app, {
    read: () => written.text,
    write: (text) => runInAction(() => Object.assign(written, { text })),
  });
  const marked = () => assistant.marks.map(({ start, end }) => written.text.slice(start, end));
  const logs = () => school.log.filter(({ path }) => path.endsWith('InsertZelSpellcheck'));
  /** Types, rests and gives the service its time. */
  const type = async (text: string) => {
    // 700 is just the rest that the assistant waits, so the check starts here; a smaller step
    // would leave it pending.
    assistant.type(text);
    vi.advanceTimersByTime(700);
    await answered();
  };
  return { assistant, school, written, marked, logs, type };
}

// Words are split at white space only, so "ngũ," and "ngũ." are two words with their punctuation.
// Double spaces and line breaks must come through the replacement unchanged.
test.each([
  ['Bé ngũ ngon', ['ngũ'], 'Bé ngủ ngon'],
  ['Bé ăng  hết suât', ['ăng', 'suât'], 'Bé ăn  hết suất'],
  ['Hôm nay\nbé giõi\nlắm', ['giõi'], 'Hôm nay\nbé giỏi\nlắm'],
  ['Bé ngũ, rồi ngũ.', ['ngũ,', 'ngũ.'], 'Bé ngủ, rồi ngủ.'],
  ['ngũ', ['ngũ'], 'ngủ'],
  ['Bé ngoan', [], 'Bé ngoan'],
])('%j: marks %j and offers %j', async (text, words, corrected) => {
  const { marked, type, written, assistant } = write();
  await type(text);
  expect(marked()).toEqual(words);
  expect(written.text).toBe(text);
  assistant.openPreview();
  assistant.apply();
  expect(written.text).toBe(corrected);
});

test('the choice for a word counts wherever it stands', async () => {
  const { assistant, type, written } = write();
  await type('Bé vẻ nhà, vẻ cây');
  assistant.openPreview();
  assistant.choose('vẻ', 'về');
  assistant.apply();
  expect(written.text).toBe('Bé về nhà, về cây');
});

test('a slow or failing service changes nothing of what is typed meanwhile', async () => {
  const { assistant, school, marked, type, written } = write();
  school.faults.add({ path: 'SpellingCorrection', status: 500 });
  await type('Bé ngũ');
  expect(marked()).toEqual([]);
  school.faults.clear();

  // The check of "Bé ngũ" has begun when the longer text is typed. Its answer still marks "ngũ" in
  // the new text, while "ăng" has no mark because the clock doesn't move on to its own check.
  assistant.type('Bé ngũ');
  vi.advanceTimersByTime(700);
  assistant.type('Bé ngũ và ăng');
  await answered();
  expect(marked()).toEqual(['ngũ']);
  assistant.openPreview();
  assistant.apply();
  expect(written.text).toBe('Bé ngủ và ăng');
});

test('a preview that was left is told of with the text that is sent', async () => {
  const { assistant, type, logs } = write();
  await type('Bé ngũ');
  // Nothing has been previewed and left yet, so this sends no log. Typing during the preview
  // writes the text before it skips, which is why the log holds "Bé ngũ ngon". The last of the
  // three reports finds the log already taken.
  assistant.report();
  assistant.openPreview();
  assistant.type('Bé ngũ ngon');
  expect(assistant.isPreviewing).toBe(false);
  await type('Bé ngủ ngon');
  assistant.report();
  assistant.report();
  await answered();
  expect(logs()).toHaveLength(1);
  expect(logs()[0]?.body).toMatchObject({
    ErrorSentence: ['Bé ngũ ngon'],
    RevisedSentence: 'Bé ngủ ngon',
    UseZelCheck: false,
  });
});
