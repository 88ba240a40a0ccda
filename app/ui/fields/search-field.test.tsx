// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SearchField } from './search-field';

// The field waits with `setTimeout`, so the fake clock must be in place before it is rendered.
beforeEach(() => void vi.useFakeTimers());
// Unmounts while the clock is still fake, so that the field clears its timeout on the clock that
// set it.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/** Types each text, or rests for as many milliseconds. */
function searchesAfter(steps: (string | number)[]): string[] {
  const searches: string[] = [];
  const { unmount } = render(<SearchField onSearch={(text) => searches.push(text)} />);
  for (const step of steps) {
    if (typeof step === 'number') vi.advanceTimersByTime(step);
    else fireEvent.change(screen.getByRole('searchbox'), { target: { value: step } });
  }
  // Unmounting comes before the leftover timers run: a search that outlived the field would show
  // up in the result, and one still waiting must not count.
  unmount();
  vi.runAllTimers();
  return searches;
}

// In the first case each change starts the 800 ms anew, so 799 and 1 complete only the pause after
// the last 'ba'.
test.each<[string, (string | number)[], string[]]>([
  ['once after a pause', ['b', 'ba', 'b', 'ba', 799, 1], ['ba']],
  ['not again when nothing changed', ['ba', 800, 'b', 'ba', 800], ['ba']],
  ['for the empty text when it was emptied', ['ba', 800, '', 800], ['ba', '']],
  ['not after the field has gone', ['ba', 500], []],
])('searches %s', (_case, steps, searches) => {
  expect(searchesAfter(steps)).toEqual(searches);
});

test('the search key searches at once, and not again after the pause', () => {
  const search = vi.fn();
  render(<SearchField onSearch={search} />);
  fireEvent.change(screen.getByRole('searchbox'), { target: { value: 'ba' } });
  fireEvent.submit(screen.getByRole('searchbox'));
  expect(search).toHaveBeenCalledWith('ba');
  // Would fire the timeout of the change, had the submit not cleared it.
  vi.runAllTimers();
  expect(search).toHaveBeenCalledOnce();
});
