/*
 * Shows one message with its reactions and passes the taps on to the list, which does the work and
 * keeps the data. A tap on the body opens the message, while the reply button and the answer shown
 * below open it ready for replying. The classic card adds a head, where a parent's message can be
 * confirmed and the teacher's own changed or deleted. The newer card has a compact body and puts
 * the sending time at the end. In both looks a tag tells that an answer could not be sent.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { TapArea } from '#ui/basics/tap-area.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { ReactionBar } from '../likes/reaction-bar';
import { ConfirmStatus } from '../message/confirm-status';
import { MessageBody } from '../message/message-body';
import { MessageHead, SentAt } from '../message/message-head';
import type { StudentMessageRow } from '../records';
import { ReplyRow } from '../thread/reply-row';
import { hasFailedAnswers, placeOfMessage } from '../thread/unsent';
import { isOwnMessage } from '../writer';
import styles from './message-card.module.css';
import type { StudentMessages } from './student-messages';

/**
 * `message` must be a row of this very `list`, because the list finds it again by its id when a
 * like or a deletion changes it.
 */
interface MessageCardProps {
  message: StudentMessageRow;
  list: StudentMessages;
}

/** A message in the list of a child. The classic one has its latest answer with it. */
export const MessageCard = observer(({ message, list }: MessageCardProps) => {
  const { app, look, student } = list;
  // May be absent. Its likes go through `likeReply`, since `like` compares the ids of messages and
  // would not find an answer that sits inside a row.
  const { latestReply } = message;
  return (
    <article className={styles.card} data-look={look}>
      <TapArea label="Xem chi tiết" onTap={() => list.open(message)}>
        {look === 'classic' && (
          <header className={styles.head}>
            <MessageHead message={message} student={student} look={look} />
            {message.isByParent && (
              <ConfirmStatus message={message} onConfirm={() => list.confirm(message)} />
            )}
            {isOwnMessage(app.session, message) && (
              <IconButton
                icon="EllipsisVertical"
                label="Sửa, xóa tin nhắn"
                onClick={(event) => list.chooseAction(message, event.currentTarget)}
              />
            )}
          </header>
        )}
        <MessageBody message={message} layers={app.layers} compact={look === 'newer'} />
      </TapArea>
      <ReactionBar
        writing={message}
        replyCount={message.replyCount}
        onLike={() => list.like(message)}
        onShowLikes={() => list.showLikes(message)}
        onReply={() => list.open(message, { toReply: true })}
      />
      {hasFailedAnswers(app, placeOfMessage(message.id)) && (
        <p>
          <Tag tone="danger">Chưa gửi được</Tag>
        </p>
      )}
      {look === 'newer' && <SentAt message={message} />}
      {look === 'classic' && latestReply && (
        <TapArea
          label={t('reply')}
          className={styles.reply ?? ''}
          onTap={() => list.open(message, { toReply: true })}
        >
          <ReplyRow
            reply={latestReply}
            level={0}
            lastInThread={false}
            unsent={undefined}
            look={look}
            layers={app.layers}
            onLike={() => list.likeReply(latestReply)}
            onShowLikes={() => list.showLikes(latestReply)}
            onReply={() => list.open(message, { toReply: true })}
          />
        </TapArea>
      )}
    </article>
  );
});
