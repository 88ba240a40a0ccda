// @vitest-environment happy-dom
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import { overlay } from '#ui/overlays/overlay.tsx';
import { Root } from './root';
import { defineScreen } from './screen';

test('what one value breaks can be left or tried again, and nothing else goes with it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { app, signIn } = testApp();
  signIn('teacher');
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
  picture = 'https://school.example';
  fireEvent.click(retry);
  expect(await screen.findByText('school.example')).toBeTruthy();

  picture = 'https://';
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
  expect(await open(app.layers, {}, () => null)).toBeUndefined();
  expect(app.layers.stack).toEqual([]);
  expect(app.toasts.toast?.kind).toBe('error');
});
