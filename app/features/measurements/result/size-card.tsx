/*
 * Shows height and weight as two tiles with the change of each, and a button that hands editing to
 * the caller.
 */
import { formatDecimalComma } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { Measure, MeasurementComparison } from '../records';
import { units } from '../units';
import styles from './size-card.module.css';

interface SizeCardProps {
  result: MeasurementComparison;
  onEdit: () => void;
}

/** Height and weight, each with its change since the period before. */
export function SizeCard({ result, onEdit }: SizeCardProps) {
  return (
    <Card className={styles.card}>
      <header>
        <h2>{t('Chiều cao cân nặng')}</h2>
        <Button look="text" icon="ic_measure_edit" onClick={onEdit}>
          {t('edit')}
        </Button>
      </header>
      <div className={styles.tiles}>
        <Tile measure="height" value={result.Height} change={result.DiffHeight} />
        <Tile measure="weight" value={result.Weight} change={result.DiffWeight} />
      </div>
    </Card>
  );
}

const icons = { height: 'ic_measure_height', weight: 'ic_measure_weight' } as const;

interface TileProps {
  measure: Measure;
  value: number | undefined;
  change: number | undefined;
}

/**
 * A change that is not known counts as 0 and shows nothing.
 */
function Tile({ measure, value, change = 0 }: TileProps) {
  const unit = units[measure];
  // The sign is left to the icon and its label: a change of -0.5 is written as 0.5 beside the icon
  // labelled 'Giảm'.
  const difference = formatDecimalComma(Math.abs(change));
  // The formatted text decides whether a change shows, so one that is too small to be seen after
  // formatting is hidden too. `data-fallen` becomes undefined for a rise, because React would
  // write false out as text and the attribute would still be present.
  return (
    <div className={styles.tile} data-tone={measure === 'height' ? 'present' : 'waiting'}>
      <Icon name={icons[measure]} />
      <span>{t(measure)}</span>
      <p>
        <strong>{formatDecimalComma(value)}</strong> {unit}
        {!['', '0'].includes(difference) && (
          <span className={styles.change} data-fallen={change < 0 || undefined}>
            <Icon
              name={change > 0 ? 'ic_measure_increment' : 'ic_measure_decrement'}
              size={16}
              label={change > 0 ? 'Tăng' : 'Giảm'}
            />
            {difference}
            {unit}
          </span>
        )}
      </p>
    </div>
  );
}
