/*
 * Describes the service's replies about measurements and derives the types from these
 * descriptions, so that the two cannot drift apart. Raw records keep the service's field names.
 * Only a child's measurement is turned into a form of its own, by `studentMeasurement`, where a 0
 * becomes an absent value. The growth charts take their standard and the child's history from the
 * records at the end.
 */
import { picklist } from 'valibot';
import { int, list, number, pageOf, personName, type Read, record, text } from '#service/reply.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';
import type { TextKey } from '#text/translate.ts';

export const measurementPeriodFields = {
  MeasurementPeriodId: text,
  MeasurementPeriodName: text,
  MeasurementDate: text,
  MeasurementMonth: int,
  MeasurementYear: int,
  ClassroomId: text,
  NumStudent: int,
  NumStudentMeasure: int,
  /** Whether the parents have the results: 1 or 0. */
  IsNotified: int,
};

/** A class is measured several times a year. */
export const MeasurementPeriod = record(measurementPeriodFields);
/**
 * Shares its name with the record above: one is a value, the other a type, and an import brings
 * both.
 */
export type MeasurementPeriod = Read<typeof MeasurementPeriod>;

const MeasurementNotifyStats = record({ total: number, notify: number, notNotify: number });
export type MeasurementNotifyStats = Read<typeof MeasurementNotifyStats>;

/**
 * `total` is a list although it carries counts; the list of periods reads its first entry.
 */
export const MeasurementPeriodPage = record({
  data: pageOf(MeasurementPeriod),
  total: list(MeasurementNotifyStats),
});

/**
 * The numbers are no scale: 4, obese, stands between the two grades of malnourished, so they must
 * not be compared by size.
 */
const EMeasurementStatus = {
  normal: 1,
  overWeight: 2,
  malnourished1: 3,
  obese: 4,
  malnourished2: 5,
} as const;
type EMeasurementStatus = (typeof EMeasurementStatus)[keyof typeof EMeasurementStatus];

/**
 * The type demands a label for each status, so a new status without one does not compile.
 */
export const measurementStatusLabels: Record<EMeasurementStatus, TextKey> = {
  [EMeasurementStatus.normal]: 'weight_normal',
  [EMeasurementStatus.overWeight]: 'weight_bigger',
  [EMeasurementStatus.malnourished1]: 'weight_lighter',
  [EMeasurementStatus.malnourished2]: 'weight_lightest',
  [EMeasurementStatus.obese]: 'weight_biggest',
};

/**
 * Matches the numbers 1 to 5 only, taken from the object above, so a new status is accepted here
 * without a change.
 */
const status = picklist(Object.values(EMeasurementStatus));

export const StudentMeasurementRecord = record({
  ...studentFields,
  Fullname: personName,
  DateOfBirth: text,
  MeasurementDetailId: text,
  Height: number,
  Weight: number,
  OldHeight: number,
  OldWeight: number,
  MeasurementStatus: status,
  IsNotified: int,
});

/**
 * These names serve as text keys and as keys of `units` too, so renaming one affects both.
 */
export type Measure = 'height' | 'weight';
/** In centimetres and kilograms; what was not measured is absent. */
export type Size = { [One in Measure]?: number | undefined };

/** A child in one period. */
export interface StudentMeasurement extends StudentSummary, Size {
  measurementDetailId: string;
  dateOfBirth?: Date | undefined;
  /** In the period before. */
  old: Size;
  status?: EMeasurementStatus | undefined;
  /** Whether the parents know these values. */
  isSent: boolean;
}

/**
 * A height of 0 with a weight of 14.5 gives no height and 14.5 kg, since 0 stands for not
 * measured. The name is passed on as `FullName` because the record spells it `Fullname`. Unlike on
 * the period's card, a missing `IsNotified` counts as sent here: only an explicit 0 means not
 * sent.
 */
export function studentMeasurement(raw: Read<typeof StudentMeasurementRecord>): StudentMeasurement {
  return {
    ...studentSummary({ ...raw, FullName: raw.Fullname }),
    measurementDetailId: raw.MeasurementDetailId ?? '',
    dateOfBirth: readServerTime(raw.DateOfBirth),
    height: raw.Height || undefined,
    weight: raw.Weight || undefined,
    old: { height: raw.OldHeight || undefined, weight: raw.OldWeight || undefined },
    status: raw.MeasurementStatus,
    isSent: raw.IsNotified !== 0,
  };
}

/** A child's result, beside the one of the period before. */
export const MeasurementComparison = record({
  Height: number,
  Weight: number,
  BMI: number,
  DiffHeight: number,
  DiffWeight: number,
  MeasurementStatus: status,
});
export type MeasurementComparison = Read<typeof MeasurementComparison>;

/**
 * The service's numbers for the charts, not positions in a list. Weight by height has none, so its
 * plan goes without a type.
 */
export const EChartType = { height: 0, weight: 1, bmi: 4 } as const;
export type EChartType = (typeof EChartType)[keyof typeof EChartType];

/** What is normal at an age in months, or at a height. */
export const GrowthStandardEntry = record({ XAxis: number, N1SD: number, Minus1SD: number });
export type GrowthStandardEntry = Read<typeof GrowthStandardEntry>;

/**
 * Has the month and year of a measurement but no age; that takes the date of birth as well, as in
 * `ageInMonths`.
 */
const MeasurementHistoryEntry = record({
  Height: number,
  Weight: number,
  BMI: number,
  MeasurementMonth: int,
  MeasurementYear: int,
});

/**
 * One reply brings both the standard and the child's own measurements.
 */
export const GrowthChartData = record({
  StandardEntities: list(GrowthStandardEntry),
  MeasurementDetails: list(MeasurementHistoryEntry),
});
