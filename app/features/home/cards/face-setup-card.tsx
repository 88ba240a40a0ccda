/*
 * Draws a warning with the number of children whose face isn't set up, above steps that the caller
 * passes in as children. Closing it clears the loaded figure through the home.
 */
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { missingFaces } from '../figures/summaries';
import type { HomeTab } from '../home-tab';
import styles from './face-setup-card.module.css';

interface FaceSetupCardProps {
  home: HomeTab;
  /** What can be done about it. */
  children: ReactNode;
}

/** Tells that some children cannot be recognised yet, until it is closed. */
export const FaceSetupCard = observer(({ home, children }: FaceSetupCardProps) => {
  const { faceSetup } = home.figures;
  const faces = missingFaces(faceSetup.value);
  // Without numbers the card is still drawn while the dashboard may remind, in the style of a
  // place holder instead of that of the warning. With 3 missing of 40 it reads 3/40.
  if (!faces && !home.dashboard.mayRemind) return null;
  return (
    <Card className={faces ? styles.card : styles.place}>
      <header className={styles.head}>
        <Icon name="ic_warning_face" />
        <b>{t('note_2').toUpperCase()}!</b>
        <IconButton
          icon="X"
          label={t('close')}
          className={styles.close}
          onClick={() => faceSetup.clear()}
        />
      </header>
      <p>
        Có{' '}
        <b>
          {faces?.missing}/{faces?.all}
        </b>{' '}
        học sinh chưa được thiết lập nhận diện khuôn mặt
      </p>
      <footer className={styles.steps}>{children}</footer>
    </Card>
  );
});
