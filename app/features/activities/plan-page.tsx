/*
 * Builds the plan's screen: defineScreen gets a factory for the ActivityPlan and the page that
 * draws it. The page is an observer, so it follows the plan's date, class and list, and its
 * controls call the plan's methods, which load again. The area chooses between a day strip with a
 * button for today and a bar that steps by one day.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate, weekdayLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { DayStrip } from '#ui/dates/day-strip.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { RefreshPlace } from '#ui/lists/refresh-place.tsx';
import { Activities } from './activities';
import { ActivityPlan, type PlanArgs } from './activity-plan';

interface PageProps {
  controller: ActivityPlan;
}

const PlanPage = observer(({ controller: plan }: PageProps) => {
  // A day off can show in two ways. Where it isn't asked for, closed holds its label and the list
  // is not drawn at all. In the newer area closed stays undefined on a Saturday, the service is
  // asked, and the label appears only if the list comes back empty.
  const { app, area, date, isToday, closed, dayOff } = plan;
  const nothing = (text: string) => <EmptyState picture="ic_activity_empty" title={text} />;
  return (
    <>
      <AppBar
        title={t('activity_plan_title_empty')}
        onBack={app.layers.back}
        action={
          area.daysInStrip && (
            <Button look="text" disabled={isToday} onClick={() => plan.show(new Date())}>
              {t('common_label_today')}
            </Button>
          )
        }
      />
      {area.daysInStrip ? (
        <DayStrip day={date} onDay={plan.show} />
      ) : (
        <StepperBar
          title={`${weekdayLabel(date)} - ${formatDate(date)}`}
          onPrevious={() => plan.step(-1)}
          onNext={() => plan.step(1)}
          onTitle={plan.chooseDay}
        />
      )}
      {plan.mayChooseClass && <ClassField of={plan.classroom} onPick={plan.chooseClass} />}
      {closed ? (
        nothing(closed)
      ) : (
        <RefreshPlace of={plan.activities}>
          {(activities) =>
            activities.length > 0 ? (
              <Activities activities={activities} inCards={area.daysInStrip} />
            ) : (
              nothing(dayOff ?? t('activity_plan_empty'))
            )
          }
        </RefreshPlace>
      )}
    </>
  );
});

/**
 * The page itself doesn't call start, so the first load has to be set off from outside it.
 */
export const screen = defineScreen((app, args: PlanArgs) => new ActivityPlan(app, args), PlanPage, {
  shows: ['activities', 'schoolDays'],
});
