/*
 * Shows a face with names beside it, in one of two looks. The newer look names the child whoever
 * wrote the message; the classic one names the writer and adds the time of sending.
 */
import type { StudentSummary } from '#session/students.ts';
import { formatDate } from '#text/dates.ts';
import { withChildTitle } from '#text/names.ts';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { RoleTag } from '#ui/rows/role-tag.tsx';
import type { StudentMessageDetail } from '../records';
import type { Look } from '../routes';
import styles from './message-head.module.css';

interface MessageHeadProps {
  message: StudentMessageDetail;
  student: StudentSummary;
  look: Look;
}

/** Whom a message is from or about. A parent is known by the child. */
export function MessageHead({ message, student, look }: MessageHeadProps) {
  const { isByParent, avatarUrl, creatorFullName, creatorRoleName } = message;
  // A message by a parent shows the picture of the child, not the one that came with the message.
  const photo = isByParent ? student.avatarUrl : avatarUrl;
  // Empty names drop out before the two are handed on, so the full name moves up to the title when
  // there is no titled nickname, and no second line is drawn.
  const [title, detail] = [withChildTitle(student.nickName), student.fullName].filter(Boolean);
  return (
    <div className={styles.head}>
      <Avatar photo={photo} size={40} />
      {look === 'newer' ? (
        <div className={styles.texts}>
          <p className={styles.name}>{title}</p>
          {detail && <p className={styles.detail}>{detail}</p>}
        </div>
      ) : (
        <div className={styles.texts}>
          <p className={styles.name}>
            {isByParent ? student.fullName : creatorFullName}
            {isByParent && student.nickName && <small> ({withChildTitle(student.nickName)})</small>}
            {!isByParent && <RoleTag role={creatorRoleName} />}
          </p>
          <SentAt message={message} />
        </div>
      )}
    </div>
  );
}

export function SentAt({ message }: { message: StudentMessageDetail }) {
  const { isByParent, relationshipName, created } = message;
  // A relationship of "Mẹ" gives "Mẹ bé gửi lúc"; without one, or for a message by the school, it
  // is plain "Gửi lúc".
  const sender = isByParent && relationshipName ? `${relationshipName} bé gửi lúc` : 'Gửi lúc';
  return (
    <p className={styles.detail}>
      {sender}: <time>{formatDate(created, 'HH:mm - dd/MM/yyyy')}</time>
    </p>
  );
}
