/*
 * Opens a sheet with the month of a request, in which a day is chosen and its doses are recorded.
 * Days reads the request from the shared RequestDetail, so a result recorded in a dose card comes
 * back through it to the figures, the calendar and the cards alike. The month and the chosen day
 * are the sheet's own state and are gone when it closes.
 */
import { observer } from 'mobx-react-lite';
import { type ComponentProps, useEffect, useState } from 'react';
import { formatDate, isSameDate } from '#text/dates.ts';
import { MonthStepper } from '#ui/dates/month-stepper.tsx';
import { calendarWindow } from '#ui/dates/months.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { DoseCalendar } from '../card/dose-calendar';
import { DoseFigures } from '../card/dose-figures';
import { EMedicineUsedStatus } from '../records';
import styles from './days-sheet.module.css';
import { DoseCards } from './dose-card';
import type { RequestDetail } from './request-detail';

/** All days of a request, where each dose can be recorded. */
export function openDays(detail: RequestDetail): Promise<void> {
  return openSheet(detail.app.layers, { title: 'Tình trạng dùng thuốc' }, (close) => (
    <Days detail={detail} onGone={close} />
  ));
}

const Days = observer(({ detail, onGone }: { detail: RequestDetail; onGone: () => void }) => {
  const { request, isDone, app } = detail;
  const doses = request?.doses ?? [];
  // Kept from the first render, so that the reach of the calendar stays put when the request is
  // read again. The first dose's day counts, then the start of the request, then now.
  const [first] = useState(doses[0]?.day ?? request?.start ?? new Date());
  const [month, setMonth] = useState(first);
  // The stepper and the calendar get the same reach, so both end at the same months.
  const reach = calendarWindow(first);
  const [chosen, setChosen] = useState<Date>();
  // A request that the parents have taken back reads as undefined, and the sheet then closes. This
  // waits for an effect because closing changes state elsewhere, which must not happen during a
  // render.
  useEffect(() => {
    if (!request) onGone();
  }, [request, onGone]);
  // Has to stay below the hooks, which React needs to run in the same order on every render.
  if (!request) return null;
  const ofDay = doses.filter(({ day }) => isSameDate(day, chosen));
  return (
    <div className={styles.days}>
      <DoseFigures of={request.counts} />
      <MonthStepper {...reach} month={month} onMonth={setMonth} />
      <DoseCalendar
        {...reach}
        doses={doses}
        month={month}
        onMonth={setMonth}
        weekendDays={app.session.weekendDays}
        chosen={chosen}
        onChoose={setChosen}
      />
      {!isDone && (
        <p className={styles.hint}>
          <Icon name="ic_medicine_warning" size={20} />
          Bấm chọn ngày để xác nhận cho bé dùng thuốc
        </p>
      )}
      {ofDay.length > 0 && (
        <ChosenDay key={chosen?.getTime()} detail={detail} request={request} doses={ofDay} />
      )}
    </div>
  );
});

/**
 * Its key is the time of the chosen day, so another day mounts it anew and isAsked is worked out
 * again.
 */
function ChosenDay(props: ComponentProps<typeof DoseCards>) {
  const { doses } = props;
  // Were the question to go with its answer, the calendar would jump.
  const [isAsked] = useState(() =>
    doses.some(({ status }) => status === EMedicineUsedStatus.waitingForUse),
  );
  return (
    <section ref={keepInSight} className={styles.chosen}>
      {isAsked && (
        <>
          <Illustration name="ic_medicine_empty" />
          <h3>Xác nhận tình trạng dùng thuốc ngày {formatDate(doses[0]?.day)} của bé</h3>
          <p>Thông tin sẽ được gửi tới phụ huynh</p>
        </>
      )}
      <DoseCards {...props} />
    </section>
  );
}

/** The buttons at its end would else be out of sight; it grows once its picture has come. */
function keepInSight(element: Element | null) {
  // React calls the returned function when the section goes, which ends the observing. Since this
  // function is defined outside the component, it is the same on each render and the observer
  // isn't set up again.
  if (!element) return undefined;
  const observer = new ResizeObserver(() =>
    element.scrollIntoView({ block: 'end', behavior: 'smooth' }),
  );
  // A ResizeObserver also reports once when it starts, so the section scrolls into sight on
  // opening and not just when it grows.
  observer.observe(element);
  return () => observer.disconnect();
}
