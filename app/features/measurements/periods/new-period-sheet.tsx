/*
 * Asks for the month and the day of a new measurement period in a sheet. The picks live in a
 * `NewPeriod`, which the form only reads and calls, and the sheet resolves once `close` is called:
 * with the created periods, or with nothing after a cancel.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { PickField } from '#ui/fields/pick-field.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { SheetForm } from '#ui/overlays/sheet-form.tsx';
import type { MeasurementPeriod } from '../records';
import { NewPeriod } from './new-period';

/** Resolves with what was created. */
export function openNewPeriod(app: App, classroomId: string) {
  const title = t('measurement_create_period');
  // Made once, outside the form, so that the picks outlast each new rendering.
  const period = new NewPeriod(app, classroomId);
  return openSheet<MeasurementPeriod[]>(app.layers, { title }, (close) => (
    <NewPeriodForm period={period} close={close} />
  ));
}

interface NewPeriodFormProps {
  period: NewPeriod;
  close: (created?: MeasurementPeriod[]) => void;
}

const NewPeriodForm = observer(({ period, close }: NewPeriodFormProps) => {
  const { month, day } = period;

  const create = async () => {
    const created = await period.create();
    // Without a result the sheet stays open with its picks, and the button can be pressed again.
    if (created) close(created);
  };

  return (
    <SheetForm
      answers={
        <>
          <Button block onClick={create}>
            {t('measurement_create')}
          </Button>
          <Button look="text" block onClick={() => close()}>
            {t('Hủy')}
          </Button>
        </>
      }
    >
      <PickField
        label={t('measurement_time')}
        value={`${t('month')} ${formatDate(month, 'M/yyyy')}`}
        icon="ic_arrow_down"
        onPick={period.pickMonth}
      />
      <PickField
        label={t('measurement_date')}
        value={formatDate(day)}
        icon="ic_calendar_round"
        onPick={period.pickDay}
      />
    </SheetForm>
  );
});
