import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import type { Tone } from '../tone';
import styles from './figure-tiles.module.css';

interface FigureTile {
  label: string;
  /** Absent while it isn't known. */
  figure: string | number | undefined;
  icon: IconName;
  tone: Tone;
}

/** A few figures side by side, each in the colour of what it counts. */
export function FigureTiles({ tiles }: { tiles: readonly FigureTile[] }) {
  return (
    <ul className={styles.tiles}>
      {tiles.map(({ label, figure = '-', icon, tone }) => (
        <li key={label} className={styles.tile}>
          <p data-tone={tone}>
            <Icon name={icon} size={20} />
            {figure}
          </p>
          {label}
        </li>
      ))}
    </ul>
  );
}
