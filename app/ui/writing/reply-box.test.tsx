// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { ReplyBox } from './reply-box';

// A box left in the document would make getByText and getByRole find more than one match in the
// next case.
afterEach(cleanup);

/**
 * Both must match ready replies of the box letter for letter, or the one already in the text would
 * not be replaced.
 */
const first = 'Cô nhận thông tin mẹ nhé.';
const second = 'Cô sẽ chú ý mẹ nhé.';

// A ready reply at the end is swapped, other text is kept, and just one space stands between the
// two.
test.each([
  ['', second],
  [first, second],
  ['Con ngủ ngon ạ. ', `Con ngủ ngon ạ. ${second}`],
  [`Con ngủ ngon ạ. ${first}`, `Con ngủ ngon ạ. ${second}`],
])('a quick reply makes of %j: %j', (text, expected) => {
  const onText = vi.fn();
  const nothing = () => {};
  render(
    <ReplyBox
      {...{ text, photo: undefined, onText }}
      onAddPhoto={nothing}
      onRemovePhoto={nothing}
      onSend={nothing}
    />,
  );
  fireEvent.click(screen.getByText(second));
  expect(onText).toHaveBeenCalledWith(expected);
});

test.each([
  ['', undefined, 0],
  ['  \n', undefined, 0],
  ['Dạ vâng', undefined, 2],
  ['', '/photo.jpg', 2],
])('with the text %j and the photo %j it sends %j times', (text, photo, times) => {
  const onSend = vi.fn();
  const nothing = () => {};
  render(
    <ReplyBox
      {...{ text, photo, onSend }}
      onText={nothing}
      onAddPhoto={nothing}
      onRemovePhoto={nothing}
    />,
  );
  const field = screen.getByRole('textbox');
  // The first two keys must send nothing. The plain Enter and the button each send once, which
  // makes 2, as the fixed props leave the text in place.
  fireEvent.keyDown(field, { key: 'Enter', isComposing: true });
  fireEvent.keyDown(field, { key: 'Enter', shiftKey: true });
  fireEvent.keyDown(field, { key: 'Enter' });
  const button = screen.queryByRole('button', { name: 'Gửi' });
  if (button) fireEvent.click(button);
  expect(onSend).toHaveBeenCalledTimes(times);
});
