/*
 * Draws the notification centre: a bar above two tabbed lists, one of news and one of feeds, whose
 * rows open through the controller. The controller holds the lists, the tab that is shown and the
 * area, and the components only read them and pass taps back. The area decides on the button that
 * marks all as read, the look of the tabs and the signs beside the rows. `screen` at the end
 * builds the controller and joins it to the page.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import type { TabShell } from '#shell/tab-shell.tsx';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { NotificationRow } from '#ui/rows/notification-row.tsx';
import { TabbedPages } from '#ui/tabs/tabbed-pages.tsx';
import { HtmlText } from '#ui/texts/html-text.tsx';
import type { NotificationArea } from '../areas';
import { kindName } from '../kinds';
import type { Notification } from '../records';
import type { NotificationList } from '../requests';
import styles from './centre-page.module.css';
import { keyOf, NotificationCentre } from './notification-centre';
import { timeText } from './time-text';

interface PageProps {
  controller: NotificationCentre;
}

const CentrePage = observer(({ controller }: PageProps) => {
  // `show`, `log` and `markAllRead` are handed on as bare functions, so the controller must keep
  // them bound to itself.
  const { app, area, isTab, shown, show, log, markAllRead } = controller;
  return (
    <>
      <AppBar
        title={t('Thông báo')}
        onBack={isTab ? undefined : app.layers.back}
        action={
          area.marksAll && (
            <Button look="text" size="small" icon="ic_tick_read_all" onClick={markAllRead}>
              <span className={styles.words}>{t('Đánh dấu đã đọc')}</span>
            </Button>
          )
        }
        line
      />
      <TabbedPages
        label={t('Thông báo')}
        look={area.marksAll ? 'pills' : 'line'}
        value={shown}
        onChange={show}
        onTap={log}
        pages={[
          {
            value: 'Teacher',
            label: t('Tin tức'),
            content: <Rows controller={controller} of="Teacher" />,
          },
          {
            value: 'Feeds',
            label: t('Bảng tin'),
            content: <Rows controller={controller} of="Feeds" />,
          },
        ]}
      />
    </>
  );
});

/**
 * Both tabs use this for their list. Only the one that is shown gets `inSight`; the other gets
 * undefined, so a row to be brought into sight never concerns the list behind.
 */
const Rows = observer(({ controller, of: which }: PageProps & { of: NotificationList }) => {
  const { lists, area, shown, inSight, open } = controller;
  const list = lists[which];
  return (
    <RefreshList
      from={list}
      rows={list.rows}
      keyOf={keyOf}
      inSight={which === shown ? inSight : undefined}
      empty={<EmptyState picture="ic_notify_no_data" message={t('Không có dữ liệu')} />}
    >
      {(notification) => (
        <NotificationRow
          picture={<Sign notification={notification} area={area} of={which} />}
          title={notification.title}
          time={timeText(notification.createdAt)}
          unread={!notification.isRead}
          onOpen={() => open(which, notification)}
        >
          <HtmlText html={notification.text} lines={3} />
        </NotificationRow>
      )}
    </RefreshList>
  );
});

interface SignProps {
  notification: Notification;
  area: NotificationArea;
  of: NotificationList;
}

/** What kind it is of, at the picture of the child that it is about. */
function Sign({ notification, area, of: which }: SignProps) {
  // Feeds are settled before the kind is looked at, so neither their kind nor a child changes
  // their sign.
  if (which === 'Feeds') return <Icon name={area.feedIcon} size={32} />;
  const name = kindName(notification.kind);
  // The fallback is an array of one, so that it can be taken apart like an entry of `kinds`. It
  // serves both a kind without a name and a named one that the area doesn't list.
  const [icon] = (name && area.kinds[name]) ?? [area.icon];
  if (!area.showsChildren) return <Icon name={icon} size={32} />;
  const { student } = notification.target ?? {};
  // A missing target, a missing student and an empty id all end here, with the icon alone. An
  // avatar is drawn only for a child with an id, even if that child has no photo.
  if (!student?.studentId) {
    return (
      <span className={styles.sign}>
        <Icon name={icon} size={32} />
      </span>
    );
  }
  return (
    <span className={styles.child}>
      <Avatar photo={student.avatarUrl} />
      <span className={styles.badge}>
        <Icon name={icon} size={20} />
      </span>
    </span>
  );
}

/**
 * Only a page inside a tab shell counts as a tab, and then the bar has no way back. `staleAfter`
 * is in seconds: chosen again after 11 the tab reads its lists anew, after 9 it doesn't.
 */
export const screen = defineScreen(
  (app, { tabShell }: { tabShell?: TabShell }) =>
    new NotificationCentre(app, tabShell !== undefined),
  CentrePage,
  { shows: ['notifications'], staleAfter: 10 },
);
