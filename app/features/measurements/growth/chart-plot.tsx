/*
 * Draws a child's points over an upper and a lower line, with labelled axes, and lets a tap select
 * a point. Values first become parts of the plot's width and height; the paths, the percentages of
 * the labels and the pixels compared with a tap all derive from these. The one piece of state is
 * the index of the selected point, which also decides whose values are written out.
 */
import { type CSSProperties, type MouseEvent, useState } from 'react';
import { formatDecimalComma } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import styles from './chart-plot.module.css';
import {
  type ChartKind,
  chartPlans,
  type GrowthChart,
  labelsOf,
  nearest,
  type Point,
} from './charts';

/** Values closer than this part of the width would cover one another. */
const CLOSE = 0.14;

interface ChartPlotProps {
  kind: ChartKind;
  chart: GrowthChart;
}

/** The child's line over the lines between which most children lie. A tap selects the point nearest to it. */
export function ChartPlot({ kind, chart }: ChartPlotProps) {
  const { x, y } = chartPlans[kind];
  const { child, upper, lower } = chart;
  // chart.opened counts only at the first render; a later chart does not reset the selection.
  const [selected, setSelected] = useState(chart.opened);
  const place = placing(chart);
  const places = child.map(place);
  const labelled = withRoom(places, selected);

  const select = ({ currentTarget, clientX, clientY }: MouseEvent) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    // Nearness is judged in pixels, since a tenth of the width and a tenth of the height differ on
    // a plot that is not square.
    const pixels = places.map((point) => ({ x: point.x * width, y: point.y * height }));
    const next = nearest(pixels, { x: clientX - left, y: clientY - top });
    // A tap that finds the selected point again clears the selection; -1 matches no index.
    setSelected(next === selected ? -1 : next);
  };

  const xTitle = [t(x.title), x.unit && `(${x.unit})`].filter(Boolean).join(' ');
  const yTitle = [t(y.title), y.unit && `(${y.unit})`].filter(Boolean).join(' ');
  const values = child.map((point) => `${point.x}: ${formatDecimalComma(point.y)}`).join('; ');
  return (
    <div className={styles.chart}>
      <p className={styles.yTitle}>{yTitle}</p>
      <div className={styles.yLabels} aria-hidden>
        {labelsOf(chart.y, y.steps).map((value) => (
          <span key={value} style={{ top: at(place({ x: 0, y: value })).top }}>
            {value}
          </span>
        ))}
      </div>
      <button
        type="button"
        className={styles.plot}
        aria-label={`${yTitle}, ${xTitle}: ${values}`}
        onClick={select}
      >
        <svg viewBox="0 0 1 1" preserveAspectRatio="none" aria-hidden>
          {labelsOf(chart.y, y.steps).map((value) => {
            const { y: height } = place({ x: 0, y: value });
            return <path key={value} className={styles.grid} d={`M0 ${height}H1`} />;
          })}
          <Line of="upper" points={upper.map(place)} />
          <Line of="lower" points={lower.map(place)} />
          <Line of="child" points={places} />
        </svg>
        {places.map((point, index) => (
          <span
            key={`${point.x} ${point.y}`}
            className={styles.point}
            style={at(point)}
            data-selected={index === selected || undefined}
          >
            {labelled.includes(index) && (
              <span className={styles.value}>{formatDecimalComma(child[index]?.y)}</span>
            )}
          </span>
        ))}
      </button>
      <div className={styles.xLabels} aria-hidden>
        {labelsOf(chart.x, x.steps).map((value) => (
          <span key={value} style={{ left: at(place({ x: value, y: 0 })).left }}>
            {value}
          </span>
        ))}
      </div>
      <p className={styles.xTitle}>{xTitle}</p>
    </div>
  );
}

function Line({ of, points }: { of: 'upper' | 'lower' | 'child'; points: readonly Point[] }) {
  // Two points give '0 0.5L1 0.2', which needs only a leading M to be a path. Without points the
  // text is empty and no path is drawn.
  const line = points.map(({ x, y }) => `${x} ${y}`).join('L');
  if (!line) return null;
  return (
    <>
      {of !== 'child' && (
        <path className={styles.area} data-line={of} d={`M${line}V1H${points[0]?.x}Z`} />
      )}
      <path className={styles.line} data-line={of} d={`M${line}`} />
    </>
  );
}

/** Parts of the plot's width and height, from its upper left corner. */
function placing({ x: [left, right], y: [bottom, top] }: GrowthChart) {
  // Places count from the top, so y is turned round: on a scale from 40 to 120, 100 lands at 20 /
  // 80 = 0.25. If the x range has no width, points stand in the middle.
  return ({ x, y }: Point): Point => ({
    x: right > left ? (x - left) / (right - left) : 0.5,
    y: (top - y) / (top - bottom),
  });
}

function at({ x, y }: Point): CSSProperties {
  return { left: `${x * 100}%`, top: `${y * 100}%` };
}

/** The points whose values there is room for: the selected one, then the newest first. */
function withRoom(places: readonly Point[], selected: number): number[] {
  const kept: number[] = [];
  for (const index of [selected, ...places.map((_, index) => index).reverse()]) {
    const x = places[index]?.x;
    // With places at 0.1, 0.2 and 0.4 and none selected, 0.4 and 0.2 are kept, while 0.1 is too
    // close to 0.2. The selected index comes up twice, but its distance of 0 to itself keeps it
    // from being added again.
    const isFree = kept.every((one) => Math.abs((places[one]?.x ?? 0) - (x ?? 0)) >= CLOSE);
    if (x !== undefined && isFree) kept.push(index);
  }
  return kept;
}
