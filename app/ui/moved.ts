import { reaction } from 'mobx';
import { useLayoutEffect, useRef } from 'react';
import type { Layers } from './layers';

/** How long a thumb may still be on its way to what stood there before. */
export const REACTION = 300;
/** Counted in steps: a pause, in which a busy phone lets taps wait, is only one of them. */
const STEP = 50;

interface Change {
  wasHit?: boolean;
  timer?: ReturnType<typeof setInterval>;
}

/** The newest change of each place. */
const changes = new WeakMap<Element, Change>();

/**
 * Something else lies under the thumb there: for a moment, nothing in it can be tapped. `base.css`
 * lets taps pass through its buttons, links and fields, and `guardTaps` stops them below.
 */
export function markMoved(place: HTMLElement) {
  clearInterval(changes.get(place)?.timer);
  const change = {};
  changes.set(place, change);
  place.toggleAttribute('data-moved', true);
  // Nobody has seen it before it is drawn, which takes a busy phone a while.
  const onDrawn = () => changes.get(place) === change && endSoon(place, change);
  requestAnimationFrame(() => requestAnimationFrame(onDrawn));
}

function endSoon(place: Element, change: Change) {
  clearInterval(change.timer);
  let time = 0;
  change.timer = setInterval(() => {
    time += STEP;
    if (time < REACTION) return;
    clearInterval(change.timer);
    place.toggleAttribute('data-moved', false);
  }, STEP);
}

/**
 * Marks its element when the things with these keys come, or when their order changes. More at the
 * end move nothing. `visible` leaves out those that no thumb can be on its way to.
 */
export function useMoved<Place extends HTMLElement>(
  keys: readonly unknown[],
  visible = (all: readonly unknown[]) => all,
) {
  const place = useRef<Place>(null);
  const before = useRef(keys);
  const old = visible(before.current);
  useLayoutEffect(() => {
    if (keys === before.current) return;
    const now = visible(keys);
    const isMoved = old[0] !== now[0] || old.some((key, index) => key !== now[index]);
    before.current = keys;
    if (isMoved && place.current) markMoved(place.current);
  });
  return place;
}

/** The one guard of all taps: none hits what has just come, gone or moved, whatever opens or closes. */
export function guardTaps(page: HTMLElement, layers: Layers) {
  reaction(
    () => layers.scene,
    () => markMoved(page),
  );
  for (const kind of ['mousedown', 'click'] as const) {
    addEventListener(kind, dropMisled, { capture: true });
  }
  addEventListener('click', markReplaced);
}

/** What a tap itself has brought under the thumb isn't what the second of two quick ones is for. */
function markReplaced({ target, detail, clientX, clientY }: MouseEvent) {
  if (detail === 0) return;
  const below = document.elementFromPoint(clientX, clientY);
  const now = below?.closest<HTMLElement>('a, button, label, input, textarea, select');
  if (now && !now.contains(target as Element)) markMoved(now);
}

function dropMisled(event: MouseEvent) {
  const { target, detail } = event;
  const isByFinger = detail > 0;
  if (!isByFinger || !(target instanceof Element) || !target.closest('[data-moved]')) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  for (const place of document.querySelectorAll('[data-moved]')) {
    const change = changes.get(place);
    if (!change || change.wasHit || !place.contains(target)) continue;
    // The second of two quick taps is still to come. Who goes on tapping gets through.
    change.wasHit = true;
    endSoon(place, change);
  }
}
