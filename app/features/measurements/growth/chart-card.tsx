/*
 * Draws one growth chart as a card with title, plot and legend. The legend marks its entries with
 * the same data-line names as the plot's paths.
 */
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import styles from './chart-card.module.css';
import { ChartPlot } from './chart-plot';
import { type ChartKind, chartPlans, type GrowthChart } from './charts';

interface ChartCardProps {
  kind: ChartKind;
  chart: GrowthChart;
}

export function ChartCard({ kind, chart }: ChartCardProps) {
  const { title, legend } = chartPlans[kind];
  // Only the child's label depends on the kind of chart; the other two are fixed.
  const lines = [
    ['lower', 'Dưới chuẩn'],
    ['upper', 'Trên chuẩn'],
    ['child', t(legend)],
  ] as const;
  return (
    <Card className={styles.card}>
      <h2>{t(title)}</h2>
      <ChartPlot kind={kind} chart={chart} />
      <ul className={styles.legend}>
        {lines.map(([line, label]) => (
          <li key={line}>
            <i data-line={line} />
            {label}
          </li>
        ))}
      </ul>
    </Card>
  );
}
