/*
 * Draws a button with a count, an icon and a label, coloured through its data-tone attribute.
 */
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import type { Tone } from '#ui/tone.ts';
import { Pending } from '../cards/parts/pending';
import styles from './count-tile.module.css';

interface CountTileProps {
  label: string;
  /**
   * Undefined means not known yet and shows a placeholder, while 0 is shown as a figure. Callers
   * must keep the two apart.
   */
  count: number | undefined;
  icon: IconName;
  tone: Tone;
  onOpen: () => void;
}

/** How many children are in a state; leads to them. */
export function CountTile({ label, count, icon, tone, onOpen }: CountTileProps) {
  return (
    <button type="button" className={styles.tile} data-tone={tone} onClick={onOpen}>
      <span className={styles.count}>
        <Pending value={count} />
        <Icon name={icon} />
      </span>
      {label}
    </button>
  );
}
