/*
 * Draws the home tab for a whole school: a frame headed by the weekday and date, holding either
 * the cards about the day or the fees by month. The page has no state of its own. `BranchHome`
 * says whether there are fees to switch to and which half is selected, the switch reports back
 * through `select`, and the cards work on the same controller.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate, weekdayLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { SegmentedSwitch } from '#ui/fields/segmented-switch.tsx';
import { FaceSetupCard } from '../cards/face-setup-card';
import { OwnDayCard } from '../cards/own-day-card';
import { UnreadFigures } from '../cards/unread-figures';
import { homeOptions } from '../figures/day-figures';
import { HomeFrame } from '../frames/home-frame';
import type { TabArgs } from '../home-tab';
import { BranchHome } from './branch-home';
import styles from './branch-home-page.module.css';
import { FeesByMonth } from './fees-by-month';
import { AttendanceCard, CommentsCard, InteractionCard, PostsCard } from './school-cards';

/**
 * The switch depends on `hasFees`, the content on `feeTabSelected` alone. The controller must
 * therefore not leave the fees selected when there are none, as no switch would lead back.
 * Changing halves unmounts the other one, so whatever has to outlast that belongs in the
 * controller.
 */
const BranchHomePage = observer(({ controller: home }: { controller: BranchHome }) => (
  <HomeFrame
    home={home}
    title={weekdayLabel(home.dashboard.day)}
    day={formatDate(home.dashboard.day)}
  >
    {home.hasFees && (
      <div className={styles.switch}>
        <SegmentedSwitch
          label={t('Trang chủ')}
          options={[
            { value: 'care', label: t('Nuôi dạy') },
            { value: 'fees', label: t('Quản lý thu') },
          ]}
          value={home.feeTabSelected ? 'fees' : 'care'}
          onChange={(tab) => home.select(tab)}
        />
      </div>
    )}
    {home.feeTabSelected ? (
      <FeesByMonth home={home} />
    ) : (
      <>
        <OwnDayCard home={home} />
        <FaceSetupCard home={home}>
          <Button look="text" onClick={() => home.setUpFaces()}>
            {t('Thiết lập ngay')}
          </Button>
          <Button look="text" onClick={() => home.remindTeachers()}>
            {t('Gửi thông báo GV')}
          </Button>
        </FaceSetupCard>
        <AttendanceCard home={home} />
        <InteractionCard home={home} />
        <PostsCard home={home} />
        <CommentsCard home={home} />
        <UnreadFigures of={home.dashboard} />
      </>
    )}
  </HomeFrame>
));

export const screen = defineScreen(
  (app, { tabShell }: TabArgs) => new BranchHome(app, tabShell),
  BranchHomePage,
  homeOptions,
);
