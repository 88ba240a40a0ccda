/*
 * Draws one row of a meal's roll: the child, a tag for its attendance where there is one, and a
 * button for each of the two answers. The row keeps no state of its own. The pressed answer comes
 * in as `status` and a tap goes out through `onMark`, so a button looks pressed only once the
 * caller passes the new status down.
 */
import { AttendanceStatus } from '#features/attendance/records.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { ChildRow } from '#ui/rows/child-row.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import type { Tone } from '#ui/tone.ts';
import { type MealLedgerEntry, MealStatus } from '../records';
import styles from './child-meal.module.css';

/**
 * Partial, because an attendance without an entry here gets no tag.
 */
const attendanceTags: Partial<Record<number, { label: string; tone: Tone }>> = {
  [AttendanceStatus.attended]: { label: 'Đi học', tone: 'present' },
  [AttendanceStatus.absent]: { label: 'Có phép', tone: 'leave' },
  [AttendanceStatus.absentNoPermission]: { label: 'Không phép', tone: 'no-leave' },
};

const answers = [
  { status: MealStatus.hasEaten, label: 'eat', tone: 'present', icon: 'ic_check_eat' },
  {
    status: MealStatus.notEaten,
    label: 'don_t_eat',
    tone: 'no-leave',
    icon: 'ic_meal_student_not_check_eat',
  },
] as const;

interface ChildMealProps {
  child: MealLedgerEntry;
  /**
   * Undefined while there is no answer: then neither button is pressed and both show the empty
   * icon.
   */
  status: MealStatus | undefined;
  onMark: (status: MealStatus) => void;
}

/** A child with the two answers to whether it has eaten. */
export function ChildMeal({ child, status, onMark }: ChildMealProps) {
  // A child without an attendance is looked up as `notAttend`, which has no entry, so no tag is
  // drawn.
  const tag = attendanceTags[child.attendance ?? AttendanceStatus.notAttend];
  return (
    <ChildRow fullName={child.fullName} nickname={child.nickName} photo={child.avatarUrl}>
      {tag && <Tag tone={tag.tone}>{tag.label}</Tag>}
      <div className={styles.answers}>
        {answers.map((answer) => (
          <button
            key={answer.status}
            type="button"
            data-tone={answer.tone}
            aria-label={`${t(answer.label)} ${child.fullName ?? ''}`}
            aria-pressed={answer.status === status}
            onClick={() => onMark(answer.status)}
          >
            <Icon name={answer.status === status ? answer.icon : 'ic_meal_student_empty_eat'} />
            {t(answer.label)}
          </button>
        ))}
      </div>
    </ChildRow>
  );
}
