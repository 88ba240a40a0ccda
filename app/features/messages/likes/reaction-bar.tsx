/*
 * Draws the counts of likes and answers above the buttons to like and to answer. It keeps no
 * state: the heart and the numbers come from the writing and the reply count it is given, and taps
 * go back through the callbacks. A count of 0 is left out, and with both at 0 their whole row
 * goes.
 */
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { Writing } from '../records';
import { reactionCountText } from './likes';
import styles from './reaction-bar.module.css';

/**
 * Without `onReply` the number of answers still shows but cannot be pressed, and the button to
 * answer is missing.
 */
interface ReactionBarProps {
  writing: Writing;
  replyCount: number;
  /**
   * Called for liking and for taking it back alike; the caller tells them apart by `isLove`.
   */
  onLike: () => void;
  onShowLikes: () => void;
  /** Absent where the answers are below it. */
  onReply?: () => void;
}

/** Who likes a message and how many answers it has, with the buttons for one's own. */
export function ReactionBar(props: ReactionBarProps) {
  const { writing, replyCount, onLike, onShowLikes, onReply } = props;
  const { isLove, loveCount } = writing;
  const replies = `${replyCount} ${t('reply').toLowerCase()}`;
  return (
    <div className={styles.bar}>
      {(loveCount > 0 || replyCount > 0) && (
        <div className={styles.counts}>
          {loveCount > 0 && (
            <button type="button" onClick={onShowLikes}>
              <Icon name="ic_heart_red" size={16} label={t('Lượt yêu thích')} />
              {reactionCountText(writing)}
            </button>
          )}
          {replyCount > 0 && (
            <button type="button" className={styles.replies} disabled={!onReply} onClick={onReply}>
              {replies}
            </button>
          )}
        </div>
      )}
      <div className={styles.buttons}>
        <button type="button" aria-pressed={isLove} aria-label={t('Yêu thích')} onClick={onLike}>
          <Icon name={isLove ? 'ic_heart_red' : 'ic_unlike'} />
        </button>
        {onReply && (
          <button type="button" aria-label={t('reply')} onClick={onReply}>
            <Icon name="ic_comment2" />
          </button>
        )}
      </div>
    </div>
  );
}
