/*
 * Draws one message as a card that opens on a tap, with its time, a tag for whether it is
 * confirmed, the text, and whatever the caller puts below.
 */
import type { ReactNode } from 'react';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { OpenCard } from '../basics/open-card';
import { Icon } from '../icons/icon';
import { LinkedText } from '../texts/linked-text';
import styles from './message-row.module.css';
import { Tag } from './tag';

interface MessageRowProps {
  date: Date | undefined;
  /**
   * When empty, no text is drawn, so a message can consist of its children alone.
   */
  text: string;
  confirmed: boolean;
  onOpen: () => void;
  /** What came with it: pictures, answers. */
  children?: ReactNode;
}

/** What was written with a parent, and whether the teacher has confirmed it. */
export function MessageRow({ date, text, confirmed, onOpen, children }: MessageRowProps) {
  // Formatted once for two uses: the visible time and the card's label, which tells one message
  // from another.
  const time = formatDate(date, 'HH:mm - dd/MM/yyyy');
  return (
    <OpenCard label={`${t('message')}: ${time}`} onOpen={onOpen}>
      <header className={styles.head}>
        <Icon name="ic_calendar_2" />
        <time className={styles.date}>{time}</time>
        <Tag tone={confirmed ? 'present' : 'waiting'}>
          {confirmed ? t('Đã xác nhận') : t('Chờ xác nhận')}
        </Tag>
      </header>
      {text && <LinkedText text={text} />}
      {children}
    </OpenCard>
  );
}
