/*
 * Shows one of three things for the chosen month: a note that the reminder was sent, nothing while
 * there is no count, or the count with a button that calls remindTeachers.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { HighlightedText } from '#ui/texts/highlighted-text.tsx';
import type { ChildMonth } from './child-month';
import styles from './reminder.module.css';

/** Tells how many days nobody has marked, and lets a manager remind the teachers of them. */
export const Reminder = observer(({ month }: { month: ChildMonth }) => {
  const day = month.period.value?.numNotCheckIn;
  // This comes before the check of the count, so the note shows even without one. It belongs to
  // one child and month: turning to another month brings the offer back.
  if (month.wasReminded) {
    return (
      <p className={styles.sent}>
        <Icon name="ic_info_circle" />
        {t('remind_attendance_student_finish')}
      </p>
    );
  }
  // Only a missing count ends here; a count of 0 goes on.
  if (day === undefined) return null;
  return (
    <div className={styles.reminder}>
      <p>
        <HighlightedText
          text={t('remind_attendance_student', { day })}
          terms={[t('remind_attendance_student_hightlight', { day })]}
        />
      </p>
      <Button look="text" onClick={month.remindTeachers}>
        Gửi ngay
      </Button>
    </div>
  );
});
