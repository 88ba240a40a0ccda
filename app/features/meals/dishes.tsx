import { HtmlText } from '#ui/texts/html-text.tsx';
import styles from './dishes.module.css';
import type { Dish } from './records';

/** What there is at a meal; it can stand in a sheet, too. */
export function Dishes({ dishes }: { dishes: readonly Dish[] }) {
  if (dishes.length === 0) return null;
  return (
    <ul className={styles.dishes}>
      {dishes.map(({ name, ingredient }, index) => (
        <li key={index}>
          {ingredient && <p>{ingredient}</p>}
          <HtmlText html={name} />
        </li>
      ))}
    </ul>
  );
}
