/*
 * Draws one answer with its avatar, bubble, photo and a line of actions, and keeps no state of its
 * own: each tap goes to a handler from the props. Whether the answer is unsent decides about that
 * last line, which holds either the sending state with its ways out, or time, like and reply. Its
 * place in the thread reaches the stylesheet as a level, cut off at DEEPEST so that 5 is drawn
 * like 3, and as data attributes.
 */
import type { CSSProperties } from 'react';
import { relativeTimeText } from '#text/relative-time.ts';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layers } from '#ui/layers.ts';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { Picture } from '#ui/pictures/picture.tsx';
import { viewPhotos } from '#ui/pictures/viewer/view-photos.tsx';
import { RoleTag } from '#ui/rows/role-tag.tsx';
import { LinkedText } from '#ui/texts/linked-text.tsx';
import { photoOf } from '../records';
import type { Look } from '../routes';
import type { AnswerRow } from './answers';
import styles from './reply-row.module.css';

/**
 * Some handlers also decide what is drawn: onLike brings the like button, onChooseAction the menu
 * button and the mark of an own answer.
 */
interface ReplyRowProps extends AnswerRow {
  /**
   * Needed to open the photo viewer.
   */
  layers: Layers;
  look: Look;
  /** Absent where answers can't be liked. */
  onLike?: () => void;
  /**
   * Called from the heart count, which is there only when loveCount is above zero.
   */
  onShowLikes?: () => void;
  /**
   * Required, because each answer that isn't unsent offers a reply.
   */
  onReply: () => void;
  /** For the own ones: to change or delete them. */
  onChooseAction?: (() => void) | undefined;
  /** For those that could not be sent. */
  onRetry?: () => void;
  /**
   * The buttons of a failed answer depend on its state and not on these handlers. Where an answer
   * can fail, retry, edit and discard must all be given, or their buttons do nothing.
   */
  onEdit?: () => void;
  onDiscard?: () => void;
}

/** Deeper ones stand no further to the right: the texts need the room. */
const DEEPEST = 3;

/** An answer in its place in the thread. */
export function ReplyRow({
  reply,
  level,
  lastInThread,
  unsent,
  layers,
  look,
  ...on
}: ReplyRowProps) {
  // Only the first attachment is drawn. With an empty list both values are undefined and the photo
  // button is left out.
  const [attachment] = reply.attachments;
  const photo = attachment && photoOf(attachment);
  // React writes false into a data attribute as the text "false", and a selector for the mere
  // attribute would match that. Hence undefined, which leaves the attribute out.
  return (
    <article
      className={styles.row}
      style={{ '--level': Math.min(level, DEEPEST) } as CSSProperties}
      data-tree={look === 'newer' || undefined}
      data-below={level > 0 || undefined}
      data-last={lastInThread || undefined}
      data-answered={(level === 0 && reply.answers.length > 0) || undefined}
    >
      <Avatar photo={reply.avatarUrl} size={40} />
      <div className={styles.content}>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the button in it does the same */}
        <div
          className={styles.bubble}
          data-own={!!on.onChooseAction || undefined}
          onContextMenu={(event) => {
            // Returns before preventDefault, so the browser's own menu still opens on answers she
            // can't change and on those not yet sent. The menu button below follows the same
            // condition.
            if (!on.onChooseAction || unsent) return;
            event.preventDefault();
            on.onChooseAction();
          }}
        >
          <p className={styles.name}>
            {reply.creatorFullName} <RoleTag role={reply.creatorRoleName} />
          </p>
          {reply.messageContent && <LinkedText text={reply.messageContent} />}
          {on.onChooseAction && !unsent && (
            <IconButton
              icon="ic_more_vertical_gray"
              label={`${t('Sửa phản hồi')}, ${t('Xóa phản hồi')}`}
              className={styles.more ?? ''}
              onClick={on.onChooseAction}
            />
          )}
        </div>
        {attachment && (
          <button
            type="button"
            className={styles.photo}
            aria-label="Xem ảnh"
            onClick={() => viewPhotos(layers, [photo])}
          >
            <Picture photo={photo} />
          </button>
        )}
        {unsent ? (
          <p className={styles.actions} role="status">
            {unsent.state === 'sending' && <span className={styles.time}>Đang gửi...</span>}
            {unsent.state === 'failed' && (
              <>
                <span className={styles.failed}>Chưa gửi được</span>
                <button type="button" className={styles.reply} onClick={on.onRetry}>
                  {t('Gửi lại')}
                </button>
                <button type="button" onClick={on.onEdit}>
                  {t('edit')}
                </button>
                <button type="button" onClick={on.onDiscard}>
                  Xóa
                </button>
              </>
            )}
          </p>
        ) : (
          <div className={styles.actions}>
            <time className={styles.time}>{relativeTimeText(reply.modified)}</time>
            {on.onLike && (
              <button type="button" aria-pressed={reply.isLove} onClick={on.onLike}>
                {t('Yêu thích')}
              </button>
            )}
            <button type="button" className={styles.reply} onClick={on.onReply}>
              {t('reply')}
            </button>
            {reply.loveCount > 0 && (
              <button type="button" className={styles.likes} onClick={on.onShowLikes}>
                {reply.loveCount}
                <Icon name="ic_heart_red" size={16} label={t('Lượt yêu thích')} />
              </button>
            )}
          </div>
        )}
      </div>
    </article>
  );
}
