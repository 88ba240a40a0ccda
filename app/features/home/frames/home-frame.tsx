import type { ReactNode } from 'react';
import { Icon } from '#ui/icons/icon.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import type { HomeTab } from '../home-tab';
import { HomeCards } from './home-cards';
import styles from './home-frame.module.css';
import { TopBar } from './top-bar';

interface HomeFrameProps {
  home: HomeTab;
  title: string;
  /** The day of the figures, which opens the calendar. */
  day: string;
  /** Stands between the buttons at the top. */
  badge?: ReactNode;
  children: ReactNode;
}

/** The first tab of the newer and the branch area: its content rises over the season's picture. */
export function HomeFrame({ home, title, day, badge, children }: HomeFrameProps) {
  return (
    <PullToRefresh ref={home.scroller} onRefresh={() => home.refresh()} refreshing={false}>
      <header className={styles.header}>
        <Illustration name="ic_christmas_dashboard_bg" className={styles.art} />
        <TopBar home={home}>{badge}</TopBar>
        <h1 className={styles.title}>{title}</h1>
        <button type="button" className={styles.day} onClick={() => home.dashboard.pickDay()}>
          {day}
          <Icon name="ic_calendar" />
        </button>
      </header>
      <div className={styles.cards}>
        <HomeCards className={styles.body}>{children}</HomeCards>
      </div>
    </PullToRefresh>
  );
}
