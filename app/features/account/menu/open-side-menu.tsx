import type { App } from '#app.ts';
import type { TabShell } from '#shell/tab-shell.tsx';
import { type OverlayOptions, overlay } from '#ui/overlays/overlay.tsx';

export interface SideMenuOptions extends OverlayOptions {
  app: App;
}

const openMenu = overlay<SideMenuOptions>(async () => (await import('./side-menu')).SideMenu);

/** Opens the account's menu at the left edge, over the home of the newer or the branch area. */
export async function openSideMenu(app: App, shell: TabShell) {
  shell.barVisible = false;
  await openMenu(app.layers, { app }, () => null);
  shell.barVisible = true;
}
