/*
 * Draws one child of the conversation list as a button: photo, names, time, a preview of the
 * newest message and a dot while it is unread. The look decides how the names are spread: the
 * classic one puts them into a single title, the newer one uses a title and a line of details. All
 * of it comes from the row, and a tap is only reported through `onOpen`.
 */
import { readServerTime } from '#text/dates.ts';
import { formatNameWithDetail, withChildTitle, withClassTitle } from '#text/names.ts';
import { relativeTimeText } from '#text/relative-time.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { Details } from '#ui/texts/details.tsx';
import type { ClassroomMessageItem } from '../records';
import type { Look } from '../routes';
import styles from './conversation-row.module.css';

interface ConversationRowProps {
  row: ClassroomMessageItem;
  look: Look;
  showsClass?: boolean;
  /** Four lines of the message, not two. */
  isLong?: boolean;
  onOpen: () => void;
}

/** A child with the newest message about it. */
export function ConversationRow({ row, look, showsClass, isLong, onOpen }: ConversationRowProps) {
  const { AttachmentCount = 0 } = row;
  const nickname = withChildTitle(row.NickName);
  // `showsClass &&` yields `false` or `undefined` when the class is not wanted; the filter drops
  // that together with empty names.
  const details = [nickname, showsClass && withClassTitle(row.ClassName)].filter(Boolean);
  // The first name that isn't empty becomes the title and the rest the details. With a full name,
  // a nickname and a class, two details remain; without a full name the nickname moves up into the
  // title. If nothing is left, the title is empty.
  const [title = '', ...others] =
    look === 'classic'
      ? [formatNameWithDetail(row.FullName, row.NickName)]
      : [row.FullName, ...details].filter(Boolean);
  // A row without `IsRead` counts as unread. `|| undefined` leaves the data attributes out
  // altogether, since React would write `false` as text and a style that asks for the attribute
  // would still apply.
  return (
    <button
      type="button"
      className={styles.row}
      data-unread={!row.IsRead || undefined}
      onClick={onOpen}
    >
      <Avatar photo={row.AvatarUrl} size={40} />
      <span className={styles.texts}>
        <span className={styles.line}>
          <span className={styles.name}>{title}</span>
          <time className={styles.time}>{relativeTimeText(readServerTime(row.Modified))}</time>
        </span>
        {others.length > 0 && (
          <span className={styles.details}>
            <Details texts={others} />
          </span>
        )}
        <span className={styles.line}>
          <span className={styles.preview} data-long={isLong || undefined}>
            {conversationPreviewText(row)}
          </span>
          {!row.IsRead && <span className={styles.dot} role="img" aria-label={t('not_read')} />}
        </span>
        {look === 'newer' && AttachmentCount > 0 && (
          <span className={styles.photos}>
            <Icon name="ic_gallery_small" size={16} />
            Gửi kèm {AttachmentCount} hình ảnh
          </span>
        )}
      </span>
    </button>
  );
}

function conversationPreviewText({
  MessageContent,
  AttachmentCount = 0,
  CreatorFullName = '',
}: ClassroomMessageItem): string {
  // The text goes before the photos; a message with neither gets an empty preview.
  if (MessageContent) return MessageContent;
  return AttachmentCount > 0 ? `${CreatorFullName} đã gửi ${AttachmentCount} hình ảnh.` : '';
}
