/*
 * Draws a card for a task with its title, progress bar and a sentence about what is left. Faces of
 * those already done replace the call to action once there are photos and done isn't 0.
 */
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { ProgressBar } from '#ui/basics/progress-bar.tsx';
import { AvatarStack } from '#ui/figures/avatar-stack.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import { taskSentence } from '../figures/summaries';
import { Pending } from './parts/pending';
import styles from './task-card.module.css';

interface TaskCardProps {
  title: string | undefined;
  icon: IconName;
  /** What is to be done, while nothing is. */
  action: string;
  actionIcon: IconName;
  /** For whom or what it is done. */
  object?: string;
  done: number | undefined;
  /**
   * Undefined means still loading. The bar then counts it as 0, but the sentence checks the raw
   * prop and shows its placeholder, so a real 0 still gets a sentence.
   */
  total: number | undefined;
  /** Those for whom it is done. */
  photos?: readonly string[] | undefined;
  onOpen: () => void;
}

/** Something that is to be done for every child or meal. */
export function TaskCard(props: TaskCardProps) {
  const { title, icon, action, actionIcon, object = t('bé'), photos, onOpen } = props;
  // With done 12 and total 20 the bar stands at 60% without a mark. The mark needs both to be
  // equal and above 0, so an empty task doesn't look finished.
  const { done = 0, total = 0 } = props;
  return (
    <Card onClick={onOpen} className={styles.card}>
      <span className={styles.head}>
        <span className={styles.title}>
          <Pending value={title} like="Đánh giá tháng 12" />
        </span>
        <Icon name={icon} size={32} />
      </span>
      {photos && done !== 0 ? (
        <AvatarStack photos={photos} people={done} />
      ) : (
        <span className={styles.action}>
          <Icon name={actionIcon} />
          {action}
        </span>
      )}
      <ProgressBar done={done} total={total} />
      <span className={styles.sentence}>
        {total > 0 && done === total && <Icon name="ic_dashboard_mark_done_theme" size={20} />}
        <Pending
          value={props.total === undefined ? undefined : taskSentence(done, total, action, object)}
          like="Còn 00/00 bé chưa đánh giá"
        />
      </span>
    </Card>
  );
}
