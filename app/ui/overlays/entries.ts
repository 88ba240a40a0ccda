import { type SyntheticEvent, useRef } from 'react';

/**
 * Keeps a tap beside an overlay, or one pull too many, from throwing away what was typed or ticked
 * in it. `watch` is for the element that holds the overlay.
 */
export function useEntries(leave: () => void) {
  const hasEntries = useRef(false);
  const typingIn = useRef<HTMLElement>(undefined);

  return {
    watch: {
      onPointerDown: () => {
        const { activeElement } = document;
        const isField = activeElement?.matches('input, textarea');
        typingIn.current = isField ? (activeElement as HTMLElement) : undefined;
      },
      onInput: ({ target }: SyntheticEvent) => {
        // A word to search for is no loss.
        if (!(target as Element).matches('[type=search]')) hasEntries.current = true;
      },
      onClick: ({ target }: SyntheticEvent) => {
        // The buttons of a form enter ready words, or a day.
        const isEntry = (target as Element).closest('[role=checkbox], [data-fields] button');
        if (isEntry) hasEntries.current = true;
      },
    },
    leave: (reason?: unknown) => {
      const isTapBeside = reason === 'outside-press';
      if (hasEntries.current && (isTapBeside || reason === 'swipe')) return;
      // The keyboard is to go first.
      if (isTapBeside && typingIn.current) return typingIn.current.blur();
      leave();
    },
  };
}
