/*
 * Shows the account menu as a drawer that slides in from the left. It makes its own AccountMenu
 * from the app in the options and splits the entries into two cards, workplace and features. The
 * layer governs its life: leaving starts the closing, and the layer is removed once the drawer has
 * finished moving. Entries and signing out go through closeFirst, while changing role or picture
 * acts directly.
 */
import { Drawer } from '@base-ui/react/drawer';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Area } from '#session/roles.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { SegmentedSwitch } from '#ui/fields/segmented-switch.tsx';
import type { OverlayViewProps } from '#ui/overlays/overlay.tsx';
import { AccountMenu, type MenuEntry } from './account-menu';
import { EntryRow } from './entry-row';
import type { SideMenuOptions } from './open-side-menu';
import { Person } from './person';
import styles from './side-menu.module.css';

export const SideMenu = observer(
  ({ layer, options, leave, place }: OverlayViewProps<SideMenuOptions>) => {
    // The initialiser runs once per mount, so later renders keep the same menu instead of building
    // a new one.
    const [menu] = useState(() => new AccountMenu(options.app));
    // Wraps an action so that the drawer closes before it runs, and whatever it opens does not
    // come up beneath an open menu. The check of layer.open makes a second tap during the closing
    // do nothing: the first tap has closed the layer already.
    const closeFirst = (open: () => unknown) => () => {
      if (!layer.open) return;
      layer.close();
      open();
    };
    // The values are areas, so menu.area marks the current one. changeRole ignores the value
    // picked and simply switches sides, which works because there are just two choices.
    const roles: { value: Area; label: string }[] = [
      { value: 'branch', label: t('Quản lý') },
      { value: 'newer', label: t('Giáo viên') },
    ];
    // Icons are distinct within a section, so they can serve as keys. The open given after the
    // spread replaces the entry's own with the wrapped one.
    const section = (title: string, entries: MenuEntry[]) => (
      <section>
        <h3 className={styles.heading}>{title}</h3>
        <div className={styles.card}>
          {entries.map((entry) => (
            <EntryRow key={entry.icon} {...entry} open={closeFirst(entry.open)} />
          ))}
        </div>
      </section>
    );

    // Two steps end the drawer: onOpenChange reports the wish to close and calls leave, and
    // onOpenChangeComplete removes the layer after the animation. Removing it in the first step
    // would cut the animation short.
    return (
      <Drawer.Root
        open={layer.open}
        onOpenChange={(open) => !open && leave()}
        onOpenChangeComplete={(open) => !open && layer.remove()}
        swipeDirection="left"
      >
        <Drawer.Portal container={place}>
          <Drawer.Backdrop className={styles.shade} />
          <Drawer.Viewport className={styles.viewport}>
            <Drawer.Popup className={styles.menu}>
              <header className={styles.header}>
                <Drawer.Title className={styles.title}>{t('Thiết lập')}</Drawer.Title>
                <IconButton icon="X" label={t('close')} onClick={leave} />
              </header>
              <Drawer.Content className={styles.content}>
                <div className={styles.card}>
                  <Person menu={menu} />
                  {menu.mayChangeRole && (
                    <SegmentedSwitch
                      label="Vai trò"
                      options={roles}
                      value={menu.area}
                      onChange={menu.changeRole}
                    />
                  )}
                </div>
                {section(t('Đơn vị'), menu.workplace)}
                {section(t('Tính năng'), menu.features)}
              </Drawer.Content>
              <Button
                look="text"
                size="large"
                icon="ic_logout"
                className={styles.signOut}
                onClick={closeFirst(menu.signOut)}
              >
                {t('Đăng xuất')}
              </Button>
            </Drawer.Popup>
          </Drawer.Viewport>
        </Drawer.Portal>
      </Drawer.Root>
    );
  },
);
