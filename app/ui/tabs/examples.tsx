/*
 * Shows the paged components in the gallery: tabs with two pages, tabs with many, and pages
 * steered by a separate switch. In each, the example holds the chosen value and passes it down,
 * and both taps and swipes come back through the same setter, so the control and the pages agree.
 */
import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { SegmentedSwitch } from '../fields/segmented-switch';
import { PullToRefresh } from '../lists/pull-to-refresh';
import { SwipePages } from './swipe-pages';
import { TabbedPages } from './tabbed-pages';

/**
 * The pages fill their place and scroll within it, so it needs a height of its own; otherwise long
 * content would just stretch it.
 */
const place = { height: 300, display: 'flex', flexDirection: 'column' } as const;
const lines = (text: string, count: number) =>
  Array.from({ length: count }, (_, line) => (
    <p key={line} style={{ padding: 16 }}>
      {text} {line + 1}
    </p>
  ));

/**
 * Too many labels for a narrow screen, so the row of tabs has to scroll.
 */
const profile = [
  'Liên hệ',
  'Lớp',
  'Ghi chú',
  'Điểm danh',
  'Dặn thuốc',
  'Lời nhắn của phụ huynh',
  'Nhận xét',
];

export const examples: Examples['examples'] = {
  'Two tabs': () => {
    const [tab, setTab] = useState('news');
    // Counted apart from the tab, since `onTap` is told of taps alone: a swipe changes the tab but
    // leaves this number.
    const [taps, setTaps] = useState(0);
    return (
      <div style={place}>
        <TabbedPages
          label="Thông báo"
          value={tab}
          onChange={setTab}
          onTap={() => setTaps(taps + 1)}
          pages={[
            {
              value: 'news',
              label: 'Tin tức',
              content: (
                <PullToRefresh onRefresh={async () => {}} refreshing={false}>
                  {lines('Tin', 20)}
                </PullToRefresh>
              ),
            },
            { value: 'board', label: 'Bảng tin', content: lines('Bài viết', 2) },
          ]}
        />
        <p>
          {tab}, {taps} taps
        </p>
      </div>
    );
  },
  'Many tabs': () => {
    // The values are places in `profile`, so 3 starts on "Điểm danh", and the row must bring a tab
    // from its middle into view.
    const [tab, setTab] = useState(3);
    return (
      <div style={place}>
        <TabbedPages
          label="Hồ sơ"
          look="pills"
          value={tab}
          onChange={setTab}
          pages={profile.map((label, value) => ({ value, label, content: lines(label, 10) }))}
        />
      </div>
    );
  },
  'Pages of a switch': () => {
    // Starts on the second page, so the pages must already stand at it when first drawn.
    const [grouping, setGrouping] = useState('student');
    return (
      <div style={place}>
        <SegmentedSwitch
          label="Kiểu xem"
          value={grouping}
          onChange={setGrouping}
          options={[
            { value: 'date', label: 'Theo ngày' },
            { value: 'student', label: 'Theo học sinh' },
          ]}
        />
        <SwipePages
          value={grouping}
          onChange={setGrouping}
          pages={[
            { value: 'date', content: lines('Ngày', 10) },
            { value: 'student', content: lines('Học sinh', 10) },
          ]}
        />
      </div>
    );
  },
};
