import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { t } from '#text/translate.ts';
import { Icon } from '../icons/icon';
import { markMoved } from '../moved';
import { Button } from './button';
import emptyState from './empty-state.module.css';
import styles from './load-failure.module.css';

interface LoadFailureProps {
  onRetry: () => void;
  /**
   * Only a tap tries it again: it needs no line, or it writes, and a colleague may have saved
   * something else meanwhile. What reads does so by itself when the line is back.
   */
  byHand?: boolean;
  /** What else can be done. */
  children?: ReactNode;
}

/** In the place of what could not be read. */
export function LoadFailure({ onRetry, byHand, children }: LoadFailureProps) {
  const place = useRetryOnline<HTMLDivElement>(onRetry, byHand);
  return (
    <div ref={place} className={emptyState.place}>
      <Icon name="ic_warning" size={64} />
      <p className={emptyState.title}>{t('Có lỗi xảy ra, vui lòng thử lại')}</p>
      <Button look="tint" onClick={onRetry}>
        {t('try_again')}
      </Button>
      {children}
    </div>
  );
}

/** Beside what was read before, or what isn't saved yet. */
export function LoadFailureLine({ onRetry, byHand }: LoadFailureProps) {
  const place = useRetryOnline<HTMLParagraphElement>(onRetry, byHand);
  return (
    <p ref={place} className={styles.line} role="alert">
      {t('Có lỗi xảy ra, vui lòng thử lại')}
      <Button look="text" onClick={onRetry}>
        {t('try_again')}
      </Button>
    </p>
  );
}

function useRetryOnline<Place extends HTMLElement>(onRetry: () => void, byHand = false) {
  const place = useRef<Place>(null);
  // Listening anew when it is drawn anew, it would miss the event that another has just answered.
  const retry = useEffectEvent(() => {
    // A thumb on its way to "try again" must not hit what comes there.
    const page = place.current?.closest<HTMLElement>('section, [role="dialog"]');
    if (page) markMoved(page);
    onRetry();
  });
  useEffect(() => {
    if (byHand) return;
    addEventListener('online', retry);
    return () => removeEventListener('online', retry);
  }, [byHand]);
  return place;
}
