/*
 * Checks how the names of poses are matched and what a user reads when a photo is refused.
 */
import { expect, test } from 'vitest';
import { refusalText } from './capture/refusal';
import { photosByPose } from './poses';

test('photos find their poses however these are written; a later one replaces an earlier one', () => {
  const image = (type: string, imageUrl: string) => ({ type, imageUrl });
  // "x" is no pose and is dropped. "up" and the "Up" added below are the same pose, so "e" takes
  // the place of "a".
  const images = [image('up', 'a'), image('LEFT', 'b'), image('other_2', 'c'), image('x', 'd')];
  expect(photosByPose([...images, image('Up', 'e')])).toEqual({ Up: 'e', Left: 'b', Other_2: 'c' });
});

const child = { isChild: true, fromLibrary: false, honorific: 'Cô' };
test.each([
  [
    { ...child, code: 12, pose: 'Up' },
    'Ảnh khuôn mặt không đúng góc nhìn lên.\nCô vui lòng chụp lại ảnh cho con nhé.',
  ],
  [
    { ...child, code: 12, pose: 'Other_1', fromLibrary: true },
    'Ảnh khuôn mặt không đúng loại.\nCô vui lòng chọn ảnh khác để tải lên hoặc chụp ảnh mới cho con nhé.',
  ],
  [
    { isChild: false, fromLibrary: false, honorific: 'Thầy', code: 7, pose: 'Up' },
    'Thầy vui lòng chụp lại ảnh nhé.',
  ],
] as const)('a refused photo: %o', (refusal, text) => {
  // Code 7 stands for those without a known reason: the advice is then the whole text.
  expect(refusalText(refusal)).toBe(text);
});
