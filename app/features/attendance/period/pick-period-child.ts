import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import type { Layers } from '#ui/layers.ts';
import { pickChild } from '#ui/lists/pick-child.tsx';
import type { PeriodChildren } from '../routes';
import type { PeriodAttendanceRow } from '../rows';

/** Lets the user find a child among those whose week or month is known. */
export function pickPeriodChild(
  layers: Layers,
  among: PeriodChildren,
  showing?: StudentSummary,
): Promise<PeriodAttendanceRow | undefined> {
  return pickChild(layers, { title: t('student_list'), ...among, showing });
}
