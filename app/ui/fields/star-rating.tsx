import { Icon } from '../icons/icon';
import styles from './star-rating.module.css';

interface StarRatingProps {
  value: number;
  count: number;
  onChange?: (value: number) => void;
}

/** A second tap on a single star takes it back. */
export function StarRating({ value, count, onChange }: StarRatingProps) {
  return (
    <fieldset className={styles.stars} disabled={!onChange} aria-label={`${value}/${count}`}>
      {Array.from({ length: count }, (_, index) => index + 1).map((star) => (
        <button
          key={star}
          type="button"
          aria-label={`${star}/${count}`}
          aria-pressed={star <= value}
          onClick={() => onChange?.(star === 1 && value === 1 ? 0 : star)}
        >
          <Icon name={star <= value ? 'ic_star_fill' : 'ic_star_empty'} />
        </button>
      ))}
    </fieldset>
  );
}
