import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import type { Layer } from '../../layers';
import { CoverView } from '../../overlays/cover';
import { ToastsView } from '../../overlays/toasts';
import styles from './full-screen.module.css';
import type { Signs } from './signs';

interface FullScreenProps {
  layer: Pick<Layer, 'open' | 'remove'>;
  label: string;
  signs: Signs;
  dark?: boolean;
  children: ReactNode;
}

/** A page of its own over what was there before. */
export const FullScreen = observer(({ layer, label, signs, dark, children }: FullScreenProps) => {
  const { open, remove } = layer;
  useEffect(() => {
    if (!open) remove();
  }, [open, remove]);
  return (
    <section role="dialog" aria-modal aria-label={label} className={styles.page} data-dark={dark}>
      {children}
      <CoverView cover={signs.cover} />
      <ToastsView toasts={signs.toasts} />
    </section>
  );
});
