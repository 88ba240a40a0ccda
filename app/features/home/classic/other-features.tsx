/*
 * Draws the overflow tile of the classic home and the dialog behind it. The same features serve
 * twice, as tiny icons on the tile and as a full grid in the dialog. The dialog only reports what
 * was chosen; opening it is done by the home afterwards.
 */
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { openDialog } from '#ui/overlays/dialog.ts';
import { FeatureGrid } from '../features/feature-grid';
import type { Feature } from '../offers/feature';
import type { ClassicHome } from './classic-home';
import styles from './other-features.module.css';

interface OtherFeaturesProps {
  home: ClassicHome;
  features: readonly Feature[];
}

/** The last tile: shows in small what did not find room, and opens it. */
export function OtherFeatures({ home, features }: OtherFeaturesProps) {
  // The grid gets close as its onOpen, so a tap ends the dialog with that feature and the promise
  // passes it on to the home. The button closes without a value, and then nothing is opened.
  const open = () =>
    openDialog<Feature>(home.app.layers, { title: t('Tiện ích khác') }, (close) => (
      <>
        <FeatureGrid home={home} features={features} columns={3} onOpen={close} />
        <Button look="text" block onClick={() => close()}>
          {t('close')}
        </Button>
      </>
    )).then((feature) => feature && home.openFeature(feature));
  return (
    <button type="button" className={styles.tile} onClick={open}>
      <span className={styles.preview}>
        {features.map(({ icon }) => (
          <Icon key={icon} name={icon} size={12} />
        ))}
      </span>
      {t('Tiện ích khác')}
    </button>
  );
}
