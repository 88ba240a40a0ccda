/*
 * Opens a congratulation over the app on 19 and 20 November, two seconds after the call. A flag in
 * the storage remembers that it was shown, so calling this repeatedly does no harm.
 */
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { openDialog } from '#ui/overlays/dialog.ts';
import styles from './teachers-day.module.css';

/**
 * Date counts months from 0.
 */
const NOVEMBER = 10;
const DELAY = 2000;

/** Greets the staff once, on the Vietnamese teachers' day or the day before. */
export function greetOnTeachersDay({ storage, layers }: App, now = new Date()) {
  const isDay = now.getMonth() === NOVEMBER && [19, 20].includes(now.getDate());
  if (!isDay || storage.read('cacheIsShow2011Congratulation') === false) return;
  // Written before the timer starts: a second call within the delay already finds the flag and
  // stops.
  storage.write('cacheIsShow2011Congratulation', false);
  const greet = () =>
    openDialog(layers, { label: 'Chúc mừng ngày Nhà giáo Việt Nam 20/11' }, (close) => (
      <div className={styles.greeting}>
        <Illustration name="bg_welcome_20_11" className={styles.picture} />
        <IconButton
          icon="ic_close_20_11"
          label={t('close')}
          className={styles.close}
          onClick={() => close()}
        />
      </div>
    ));
  setTimeout(greet, DELAY);
}
