/*
 * Fills the place of an empty medicine list with a sentence fitted to the period and to the chosen
 * children.
 */
import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';

interface NoMedicineProps {
  in: 'ngày' | 'tháng';
  /** Whom the page is about, when not all children of a class. */
  children?: readonly StudentSummary[];
}

export function NoMedicine({ in: period, children = [] }: NoMedicineProps) {
  const names = children.map(({ fullName = '', nickName }) =>
    nickName ? `${fullName} (${nickName})` : fullName,
  );
  // Children An (nickname Bi) and Mai give "Bé An (Bi), Mai không", which the title continues with
  // "có đơn"; without children it starts with "Chưa".
  const who = names.length > 0 ? `${t('Bé')} ${names.join(', ')} không` : 'Chưa';
  return (
    <EmptyState picture="ic_medicine_empty" title={`${who} có đơn dặn thuốc nào trong ${period}`} />
  );
}
