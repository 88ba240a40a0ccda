/*
 * A heart that is on or off as the caller's value says, with a burst when it is switched on. Only
 * the number of bursts is kept here.
 */
import { useState } from 'react';
import { t } from '#text/translate.ts';
import { Icon } from '../icons/icon';
import styles from './favourite-toggle.module.css';

interface FavouriteToggleProps {
  value: boolean;
  onChange: (value: boolean) => void;
}

export function FavouriteToggle({ value, onChange }: FavouriteToggleProps) {
  // Also the key of the svg: a new number mounts a new one, so its animation starts over. At 0
  // nothing is drawn, so a heart that is on from the start doesn't burst.
  const [bursts, setBursts] = useState(0);
  const toggle = () => {
    // The value is still the old one here, so this counts only switching on.
    if (!value) setBursts(bursts + 1);
    onChange(!value);
  };
  return (
    <button
      type="button"
      className={styles.heart}
      aria-label={t('Yêu thích')}
      aria-pressed={value}
      onClick={toggle}
    >
      <Icon name="ic_heart_empty" className={styles.empty} />
      <Icon name="ic_heart_red" className={styles.full} />
      {bursts > 0 && (
        <svg key={bursts} className={styles.burst} viewBox="-24 -24 48 48" aria-hidden="true">
          <circle pathLength={8} />
        </svg>
      )}
    </button>
  );
}
