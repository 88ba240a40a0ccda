/*
 * Draws a rating as a row of stars, filled as far as the value reaches. `StarRating` makes them
 * buttons and reports the new value to the caller, who holds it; `Stars` shows the same row as a
 * single image.
 */
import { Icon } from '../icons/icon';
import styles from './star-rating.module.css';

interface StarRatingProps {
  value: number;
  count: number;
  onChange: (value: number) => void;
}

/**
 * Counts from 1, so 3 gives 1, 2, 3 and a star compares directly with the value.
 */
const starsUpTo = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

/** A second tap on a single star takes it back. */
export function StarRating({ value, count, onChange }: StarRatingProps) {
  // From 3, a tap on the first star gives 1, and another gives 0.
  return (
    <fieldset className={styles.stars} aria-label={`${value}/${count}`}>
      {starsUpTo(count).map((star) => (
        <button
          key={star}
          type="button"
          aria-label={`${star}/${count}`}
          aria-pressed={star <= value}
          onClick={() => onChange(star === 1 && value === 1 ? 0 : star)}
        >
          <Icon name={star <= value ? 'ic_star_fill' : 'ic_star_empty'} />
        </button>
      ))}
    </fieldset>
  );
}

/** Small ones that only tell. */
export function Stars({ value, count }: Omit<StarRatingProps, 'onChange'>) {
  return (
    <span className={styles.small} role="img" aria-label={`${value}/${count}`}>
      {starsUpTo(count).map((star) => (
        <Icon key={star} name={star <= value ? 'ic_star_fill' : 'ic_star_empty'} size={16} />
      ))}
    </span>
  );
}
