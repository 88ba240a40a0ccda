/*
 * Asks whether to sign out, in the form that suits the area: a sheet with two buttons in the newer
 * one, a confirm dialog in the other two.
 */
import type { Area } from '#session/roles.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { confirm } from '#ui/overlays/confirm.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import styles from './ask-to-sign-out.module.css';

/**
 * Resolves to true for a yes. Callers must treat false and undefined alike, as neither is consent.
 */
export async function askToSignOut(layers: Layers, area: Area): Promise<boolean | undefined> {
  if (area !== 'newer') {
    return confirm(layers, {
      title: t('Đăng xuất'),
      message: t('Bạn có chắc chắn muốn đăng xuất không?'),
    });
  }
  // Each button settles the promise through close, with true or false.
  return openSheet<boolean>(layers, { title: 'Đăng xuất?' }, (close) => (
    <div className={styles.question}>
      <p>Cô có chắc chắn muốn đăng xuất?</p>
      <Button size="large" onClick={() => close(true)}>
        {t('Đồng ý')}
      </Button>
      <Button size="large" look="grey" onClick={() => close(false)}>
        {t('Không')}
      </Button>
    </div>
  ));
}
