import { observer } from 'mobx-react-lite';
import { type ReactNode, useDeferredValue } from 'react';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import type { HomeTab } from '../home-tab';
import styles from './home-cards.module.css';

interface HomeCardsProps {
  home: HomeTab;
  className: string | undefined;
  children: ReactNode;
}

/**
 * The head of a home is drawn before its cards: a cheap phone takes its time for so many. What they
 * could not read is said once, in sight wherever the page is scrolled to.
 */
export const HomeCards = observer(({ home, className, children }: HomeCardsProps) => {
  const isHeadDrawn = useDeferredValue(true, false);
  const { unread, retry } = home.dashboard;
  return (
    <main className={className}>
      {isHeadDrawn && children}
      {unread.length > 0 && (
        <div className={styles.unread}>
          <LoadFailureLine onRetry={retry} />
        </div>
      )}
    </main>
  );
});
