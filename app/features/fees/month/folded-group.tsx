import { FeeStudentRow } from '../fee-student-row';
import type { StudentFeeSummary } from '../records';
import styles from './folded-group.module.css';

interface FoldedGroupProps {
  students: readonly StudentFeeSummary[];
  onOpen: (student: StudentFeeSummary) => void;
  onUnfold: () => void;
}

/**
 * The first child of a folded group; those behind show as the edges of a pile. A tap unfolds it, as
 * one on its head does: that is there for the keyboard and those who don't see.
 */
export function FoldedGroup({ students, onOpen, onUnfold }: FoldedGroupProps) {
  const [first, ...others] = students;
  if (!first) return null;
  if (others.length === 0) return <FeeStudentRow student={first} onOpen={onOpen} />;
  return (
    <div className={styles.pile} aria-hidden="true" onClick={onUnfold}>
      <div inert>
        <FeeStudentRow student={first} onOpen={onOpen} />
      </div>
    </div>
  );
}
