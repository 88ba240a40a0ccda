// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useMovedRows } from './moved-rows';

// The fake clock also replaces `Date`, which `useMovedRows` compares, so the test can pass its
// time span without waiting.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

interface ListProps {
  state: Parameters<typeof useMovedRows>[0];
  names: string[];
  onOpen: (name: string) => void;
}

function List({ state, names, onOpen }: ListProps) {
  return (
    <div onClickCapture={useMovedRows(state, names)}>
      {names.map((name) => (
        <button key={name} type="button" onClick={() => onOpen(name)}>
          {name}
        </button>
      ))}
    </div>
  );
}

// The last column says whether the first tap counts. 'Chi' in the place of 'An' is a move; 'Chi'
// after 'An' lies beyond the old single row and is none. In the third case no refresh was running.
test.each<[string, ListProps['state'], string[], boolean]>([
  ['a reply has put another child there', 'refreshing', ['Chi'], false],
  ['a reply has only brought more', 'refreshing', ['An', 'Chi'], true],
  ['she has filtered the list herself', 'end', ['Chi'], true],
])('a tap right after %s', (_case, state, names, counts) => {
  const opened = vi.fn();
  const { rerender } = render(<List state={state} names={['An']} onOpen={opened} />);
  rerender(<List state="end" names={names} onOpen={opened} />);
  fireEvent.click(screen.getByText('Chi'));
  expect(opened).toHaveBeenCalledTimes(counts ? 1 : 0);
  // 500 ms is past the 400 ms in which taps are dropped, so the second one counts in every case.
  vi.advanceTimersByTime(500);
  fireEvent.click(screen.getByText('Chi'));
  expect(opened).toHaveBeenCalledTimes(counts ? 2 : 1);
});
