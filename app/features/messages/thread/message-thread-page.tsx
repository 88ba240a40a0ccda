/*
 * Shows one message and the answers below it as a single list, with the box for the next answer
 * underneath. The state lives in the MessageThread; the components are observers that read it
 * while rendering and hand taps back to its methods. The app bar's action, the message row and the
 * box appear once the message is known.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ReactionBar } from '../likes/reaction-bar';
import { ConfirmStatus } from '../message/confirm-status';
import { MessageBody } from '../message/message-body';
import { MessageHead, SentAt } from '../message/message-head';
import type { StudentMessageDetail } from '../records';
import type { Look } from '../routes';
import type { AnswerRow } from './answers';
import { MessageThread, type MessageThreadArgs } from './message-thread';
import styles from './message-thread-page.module.css';
import { TalkBox, TalkRow } from './talk-view';

interface PageProps {
  controller: MessageThread;
}

/**
 * Stands in the rows for the message itself and is its key too, so the renderer can tell it from
 * an answer by a plain comparison.
 */
const MESSAGE = 'message';

const MessageThreadPage = observer(({ controller }: PageProps) => {
  const { app, look, shown, talk } = controller;
  // Without a message there are no rows, even if answers have already come, so none stands there
  // alone. With a message and two answers there are three rows, the message first.
  const rows: (AnswerRow | typeof MESSAGE)[] = shown ? [MESSAGE, ...talk.answers.rows] : [];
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
          inSight={talk.inSight}
          followsEnd={talk.followsEnd}
        >
          {(row) =>
            row === MESSAGE ? (
              <Message controller={controller} />
            ) : (
              <TalkRow
                talk={talk}
                row={row}
                look={look}
                likes={{ toggle: controller.likeReply, show: controller.showLikes }}
              />
            )
          }
        </RefreshList>
      </div>
      {shown && <TalkBox talk={talk} look={look} />}
    </>
  );
});

const MessageAction = observer(
  ({ controller, message }: PageProps & { message: StudentMessageDetail }) => {
    // Comes before the check for own messages, so one by a parent gets the confirmation and not
    // the menu.
    if (message.isByParent) {
      return <ConfirmStatus message={message} onConfirm={controller.confirm} />;
    }
    // Neither by a parent nor her own: the app bar gets no action.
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
  // This observer also renders by itself when shown changes, so it can't rely on the page having
  // checked it.
  if (!message) return null;
  return (
    <article className={styles.message}>
      <MessageHead message={message} student={student} look={look} />
      <MessageBody message={message} layers={app.layers} />
      {look === 'newer' && <SentAt message={message} />}
      <ReactionBar
        writing={message}
        replyCount={controller.talk.answers.rows.length}
        onLike={controller.like}
        onShowLikes={() => controller.showLikes(message)}
      />
    </article>
  );
});

/**
 * The look is fixed here, while args and page come with the call that builds the thread.
 */
const screenOf = (look: Look) =>
  defineScreen(
    (app, args: MessageThreadArgs, page) => new MessageThread(app, look, args, page),
    MessageThreadPage,
    { shows: ['messages'] },
  );

export const classicScreen = screenOf('classic');
export const newerScreen = screenOf('newer');
