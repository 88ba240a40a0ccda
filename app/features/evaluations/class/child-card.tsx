/*
 * Draws one child of a class as a card that opens the child when tapped. Progress comes from the
 * counts of the record, and the look chooses between a bar for the folding groups and a line of
 * text with a sent tag for the tabs.
 */
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { ProgressBar } from '#ui/basics/progress-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import type { EvaluationLook } from '../looks';
import type { StudentEvaluation } from '../records';
import { SentTag } from '../sent-tag';
import styles from './child-card.module.css';
import { hasLevels, isFinished } from './progress';

interface ChildCardProps {
  child: StudentEvaluation;
  look: EvaluationLook;
  onOpen: (child: StudentEvaluation) => void;
}

/** A child with how many of the criteria have a level. */
export function ChildCard({ child, look, onOpen }: ChildCardProps) {
  const { fullName, nickName, avatarUrl, evaluatedCount, criteriaCount, isSent } = child;
  // Also true for 0 of 0 criteria, in which case the bar is given 1 and the division 0 / 0 is
  // never made.
  const isDone = isFinished(child);
  // Reads 2/5 for two of five criteria, which fills the bar to 0.4, and a plain 0 when there are
  // no criteria.
  const progress = t('class_assessment_progress_desc', {
    progress: criteriaCount ? `${evaluatedCount}/${criteriaCount}` : '0',
  });
  return (
    <Card className={styles.card} onClick={() => onOpen(child)}>
      <ChildHeader fullName={fullName} nickname={nickName} photo={avatarUrl} />
      {look.inGroups ? (
        <>
          <Icon name="ic_assessment_edit_new" className={styles.sign} />
          <span className={styles.progress}>
            <ProgressBar
              done={isDone ? 1 : evaluatedCount / criteriaCount}
              total={1}
              tone={isDone ? 'present' : look.barTone}
            />
            {isDone ? t('Hoàn thành') : progress}
          </span>
        </>
      ) : (
        <span className={styles.state}>
          {isSent && <SentTag isSent={hasLevels(child)} look={look} />}
          <span data-done={isDone || undefined}>
            {progress}
            {!isDone && <Icon name="ChevronRight" size={16} />}
          </span>
        </span>
      )}
    </Card>
  );
}
