/*
 * Runs `changePicture` against the sample school, with the choosing and the cutting replaced,
 * since both need a user. The upload in between is the real one, so the test can compare the
 * address with the child's own record.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { changePicture } from './change-picture';
import { choosePhotos } from './choose-photos';
import { cropPhoto } from './cropper/crop-photo';

vi.mock('./choose-photos', () => ({ choosePhotos: vi.fn() }));
vi.mock('./cropper/crop-photo', () => ({ cropPhoto: vi.fn() }));

const photo = new File(['…'], 'chosen.jpg');
const square = new File(['…'], 'square.jpg', { type: 'image/jpeg' });

/**
 * Plays a user who saves at once: it hands the square to the callback, as the real cropper does.
 */
const saveSquare: typeof cropPhoto = async (_layers, _photo, save) => {
  await save(square);
  return 'saved';
};

function signedIn() {
  const { app, school, signIn } = testApp({ children: 20 });
  signIn('teacher');
  const [child] = school.schools[0].children;
  if (!child) throw new Error('The school has no children');
  return { app, school, child };
}

test('after another choice, the child has the picture that was cut', async () => {
  const { app, child } = signedIn();
  vi.mocked(choosePhotos).mockResolvedValue([photo]);
  // The first round answers "another" without saving, which makes `changePicture` start over; the
  // second saves. Hence two choices but one address.
  vi.mocked(cropPhoto).mockResolvedValueOnce('another').mockImplementationOnce(saveSquare);
  const address = await changePicture(app, 'Students', child.StudentId);
  expect(choosePhotos).toHaveBeenCalledTimes(2);
  expect(address).toBe(child.StudentAvatar);
  expect(address).toMatch('/sample/files/');
  expect(app.toasts.toast?.text).toBe('Cập nhật ảnh thành công!');
});
