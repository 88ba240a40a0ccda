/*
 * Draws the list of conversations for four routes with one page component. The route goes to the
 * controller, whose `kind`, `look` and `choosesClass` decide which controls stand around the rows.
 * The rows themselves flow from `controller.rows` through the refreshable list into
 * `ConversationRow`, and taps go back to the controller to search, compose, filter or open.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { weekdayDateLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { WithFloatingButton } from '#ui/basics/floating-button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ReadFilterChips } from '../message/read-filter-chips';
import type { ClassroomMessageItem } from '../records';
import { ConversationRow } from './conversation-row';
import { Conversations, type ConversationsArgs, type ConversationsRoute } from './conversations';

interface PageProps {
  controller: Conversations;
}

const ConversationsPage = observer(({ controller }: PageProps) => {
  // `kind` switches the search, the read filter and the unread count on or off, each by itself.
  // `look` only moves the compose button: into the app bar in the classic look, floating over the
  // rows in the newer one.
  const { app, kind, look } = controller;
  // The single chip under `kind.counts` is there for its badge with the unread count. It stays
  // picked and has nothing to switch to, hence the empty `onChange`.
  return (
    <>
      <AppBar
        title={t('reminder_title')}
        subtitle={kind.counts && weekdayDateLabel(new Date())}
        onBack={app.layers.back}
        line={!controller.choosesClass}
        action={
          <>
            {kind.search && (
              <IconButton
                icon="ic_search_circle"
                label={t('search_hint')}
                onClick={controller.search}
              />
            )}
            {look === 'classic' && (
              <IconButton
                icon="ic_add_reminder"
                label={t('Soạn tin')}
                onClick={controller.compose}
              />
            )}
          </>
        }
      />
      {kind.filters && (
        <ReadFilterChips value={controller.readFilter} onChange={controller.filter} />
      )}
      {controller.choosesClass && (
        <ClassField of={controller.classroom} onPick={controller.chooseClass} />
      )}
      {kind.counts && (
        <FilterChips
          label={t('not_read')}
          chips={[
            {
              value: 'messages',
              label: t('Tin nhắn'),
              badge: controller.unreadCount,
              tone: 'accent',
            },
          ]}
          value="messages"
          onChange={() => undefined}
        />
      )}
      {look === 'classic' ? (
        <Rows controller={controller} />
      ) : (
        <WithFloatingButton
          icon="ic_template_edit"
          label={t('Soạn tin')}
          onClick={controller.compose}
        >
          <Rows controller={controller} />
        </WithFloatingButton>
      )}
    </>
  );
});

/**
 * The key stays the same when a newer message arrives, while the place below also contains
 * `Modified` and so changes with it. Rows without a `StudentId` would share the empty key.
 */
const keyOf = (row: ClassroomMessageItem) => row.StudentId ?? '';
/** Whoever has news comes up. */
const placeOf = (row: ClassroomMessageItem) => `${keyOf(row)} ${row.Modified}`;

/**
 * An observer of its own, so that new rows can be drawn without drawing the bar and the filters
 * again. Until the first load `value` is undefined and the list gets no rows. In the newer area a
 * message without photos may take more lines, as it needs no line for their number.
 */
const Rows = observer(({ controller }: PageProps) => (
  <RefreshList
    from={controller.rows}
    rows={controller.rows.value ?? []}
    keyOf={keyOf}
    placeOf={placeOf}
  >
    {(row) => (
      <ConversationRow
        row={row}
        look={controller.look}
        showsClass={controller.showsClasses}
        isLong={controller.app.area === 'newer' && !row.AttachmentCount}
        onOpen={() => controller.openRow(row)}
      />
    )}
  </RefreshList>
));

/**
 * `shows` uses the same name that the composer gives as `changes` when it sends, which ties these
 * lists to a sent message. `staleAfter` is left out entirely where no number is given.
 */
const screenOf = (route: ConversationsRoute, staleAfter?: number) =>
  defineScreen(
    (app, args: ConversationsArgs) => new Conversations(app, route, args),
    ConversationsPage,
    { shows: ['messages'], ...(staleAfter && { staleAfter }) },
  );

/**
 * The first two routes go without `staleAfter`; the two management ones below pass 10.
 */
export const ownClassScreen = screenOf('/reminder');
export const schoolScreen = screenOf('/reminder-clone');
export const managementScreen = screenOf('/teacher-new/managementMessage', 10);
export const branchScreen = screenOf('/facility-management/managementMessage', 10);
