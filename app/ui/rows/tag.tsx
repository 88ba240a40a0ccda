import type { ReactNode } from 'react';
import type { Tone } from '../tone';
import styles from './tag.module.css';

/** A state in a word or two. */
export function Tag({ tone, children }: { tone: Tone; children: ReactNode }) {
  return (
    <span className={styles.tag} data-tone={tone}>
      {children}
    </span>
  );
}
