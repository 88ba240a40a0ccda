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
    if (hasLess) document.activeElement?.scrollIntoView({ block: 'nearest' });
    window.scrollTo(0, 0);
  });
}
