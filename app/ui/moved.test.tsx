// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Layers } from './layers';
import { guardTaps, useMoved } from './moved';

const layers = new Layers();
guardTaps(document.body, layers);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Lets pending marks end while the timers are still fake. The body outlives `cleanup`, so a mark
  // left on it would stop taps in the next test.
  vi.runAllTimers();
  cleanup();
  vi.useRealTimers();
});

interface ListProps {
  names: string[];
  onOpen: (name: string) => void;
}

function List({ names, onOpen }: ListProps) {
  return (
    <div ref={useMoved<HTMLDivElement>(names)}>
      {names.map((name) => (
        <button key={name} type="button" onClick={() => onOpen(name)}>
          {name}
        </button>
      ))}
    </div>
  );
}

/**
 * A `detail` of 1 makes it a finger's tap; with 0 the guard lets the click through.
 */
const tap = () => fireEvent.click(screen.getByText('Chi'), { detail: 1 });

function show(...orders: string[][]) {
  const opened = vi.fn();
  const { rerender } = render(<List names={[]} onOpen={opened} />);
  for (const names of orders) {
    // Ends the mark of the order before, so that only the last change can stop a tap.
    vi.runAllTimers();
    rerender(<List names={names} onOpen={opened} />);
  }
  return opened;
}

test('a tap counts where rows have only been added below, not where the first have just come', () => {
  const opened = show(['Chi']);
  tap();
  expect(opened).not.toHaveBeenCalled();
  cleanup();
  const more = show(['An'], ['An', 'Chi']);
  tap();
  expect(more).toHaveBeenCalledOnce();
});

test('the first two of quick taps miss the child that has moved there, but who goes on gets through', () => {
  const opened = show(['An', 'Chi'], ['Chi']);
  // The taps at 0 and 200 ms are both dropped. The second one doesn't start the wait again, as the
  // change was already hit, so the tap at 600 ms gets through.
  for (let count = 1; count <= 2; count++) {
    tap();
    vi.advanceTimersByTime(200);
  }
  expect(opened).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText('Chi'));
  expect(opened, 'a screen reader aims at nothing that moves').toHaveBeenCalledOnce();
  vi.advanceTimersByTime(200);
  tap();
  expect(opened).toHaveBeenCalledTimes(2);
});

test('whatever opens or closes, the next tap is not for it', () => {
  const opened = show(['Chi']);
  // The list's own mark must be gone, so that only the one a new `scene` puts on the body can stop
  // the tap.
  vi.runAllTimers();
  layers.scene++;
  tap();
  expect(opened).not.toHaveBeenCalled();
});
