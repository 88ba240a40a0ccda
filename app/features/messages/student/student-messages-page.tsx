/*
 * Shows the messages about one child as cards, in the look its screen was made for. The controller
 * holds the rows and the filter, and the cards get it as their list, so a like or a deletion there
 * comes back through the observed rows. The filter chips belong to the classic look.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatNameWithDetail, withChildTitle } from '#text/names.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { ReadFilterChips } from '../message/read-filter-chips';
import type { Look } from '../routes';
import { MessageCard } from './message-card';
import { StudentMessages, type StudentMessagesArgs } from './student-messages';

const StudentMessagesPage = observer(({ controller }: { controller: StudentMessages }) => {
  const { app, look, rows, student } = controller;
  const { avatarUrl, fullName, nickName } = student;
  // Empty parts drop out: where `withChildTitle` gives nothing, the full name moves up to be the
  // title and there is no subtitle.
  const [title, subtitle] =
    look === 'classic'
      ? [formatNameWithDetail(fullName, nickName)]
      : [withChildTitle(nickName), fullName].filter(Boolean);
  return (
    <>
      <AppBar
        title={title}
        subtitle={subtitle}
        picture={look === 'newer' && <Avatar photo={avatarUrl} size={36} />}
        onBack={app.layers.back}
        line
      />
      {look === 'classic' && (
        <ReadFilterChips value={controller.readFilter} onChange={controller.filter} />
      )}
      <RefreshList from={rows} rows={rows.rows} keyOf={({ id }) => id}>
        {(message) => <MessageCard message={message} list={controller} />}
      </RefreshList>
    </>
  );
});

/**
 * The look is fixed here and reaches the page through the controller, so both screens share one
 * component.
 */
const screenOf = (look: Look) =>
  defineScreen(
    (app, args: StudentMessagesArgs, page) => new StudentMessages(app, look, args, page),
    StudentMessagesPage,
    { shows: ['messages'] },
  );

export const classicScreen = screenOf('classic');
export const newerScreen = screenOf('newer');
