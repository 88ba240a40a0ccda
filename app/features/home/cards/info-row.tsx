/*
 * Draws one row of a card as a button with an icon, a label, a text and an arrow.
 */
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './info-row.module.css';
import { Pending } from './parts/pending';

interface InfoRowProps {
  icon: IconName;
  label: string;
  /**
   * While undefined, a sample text holds its place; an empty string would count as loaded and show
   * nothing.
   */
  text: string | undefined;
  onOpen: () => void;
}

/** A row of a card that leads further. */
export function InfoRow({ icon, label, text, onOpen }: InfoRowProps) {
  return (
    <button type="button" className={styles.row} onClick={onOpen}>
      <Icon name={icon} size={32} />
      <span className={styles.texts}>
        <b>{label}</b>
        <span>
          <Pending value={text} like="0 bài đăng, 0 ảnh/video" />
        </span>
      </span>
      <Icon name="ic_next_arrow" />
    </button>
  );
}
