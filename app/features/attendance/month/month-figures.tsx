import { t } from '#text/translate.ts';
import { FigureTiles } from '#ui/rows/figure-tiles.tsx';
import type { PeriodAttendanceRow } from '../rows';

/** On how many days of a month a child was there, or away with and without permission. */
export function MonthFigures({ of: period }: { of: PeriodAttendanceRow | undefined }) {
  return (
    <FigureTiles
      tiles={[
        {
          label: t('Đi học'),
          figure: period?.numInClass,
          icon: 'ic_attended_mini',
          tone: 'present',
        },
        {
          label: t('Có phép'),
          figure: period?.numAbsent,
          icon: 'ic_absent_accept_mini',
          tone: 'leave',
        },
        {
          label: t('Không phép'),
          figure: period?.numAbsentNoPermission,
          icon: 'ic_absent_refused_mini',
          tone: 'no-leave',
        },
      ]}
    />
  );
}
