/*
 * Lays a meal's title and dishes over a photo, with a button to open the list where it doesn't
 * fit. An effect measures the list while it is closed; while it is open, the last result stands.
 */
import { useEffect, useRef, useState } from 'react';
import { t } from '#text/translate.ts';
import { HtmlText } from '#ui/texts/html-text.tsx';
import { type DayMeal, mealTitle } from '../records';
import styles from './photo-caption.module.css';

/** Lies over a photo and names the meal with its dishes; a long list opens. */
export function PhotoCaption({ meal }: { meal: DayMeal }) {
  const dishes = useRef<HTMLDivElement>(null);
  const [isLong, setLong] = useState(false);
  const [open, setOpen] = useState(false);

  // The texts come a moment after the first drawing.
  useEffect(() => {
    const place = dishes.current;
    const text = place?.firstElementChild;
    if (open || !place || !text) return;
    // A list closed after scrolling would otherwise stay somewhere in its middle.
    place.scrollTop = 0;
    // Reports once at the start and again when the text changes size, so late texts are measured
    // too.
    const observer = new ResizeObserver(() => setLong(place.scrollHeight > place.clientHeight));
    observer.observe(text);
    return () => observer.disconnect();
  }, [open]);

  return (
    <div className={styles.caption}>
      <h2>{mealTitle(meal)}</h2>
      <div ref={dishes} className={styles.dishes} data-open={open || undefined}>
        <HtmlText html={meal.dishes.map(({ name }) => name).join('<br>')} />
      </div>
      {(isLong || open) && (
        <button type="button" aria-expanded={open} onClick={() => setOpen(!open)}>
          {t(open ? 'show_less' : 'show_more')}
        </button>
      )}
    </div>
  );
}
