import { reaction } from 'mobx';
import type { Layers } from '#ui/layers.ts';

/** How long the browser may take to go back, in milliseconds. */
const PATIENCE = 1000;

/**
 * Keeps one entry in the browser's history for every open layer, so that the back button of phone
 * and browser closes the topmost.
 */
export function followHistory(layers: Layers) {
  /** Which entry of ours we stand on. After a reload the entries of the pages before it are left. */
  let depth = depthOf(history.state);
  /** Runs while we go back ourselves, because something was closed without the back button. */
  let travel: ReturnType<typeof setTimeout> | undefined;

  const goBack = (steps: number) => {
    history.go(-steps);
    // Steps inside a frame that is gone are entries too, but pass without an event.
    travel = setTimeout(goBack, PATIENCE, 1);
  };

  const sync = () => {
    if (travel) return;
    while (depth < layers.openCount) history.pushState({ depth: ++depth }, '');
    if (depth > layers.openCount) goBack(depth - layers.openCount);
  };

  window.addEventListener('popstate', async ({ state, hasUAVisualTransition }) => {
    const steps = travel ? 0 : depth - depthOf(state);
    clearTimeout(travel);
    travel = undefined;
    depth = depthOf(state);
    for (let step = 0; step < steps; step++) {
      const { top } = layers;
      const isFirst = layers.openCount === 1;
      // The first page stays where it is: going back from it leaves the app, if the page lets go.
      if (isFirst && (await top?.mayClose())) return history.back();
      if (isFirst || !(await layers.back())) break;
      // The swipe has moved the page out of sight already.
      if (hasUAVisualTransition) top?.remove();
    }
    sync();
  });
  // Only when all has closed that closes at once, or opens in its place.
  reaction(() => layers.openCount, sync, { delay: 1, fireImmediately: true });
}

function depthOf(state: { depth?: number } | null): number {
  return state?.depth ?? 0;
}
