/*
 * Shows four counts of the class as one large button that leads to attendance. With a class
 * chosen, the counts come from the dashboard through Counted; without one, an empty record takes
 * their place. Both ways end in the same inner component, which tells counts that are unknown from
 * counts that are zero.
 */
import type { ClassroomOverviewToday } from '#features/attendance/records.ts';
import { twoDigitText } from '#text/numbers.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { Counted } from '../../cards/counted';
import { Pending } from '../../cards/parts/pending';
import type { ClassicHome } from '../classic-home';
import styles from './overview-card.module.css';

/** How many children of the class are there today. */
export function OverviewCard({ home }: { home: ClassicHome }) {
  const open = () => home.openAttendance();
  // Without a class there is nobody to count.
  if (!home.classroomId) return <Overview counts={{}} onOpen={open} />;
  return (
    <Counted of={home.dashboard} figure="classToday">
      {(counts) => <Overview counts={counts} onOpen={open} />}
    </Counted>
  );
}

interface OverviewProps {
  /**
   * Undefined stands for counts not known yet, an empty record for nobody to count.
   */
  counts: ClassroomOverviewToday | undefined;
  onOpen: () => void;
}

function Overview({ counts, onOpen }: OverviewProps) {
  // Two kinds of absence meet here. Without the record, Pending gets undefined as its value. With
  // the record but without one number, the default makes it 0, so an empty record shows four zeros
  // and not four gaps.
  const count = (number = 0) => <Pending value={counts && twoDigitText(number)} />;
  return (
    <button type="button" className={styles.card} onClick={onOpen}>
      <span className={styles.counts}>
        <span>
          {t('home_total')}
          <b>{count(counts?.TotalStudent)}</b>
        </span>
        <span>
          {t('home_in_school')}
          <b data-tone="present">{count(counts?.InSchool)}</b>
        </span>
        <span>
          {t('home_absence')}
          <b data-tone="waiting">{count(counts?.AbsenceSchool)}</b>
        </span>
        <span>
          {t('home_not_checked')}
          <b data-tone="danger">{count(counts?.NotCheckedIn)}</b>
        </span>
      </span>
      <span className={styles.open}>
        <Icon name="ArrowRight" size={20} label={t('Điểm danh')} />
      </span>
    </button>
  );
}
