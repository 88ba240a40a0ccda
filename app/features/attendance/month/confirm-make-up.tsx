/*
 * Asks in a sheet whether one child was at school on one day, and hands a confirmation to
 * changeStatus as 'makeUp'. The promise carries no answer, so ChildMonth.makeUp loads the month
 * again whichever button was pressed.
 */
import type { App } from '#app.ts';
import { formatDate, weekdayLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { HighlightedText } from '#ui/texts/highlighted-text.tsx';
import type { StudentAttendanceRow } from '../rows';
import { changeStatus } from '../status-changes';
import styles from './confirm-make-up.module.css';

/** Asks whether a child was at school on a past day, and records it. */
export function confirmMakeUp(app: App, child: StudentAttendanceRow, day: Date): Promise<void> {
  // The date becomes part of the question, so the weekday loses its capital; 5 March ends in "ngày
  // 05/03".
  const date = `${weekdayLabel(day)}, ngày ${formatDate(day, 'dd/MM')}`.toLowerCase();
  return openSheet(app.layers, { label: t('Điểm danh') }, (close) => (
    <div className={styles.question}>
      <Illustration name="ic_confirm_attendance_in_school" />
      <h2>
        <HighlightedText
          text={t('confirm_attendance_in_school', { date })}
          terms={[t('in_school')]}
          look="accent"
        />
      </h2>
      <Button
        size="large"
        block
        onClick={async () => {
          // A falsy result leaves the sheet open, so the user can press again or cancel.
          if (await changeStatus(app, 'makeUp', child, day)) close();
        }}
      >
        {t('Xác nhận')}
      </Button>
      <Button look="text" size="large" block onClick={() => close()}>
        {t('cancel')}
      </Button>
    </div>
  ));
}
