import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ReplyBox } from '#ui/writing/reply-box.tsx';
import { ReactionBar } from '../likes/reaction-bar';
import { ConfirmStatus } from '../message/confirm-status';
import { MessageBody } from '../message/message-body';
import { MessageHead, SentAt } from '../message/message-head';
import { photoOf, type StudentMessageDetail } from '../records';
import type { Look } from '../routes';
import type { AnswerRow } from './answers';
import { MessageThread, type MessageThreadArgs } from './message-thread';
import styles from './message-thread-page.module.css';
import { ReplyRow } from './reply-row';

interface PageProps {
  controller: MessageThread;
}

const MESSAGE = 'message';

const MessageThreadPage = observer(({ controller }: PageProps) => {
  const { app, answers, shown } = controller;
  const rows: (AnswerRow | typeof MESSAGE)[] = shown ? [MESSAGE, ...answers.rows] : [];
  return (
    <>
      <AppBar
        title={t('reminder_detail_title')}
        onBack={app.layers.back}
        line
        action={shown && <MessageAction controller={controller} message={shown} />}
      />
      <div className={styles.paper}>
        <RefreshList
          from={controller.source}
          rows={rows}
          keyOf={(row) => (row === MESSAGE ? MESSAGE : row.reply.id)}
          inSight={controller.inSight}
        >
          {(row) =>
            row === MESSAGE ? (
              <Message controller={controller} />
            ) : (
              <Reply controller={controller} row={row} />
            )
          }
        </RefreshList>
      </div>
      <Writing controller={controller} />
    </>
  );
});

const MessageAction = observer(
  ({ controller, message }: PageProps & { message: StudentMessageDetail }) => {
    if (message.isByParent) {
      return <ConfirmStatus message={message} onConfirm={controller.confirm} />;
    }
    if (!controller.isOwn) return null;
    return (
      <IconButton
        icon="EllipsisVertical"
        label="Sửa, xóa tin nhắn"
        onClick={(event) => controller.chooseAction(event.currentTarget)}
      />
    );
  },
);

const Message = observer(({ controller }: PageProps) => {
  const { app, look, shown: message, student } = controller;
  if (!message) return null;
  return (
    <article className={styles.message}>
      <MessageHead message={message} student={student} look={look} />
      <MessageBody message={message} layers={app.layers} />
      {look === 'newer' && <SentAt message={message} />}
      <ReactionBar
        writing={message}
        replyCount={controller.answers.rows.length}
        onLike={controller.like}
        onShowLikes={() => controller.showLikes(message)}
      />
    </article>
  );
});

const Reply = observer(({ controller, row }: PageProps & { row: AnswerRow }) => {
  const { app, answers, look } = controller;
  const { reply } = row;
  const isOwn = controller.isOwnReply(reply);
  return (
    <ReplyRow
      {...row}
      look={look}
      layers={app.layers}
      onLike={() => controller.likeReply(reply)}
      onShowLikes={() => controller.showLikes(reply)}
      onReply={() => controller.composer.startReplyTo(reply)}
      onChooseAction={isOwn ? () => controller.chooseReplyAction(reply) : undefined}
      onRetry={() => answers.retry(reply.id)}
      onEdit={() => controller.editUnsent(reply.id)}
      onDiscard={() => answers.discard(reply.id)}
    />
  );
});

const Writing = observer(({ controller }: PageProps) => {
  const { app, composer, look } = controller;
  const { text, photo, replyTarget, editingReply } = composer.draft;
  return (
    <ReplyBox
      layers={app.layers}
      text={text}
      onText={composer.write}
      photo={photo && photoOf(photo)}
      onPhoto={composer.attach}
      onSend={controller.submitReply}
      answering={replyTarget && (replyTarget.creatorFullName ?? '')}
      editing={!!editingReply}
      onCancel={composer.cancel}
      onQuickReply={controller.logQuickReply}
      onFocus={controller.startTyping}
      focus={composer.focus}
      {...(look === 'newer' && { hint: t('Nhập phản hồi') })}
    />
  );
});

const screenOf = (look: Look) =>
  defineScreen(
    (app, args: MessageThreadArgs, page) => new MessageThread(app, look, args, page),
    MessageThreadPage,
    { shows: ['messages'] },
  );

export const classicScreen = screenOf('classic');
export const newerScreen = screenOf('newer');
