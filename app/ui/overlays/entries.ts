import { type SyntheticEvent, useRef } from 'react';
import type { ShownLayer } from '../layers';

type Entered = Pick<ShownLayer, 'unsaved'>;

/** Counts what is typed or ticked on a layer: for the element that holds it. */
export function watchEntries(layer: Entered) {
  return {
    onInput: ({ target }: SyntheticEvent) => {
      // A word to search for is no loss, nor is a choice between two lists.
      const isEntry = (target as Element).matches(
        '[data-fields] *, :not([type=search], [type=radio])',
      );
      if (isEntry) layer.unsaved++;
    },
    onClick: ({ target }: SyntheticEvent) => {
      // The buttons of a form enter ready words, or a day.
      const isEntry = (target as Element).closest('[role=checkbox], [data-fields] button');
      if (isEntry) layer.unsaved++;
    },
  };
}

/**
 * Keeps a tap beside an overlay, or one pull too many, from throwing away what was typed or ticked
 * in it. `watch` is for the element that holds the overlay.
 */
export function useEntries(layer: Entered, leave: () => void) {
  const typingIn = useRef<HTMLElement>(undefined);

  return {
    watch: {
      ...watchEntries(layer),
      onPointerDown: () => {
        const { activeElement } = document;
        const isField = activeElement?.matches('input, textarea');
        typingIn.current = isField ? (activeElement as HTMLElement) : undefined;
      },
    },
    leave: (reason?: unknown) => {
      const isTapBeside = reason === 'outside-press';
      if (layer.unsaved > 0 && (isTapBeside || reason === 'swipe')) return;
      // The keyboard is to go first.
      if (isTapBeside && typingIn.current) return typingIn.current.blur();
      leave();
    },
  };
}
