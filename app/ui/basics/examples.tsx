/*
 * Gives samples of the basic parts of the screen, under the names by which they are grouped. Each
 * entry is a function, so its elements are made only when it is called. The handlers do nothing,
 * and the floating button gets content of 600px in a place of 200px, so that there is something to
 * scroll.
 */
import type { Examples } from '#gallery/main.tsx';
import { ActionLine } from './action-line';
import { AppBar } from './app-bar';
import { Button } from './button';
import { ButtonGroup } from './button-group';
import { Card } from './card';
import { EmptyState } from './empty-state';
import { WithFloatingButton } from './floating-button';
import { IconButton } from './icon-button';
import { LoadFailure } from './load-failure';
import { PageFoot } from './page-foot';
import { Placeholder, Shimmer } from './shimmer';
import { Spinner } from './spinner';

/**
 * `as const` keeps the exact words; as plain strings they wouldn't fit the `look` of a button. A
 * new look must be added here by hand to be seen.
 */
const looks = ['primary', 'secondary', 'outline', 'tint', 'grey', 'text', 'danger'] as const;

export const examples: Examples['examples'] = {
  // The busy button is disabled as well, without being told so. The two in the group show what
  // joining does to their width.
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
  // The handler, though empty, makes this card a button; without it, a plain block would be drawn.
  Cards: () => (
    <Card onClick={() => {}}>
      <Shimmer>
        <Placeholder width="48px" height="48px" round />
        <Placeholder width="70%" />
      </Shimmer>
    </Card>
  ),
  'Page foot': () => (
    <PageFoot>
      <ActionLine icon="ic_send_evaluate" title="Gửi thông báo" text="Gửi kết quả tới phụ huynh">
        <Button>Gửi</Button>
      </ActionLine>
    </PageFoot>
  ),
  Waiting: () => <Spinner />,
  // Without a title or message, the standard picture and sentence appear.
  Empty: () => <EmptyState />,
  Failed: () => <LoadFailure onRetry={() => {}} />,
  'Floating button': () => (
    <div style={{ display: 'flex', height: 200 }}>
      <WithFloatingButton icon="ic_template_edit" label="Soạn tin" onClick={() => {}}>
        <div style={{ overflow: 'auto' }} data-testid="scroller">
          <Placeholder height="600px" />
        </div>
      </WithFloatingButton>
    </div>
  ),
};
