import { type FocusEvent, useEffect, useRef } from 'react';

/**
 * Cards grow when their values have been saved. The field in which the next ones are typed keeps
 * its place on the screen meanwhile, and with it whatever a finger is aiming at.
 */
export function useSteadyField() {
  const letGo = useRef(() => {});
  useEffect(() => () => letGo.current(), []);
  return {
    onFocus: ({ target }: FocusEvent) => {
      letGo.current();
      letGo.current = hold(target);
    },
    onBlur: () => letGo.current(),
  };
}

function hold(field: Element): () => void {
  const scroller = scrollerOf(field);
  const content = scroller?.lastElementChild;
  if (!content) return () => {};
  const place = () => field.getBoundingClientRect().top;
  let top = place();
  const follow = () => {
    top = place();
  };
  const watcher = new ResizeObserver(() => {
    if (field.isConnected) scroller.scrollTop += place() - top;
    follow();
  });
  watcher.observe(content);
  scroller.addEventListener('scroll', follow);
  return () => {
    watcher.disconnect();
    scroller.removeEventListener('scroll', follow);
  };
}

function scrollerOf(element: Element): Element | null {
  const parent = element.parentElement;
  if (!parent || getComputedStyle(parent).overflowY === 'auto') return parent;
  return scrollerOf(parent);
}
