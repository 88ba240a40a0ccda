// What we use and iOS 15.5 and Chrome 102 don't have yet. Imported before all else.

addMissing(Array.prototype, {
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return [...this].sort(compare);
  },
});

addMissing(AbortSignal, {
  timeout(patience: number) {
    const controller = new AbortController();
    setTimeout(() => controller.abort(new DOMException('Too late', 'TimeoutError')), patience);
    return controller.signal;
  },
  any(signals: AbortSignal[]) {
    const controller = new AbortController();
    for (const signal of signals) {
      const follow = () => controller.abort(signal.reason);
      if (signal.aborted) follow();
      signal.addEventListener('abort', follow);
    }
    return controller.signal;
  },
});

function addMissing(object: object, functions: Record<string, unknown>) {
  for (const [name, value] of Object.entries(functions)) {
    if (!(name in object)) Object.defineProperty(object, name, { value });
  }
}
