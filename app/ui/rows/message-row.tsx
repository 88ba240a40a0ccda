import type { ReactNode } from 'react';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '../basics/card';
import { Icon } from '../icons/icon';
import styles from './message-row.module.css';
import { Tag } from './tag';

interface MessageRowProps {
  date: Date | undefined;
  text: string;
  confirmed: boolean;
  /** Its pictures. */
  children?: ReactNode;
}

/** What a parent wrote on a day, and whether the teacher has confirmed it. */
export function MessageRow({ date, text, confirmed, children }: MessageRowProps) {
  return (
    <article className={styles.message}>
      <header className={styles.head}>
        <Icon name="ic_utilities_message" />
        <time className={styles.date}>{formatDate(date)}</time>
        <Tag tone={confirmed ? 'present' : 'waiting'}>
          {confirmed ? t('Đã xác nhận') : t('Chờ xác nhận')}
        </Tag>
      </header>
      <Card>
        <p className={styles.text}>{text}</p>
        {children}
      </Card>
    </article>
  );
}
