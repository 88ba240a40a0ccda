/*
 * Lists what the parents wrote about the child, page by page, from the record's PagedList. A tap
 * on a row leads to the messages route of the app's area with the child as argument.
 */
import { observer } from 'mobx-react-lite';
import { MessageStatus } from '#features/messages/records.ts';
import { readServerTime } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { MessageRow } from '#ui/rows/message-row.tsx';
import { areas } from '../../areas';
import { Fact } from '../../fact';
import type { SectionProps } from './sections';

export const Messages = observer(({ page, record }: SectionProps) => {
  const { messages, child } = record;
  const { app } = page;
  // Takes no message: whichever row is tapped, the same child's messages open.
  const open = () =>
    app.navigator.open(areas[app.area].profile.messages, { argumentStudent: child });
  // `pull` is off because the whole profile already stands in a PullToRefresh. `keyOf` must name a
  // row as the record's PagedList does, by ParentMessageId.
  return (
    <RefreshList
      from={messages}
      rows={messages.rows}
      keyOf={({ ParentMessageId = '' }) => ParentMessageId}
      cards
      pull={false}
      empty={<EmptyState message="Chưa có tin nhắn nào" />}
    >
      {(message) => {
        // The creation time goes before the message date, which stands in when there is none.
        // Missing counts and lists become 0 and empty, so their lines are simply left out.
        const { Created, MessageDate, MessageContent = '', Status } = message;
        const { ReplyCount = 0, Attachments = [] } = message;
        return (
          <MessageRow
            date={readServerTime(Created ?? MessageDate)}
            text={MessageContent}
            confirmed={Status === MessageStatus.confirmed}
            onOpen={open}
          >
            {/* The pictures themselves come only with the message. */}
            {Attachments.length > 0 && (
              <Fact icon="ic_image">
                {Attachments.length} {t('image')}
              </Fact>
            )}
            {ReplyCount > 0 && (
              <Fact icon="ic_balloon">{t('reply_count', { count: ReplyCount })}</Fact>
            )}
          </MessageRow>
        );
      }}
    </RefreshList>
  );
});
