import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import styles from './ask-for-notifications.module.css';

/** The browser itself asks only once, so the user says first that it may. */
export function askForNotifications({ layers, platform, toasts }: App) {
  const { push } = platform;
  const title = t('Cho phép ứng dụng nhận thông báo');
  return openSheet(layers, { title }, (close) => {
    const allow = async () => {
      if (push.permission === 'denied') {
        toasts.show('warning', t('Cô vui lòng cho phép thông báo trong cài đặt của trình duyệt'));
      } else await push.askPermission();
      close();
    };
    return (
      <div className={styles.content}>
        <p>{t('Giúp bạn không bỏ lỡ thông tin từ ứng dụng')}</p>
        <Button block onClick={allow}>
          {t('Mở cài đặt')}
        </Button>
      </div>
    );
  });
}
