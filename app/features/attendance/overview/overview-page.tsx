/*
 * Draws the attendance screen around one AttendanceOverview, which its components read as
 * observers, so a change there redraws the parts that use it. showsDay picks the body: the
 * children of one day, or a line of figures for each child over a period. modeLabel settles where
 * the choices stand: when it is set, the bar button changes the mode and the day body gets its own
 * day and class bars; when it is empty, the bar itself holds the day picker and the class name.
 */
import { observer } from 'mobx-react-lite';
import { isMainClass } from '#session/session.ts';
import { defineScreen } from '#shell/screen.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { DayList } from '../day/day-list';
import { PeriodCard } from '../period/period-card';
import type { DayArgs } from '../routes';
import { AttendanceOverview } from './attendance-overview';
import { ClassBar } from './class-bar';
import { DayBar } from './day-bar';
import { DayPanel } from './day-panel';
import { DaySummary } from './day-summary';

interface OverviewProps {
  overview: AttendanceOverview;
}

const OverviewPage = observer(({ controller: overview }: { controller: AttendanceOverview }) => (
  <>
    <AppBar
      title={t('attendance_title')}
      // Elsewhere it stands below.
      subtitle={!overview.modeLabel && withClassTitle(overview.classroom.ClassName)}
      onBack={overview.app.layers.back}
      action={<BarAction overview={overview} />}
    />
    {overview.showsDay ? <Day overview={overview} /> : <Period overview={overview} />}
  </>
));

/** Where there is nothing but days, the choice of the day is up here. */
const BarAction = observer(({ overview }: OverviewProps) => {
  // Handlers go to the buttons as bare references, here and in Period, so the controllers have to
  // keep them bound to themselves.
  const { dayController, dayText, modeLabel } = overview;
  return modeLabel ? (
    <Button look="text" iconAfter="ic_arrow_down" onClick={overview.chooseMode}>
      {modeLabel}
    </Button>
  ) : (
    <Button look="text" icon="ic_calendar_blue" onClick={dayController.pickDay}>
      {dayText}
    </Button>
  );
});

/**
 * On a day off the summary and the panel both drop out, while the list stays and has to cope with
 * such a day itself.
 */
const Day = observer(({ overview }: OverviewProps) => (
  <>
    {overview.modeLabel && (
      <>
        <DayBar overview={overview} />
        <ClassBar overview={overview} />
      </>
    )}
    {!overview.day.isOff && <DaySummary day={overview.day} area={overview.area} />}
    <DayList controller={overview.dayController} />
    {!overview.day.isOff && <DayPanel overview={overview} />}
  </>
));

const Period = observer(({ overview }: OverviewProps) => {
  // Period figures leave out unmarked days only when both conditions hold: the area loads whole
  // classes and the class isn't a main one. In a paged area the figure stays, whatever the class.
  const { area, classroom, period } = overview;
  return (
    <>
      <StepperBar title={period.title} onPrevious={period.showPrevious} onNext={period.showNext} />
      <ClassBar overview={overview} />
      <RefreshList
        from={period.children}
        rows={period.children.rows}
        keyOf={({ studentId }) => studentId}
        cards
      >
        {(child) => (
          <PeriodCard
            child={child}
            showsClass={period.showsClasses}
            hidesUnmarked={!area.inPages && !isMainClass(classroom)}
            onClick={() => period.openMonth(child)}
          />
        )}
      </RefreshList>
    </>
  );
});

export const screen = defineScreen(
  (app, args: DayArgs) => new AttendanceOverview(app, args),
  OverviewPage,
  { shows: ['attendance', 'leave', 'schoolDays'], staleAfter: 10 },
);
