import { array, boolean, strictObject, string } from 'valibot';
import { bodyOf, endpoints } from '../service/endpoints';

/** Knows a few words that are often misspelt. */
export const assistant = endpoints();

const PATH = '/apis/g1/kids/zel/Zels';

assistant.post(`${PATH}/SpellingCorrection`, async (c) => {
  const text = await bodyOf(c, string());
  const found = [...text.matchAll(/\S+/g)].flatMap(({ 0: word, index }) => {
    // What hangs on a word comes back with it.
    const [, bare = '', behind = ''] = /^(.*?)([.,;:!?]*)$/u.exec(word) ?? [];
    const correctWord = WRONG[bare]?.map((right) => right + behind);
    return correctWord ? { startPst: index, endPst: index + word.length, word, correctWord } : [];
  });
  // The list travels as a text, without quotes around it.
  return c.text(JSON.stringify(found));
});

const WRONG: Record<string, string[]> = {
  ngũ: ['ngủ', 'ngữ'],
  ăng: ['ăn', 'ăng'],
  uốn: ['uống', 'uốn'],
  suât: ['suất', 'xuất'],
  nghoan: ['ngoan'],
  giõi: ['giỏi', 'dõi'],
  hocj: ['học'],
  vẻ: ['vẽ', 'vẻ', 'về'],
};

const Log = strictObject({
  ErrorSentence: array(string()),
  ListError: array(string()),
  RevisedSentence: string(),
  UseZelCheck: boolean(),
});
assistant.post(`${PATH}/InsertZelSpellcheck`, async (c) => {
  await bodyOf(c, Log);
  return c.json(true);
});
