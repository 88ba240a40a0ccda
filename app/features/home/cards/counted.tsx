import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Dashboard } from '../dashboard';
import type { DayFigures, Figure } from '../figures/day-figures';
import styles from './counted.module.css';

interface CountedProps<Name extends Figure> {
  of: Dashboard;
  figure: Name;
  /** Draws the card, also before there are figures; nothing leaves it out. */
  children: (figures: DayFigures[Name]['value']) => ReactNode;
}

/** A card that stands in its place before its figures come. */
export const Counted = observer(function Counted<Name extends Figure>({
  of: dashboard,
  figure,
  children,
}: CountedProps<Name>) {
  const { value, loading } = dashboard.figures[figure];
  const card = dashboard.shows(figure) && children(value);
  if (!card) return null;
  return (
    <div className={styles.place} aria-busy={loading}>
      {card}
    </div>
  );
}) as <Name extends Figure>(props: CountedProps<Name>) => ReactNode;
