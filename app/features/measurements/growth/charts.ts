import type { TextKey } from '#text/translate.ts';
import { EChartType, type GrowthStandardEntry } from '../records';

/** What was measured of a child at one time. */
export interface GrowthPoint {
  /** In months. */
  age: number;
  height?: number | undefined;
  weight?: number | undefined;
  bmi?: number | undefined;
}

export interface Point {
  x: number;
  y: number;
}

export type ChartKind = 'height' | 'weight' | 'bmi' | 'weightForHeight';

interface Axis {
  of: keyof GrowthPoint;
  title: TextKey;
  unit?: string;
  /** Distances between its labels, the closest first. */
  steps: readonly number[];
}

interface ChartPlan {
  title: TextKey;
  /** What the child's line is called. */
  legend: TextKey;
  /** How the service calls it; one chart has an address of its own. */
  type?: EChartType;
  x: Axis;
  /** Begins and ends at a multiple of its first step. */
  y: Axis;
}

const age: Axis = { of: 'age', title: 'month_age', steps: [1, 3, 6, 12, 24] };
const height: Axis = { of: 'height', title: 'height', unit: 'cm', steps: [5, 10, 20] };
const weight: Axis = { of: 'weight', title: 'weight', unit: 'kg', steps: [2, 4, 10] };
const bmi: Axis = { of: 'bmi', title: 'Chỉ số BMI', steps: [2, 4, 10] };

export const chartPlans: Record<ChartKind, ChartPlan> = {
  height: {
    title: 'height_grow_chart',
    legend: 'Chiều cao của con',
    type: EChartType.height,
    ...{ x: age, y: height },
  },
  weight: {
    title: 'weight_grow_chart',
    legend: 'Cân nặng của con',
    type: EChartType.weight,
    ...{ x: age, y: weight },
  },
  bmi: {
    title: 'bmi_chart',
    legend: 'BMI của con',
    type: EChartType.bmi,
    ...{ x: age, y: bmi },
  },
  weightForHeight: {
    title: 'weight_by_height_chart',
    legend: 'Cân nặng theo chiều cao',
    ...{ x: height, y: weight },
  },
};

/** From this age on, in months, the body mass index takes the place of weight by height. */
const BMI_AGE = 61;

export function hasBmi(age: number): boolean {
  return age >= BMI_AGE;
}

export function chartsAt(age: number): ChartKind[] {
  return ['height', 'weight', hasBmi(age) ? 'bmi' : 'weightForHeight'];
}

export function ageInMonths(birth: Date | undefined, year: number, month: number): number {
  return birth ? year * 12 + month - (birth.getFullYear() * 12 + birth.getMonth() + 1) : 0;
}

/** The lines of a chart and the values between which they lie. */
export interface GrowthChart {
  child: Point[];
  /** The place of the child's point of the period that was opened, else of the last one. */
  opened: number;
  upper: Point[];
  lower: Point[];
  x: [from: number, to: number];
  y: [from: number, to: number];
}

export function growthChart(
  kind: ChartKind,
  standard: readonly GrowthStandardEntry[],
  measured: readonly GrowthPoint[],
  /** In the month of the period that was opened. */
  openedAge: number,
): GrowthChart {
  const { x, y } = chartPlans[kind];
  const band = standard.toSorted((a, b) => (a.XAxis ?? 0) - (b.XAxis ?? 0));
  const line = (value: 'N1SD' | 'Minus1SD') => points(band, 'XAxis', value);
  const [upper, lower] = [line('N1SD'), line('Minus1SD')];
  const from = upper[0]?.x ?? Number.NEGATIVE_INFINITY;
  const to = upper.at(-1)?.x ?? Number.POSITIVE_INFINITY;
  const child = points(measured, x.of, y.of)
    .filter((point) => point.y > 0 && from <= point.x && point.x <= to)
    .sort((a, b) => a.x - b.x);
  const opened = child.findLastIndex((point) => point.x === openedAge);

  const [step = 1] = y.steps;
  const heights = child.map((point) => point.y);
  const top = Math.max(...heights, upper.at(-1)?.y ?? 0);
  const bottom = Math.min(...heights, lower[0]?.y ?? top);
  const across = [...upper, ...lower, ...child].map((point) => point.x);
  return {
    ...{ child, upper, lower },
    opened: opened < 0 ? child.length - 1 : opened,
    x: across.length > 0 ? [Math.min(...across), Math.max(...across)] : [0, 0],
    y: [Math.max(Math.floor((bottom - 1) / step) * step, 0), Math.ceil((top + 1) / step) * step],
  };
}

function points<Row>(rows: readonly Row[], x: keyof Row, y: keyof Row): Point[] {
  return rows.flatMap((row) => {
    const [across, up] = [row[x], row[y]];
    return typeof across === 'number' && typeof up === 'number' ? [{ x: across, y: up }] : [];
  });
}

const MOST_LABELS = 8;

/** Where an axis has its labels: as close as they can stand. */
export function labelsOf([from, to]: [number, number], steps: readonly number[]): number[] {
  const step = steps.find((one) => (to - from) / one < MOST_LABELS) ?? steps.at(-1) ?? 1;
  const first = Math.ceil(from / step) * step;
  const count = Math.floor((to - first) / step) + 1;
  return Array.from({ length: Math.max(count, 0) }, (_, i) => first + i * step);
}

export function nearest(points: readonly Point[], to: Point): number {
  const distances = points.map(({ x, y }) => Math.hypot(x - to.x, y - to.y));
  return distances.indexOf(Math.min(...distances));
}
