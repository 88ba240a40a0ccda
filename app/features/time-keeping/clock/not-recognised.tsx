/*
 * Tells that the face was not recognised and waits for an answer, which Clocking.recognise() needs
 * before it leaves or resumes the camera.
 */
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { Layers } from '#ui/layers.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import styles from './not-recognised.module.css';

/** Leaving it beside its buttons is the way back to the camera, too. */
export function tellNotRecognised(layers: Layers): Promise<'home' | undefined> {
  // close() without a value gives undefined, so the caller has just two outcomes to tell apart.
  return openDialog<'home'>(layers, { title: t('face_recognize_failed') }, (close) => (
    <div className={styles.content}>
      <p>{t('Cô vui lòng chụp lại để chấm công!')}</p>
      <Button look="outline" onClick={() => close('home')}>
        {t('Về trang chủ')}
      </Button>
      <Button onClick={() => close()}>{t('Chụp lại')}</Button>
    </div>
  ));
}
