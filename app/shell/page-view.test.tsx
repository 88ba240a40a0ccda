// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import { overlay } from '#ui/overlays/overlay.tsx';
import { Root } from './root';
import { defineScreen } from './screen';

// The queries on `screen` search the whole document, so a page left mounted by one test could
// answer for the next.
afterEach(cleanup);

test('what one value breaks can be left or tried again, and nothing else goes with it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { app, signIn } = testApp();
  signIn('teacher');
  // No host follows the scheme, so `new URL` throws. Odd reads this variable whenever it draws,
  // which lets the test mend or break it later without a new screen.
  let picture = 'https://';
  const Odd = () => new URL(picture).host;
  const first = defineScreen(
    () => ({}),
    () => 'The home',
  );
  const odd = defineScreen(() => ({}), Odd);
  void app.navigator.openScreen('home', async () => first);
  void app.navigator.openScreen('odd', async () => odd);
  render(<Root app={app} />);

  const retry = await screen.findByRole('button', { name: 'Thử lại' });
  expect(screen.getByRole('button', { name: 'Quay lại' })).toBeTruthy();
  expect(screen.getByText('The home')).toBeTruthy();
  // Changed before the click, because trying again loads the page anew and then draws Odd with the
  // value of that moment.
  picture = 'https://school.example';
  fireEvent.click(retry);
  expect(await screen.findByText('school.example')).toBeTruthy();

  picture = 'https://';
  // The same fault in a dialog reaches the boundary that Root puts round its layer: the dialog
  // goes, a toast tells of it, and the page below keeps its text.
  await openDialog(app.layers, { label: 'Odd' }, () => <Odd />);
  await waitFor(() => expect(app.toasts.toast?.kind).toBe('error'));
  expect(screen.getByText('school.example')).toBeTruthy();
});

test('a sheet or menu whose code cannot be fetched closes again, and says so', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { app, signIn } = testApp();
  signIn('teacher');
  render(<Root app={app} />);
  const open = overlay(() => Promise.reject(new Error('offline')));
  // The caller gets undefined and no rejection, so it needs no error handling of its own.
  expect(await open(app.layers, {}, () => null)).toBeUndefined();
  expect(app.layers.stack).toEqual([]);
  expect(app.toasts.toast?.kind).toBe('error');
});

test('a page knows what was typed on it until that is saved', async () => {
  const { app, signIn } = testApp();
  signIn('teacher');
  const form = defineScreen(
    () => ({}),
    () => (
      <>
        <input type="search" aria-label="Search" />
        <textarea aria-label="Words" />
      </>
    ),
  );
  void app.navigator.openScreen('form', async () => form);
  render(<Root app={app} />);
  const type = (field: string) => {
    fireEvent.input(screen.getByLabelText(field), { target: { value: 'Bé Bi' } });
    return app.layers.top?.unsaved;
  };
  await screen.findByLabelText('Words');
  // Typing in a search field isn't counted as unsaved work; typing in the text area is.
  expect(type('Search')).toBe(0);
  expect(type('Words')).toBe(1);
  const save = (work: () => Promise<void>) => app.task(work, { changes: ['messages'] });
  // Neither a save that fails nor a task that names no changes clears the count, so it stays 1.
  await save(async () => Promise.reject(new Error('offline')));
  await app.task(async () => {});
  expect(app.layers.top?.unsaved).toBe(1);
  // Typing during the save raises the count from 1 to 2, and that save must not clear it. The next
  // one, with nothing typed meanwhile, brings it to 0.
  await save(async () => void type('Words'));
  expect(app.layers.top?.unsaved).toBe(2);
  await save(async () => {});
  expect(app.layers.top?.unsaved).toBe(0);
});
