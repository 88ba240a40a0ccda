// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { Layers } from '../layers';
import { chooseOption } from './choose-option';
import { confirm } from './confirm';
import { Cover, CoverView } from './cover';

let layers: Layers;

/**
 * The least page that can show layers: it draws the content of each one on the stack and redraws
 * when the stack changes. Its button gives the focus a place to return to.
 */
const Page = observer(() => (
  <>
    <button type="button">Page</button>
    {layers.stack.map(({ id, content }) => (
      <Fragment key={id}>{content}</Fragment>
    ))}
  </>
));

// `layers` must be set before `render`, because `Page` reads it while drawing.
beforeEach(() => {
  layers = new Layers();
  render(<Page />);
  screen.getByText('Page').focus();
});
// Without this the next test would find two buttons named 'Page', and `getByText` would throw.
afterEach(cleanup);

/**
 * Waits for the button, because the view of an overlay is imported on first use and comes later
 * than the call.
 */
const tap = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));

// Going back resolves the dialog with undefined, which `confirm` turns into false, the same as a
// no.
it.each([
  ['a yes', () => tap('Đồng ý'), true],
  ['a no', () => tap('Không'), false],
  ['going back', () => layers.back(), false],
])('answers a question by %s', async (_, answer, expected) => {
  // Not awaited yet: the promise settles only after `answer`, so waiting here would hang the test.
  const question = confirm(layers, { title: 'Đăng xuất?' });
  await screen.findByRole('dialog', { name: 'Đăng xuất?' });
  await answer();
  expect(await question).toBe(expected);
  // The layer may outlast the answer, since the view removes it only when the dialog has finished
  // closing.
  await waitFor(() => expect(layers.stack).toEqual([]));
});

it('takes the focus, so that no button has it, and gives it back', async () => {
  const question = confirm(layers, { title: 'Đăng xuất?' });
  const dialog = await screen.findByRole('dialog');
  await waitFor(() => expect(document.activeElement).toBe(dialog));
  await tap('Không');
  await question;
  await waitFor(() => expect(document.activeElement).toBe(screen.getByText('Page')));
});

it('closes only the topmost overlay by the escape key', async () => {
  void confirm(layers, { title: 'Below' });
  await screen.findByRole('dialog', { name: 'Below' });
  void confirm(layers, { title: 'Above' });
  await screen.findByRole('dialog', { name: 'Above' });
  // Sent to the body, so that the key belongs to neither dialog. The lower one stays because
  // `leave` compares its layer's id with that of the top one.
  fireEvent.keyDown(document.body, { key: 'Escape' });
  await waitFor(() => expect(screen.queryByText('Above')).toBeNull());
  expect(layers.openCount).toBe(1);
});

it('offers options in their groups, with a tick on the current one', async () => {
  const choice = chooseOption(layers, {
    title: 'Chọn lớp',
    selected: 'a',
    options: [
      { value: 'a', label: 'Mầm', group: 'Lớp chính' },
      { value: 'b', label: 'Chồi', group: 'Lớp chính', disabled: true },
      { value: 'c', label: 'Vẽ', group: 'Lớp năng khiếu' },
    ],
  });
  // A `section` counts as a region only when it has a name; here that is its group.
  const groups = await screen.findAllByRole('region');
  expect(groups.map((group) => group.textContent)).toEqual([
    'Lớp chínhMầmChồi',
    'Lớp năng khiếuVẽ',
  ]);
  expect(screen.getByRole('button', { current: true }).textContent).toBe('Mầm');
  // This option is disabled, so the tap must do nothing. If it did count, the choice would resolve
  // with 'b' instead of 'c'.
  await tap('Chồi');
  await tap('Vẽ');
  expect(await choice).toBe('c');
});

it('ends the typing in a text that is being sent', () => {
  const cover = new Cover();
  render(
    <>
      <textarea aria-label="Text" />
      <CoverView cover={cover} />
    </>,
  );
  const text = screen.getByLabelText('Text');
  text.focus();
  // `act` runs the layout effect that takes the focus away before the next line looks. `void`
  // drops the function that `show` returns; the cover isn't ended here.
  act(() => void cover.show());
  expect(document.activeElement).not.toBe(text);
});
