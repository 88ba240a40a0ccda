/*
 * Draws one child of a period list as a card that can be pressed, with the child's header above
 * and the counts of days below.
 */
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import type { PeriodAttendanceRow } from '../rows';
import styles from './period-card.module.css';

interface PeriodCardProps {
  child: PeriodAttendanceRow;
  /**
   * When false, the header gets no class name at all, even if the row has one.
   */
  showsClass: boolean;
  /** Teachers of a sub class aren't told of days that were missed. */
  hidesUnmarked?: boolean;
  onClick: () => void;
}

/** A child's week or month in four figures. */
export function PeriodCard({ child, showsClass, hidesUnmarked, onClick }: PeriodCardProps) {
  // The filter can drop only the waiting figure; without hidesUnmarked all four stay. Further down
  // the tone is set only for counts above zero, so a child with 3 days present and 0 absent has
  // just the first one coloured. Labels serve as keys and must differ from each other.
  const figures = [
    { label: t('Đi học:'), count: child.numInClass, tone: 'present' },
    { label: t('Chưa điểm danh:'), count: child.numNotCheckIn, tone: 'waiting' },
    { label: t('Có phép:'), count: child.numAbsent, tone: 'leave' },
    { label: t('Không phép:'), count: child.numAbsentNoPermission, tone: 'no-leave' },
  ].filter(({ tone }) => tone !== 'waiting' || !hidesUnmarked);
  return (
    <Card onClick={onClick} className={styles.card}>
      <span className={styles.head}>
        <ChildHeader
          fullName={child.fullName}
          nickname={child.nickName}
          photo={child.avatarUrl}
          className={showsClass ? child.className : undefined}
        />
        <Icon name="ic_arrow_right_fill" />
      </span>
      <span className={styles.figures}>
        {figures.map(({ label, count, tone }) => (
          <span key={label} data-tone={count > 0 ? tone : undefined}>
            {label} <b>{count}</b>
          </span>
        ))}
      </span>
    </Card>
  );
}
