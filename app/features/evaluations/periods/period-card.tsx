/*
 * Draws one evaluation period as a card that can be tapped: its name, whether its results are
 * sent, and a bar with the count of evaluated children. It keeps no state; a tap hands the same
 * evaluation back through onOpen.
 */
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { ProgressBar } from '#ui/basics/progress-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { EvaluationLook } from '../looks';
import type { Evaluation } from '../records';
import { SentTag } from '../sent-tag';
import styles from './period-card.module.css';

interface PeriodCardProps {
  evaluation: Evaluation;
  look: EvaluationLook;
  showsClass: boolean;
  onOpen: (evaluation: Evaluation) => void;
}

/** A period with how many children have been evaluated. */
export function PeriodCard({ evaluation, look, showsClass, onOpen }: PeriodCardProps) {
  const { evaluationName, className, evaluatedCount, childCount, isSent } = evaluation;
  // Decides the colour of the bar: 12 of 15 keeps the tone of the look, 15 of 15 turns to present.
  // A period with 0 children counts as done too.
  const isDone = evaluatedCount >= childCount;
  return (
    <Card className={styles.card} onClick={() => onOpen(evaluation)}>
      <span className={styles.name}>
        <Icon name="ic_leading_assessment" size={32} />
        {showsClass
          ? t('MonthAcademicAssessmentItem_title', { title: evaluationName, className })
          : evaluationName}
      </span>
      <SentTag isSent={isSent} look={look} />
      <span className={styles.progress}>
        <ProgressBar
          done={evaluatedCount}
          total={childCount}
          tone={isDone ? 'present' : look.barTone}
        />
        {evaluatedCount}/{childCount}
      </span>
    </Card>
  );
}
