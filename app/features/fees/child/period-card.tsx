/*
 * Draws one period of a child: a heading that doubles as the switch for paying it, the photo if
 * there is one, the charges, the totals and the ways into history and cancellation. What is chosen
 * and what is sent lies with the `ChildPeriods` controller; the one state kept here is whether the
 * explanation is unfolded.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { Picture } from '#ui/pictures/picture.tsx';
import { viewPhotos } from '#ui/pictures/viewer/view-photos.tsx';
import { AmountLine } from '#ui/rows/amount-line.tsx';
import { notesOf, totalsOf } from '../amounts/totals';
import { type FeePeriodItem, PaymentStatus, type StudentPeriodFee } from '../records';
import type { ChildPeriods } from './child-periods';
import styles from './period-card.module.css';

interface PeriodCardProps {
  controller: ChildPeriods;
  period: StudentPeriodFee;
}

/** What a period charges, what was collected of it, and whether it is paid now. */
export const PeriodCard = observer(({ controller, period }: PeriodCardProps) => {
  // These defaults stand in for fields that are undefined. The sum collected decides on the two
  // buttons below: at 0 neither shows, above 0 both do, and a sum below 0 would still offer the
  // history but nothing to cancel.
  const { Image: photo, Details = [], Descriptions = [], TotalPaymentAmount = 0 } = period;
  return (
    <Card className={styles.card}>
      <Head controller={controller} period={period} />
      {photo && (
        <div className={styles.part}>
          <p>{t('image_confirm_from_ph')}</p>
          <button
            type="button"
            className={styles.photo}
            onClick={() => viewPhotos(controller.app.layers, [photo])}
          >
            <Picture photo={photo} />
            <Icon name="ic_eye" />
            Xem ảnh
          </button>
        </div>
      )}
      <div className={styles.part}>
        <h3>{t('revenue_details')}</h3>
        {Details.map((item, index) => (
          <Item key={index} item={item} />
        ))}
      </div>
      <div className={styles.part}>
        {Descriptions.length > 0 && <Explanation lines={Descriptions} />}
        {totalsOf(period).map((total) => (
          <AmountLine key={total.label} {...total} />
        ))}
        {TotalPaymentAmount !== 0 && (
          <button
            type="button"
            className={styles.history}
            onClick={() => controller.showHistory(period)}
          >
            <Icon name="ic_eye" />
            Xem lịch sử thu
          </button>
        )}
      </div>
      {TotalPaymentAmount > 0 && (
        <button type="button" className={styles.cancel} onClick={() => controller.cancel(period)}>
          <Icon name="ic_cancel_payment" />
          Hủy thu tiền
        </button>
      )}
    </Card>
  );
});

/**
 * An observer of its own, so that a change of the choice redraws the headings that read it and not
 * the whole card.
 */
const Head = observer(({ controller, period }: PeriodCardProps) => {
  const name = period.FeePeriodName;
  // A period that is not open can't be chosen, as `isChosen` is false for it whatever was tapped,
  // so it gets a plain heading without a button.
  if (period.PaymentStatus !== PaymentStatus.open) return <h2 className={styles.head}>{name}</h2>;
  const isChosen = controller.isChosen(period);
  return (
    <h2>
      <button
        type="button"
        aria-pressed={isChosen}
        className={styles.head}
        onClick={() => controller.choose(period)}
      >
        <span>{name}</span>
        <Icon name={isChosen ? 'ic_check_fee' : 'ic_un_check_fee'} />
      </button>
    </h2>
  );
});

/**
 * An item without a name still shows its amount, beside an empty label.
 */
function Item({ item }: { item: FeePeriodItem }) {
  return (
    <div>
      <AmountLine label={item.FeeItemName ?? ''} amount={item.TotalAmount} />
      <dl className={styles.notes}>
        {notesOf(item).map(({ label, text }) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{text}</dd>
          </div>
        ))}
      </dl>
    </div>
  );
}

function Explanation({ lines }: { lines: readonly string[] }) {
  // Unfolded at first. Each card keeps its own state, so folding one explanation leaves the others
  // as they are.
  const [open, setOpen] = useState(true);
  return (
    <div>
      <button
        type="button"
        className={styles.explain}
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        Xem diễn giải
        <Icon name="ChevronRight" />
      </button>
      {open && (
        <ul className={styles.lines}>
          {lines.map((line) => (
            <li key={line}>{line}</li>
          ))}
        </ul>
      )}
    </div>
  );
}
