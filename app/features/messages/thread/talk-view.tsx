/*
 * Ties one talk to the screen: a row hands its taps to the talk, its answers or its composer, and
 * the box shows the composer's current writing and sends it through the talk. Neither component
 * keeps state of its own; as observers they draw again when the MobX state they have read changes.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { ReplyBox } from '#ui/writing/reply-box.tsx';
import type { MessageThreadItem } from '../records';
import type { Look } from '../routes';
import type { AnswerRow } from './answers';
import { ReplyRow } from './reply-row';
import type { Talk } from './talk';

interface TalkRowProps {
  talk: Talk;
  row: AnswerRow;
  look: Look;
  /** Where answers can be liked. */
  likes?: {
    toggle: (reply: MessageThreadItem) => void;
    show: (reply: MessageThreadItem) => void;
  };
}

/** An answer with all that can be done about it. */
export const TalkRow = observer(({ talk, row, look, likes }: TalkRowProps) => {
  const { app, answers, composer } = talk;
  const { reply, unsent } = row;
  return (
    <ReplyRow
      {...row}
      look={look}
      layers={app.layers}
      {...(likes && {
        onLike: () => likes.toggle(reply),
        onShowLikes: () => likes.show(reply),
      })}
      onReply={() => composer.startReplyTo(reply)}
      onChooseAction={talk.isOwn(reply) ? () => talk.chooseAction(reply) : undefined}
      {...(unsent && {
        // `send` takes the same unsent object for another try, whereas `edit` puts it back into
        // the box and also reads the answers again.
        onRetry: () => answers.send(unsent),
        onEdit: () => talk.edit(unsent),
        onDiscard: () => composer.drop(unsent),
      })}
    />
  );
});

export const TalkBox = observer(({ talk, look }: { talk: Talk; look: Look }) => {
  const { composer } = talk;
  // A target without a name makes `answering` an empty string, no target makes it undefined, so
  // the two cases stay apart.
  const { target, old } = composer.current;
  const { text, write, photos } = composer.box;
  return (
    <ReplyBox
      text={text}
      onText={write}
      photo={photos.all.at(-1)}
      onAddPhoto={composer.choosePhoto}
      onRemovePhoto={() => composer.attach(undefined)}
      onSend={talk.submit}
      answering={target && (target.creatorFullName ?? '')}
      editing={!!old}
      onCancel={composer.cancel}
      onQuickReply={talk.logQuickReply}
      onFocus={talk.startTyping}
      focus={composer.focus}
      {...(look === 'newer' && { hint: t('Nhập phản hồi') })}
    />
  );
});
