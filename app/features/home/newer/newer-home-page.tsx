/*
 * Lays out the home page of a teacher around one NewerHome, which is handed as home to the cards;
 * they take their figures and taps from it. The shortcuts, the face setup and the unread figures
 * are rendered with or without a class. The cards about the class need home.hasClass, and an empty
 * state takes their place otherwise. The screen definition at the end ties the controller, the
 * page and the options together.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { FaceSetupCard } from '../cards/face-setup-card';
import { OwnDayCard } from '../cards/own-day-card';
import { UnreadFigures } from '../cards/unread-figures';
import { homeOptions } from '../figures/day-figures';
import { HomeFrame } from '../frames/home-frame';
import type { TabArgs } from '../home-tab';
import { CriteriaCard } from './criteria-card';
import { NewerHome } from './newer-home';
import styles from './newer-home-page.module.css';
import { OverviewTiles } from './overview-tiles';
import { PostsCard } from './posts-card';
import { Shortcuts } from './shortcuts';
import { MealsCard, MonthlyTasks, WentHomeCard } from './task-cards';

/**
 * As an observer the page renders again when observable state it has read changes, such as what
 * lies behind the getters of home.
 */
const NewerHomePage = observer(({ controller: home }: { controller: NewerHome }) => {
  // classKind is undefined unless the teacher has classes of both kinds, and then the frame gets
  // no badge. Its value serves both as the text key and as the data-kind that the styles can
  // select on.
  const { classKind, dashboard } = home;
  return (
    <HomeFrame
      home={home}
      title={home.className}
      day={home.dayText}
      badge={
        classKind && (
          <span className={styles.kind} data-kind={classKind}>
            {t(classKind)}
          </span>
        )
      }
    >
      <Shortcuts home={home} />
      {dashboard.shows('ownDay') && <OwnDayCard home={home} />}
      <FaceSetupCard home={home}>
        <Button look="text" iconAfter="ic_next_new" onClick={() => home.openFaceSetup()}>
          {t('Thiết lập ngay')}
        </Button>
      </FaceSetupCard>
      {home.hasClass ? (
        <>
          <OverviewTiles home={home} />
          <PostsCard home={home} />
          <MealsCard home={home} />
          <CriteriaCard home={home} />
          <WentHomeCard home={home} />
          <MonthlyTasks home={home} />
        </>
      ) : (
        <Card>
          <EmptyState
            picture="ic_dashboard_not_assignment_teacher_new"
            message={
              'Cô chưa phụ trách lớp nào.\nVui lòng liên hệ Quản lý để phân công nuôi dạy \nvà sử dụng các tính năng nhé!'
            }
          />
        </Card>
      )}
      <UnreadFigures of={home.dashboard} />
    </HomeFrame>
  );
});

/**
 * The controller is built here from the app and the tabShell among the arguments, so the page
 * itself takes nothing but the finished controller.
 */
export const screen = defineScreen(
  (app, { tabShell }: TabArgs) => new NewerHome(app, tabShell),
  NewerHomePage,
  homeOptions,
);
