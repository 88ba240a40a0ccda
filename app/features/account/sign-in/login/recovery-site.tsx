import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import css from './recovery-site.module.css';

/** Shows the identity service's own page for forgotten passwords. */
export function showRecoverySite({ layers, platform }: App, address: string) {
  return openSheet(layers, { label: t('Quên mật khẩu?'), dismissible: false }, (close) => (
    <div className={css.site}>
      <div className={css.bar}>
        {/* Some sites refuse to be shown inside another. */}
        <Button look="text" onClick={() => platform.device.openOutside(address)}>
          {t('Mở trong trình duyệt')}
        </Button>
        {/* At its end the page of another site can't close this sheet by itself. */}
        <Button look="text" onClick={() => close()}>
          {t('Quay lại đăng nhập')}
        </Button>
      </div>
      <iframe
        className={css.frame}
        title={t('Quên mật khẩu?')}
        src={address}
        sandbox="allow-scripts allow-same-origin allow-forms allow-popups"
        onLoad={({ currentTarget }) => {
          // The page is done and offers to sign in.
          if (addressOf(currentTarget).includes('/account/login')) close();
        }}
      />
    </div>
  ));
}

/** Only where the site shares the app's origin can one see what it has come to. */
function addressOf(frame: HTMLIFrameElement): string {
  try {
    return frame.contentWindow?.location.href ?? '';
  } catch {
    return '';
  }
}
