/*
 * Works out what a school charges, month by month, and what each child has to pay of it.
 * makePeriods builds the periods, each with a function that gives the items for one child; the
 * amounts are only computed when that function is called. Whether a child has siblings, goes free
 * or joins a club is drawn from its id without the month, so it holds for all periods. All items
 * pass through item, which works out their totals.
 */
import { startOfMonth, subMonths } from 'date-fns';
import { between, draw, guid } from '../data/chance';
import type { Child } from '../data/people';

/** What is charged in one go: each month has several, and not every child takes part in each. */
export interface Period {
  FeePeriodId: string;
  FeePeriodName: string;
  /** As a reader writes it, not a date. */
  FeePeriodDate: string;
  year: number;
  month: number;
  /**
   * 0 is the current month; the bills use it to decide how many have been paid.
   */
  monthsAgo: number;
  /**
   * May give an empty list, for a child that takes no part in the period.
   */
  itemsOf: (child: Child) => Item[];
}

export type Item = ReturnType<typeof item>;

/**
 * What lowers an amount, with the notes that explain it. An item without any of this is charged in
 * full.
 */
interface Reasons {
  NotePaymentAmount?: string;
  DiscountAmount?: number;
  NoteDiscountAmount?: string;
  RefundAmount?: number;
  NoteAmountRefund?: string;
}

/** More than a year, so that one month comes twice. */
const MONTHS = 13;
const SEPTEMBER = 9;
const MEAL = 33_500;

/** The newest month first. */
export function makePeriods(schoolId: string, now: Date): Period[] {
  const months = Array.from({ length: MONTHS }, (_, monthsAgo) => monthsAgo);
  return months.flatMap((monthsAgo) => {
    const first = subMonths(startOfMonth(now), monthsAgo);
    const month = first.getMonth() + 1;
    const year = first.getFullYear();
    const clubTitle = `Câu lạc bộ ngoại khóa và đưa đón cuối tuần tháng ${month}/${year}`;
    const charges: [string, Period['itemsOf']][] = [
      [`Học phí tháng ${month}`, (child) => tuition(child, `${year}-${month}`)],
      [`${clubTitle} (theo phiếu đăng ký)`, clubs],
    ];
    // Only September has a third period, for what is due at the start of the school year.
    if (month === SEPTEMBER) charges.push(['Bảo hiểm, đồng phục và học liệu đầu năm', startOfYear]);
    // The year goes into the id because the name of the tuition period has only the month. With 13
    // months, the first and the last would otherwise share one.
    return charges.map(([FeePeriodName, itemsOf]) => ({
      FeePeriodId: guid(schoolId, 'fee period', year, FeePeriodName),
      FeePeriodName,
      FeePeriodDate: `Tháng ${month}/${year}`,
      ...{ year, month, monthsAgo, itemsOf },
    }));
  });
}

function tuition({ StudentId }: Child, month: string): Item[] {
  const isSecondChild = draw(StudentId, 'second child') < 0.12;
  const isFree = draw(StudentId, 'free') < 0.02;
  // Of an odd number, the discount for siblings leaves half a đồng.
  const days = month.endsWith('-1') ? 21 : 2 * between(9, 11, month, 'days');
  const missed =
    draw(StudentId, month, 'missed') < 0.4 ? between(1, 6, StudentId, month, 'days') : 0;
  const meals = days * MEAL;
  // The later spreads win. A free child that is also a second one gets the full discount, and its
  // refund is set to 0, or the meals would come to less than nothing. A second child with 20 days
  // and 2 missed pays 670,000 - 83,750 - 67,000 = 519,250.
  return [
    item('Học phí', 1_800_000, {
      ...(isSecondChild && {
        NotePaymentAmount: '1.800.000',
        DiscountAmount: 180_000,
        NoteDiscountAmount: 'Con thứ hai học tại trường, giảm 10% (180.000)',
      }),
      ...(isFree && {
        DiscountAmount: 1_800_000,
        NoteDiscountAmount: 'Con của nhân viên, miễn phí',
      }),
    }),
    item('Tiền ăn bán trú', meals, {
      NotePaymentAmount: `${days} ngày x 33.500`,
      ...(missed > 0 && {
        RefundAmount: missed * MEAL,
        NoteAmountRefund: `${missed} ngày nghỉ có phép tháng trước x 33.500`,
      }),
      ...(isSecondChild && {
        DiscountAmount: meals / 8,
        NoteDiscountAmount: 'Ưu đãi anh chị em 12,5%',
      }),
      ...(isFree && { DiscountAmount: meals, RefundAmount: 0, NoteDiscountAmount: 'Miễn phí' }),
    }),
  ];
}

/**
 * A child in neither club gets an empty list, and then no bill is made for it.
 */
function clubs({ StudentId }: Child): Item[] {
  const takesPart = (club: string) => draw(StudentId, club) < 0.35;
  return [
    ...(takesPart('english') ? [item('Tiếng Anh', 450_000)] : []),
    ...(takesPart('bus') ? [item('Xe đưa đón', 620_000, { NotePaymentAmount: 'Hai chiều' })] : []),
  ];
}

function startOfYear(): Item[] {
  return [
    item('Bảo hiểm y tế', 884_520),
    item('Đồng phục và học liệu', 1_250_000, {
      NotePaymentAmount: '2 bộ mùa hè, 1 bộ mùa đông, balô, bộ học liệu Montessori',
    }),
  ];
}

/**
 * Discount and refund come last in the object, so they are 0 rather than absent when no reason
 * names them. Tuition for a second child: 1,800,000 - 180,000 - 0 = 1,620,000.
 */
function item(FeeItemName: string, PaymentAmount: number, reasons: Reasons = {}) {
  const { DiscountAmount = 0, RefundAmount = 0 } = reasons;
  return {
    FeeItemName,
    PaymentAmount,
    TotalAmount: PaymentAmount - DiscountAmount - RefundAmount,
    ...reasons,
    ...{ DiscountAmount, RefundAmount },
  };
}
