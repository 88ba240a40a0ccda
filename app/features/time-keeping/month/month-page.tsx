/*
 * Shows the own working time: today and the face set-up above, the worksheet of a month below with
 * its figures, calendar and hours. The state is kept in WorkMonth. A tap on a day or month goes
 * there and comes back as chosen, shownDays or another title. Today and the month load apart from
 * each other, each with its own LoadState. Several steps here exist because content that shifts
 * under a thumb would catch a tap meant for something else.
 */
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { defineScreen } from '#shell/screen.ts';
import { isSameDate, weekdayDateLabel } from '#text/dates.ts';
import { formatAmount } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { MonthGrid } from '#ui/dates/month-grid.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { markMoved, useMoved } from '#ui/moved.ts';
import { FigureTiles } from '#ui/rows/figure-tiles.tsx';
import { dayLook } from './day-looks';
import styles from './month-page.module.css';
import { OwnFaceCard } from './own-face-card';
import { TodayCard } from './today-card';
import { WorkMonth, type WorkMonthArgs } from './work-month';
import { WorkdayRow } from './workday-row';

const MonthPage = observer(({ controller }: { controller: WorkMonth }) => {
  const { app, own, today, work } = controller;
  // Drawn before today's card, the month would drop away under the thumb as soon as that comes.
  const [hasToday, setHasToday] = useState(false);
  // Setting state while drawing is allowed for a component's own state: React draws again at once,
  // and the check of hasToday prevents a loop. It never goes back to false, so a later load of
  // today does not take the month away. A failed load also ends the waiting, so the month appears
  // even without today.
  if (!hasToday && today.state !== 'loading') setHasToday(true);
  // With another month, or when the hours of one day take the place of all, others lie under the thumb.
  const content = useMoved<HTMLDivElement>([controller.title, !controller.chosen]);
  // The second of two quick taps on a day would show the whole month again.
  useLayoutEffect(() => {
    // The mark data-chosen is in the document only after the drawing, and the second tap may
    // follow at once; a layout effect runs between the two, before the browser paints. When the
    // choice is withdrawn there is nothing to mark.
    const day = controller.chosen && content.current?.querySelector<HTMLElement>('[data-chosen]');
    if (day) markMoved(day);
  }, [controller.chosen, content]);
  return (
    <>
      <AppBar
        title={t('time_keeping')}
        subtitle={weekdayDateLabel(new Date())}
        onBack={app.layers.back}
        action={
          <IconButton
            icon="ic_face_smile"
            label={t('Nhận diện khuôn mặt')}
            onClick={() => own.setUpFace()}
          />
        }
      />
      <PullToRefresh
        onRefresh={controller.refresh}
        refreshing={today.state === 'refreshing' || work.state === 'refreshing'}
      >
        <div ref={content} className={styles.content}>
          <LoadState of={today}>
            {(day) => (
              <>
                <TodayCard own={own} day={day} />
                <OwnFaceCard app={app} own={own} faces={day.faces} />
              </>
            )}
          </LoadState>
          {hasToday && <Worksheet month={controller} />}
        </div>
      </PullToRefresh>
    </>
  );
});

const Worksheet = observer(({ month }: { month: WorkMonth }) => {
  const { app, work, chosen, reach } = month;
  // The zeros stand for fields missing from a loaded month. Before anything is loaded they are not
  // shown, because each tile first checks work.value and then has no figure.
  const { NumInSchool = 0, NumAbsent = 0, NumAbsentNoPermission = 0 } = work.value ?? {};
  // The calendar also asks for the look of days outside the month. Those get neither the tile nor
  // a bar, so marks belong to the shown month alone.
  return (
    <Card className={styles.worksheet}>
      <header className={styles.head}>
        <h2>{t('worksheet')}</h2>
        <Button look="text" iconAfter="ic_arrow_down" onClick={month.chooseMonth}>
          {month.title}
        </Button>
      </header>
      <FigureTiles
        tiles={[
          {
            label: t('Đi làm'),
            figure: work.value && formatAmount(NumInSchool),
            icon: 'ic_attended_mini',
            tone: 'present',
          },
          {
            label: t('Nghỉ phép'),
            figure: work.value && formatAmount(NumAbsent),
            icon: 'ic_absent_accept_mini',
            tone: 'leave',
          },
          {
            label: t('Không phép'),
            figure: work.value && formatAmount(NumAbsentNoPermission),
            icon: 'ic_absent_refused_mini',
            tone: 'no-leave',
          },
        ]}
      />
      <MonthGrid
        {...reach}
        month={month.month}
        onMonth={month.showMonth}
        weekendDays={app.session.weekendDays}
        look={(day, outside) => ({
          chosen: !outside && isSameDate(day, chosen) ? 'tile' : undefined,
          ...(!outside && dayLook(month.dayOn(day))),
        })}
        onDay={month.chooseDay}
      />
      <h2>{t('Chi tiết công')}</h2>
      <LoadState of={work}>{() => <Workdays month={month} />}</LoadState>
    </Card>
  );
});

/**
 * Lists the hours of shownDays, which is one day while a day is chosen and the whole month
 * otherwise.
 */
const Workdays = observer(({ month: { chosen, shownDays } }: { month: WorkMonth }) => {
  const list = useRef<HTMLUListElement>(null);
  // Below the screen's edge the hours would come unseen, as if the tap had done nothing.
  useEffect(() => {
    // 'nearest' scrolls no further than needed, and not at all when the list is in view.
    // Withdrawing the choice does not scroll.
    if (chosen) list.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }, [chosen]);
  // The date is the key where there is one; an entry without it falls back to its place in the
  // list.
  return (
    <ul ref={list} className={styles.days}>
      {shownDays.map((day, index) => (
        <WorkdayRow key={day.Date?.getTime() ?? index} day={day} />
      ))}
    </ul>
  );
});

/**
 * The names under shows match those that a write reports as its changes, as Clocking.save() does
 * with 'timeKeeping'.
 */
export const screen = defineScreen(
  (app, args: WorkMonthArgs) => new WorkMonth(app, args),
  MonthPage,
  { shows: ['timeKeeping', 'faces'] },
);
