import { Icon } from '../icons/icon';
import type { Tone } from '../tone';
import styles from './group-header.module.css';

interface GroupHeaderProps {
  title: string;
  count?: number | undefined;
  tone?: Tone;
  /** Whether the rows below show; without it the group doesn't fold. */
  open?: boolean;
  onToggle?: () => void;
}

/** Stands over the rows of a group and folds them. */
export function GroupHeader({ title, count, tone = 'accent', open, onToggle }: GroupHeaderProps) {
  const content = (
    <>
      {open !== undefined && <Icon name={open ? 'ChevronUp' : 'ChevronDown'} />}
      <span className={styles.title}>{title}</span>
      {count !== undefined && (
        <span className={styles.count} data-tone={tone}>
          {count}
        </span>
      )}
    </>
  );
  return (
    <h2>
      {onToggle ? (
        <button type="button" className={styles.header} aria-expanded={open} onClick={onToggle}>
          {content}
        </button>
      ) : (
        <span className={styles.header}>{content}</span>
      )}
    </h2>
  );
}
