/*
 * Shows the account menu as one scrolling column: the person, the entries for the workplace, the
 * other features and the button to sign out. The same screen serves two places, told apart by
 * whether a tabShell is passed: as a tab it has no bar of its own, otherwise it gets one with a
 * way back. AccountTab holds the menu and the list element, while the page component draws from
 * them.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { defineScreen } from '#shell/screen.ts';
import type { TabShell } from '#shell/tab-shell.tsx';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import type { Layer } from '#ui/layers.ts';
import { AccountMenu } from './account-menu';
import styles from './account-tab.module.css';
import { EntryRow } from './entry-row';
import { Person } from './person';

/** The account's menu as a tab of the classic area, or as a page of its own. */
class AccountTab {
  readonly menu: AccountMenu;
  readonly isTab: boolean;
  /**
   * Set by the ref callback while the page is mounted and null otherwise. It is a plain field, so
   * setting it causes no new render.
   */
  list: HTMLElement | null = null;

  constructor(
    app: App,
    { tabShell }: { tabShell?: TabShell },
    private readonly page: Layer<unknown>,
  ) {
    this.menu = new AccountMenu(app);
    this.isTab = tabShell !== undefined;
  }

  /**
   * Without a mounted list this does nothing.
   */
  scrollToTop() {
    this.list?.scrollTo({ top: 0, behavior: 'smooth' });
  }

  close() {
    this.page.close();
  }
}

/**
 * Rows are keyed by label, not by icon: in the classic area the school entry and the product
 * information share ic_more_app_info, and both stand in this one list.
 */
const AccountTabPage = observer(({ controller }: { controller: AccountTab }) => {
  const { menu } = controller;
  return (
    <>
      {!controller.isTab && <AppBar title={t('Thiết lập')} onBack={() => controller.close()} />}
      <div
        className={styles.list}
        ref={(list) => {
          controller.list = list;
        }}
      >
        <div className={styles.box}>
          <Person menu={menu} />
        </div>
        {[...menu.workplace, ...menu.features].map((entry) => (
          <div key={entry.label} className={styles.box}>
            <EntryRow {...entry} />
          </div>
        ))}
        <Button look="danger" size="large" className={styles.signOut} onClick={menu.signOut}>
          {t('Đăng xuất')}
        </Button>
      </div>
    </>
  );
});

export const screen = defineScreen(
  (app, args: { tabShell?: TabShell }, page) => new AccountTab(app, args, page),
  AccountTabPage,
);
