/*
 * Shows today's messages from parents on the classic home, a part of them at a time. Counted
 * supplies the list, the card puts its length in the title, and an inner list draws the rows.
 * Reaching the end of the rows draws more from the list already in memory; nothing further is
 * requested here. Opening a message goes back to the home, which knows the page for it.
 */
import { useRef, useState } from 'react';
import { formatDate, readServerTime } from '#text/dates.ts';
import { withChildTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { NearEnd } from '#ui/lists/near-end.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { Counted } from '../../cards/counted';
import type { TodayStudentMessage } from '../../figures/records';
import type { ClassicHome } from '../classic-home';
import styles from './messages-card.module.css';

/** What parents have written today. */
export function MessagesCard({ home }: { home: ClassicHome }) {
  // Undefined is not 0, so the card already stands while the messages are unknown, with "…" for
  // the count and one blank row. It goes away once the list is known to be empty.
  return (
    <Counted of={home.dashboard} figure="todayMessages">
      {(messages) =>
        messages?.length !== 0 && (
          <section className={styles.card}>
            <h2 className={styles.title}>
              {t('home_message', { count: messages?.length ?? '…' })}
            </h2>
            <Messages home={home} messages={messages} />
          </section>
        )
      }
    </Counted>
  );
}

/** A manager who works as a teacher has those of the whole school. */
const AT_ONCE = 20;

interface MessagesProps {
  home: ClassicHome;
  /**
   * Undefined means not known yet and draws the blank row. An empty list does not get this far, as
   * the card leaves itself out then.
   */
  messages: readonly TodayStudentMessage[] | undefined;
}

/**
 * With 45 messages, 20 rows are drawn at first, then 40. The next step sets 60, where slice simply
 * ends at 45 and the marker disappears, because 60 is not below 45.
 */
function Messages({ home, messages }: MessagesProps) {
  // The list element itself is what scrolls for NearEnd, so the ref must stay on the element that
  // holds the rows.
  const list = useRef<HTMLUListElement>(null);
  // Belongs to the mounted list and not to the messages: when a refresh brings a new array, the
  // rows already drawn stay drawn.
  const [drawn, setDrawn] = useState(AT_ONCE);
  return (
    <ul ref={list} className={styles.messages}>
      {!messages && <li className={styles.message} aria-hidden />}
      {messages?.slice(0, drawn).map((message) => (
        <Message
          key={message.StudentMessageId}
          message={message}
          onOpen={() => home.openMessage(message)}
        />
      ))}
      {messages && drawn < messages.length && (
        <li>
          <NearEnd scroller={list} onReach={() => setDrawn(drawn + AT_ONCE)} />
        </li>
      )}
    </ul>
  );
}

/**
 * Keyed by the status number of a message. The type promises an entry for whatever number is
 * asked, but a lookup outside 1 and 2 gives undefined.
 */
const states: Record<number, { icon: 'ic_message_loading' | 'ic_message_done'; text: string }> = {
  1: { icon: 'ic_message_loading', text: 'Chưa xác nhận' },
  2: { icon: 'ic_message_done', text: 'Đã xác nhận' },
};

/**
 * A message with missing or empty text shows the word for a picture in its place.
 */
function Message({ message, onOpen }: { message: TodayStudentMessage; onOpen: () => void }) {
  // A missing status is looked up as 0, which has no entry. The footer then keeps just its button,
  // which is why the state is checked before it is drawn.
  const state = states[message.Status ?? 0];
  const sentAt = formatDate(readServerTime(message.Created), 'HH:mm - dd/MM/yyyy');
  return (
    <li className={styles.message}>
      <div className={styles.sender}>
        <Avatar photo={message.StudentAvatar} size={40} />
        <div>
          <p className={styles.name}>
            {message.FullName}
            {message.NickName && <small> ({withChildTitle(message.NickName)})</small>}
          </p>
          <small>{t('sent_at', { time: sentAt })}</small>
        </div>
      </div>
      <p className={styles.text}>{message.MessageContent || t('Hình ảnh')}</p>
      <footer className={styles.foot} data-status={message.Status}>
        {state && (
          <>
            <Icon name={state.icon} size={16} />
            {state.text}
          </>
        )}
        <IconButton icon="ArrowRight" label={t('Xem')} className={styles.open} onClick={onOpen} />
      </footer>
    </li>
  );
}
