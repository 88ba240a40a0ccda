/*
 * Shows the product's version and two rows that open privacy pages outside the app. The first
 * function given to defineScreen makes a plain object of actions, which the second receives as its
 * controller; nothing in it changes, so no observer is needed.
 */
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { APP_VERSION } from '../app-version';
import { EntryRow } from '../menu/entry-row';
import styles from './about.module.css';

export const screen = defineScreen(
  ({ platform: { device, settings } }, _args, page) => ({
    close: () => page.close(),
    // The address comes from the page's settings and is read at the tap, not when the screen
    // opens.
    showPrivacy: () => device.openOutside(settings.links.privacy),
    showAcceptances: () => device.openOutside(settings.links.identityPrivacy),
  }),
  ({ controller }) => (
    <>
      <AppBar title={t('Thông tin sản phẩm')} onBack={controller.close} />
      <div className={styles.content}>
        <Illustration name="ic_logo_banner" />
        <p>{`${t('Ovan Giáo viên - Phiên bản')} ${APP_VERSION} (R6 - Sản phẩm)`}</p>
        <EntryRow
          icon="ic_privacy"
          label={t('Chính sách quyền riêng tư')}
          open={controller.showPrivacy}
        />
        <EntryRow
          icon="ic_history_privacy"
          label={t('Lịch sử xác nhận CSQRT & TTSDDV')}
          open={controller.showAcceptances}
        />
      </div>
    </>
  ),
);
