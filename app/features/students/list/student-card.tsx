/*
 * Draws one child as a row with a gender sign and, for a recent arrival, a tag.
 */
import { type Classroom, WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { t } from '#text/translate.ts';
import { ChildRow } from '#ui/rows/child-row.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { GenderIcon } from '../gender';
import { isNewIn } from './order';

interface StudentCardProps {
  student: StudentSummary;
  /** Whose children are shown. */
  classroom: Classroom;
  onClick: () => void;
}

/**
 * The class name appears only in the view of the whole school, where children of several classes
 * mix. The tag does the reverse: `isNewIn` is false for the whole school, and otherwise true from
 * the day of arrival to three days after.
 */
export function StudentCard({ student, classroom, onClick }: StudentCardProps) {
  const { fullName, nickName, avatarUrl, className } = student;
  return (
    <ChildRow
      fullName={fullName}
      nickname={nickName}
      photo={avatarUrl}
      className={classroom.ClassroomId === WHOLE_SCHOOL_ID ? className : undefined}
      onClick={onClick}
    >
      {isNewIn(classroom.ClassroomId, student) && <Tag tone="accent">{t('Học sinh mới')}</Tag>}
      <GenderIcon of={student} />
    </ChildRow>
  );
}
