/*
 * Draws features as a grid of buttons, used by the classic home, its overflow dialog and the
 * features tab. A tap goes to the home unless the caller takes it over, and a feature may carry a
 * live count from the home's figures.
 */
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { HomeTab } from '../home-tab';
import type { Feature } from '../offers/feature';
import styles from './feature-grid.module.css';

interface FeatureGridProps {
  home: HomeTab;
  features: readonly Feature[];
  columns: 2 | 3 | 4;
  /**
   * Replaces the opening by the home and does not add to it; the overflow dialog uses this to
   * close first.
   */
  onOpen?: (feature: Feature) => void;
  /** Stands after the features. */
  children?: ReactNode;
}

/** The way to the parts of the app. */
export const FeatureGrid = observer(
  ({ home, features, columns, onOpen, children }: FeatureGridProps) => (
    <div className={styles.grid} data-columns={columns}>
      {features.map((feature) => {
        // The badge is the name of a figure. Its value is read during render, so the observer
        // draws the tile again when it arrives. Undefined and 0 both show no badge.
        const count = feature.badge && home.figures[feature.badge].value;
        return (
          <button
            key={feature.opens}
            type="button"
            className={styles.tile}
            onClick={() => (onOpen ? onOpen(feature) : home.openFeature(feature))}
          >
            <Icon name={feature.icon} size={32} />
            {t(feature.title)}
            {!!count && <span className={styles.badge}>{count}</span>}
          </button>
        );
      })}
      {children}
    </div>
  ),
);
