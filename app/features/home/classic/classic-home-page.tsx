/*
 * Puts the classic home together: the greeting on top, and below it the cards inside a list that
 * can be pulled to refresh. The controller is handed down to the cards, which take their figures
 * from its dashboard and send taps back to it. Cards without content leave themselves out, so
 * their order here is fixed and needs no conditions. The screen definition at the end joins
 * controller, page and the options shared by the homes.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { UnreadFigures } from '../cards/unread-figures';
import { FeatureGrid } from '../features/feature-grid';
import { homeOptions } from '../figures/day-figures';
import { HomeCards } from '../frames/home-cards';
import type { TabArgs } from '../home-tab';
import { BirthdaysCard, ParentBirthdaysCard } from './cards/birthdays';
import { DishesCard } from './cards/dishes-card';
import { MessagesCard } from './cards/messages-card';
import { OverviewCard } from './cards/overview-card';
import { ClassicHome } from './classic-home';
import styles from './classic-home-page.module.css';
import { GreetingHeader } from './greeting-header';
import { OtherFeatures } from './other-features';

/**
 * The scroller ref of the controller is attached to the pull-to-refresh list, so the header lies
 * outside what it scrolls.
 */
const ClassicHomePage = observer(({ controller: home }: { controller: ClassicHome }) => {
  // The tile for the others is a child of the grid, so it takes the place after the last shown
  // feature. It appears only when something did not find room.
  const { shown, others } = home.features;
  return (
    <div className={styles.page}>
      <GreetingHeader home={home} />
      <PullToRefresh ref={home.scroller} onRefresh={() => home.refresh()} refreshing={false}>
        <HomeCards className={styles.list}>
          <OverviewCard home={home} />
          {shown.length > 0 && (
            <section>
              <h2 className={styles.title}>{t('Tiện ích của bạn')}</h2>
              <FeatureGrid home={home} features={shown} columns={4}>
                {others.length > 0 && <OtherFeatures home={home} features={others} />}
              </FeatureGrid>
            </section>
          )}
          <MessagesCard home={home} />
          <BirthdaysCard home={home} />
          <ParentBirthdaysCard home={home} />
          <DishesCard home={home} />
          <UnreadFigures of={home.dashboard} />
        </HomeCards>
      </PullToRefresh>
    </div>
  );
});

/**
 * The controller is made from the app and the tab shell. The page receives it as its controller
 * prop and creates none itself.
 */
export const screen = defineScreen(
  (app, { tabShell }: TabArgs) => new ClassicHome(app, tabShell),
  ClassicHomePage,
  homeOptions,
);
