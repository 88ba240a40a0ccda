/*
 * Maps each section to the component that fills its tab. All take the same props, so the page can
 * draw whichever it finds here without knowing it.
 */
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { StudentMedicineView } from '#features/medicine/month/student-medicine-view.tsx';
import type { Section } from '../../areas';
import type { ChildRecord } from '../child-record';
import type { StudentProfilePage } from '../student-profile';
import { Attendance } from './attendance';
import { Classes } from './classes';
import { Comments } from './comments';
import { Contacts } from './contacts';
import { Messages } from './messages';
import { Notes } from './notes';

export interface SectionProps {
  /**
   * Holds what outlasts the child: the tab, the months and the week.
   */
  page: StudentProfilePage;
  /**
   * Holds the data of the one child on show.
   */
  record: ChildRecord;
}

/**
 * Fits the shared medicine view to these props; the month goes to the page, so the next child
 * opens on it too.
 */
const Medicine = observer(({ page, record }: SectionProps) => (
  <StudentMedicineView medicine={record.medicine} onMonth={page.showMedicineMonth} />
));

/** What stands in each tab. */
export const sectionViews: Record<Section, ComponentType<SectionProps>> = {
  contact: Contacts,
  class: Classes,
  note: Notes,
  attendance: Attendance,
  medicine: Medicine,
  message: Messages,
  evaluate: Comments,
};
