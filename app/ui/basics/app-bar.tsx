import type { ReactNode } from 'react';
import { t } from '#text/translate.ts';
import styles from './app-bar.module.css';
import { IconButton } from './icon-button';

interface AppBarProps {
  title: ReactNode;
  subtitle?: ReactNode;
  onBack?: () => void;
  /** What stands before the title. */
  picture?: ReactNode;
  /** What stands at the right edge. */
  action?: ReactNode;
  /** A line along the bottom edge. */
  line?: boolean;
  /** Lies over a picture or a camera: no ground, white text. */
  onPhoto?: boolean;
}

export function AppBar(props: AppBarProps) {
  const { title, subtitle, onBack, picture, action, line, onPhoto } = props;
  return (
    <header
      className={styles.bar}
      data-line={line || undefined}
      data-on-photo={onPhoto || undefined}
    >
      <div className={styles.row}>
        <div className={styles.side}>
          {onBack && <IconButton icon="ArrowLeft" label={t('Quay lại')} onClick={onBack} />}
          {picture && <div className={styles.picture}>{picture}</div>}
        </div>
        <div className={styles.titles}>
          <h1 className={styles.title}>{title}</h1>
          {subtitle && <p className={styles.subtitle}>{subtitle}</p>}
        </div>
        <div className={styles.side}>{action}</div>
      </div>
    </header>
  );
}
