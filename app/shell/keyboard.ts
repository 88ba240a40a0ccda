/**
 * An iPhone lays its keyboard over the page, and pushes the page up until the field shows. Here the
 * app takes the room that is left instead.
 */
export function keepAboveKeyboard(app: HTMLElement) {
  const { visualViewport: view } = window;
  view?.addEventListener('resize', () => {
    // She has zoomed in, and moves what she sees.
    if (view.scale > 1) return;
    const hasLess = view.height < app.clientHeight;
    app.style.height = `${view.height}px`;
    const field = document.activeElement;
    // What begins above stays where she reads it: iOS 15 would show its beginning.
    if (hasLess && field && topOf(field) > topOf(app)) field.scrollIntoView({ block: 'nearest' });
    window.scrollTo(0, 0);
  });
}

const topOf = (element: Element) => element.getBoundingClientRect().top;
