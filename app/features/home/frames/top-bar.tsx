/*
 * Draws the bar at the top of a home, with the caller's children between its two buttons. Taps go
 * straight to the HomeTab that is passed in, so the bar keeps no state.
 */
import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import type { HomeTab } from '../home-tab';
import styles from './top-bar.module.css';

/** The way to the account's menu and to the notifications. */
export function TopBar({ home, children }: { home: HomeTab; children?: ReactNode }) {
  return (
    <div className={styles.bar}>
      <IconButton icon="ic_menu_bar" label={t('Thiết lập')} onClick={() => home.openMenu()} />
      {children}
      <IconButton
        icon="ic_notification_bar"
        label={t('Thông báo')}
        className={styles.last}
        onClick={() => home.openNotifications()}
      />
    </div>
  );
}
