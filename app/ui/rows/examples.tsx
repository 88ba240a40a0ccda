/*
 * Gives the gallery a sample of the row components, keyed by a name for each group. Each entry is
 * a component that draws its rows with fixed texts, chosen so that differing states stand
 * together. Only the group header keeps state; the other handlers do nothing.
 */
import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { formatAmount } from '#text/numbers.ts';
import { Icon } from '../icons/icon';
import { ActivityEntry } from './activity-entry';
import { AmountLine } from './amount-line';
import { ChildRow } from './child-row';
import { GroupHeader } from './group-header';
import { MessageRow } from './message-row';
import { NotificationRow } from './notification-row';
import { ReactionRow } from './reaction-row';
import { SummaryFigures } from './summary-figures';
import { TimelineRow } from './timeline-row';

export const examples: Examples['examples'] = {
  // The count of 0 still shows, since the header leaves out only an undefined one. The parent
  // holds `open`, so without this state a tap would change nothing.
  Group: () => {
    const [open, setOpen] = useState(true);
    return (
      <GroupHeader
        title="Chưa dùng thuốc"
        count={0}
        tone="waiting"
        open={open}
        onToggle={() => setOpen(!open)}
      />
    );
  },
  // The first two differ in `selected`, which picks the empty or the filled radio icon. The third
  // has neither mark nor handler, so its amount ends the row.
  Children: () => (
    <>
      <ChildRow fullName="Nguyễn Bảo An" mark="radio" onClick={() => {}} />
      <ChildRow fullName="Nguyễn Bảo An" nickname="Na" mark="radio" selected onClick={() => {}} />
      <ChildRow fullName="Nguyễn Bảo An" nickname="Na" className="Mầm 1">
        <strong>{formatAmount(1250000)}</strong>
      </ChildRow>
    </>
  ),
  // The first amount has a fraction, to show what the formatting makes of it.
  Amounts: () => (
    <>
      <AmountLine label="Tổng phải thu" amount={3364187.5} />
      <AmountLine label="Còn phải thu" amount={1250000} tone="danger" note="Hạn nộp: 10/12" />
    </>
  ),
  // The key is made a string because React's key type takes no boolean.
  Notifications: () =>
    [true, false].map((unread) => (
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
    )),
  // Unconfirmed and confirmed, which gives the tag its waiting and its present tone.
  Messages: () => (
    <>
      <MessageRow
        date={new Date()}
        text="Hôm nay con hơi mệt, nhờ cô để ý."
        confirmed={false}
        onOpen={() => {}}
      />
      <MessageRow date={new Date()} text="Chiều nay bà đón con." confirmed onOpen={() => {}} />
    </>
  ),
  // The role decides: the parent shows the nickname and no tag, the teacher a tag alone.
  Reactions: () => (
    <>
      <ReactionRow fullName="Trần Thị Hoa" nickname="Na" photo="" roleName="Phụ huynh" />
      <ReactionRow fullName="Lê Thu" nickname="" photo="" roleName="Giáo viên" />
    </>
  ),
  // The rows draw list items, so they need the list around them, and it takes two to see the line
  // between dots.
  History: () => (
    <ul>
      <TimelineRow title="08:00">Đã gửi</TimelineRow>
      <TimelineRow title="09:00">Đã duyệt</TimelineRow>
    </ul>
  ),
  'Day plan': () => (
    <>
      <ActivityEntry
        index={0}
        name="<p>Đón trẻ</p>"
        content="<p>Chơi tự do</p><p><b>Thể dục</b> sáng</p><ul><li>Hô hấp</li><li>Tay</li></ul>"
      />
      <ActivityEntry index={1} name="Giờ học" content='<a href="https://example.com">Bài hát</a>' />
    </>
  ),
  // The parts add up to the total: 16 + 14 = 30.
  Figures: () => (
    <SummaryFigures
      figures={[
        { label: 'Tổng số:', count: 30 },
        { label: 'Nam:', count: 16 },
        { label: 'Nữ:', count: 14 },
      ]}
    />
  ),
};
