import { useState } from 'react';
import type { Examples } from '../../gallery/main';
import { AppBar } from './app-bar';
import { Button } from './button';
import { ButtonGroup } from './button-group';
import { Card } from './card';
import { EmptyState } from './empty-state';
import { WithFloatingButton } from './floating-button';
import { GroupHeader } from './group-header';
import { Icon } from './icon';
import { IconButton } from './icon-button';
import { type IconName, icons } from './icons';
import { Illustration } from './illustration';
import type { IllustrationName } from './illustration-names';
import { NotificationRow } from './notification-row';
import { Placeholder, Shimmer } from './shimmer';
import { Spinner } from './spinner';
import { TimelineRow } from './timeline-row';

const looks = ['primary', 'secondary', 'outline', 'tint', 'grey', 'text', 'danger'] as const;
const illustrations = Object.keys(import.meta.glob('./illustrations/*.svg')).map(
  (path) => path.slice('./illustrations/'.length, -'.svg'.length) as IllustrationName,
);

export const examples: Examples['examples'] = {
  Buttons: () => (
    <>
      {looks.map((look) => (
        <Button key={look} look={look} icon="ic_camera">
          {look}
        </Button>
      ))}
      <Button size="small">small</Button>
      <Button size="large">large</Button>
      <Button disabled>disabled</Button>
      <Button busy>busy</Button>
      <Button block iconAfter="ChevronRight">
        block
      </Button>
      <ButtonGroup>
        <Button look="grey">Hủy</Button>
        <Button look="grey">Gửi</Button>
      </ButtonGroup>
      <IconButton icon="ic_search" label="Tìm" />
      <IconButton icon="X" label="Đóng" onPhoto />
    </>
  ),
  'App bars': () => (
    <>
      <AppBar
        title="Điểm danh"
        subtitle="Lớp Mầm 1"
        onBack={() => {}}
        action={<IconButton icon="ic_search" label="Tìm" />}
        line
      />
      <AppBar title="Thông báo" />
    </>
  ),
  Cards: () => (
    <Card onClick={() => {}}>
      <Shimmer>
        <Placeholder width="48px" height="48px" round />
        <Placeholder width="70%" />
      </Shimmer>
    </Card>
  ),
  Rows: () => {
    const [open, setOpen] = useState(true);
    return (
      <>
        <GroupHeader
          title="Chưa dùng thuốc"
          count={0}
          tone="waiting"
          open={open}
          onToggle={() => setOpen(!open)}
        />
        {[true, false].map((unread) => (
          <NotificationRow
            key={String(unread)}
            picture={<Icon name="ic_notify_message" size={32} />}
            title="Tin nhắn mới"
            time="5 phút"
            unread={unread}
            onOpen={() => {}}
          >
            Phụ huynh bé An đã gửi một tin nhắn cho lớp Mầm 1
          </NotificationRow>
        ))}
        <ul>
          <TimelineRow title="08:00">Đã gửi</TimelineRow>
          <TimelineRow title="09:00">Đã duyệt</TimelineRow>
        </ul>
      </>
    );
  },
  Waiting: () => <Spinner />,
  Empty: () => <EmptyState onRetry={() => {}} />,
  'Floating button': () => (
    <div style={{ display: 'flex', height: 200 }}>
      <WithFloatingButton icon="ic_template_edit" label="Soạn tin" onClick={() => {}}>
        <div style={{ overflow: 'auto' }} data-testid="scroller">
          <Placeholder height="600px" />
        </div>
      </WithFloatingButton>
    </div>
  ),
  Icons: () => (Object.keys(icons) as IconName[]).map((name) => <Icon key={name} name={name} />),
  Illustrations: () => illustrations.map((name) => <Illustration key={name} name={name} />),
};
