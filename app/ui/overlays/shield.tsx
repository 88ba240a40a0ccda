import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { Layers } from '../layers';
import styles from './shield.module.css';

/** How long a thumb may still be tapping at what was there before. */
export const REACTION = 350;
/** Counted in steps: a pause, in which a busy phone lets taps wait, is only one of them. */
const STEP = 50;

/** The second of two quick taps hits neither what has just come nor what lay below it. */
export const Shield = observer(({ layers: { scene } }: { layers: Layers }) => {
  const [noticed, setNoticed] = useState(scene);

  useEffect(() => {
    if (noticed === scene) return;
    let time = 0;
    const timer = setInterval(() => {
      time += STEP;
      if (time >= REACTION) setNoticed(scene);
    }, STEP);
    return () => clearInterval(timer);
  }, [noticed, scene]);

  if (noticed === scene) return null;
  // biome-ignore lint/a11y/noStaticElementInteractions: a tap here leaves the cursor where it is
  return <div className={styles.shield} onMouseDown={(event) => event.preventDefault()} />;
});
