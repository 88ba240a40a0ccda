import { Illustration } from '../icons/illustration';
import styles from './spinner.module.css';

/** The turning ring alone, for small places. */
export function Ring() {
  return <span className={styles.ring} />;
}

interface SpinnerProps {
  /** Stays out of sight for half a second, so that quick work doesn't flicker. */
  late?: boolean;
}

/** Stands in the middle of the place that something is coming to. */
export function Spinner({ late }: SpinnerProps) {
  return (
    <div className={styles.place} data-late={late || undefined}>
      <div className={styles.box}>
        <Illustration name="ic_loading_PELUN" className={styles.mark} />
        <Ring />
      </div>
    </div>
  );
}
