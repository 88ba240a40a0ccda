import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { Dashboard } from '../dashboard';
import type { DayFigures, Figure } from '../figures/day-figures';
import styles from './counted.module.css';

interface CountedProps<Name extends Figure> {
  of: Dashboard;
  figure: Name;
  /** Draws the card, also before there are figures; nothing leaves it out. */
  children: (figures: DayFigures[Name]['value'], missing: boolean) => ReactNode;
}

/** A card that stands in its place before its figures come, and lets one try again without them. */
export const Counted = observer(function Counted<Name extends Figure>({
  of: dashboard,
  figure,
  children,
}: CountedProps<Name>) {
  const { value, state, failed, loading } = dashboard.figures[figure];
  if (!dashboard.shows(figure)) return null;
  const missing = state === 'error';
  const card = children(value, missing);
  if (!card) return null;
  return (
    <div className={styles.place} aria-busy={loading}>
      {card}
      {failed && (
        <button
          type="button"
          // Older figures stay in sight.
          className={missing ? styles.retry : styles.corner}
          aria-label={t('try_again')}
          onClick={() => dashboard.retry()}
        >
          <Icon name="ic_update_data" size={16} />
          {missing && t('try_again')}
        </button>
      )}
    </div>
  );
}) as <Name extends Figure>(props: CountedProps<Name>) => ReactNode;
