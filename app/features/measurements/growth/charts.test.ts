/*
 * Checks the chart functions with small standards and few points, so that each expected number can
 * be worked out by hand. Most cases go through `growthChart`, which takes a standard and the
 * child's measurements and gives the lines, the ends of both axes and the point that stands out.
 * The ages, the labels and the choice of a tapped point are tested on their own, since they are
 * plain functions without shared state.
 */
import { describe, expect, test } from 'vitest';
import type { GrowthStandardEntry } from '../records';
import {
  ageInMonths,
  type ChartKind,
  chartsAt,
  type GrowthPoint,
  growthChart,
  labelsOf,
  nearest,
} from './charts';

/**
 * Each entry is x, then the lower, then the upper value. The order of the entries is kept, so a
 * case can pass an unsorted standard.
 */
const band = (...entries: [x: number, lower: number, upper: number][]): GrowthStandardEntry[] =>
  entries.map(([XAxis, Minus1SD, N1SD]) => ({ XAxis, Minus1SD, N1SD }));

// Only calendar months count, not days: a child born on the 31st is one month old from 1 April.
// For February 2021 it is 2021 * 12 + 2 - (2020 * 12 + 3) = 11.
test.each([
  [2020, 3, 0],
  [2021, 2, 11],
  [2021, 3, 12],
])('a child born in March 2020 is in %i-%i %i months old', (year, month, age) => {
  expect(ageInMonths(new Date('2020-03-31'), year, month)).toBe(age);
});

test('from 61 months on the body mass index takes the place of weight by height', () => {
  expect(chartsAt(60)).toEqual(['height', 'weight', 'weightForHeight']);
  expect(chartsAt(61)).toEqual(['height', 'weight', 'bmi']);
});

interface Case {
  kind: ChartKind;
  standard: GrowthStandardEntry[];
  measured: GrowthPoint[];
  /** Where the child's line runs. */
  child: number[];
  x?: [number, number];
  y?: [number, number];
}

/**
 * Stands in descending order on purpose: unsorted, the range would run from 60 to 24 and no point
 * of the child would lie in it.
 */
const height = band([60, 104, 112.3], [24, 83.7, 90]);
const weight = band([24, 10.4, 13.5], [60, 16, 20]);
const forHeight = band([45, 2, 3], [120, 19, 25]);

describe('the lines and the ends of a chart', () => {
  test.each<[string, Case]>([
    [
      'height by age',
      {
        kind: 'height',
        standard: height,
        measured: [
          { age: 40, height: 101.2 },
          { age: 30, height: 95 },
        ],
        child: [95, 101.2],
        x: [24, 60],
        y: [80, 115],
      },
    ],
    [
      'a child above the standard',
      {
        kind: 'weight',
        standard: weight,
        measured: [{ age: 50, weight: 21.2 }],
        child: [21.2],
        y: [8, 24],
      },
    ],
    [
      'a standard that begins near zero',
      {
        kind: 'weight',
        standard: band([0, 0.5, 4], [24, 10, 13]),
        measured: [],
        child: [],
        y: [0, 14],
      },
    ],
    [
      'without a standard, the child alone',
      {
        kind: 'weight',
        standard: [],
        measured: [
          { age: 30, weight: 14 },
          { age: 36, weight: 15.5 },
        ],
        child: [14, 15.5],
        x: [30, 36],
        y: [12, 18],
      },
    ],
    [
      'ages within the standard only, and no value that was not measured',
      {
        kind: 'bmi',
        standard: band([61, 14, 17], [72, 14, 17]),
        measured: [
          { age: 60, bmi: 15 },
          { age: 61, bmi: 15.1 },
          { age: 64, bmi: 0 },
          { age: 65 },
          { age: 72, bmi: 15.2 },
          { age: 73, bmi: 15.3 },
        ],
        child: [15.1, 15.2],
      },
    ],
    [
      'the lowest height of the standard',
      {
        kind: 'weightForHeight',
        standard: forHeight,
        measured: [{ age: 30, height: 45, weight: 2.5 }],
        child: [2.5],
      },
    ],
    [
      'a height below the standard',
      {
        kind: 'weightForHeight',
        standard: forHeight,
        measured: [{ age: 30, height: 44.9, weight: 2.5 }],
        child: [],
        x: [45, 120],
      },
    ],
  ])('%s', (_, { kind, standard, measured, child, x, y }) => {
    // The y axis keeps a distance of at least 1 and ends at multiples of the first step. For
    // height by age, 83.7 - 1 goes down to 80 and 112.3 + 1 up to 115, in steps of 5.
    const chart = growthChart(kind, standard, measured, 0);
    expect(chart.child.map((point) => point.y)).toEqual(child);
    if (x) expect(chart.x).toEqual(x);
    if (y) expect(chart.y).toEqual(y);
  });
});

// The child's points are sorted by age first, so 30 has index 0 although it was passed second.
test.each([
  ['of the opened period', 30, 0],
  ['the last one, where that is not in the chart', 33, 1],
])('the point that stands out at first is that %s', (_, age, index) => {
  const measured = [
    { age: 40, height: 101.2 },
    { age: 30, height: 95 },
  ];
  expect(growthChart('height', height, measured, age).opened).toBe(index);
});

test('an axis has few labels, at round values', () => {
  // 36 months would need 12 distances of 3, but only 6 of 6, which is the first step with fewer
  // than 8.
  expect(labelsOf([24, 60], [1, 3, 6, 12])).toEqual([24, 30, 36, 42, 48, 54, 60]);
  expect(labelsOf([61, 66], [1, 3, 6, 12])).toEqual([61, 62, 63, 64, 65, 66]);
});

test('a tap selects the point nearest to it, whatever lies behind', () => {
  const points = [10, 50, 90].map((x) => ({ x, y: 100 - x }));
  // The distances are about 83, 30 and 36, so the middle point wins, although the last one is
  // closer in height.
  expect(nearest(points, { x: 55, y: 20 })).toBe(1);
  expect(nearest([], { x: 0, y: 0 })).toBe(-1);
});
