import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import styles from './ask-for-notifications.module.css';

/** Whether the user wants to allow them: a browser that was refused once asks no more. */
export function askForNotifications(layers: Layers) {
  const title = t('Cho phép ứng dụng nhận thông báo');
  return openSheet<boolean>(layers, { title }, (close) => (
    <div className={styles.content}>
      <p>{t('Giúp bạn không bỏ lỡ thông tin từ ứng dụng')}</p>
      <Button block onClick={() => close(true)}>
        {t('Mở cài đặt')}
      </Button>
    </div>
  ));
}
