import { FeeStudentRow } from '../fee-student-row';
import type { StudentFeeSummary } from '../records';
import styles from './folded-group.module.css';

interface FoldedGroupProps {
  students: readonly StudentFeeSummary[];
  onOpen: (student: StudentFeeSummary) => void;
}

/** The first child of a folded group; those behind show as the edges of a pile. */
export function FoldedGroup({ students, onOpen }: FoldedGroupProps) {
  const [first, ...others] = students;
  if (!first) return null;
  if (others.length === 0) return <FeeStudentRow student={first} onOpen={onOpen} />;
  return (
    <div className={styles.pile} inert>
      <FeeStudentRow student={first} onOpen={onOpen} />
    </div>
  );
}
