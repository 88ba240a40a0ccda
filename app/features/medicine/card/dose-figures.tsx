/*
 * Shows dose counts as coloured figures, one for each status that occurs, with an optional total
 * above.
 */
import { t } from '#text/translate.ts';
import { outcomes } from '../outcomes';
import { type DoseCounts, EMedicineUsedStatus, sumOf } from '../records';
import styles from './card.module.css';

/**
 * These names index both the counts and the status enum, and their order is the order on screen.
 */
const ORDER = ['used', 'waitingForUse', 'notUse'] as const;

/** How many doses were given, are still to be given, and were left out. */
export function DoseFigures({ of: counts, total }: { of: DoseCounts; total?: boolean }) {
  return (
    <div className={styles.figures}>
      {total && <p>{sumOf(counts)} lần dùng thuốc</p>}
      <p className={styles.counts}>
        {ORDER.filter((name) => counts[name] > 0).map((name) => {
          // Zero counts are gone by now: used 2, waitingForUse 0 and notUse 1 give two figures.
          const { label, tone } = outcomes[EMedicineUsedStatus[name]];
          return (
            <span key={name} data-tone={tone}>
              {t(label)}: <b>{counts[name]}</b>
            </span>
          );
        })}
      </p>
    </div>
  );
}
