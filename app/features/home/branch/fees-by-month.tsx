/*
 * Draws the fees tab: a heading with a way to the collection page, then a section per year with a
 * card per month. LoadState hands over the years once they are loaded, and an empty list gets a
 * message instead of the heading. Taps go back to the home, which does the navigation.
 */
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { AmountLine } from '#ui/rows/amount-line.tsx';
import type { FeeMonth, FeePeriodYear } from '../figures/records';
import type { BranchHome } from './branch-home';
import styles from './fees-by-month.module.css';

/** What the school collects, month by month. */
export function FeesByMonth({ home }: { home: BranchHome }) {
  return (
    <LoadState of={home.figures.fees}>
      {(years) =>
        years.length > 0 ? (
          <Years home={home} years={years} />
        ) : (
          <EmptyState picture="ic_no_data_fee" message={t('Chưa có kỳ thu nào')} />
        )
      }
    </LoadState>
  );
}

/**
 * The year is the key of its section, so it has to be unique in the list. A year without months
 * still shows its heading. Each month's tap is joined with the year of its section, since the
 * handler needs both.
 */
function Years({ home, years }: { home: BranchHome; years: readonly FeePeriodYear[] }) {
  return (
    <>
      <header className={styles.head}>
        <h2>{t('revenue_situation_by_month')}</h2>
        <Button look="text" iconAfter="ic_next_arrow" onClick={() => home.collectMoney()}>
          {t('collect_money')}
        </Button>
      </header>
      {years.map(({ Year = 0, DataFeePeriod }) => (
        <section key={Year} className={styles.year}>
          <p className={styles.head}>
            {Year} <span>VNĐ</span>
          </p>
          {DataFeePeriod?.map((month) => (
            <MonthCard
              key={month.Month}
              month={month}
              onOpen={() => home.openFeeMonth(Year, month)}
            />
          ))}
        </section>
      ))}
    </>
  );
}

/**
 * The Status with which a month shows a single line with its total. With any other value, or none,
 * it shows what remains and the total.
 */
const PAID = 2;

function MonthCard({ month, onOpen }: { month: FeeMonth; onOpen: () => void }) {
  // Missing amounts count as 0. With a total of 500 and 200 remaining, a month that isn't paid
  // shows 200 and then 500, and a paid one shows 500 alone. Status alone decides this, not a
  // remaining amount of 0.
  const { TotalAmount = 0, TotalRemainingAmount = 0 } = month;
  return (
    <button type="button" className={styles.month} onClick={onOpen}>
      <span className={styles.band}>
        <b>
          {t('Tháng ')}
          {month.Month}
        </b>
        <span>
          <Icon name="ic_number_white" size={16} /> {month.CountStudent ?? 0} học sinh
        </span>
        <span>
          <Icon name="ic_autumn_period" size={16} /> {month.CountPeriod ?? 0}
          {t(' kỳ thu')}
        </span>
      </span>
      <span className={styles.amounts}>
        {month.Status === PAID ? (
          <AmountLine label={t('collected_enough')} amount={TotalAmount} tone="present" />
        ) : (
          <>
            <AmountLine
              label={t('still_have_collect')}
              amount={TotalRemainingAmount}
              tone="danger"
            />
            <AmountLine label={t('total_receivable')} amount={TotalAmount} />
          </>
        )}
      </span>
    </button>
  );
}
