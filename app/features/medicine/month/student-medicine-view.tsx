/*
 * Draws a child's medicine of a month: a month stepper, the totals, a calendar, and below it the
 * request cards or a notice that there are none. Everything is read from the StudentMedicine
 * passed in. Choosing a day there narrows the cards, while the totals and the calendar's doses
 * stay those of the whole month. Opening or receiving a request goes back to the same object,
 * which loads again after receiving.
 */
import { observer } from 'mobx-react-lite';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { OpenCard } from '#ui/basics/open-card.tsx';
import { MonthStepper } from '#ui/dates/month-stepper.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { useMoved } from '#ui/moved.ts';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import cards from '../card/card.module.css';
import { DoseCalendar } from '../card/dose-calendar';
import { DoseFigures } from '../card/dose-figures';
import { NoMedicine } from '../card/no-medicine';
import { Period } from '../card/period';
import { ReceiveButton } from '../card/receive-button';
import { ReplyButton, RequestText } from '../card/request-text';
import { outcomes } from '../outcomes';
import { type MedicineRequest, sumOf } from '../records';
import type { StudentMedicine } from './student-medicine';
import styles from './student-medicine-view.module.css';

interface ViewProps {
  medicine: StudentMedicine;
  /** Another month was chosen. */
  onMonth?: (month: Date) => void;
}

/** Stands in the profile and on a page of its own; what holds it scrolls. */
export const StudentMedicineView = observer((props: ViewProps) => {
  // showMonth can be handed over bare because StudentMedicine binds its methods. When the parent
  // passes onMonth, nothing here turns medicine to the new month; that is left to the parent.
  const { medicine, onMonth = medicine.showMonth } = props;
  // dayOff has a value only while a day is chosen. On such a day requests are matched by their
  // doses instead of their period, so one that merely spans it drops out and the day's label can
  // show in place of the cards.
  const { app, month, reach, day, summary, requests, dayOff, student } = medicine;
  // The stepper and the calendar get the same reach, month and onMonth, so both keep to the same
  // limits and either one moves the other.
  return (
    <>
      <MonthStepper
        {...reach}
        month={month}
        onMonth={onMonth}
        title={`${t('Tháng ')}${formatDate(month, 'M/yyyy')}`}
      />
      <div className={styles.content}>
        {summary && sumOf(summary.counts) > 0 && <DoseFigures of={summary.counts} total />}
        <Card>
          <DoseCalendar
            {...reach}
            doses={summary?.doses ?? []}
            month={month}
            onMonth={onMonth}
            weekendDays={app.session.weekendDays}
            chosen={day}
            onChoose={medicine.chooseDay}
          />
        </Card>
        <LoadState of={medicine.loaded}>
          {() =>
            requests.length > 0 ? (
              <Requests medicine={medicine} />
            ) : dayOff ? (
              <EmptyState picture="ic_medicine_empty" title={dayOff} />
            ) : (
              <NoMedicine in={day ? 'ngày' : 'tháng'} children={[student]} />
            )
          }
        </LoadState>
      </div>
    </>
  );
});

const Requests = observer(({ medicine }: ViewProps) => {
  const { requests } = medicine;
  // Takes the ids in the order shown, which changes on receiving: requests puts the unreceived
  // first, so with A and B both open, receiving A turns A, B into B, A.
  const place = useMoved<HTMLDivElement>(requests.map(({ id }) => id));
  return (
    <div ref={place} className={styles.requests}>
      <GroupHeader title={t('Danh sách đơn dặn thuốc')} count={requests.length} tone="faint" />
      {requests.map((request) => (
        <MonthCard key={request.id} medicine={medicine} request={request} />
      ))}
    </div>
  );
});

/** A request among those of one child. */
const MonthCard = observer(({ medicine, request }: ViewProps & { request: MedicineRequest }) => {
  const { app } = medicine;
  const { isReceived, lastsSeveralDays, counts, doses, replyCount } = request;
  // The first dose, or undefined if there is none. It is the only one just where doses.length is
  // 1, hence that test beside it below.
  const [only] = doses;
  // A received request with one dose on a single day gets a tag with its outcome; two doses, or a
  // period of three days with one dose, get figures instead. Before it is received neither shows,
  // and the receive button stands where the replies would be.
  return (
    <OpenCard
      label={`${t('Dặn thuốc')}: ${formatDate(request.start)}`}
      onOpen={() => medicine.open(request)}
    >
      <div className={cards.head}>
        <Period of={request} />
        {isReceived && only && doses.length === 1 && !lastsSeveralDays && (
          <Tag tone={outcomes[only.status].tone}>{t(outcomes[only.status].label)}</Tag>
        )}
      </div>
      {isReceived && (doses.length > 1 || lastsSeveralDays) && <DoseFigures of={counts} />}
      <RequestText of={request} layers={app.layers} signed={!isReceived} />
      {isReceived ? (
        <div className={cards.foot}>
          <ReplyButton count={replyCount} onClick={() => medicine.open(request, true)} />
        </div>
      ) : (
        <ReceiveButton app={app} request={request} onReceive={() => medicine.receive(request)} />
      )}
    </OpenCard>
  );
});
