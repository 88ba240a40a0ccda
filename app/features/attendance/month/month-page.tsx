/*
 * Draws one child's month and ties the page to its controller, a ChildMonth that is made from the
 * screen's arguments. What shows comes from the controller's period; turning the month in the
 * stepper or the calendar goes through showMonth, which loads that month. A tap on a recorded day
 * goes to openDay, while unmarked days are listed below with their own buttons. Those actions load
 * the month again, and the observer then draws the new figures.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate, weekdayDayLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { TitleButton } from '#ui/basics/title-button.tsx';
import { MonthStepper } from '#ui/dates/month-stepper.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { useMoved } from '#ui/moved.ts';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { areas } from '../areas';
import type { MonthAttendanceArgs } from '../routes';
import { AttendanceMonth } from './attendance-month';
import { ChildMonth } from './child-month';
import { MonthFigures } from './month-figures';
import styles from './month-page.module.css';
import { Reminder } from './reminder';

const MonthPage = observer(({ controller }: { controller: ChildMonth }) => {
  // ChildMonth binds its methods with autoBind, so showMonth and chooseChild keep their `this`
  // when they are taken off it here. The values are read during the render, which is what makes
  // the observer draw again when they change.
  const { app, month, reach, period, showMonth, title, chooseChild } = controller;
  // Until a month has loaded there is no value; the empty lists let the calendar and the page draw
  // without records.
  const { notCheckInDates = [], dayRecords = [] } = period.value ?? {};
  // Number turns each date into its milliseconds, which compare by value. After a reload the same
  // day may be another Date object, but it gives the same number.
  const place = useMoved<HTMLDivElement>(notCheckInDates.map(Number));
  return (
    <>
      <AppBar
        title={
          controller.choosesChild ? <TitleButton onClick={chooseChild}>{title}</TitleButton> : title
        }
        onBack={app.layers.back}
      />
      <MonthStepper
        {...reach}
        month={month}
        onMonth={showMonth}
        title={`${t('Tháng ')}${formatDate(month, 'MM/yyyy')}`}
      />
      {areas[app.area].remindsTeachers && <Reminder month={controller} />}
      {period.failed && <LoadFailureLine onRetry={controller.load} />}
      <PullToRefresh onRefresh={controller.load} refreshing={period.loading}>
        <div ref={place} className={styles.content}>
          <MonthFigures of={period.value} />
          <Card>
            <AttendanceMonth
              {...reach}
              month={month}
              onMonth={showMonth}
              weekendDays={app.session.weekendDays}
              records={dayRecords}
              unmarked={notCheckInDates}
              onRecord={controller.openDay}
            />
          </Card>
          <GroupHeader
            title={t('Chưa điểm danh')}
            count={period.value?.numNotCheckIn}
            tone="waiting"
          />
          {notCheckInDates.map((day) => (
            <MissedDay key={day.getTime()} day={day} month={controller} />
          ))}
        </div>
      </PullToRefresh>
    </>
  );
});

/** A day of school that nobody has marked, with the ways to make up for it. */
function MissedDay({ day, month }: { day: Date; month: ChildMonth }) {
  // Neither call passes a record, so ChildMonth falls back on its row with the status notAttend,
  // and the absence sheet opens for a new entry and not for editing.
  return (
    <Card className={styles.missed}>
      <p>{weekdayDayLabel(day)}</p>
      <Button look="grey" icon="ic_leave_school_v2" onClick={() => month.recordAbsence(day)}>
        {t('absent_2')}
      </Button>
      <Button icon="ic_go_school_black" onClick={() => month.makeUp(day)}>
        {t('in_school')}
      </Button>
    </Card>
  );
}

export const screen = defineScreen(
  (app, args: MonthAttendanceArgs) => new ChildMonth(app, args),
  MonthPage,
  { shows: ['attendance', 'leave'], staleAfter: 10 },
);
