import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Examples } from '../../gallery/main';
import { Loader } from '../../state/loader';
import { PagedList } from '../../state/paged-list';
import { formatAmount } from '../../text/numbers';
import { Button } from '../basics/button';
import { TextArea } from '../fields/text-area';
import { ActivityEntry } from './activity-entry';
import { ChildRow } from './child-row';
import { HighlightedText } from './highlighted-text';
import { HtmlText } from './html-text';
import { LinkedText } from './linked-text';
import { LoadState } from './load-state';
import { MessageRow } from './message-row';
import { pickChild } from './pick-child';
import { ReactionRow } from './reaction-row';
import { RefreshList } from './refresh-list';
import { SummaryFigures } from './summary-figures';

interface Child {
  id: number;
  fullName: string;
  nickname: string;
  className: string;
}

const names = ['Nguyễn Bảo An', 'Trần Gia Hân', 'Lê Minh Khôi', 'Phạm Ngọc Diệp', 'Đỗ Quang Huy'];
const nicknames = ['Bông', 'Na', 'Tôm', 'Mít', 'Ken'];

const children: Child[] = Array.from({ length: 1000 }, (_, id) => ({
  id,
  fullName: `${names[id % 5]} ${id + 1}`,
  nickname: nicknames[id % 5] ?? '',
  className: `Mầm ${Math.floor(id / 30) + 1}`,
}));

const soon = (time: number) => new Promise((done) => setTimeout(done, time));

const all = new Loader(async (_school: string) => {
  await soon(300);
  return children.flatMap((child) => (child.id % 30 ? [child] : [child.className, child]));
});

/** Every third time it fails. */
let asked = 0;
const pages = new PagedList({
  key: (child: Child) => `${child.id}`,
  read: async (_school: string, { skip, take }) => {
    await soon(1200);
    if (++asked % 3 === 0) throw new Error('No connection');
    return children.slice(skip, Math.min(skip + take, 90));
  },
});

const nothing = new Loader(async (_school: string): Promise<string[]> => []);
const broken = new Loader(async (_school: string): Promise<string[]> => {
  await soon(700);
  throw new Error('No connection');
});
for (const source of [all, pages, nothing, broken]) void source.load('school');

const place = { height: 600, display: 'flex' };

export const examples: Examples['examples'] = {
  '1,000 children in groups': observer(() => (
    <div style={place}>
      <RefreshList
        from={all}
        rows={all.value ?? []}
        keyOf={(row) => (typeof row === 'string' ? row : row.id)}
        isHead={(row) => typeof row === 'string'}
        cards
      >
        {(row) =>
          typeof row === 'string' ? (
            <h3>{row}</h3>
          ) : (
            <ChildRow {...row} mark="arrow" onClick={() => {}} />
          )
        }
      </RefreshList>
    </div>
  )),
  'Page by page': observer(() => (
    <div style={place}>
      <RefreshList from={pages} rows={pages.rows} keyOf={({ id }) => id} cards>
        {(child) => <ChildRow {...child} mark="checkbox" selected={child.id < 3} />}
      </RefreshList>
    </div>
  )),
  Empty: observer(() => (
    <div style={place}>
      <RefreshList from={nothing} rows={nothing.value ?? []} keyOf={(row) => row}>
        {(row) => row}
      </RefreshList>
    </div>
  )),
  Failed: () => <LoadState of={broken}>{(value) => value.length}</LoadState>,
  'Pick a child': ({ layers }) => (
    <Button
      onClick={() =>
        pickChild(layers, {
          title: 'Thay đổi dữ liệu nhận diện',
          subtitle: 'Cô có thể chọn bé khác trong danh sách dưới đây',
          children,
          keyOf: ({ id }) => id,
          header: ({ id, ...child }) => child,
          isShowing: ({ id }) => id === 1,
        })
      }
    >
      Pick a child
    </Button>
  ),
  Rows: () => (
    <>
      <ChildRow fullName="Nguyễn Bảo An" mark="radio" />
      <ChildRow fullName="Nguyễn Bảo An" nickname="Na" mark="radio" selected />
      <ChildRow fullName="Nguyễn Bảo An" nickname="Na" className="Mầm 1">
        <strong>{formatAmount(1250000)}</strong>
      </ChildRow>
      <MessageRow date={new Date()} text="Hôm nay con hơi mệt, nhờ cô để ý." confirmed={false} />
      <MessageRow date={new Date()} text="Chiều nay bà đón con." confirmed />
      <ReactionRow fullName="Trần Thị Hoa" nickname="Na" photo="" roleName="Phụ huynh" />
      <ReactionRow fullName="Lê Thu" nickname="" photo="" roleName="Giáo viên" />
    </>
  ),
  'Day plan': () => (
    <>
      <ActivityEntry
        place={0}
        name="<p>Đón trẻ</p>"
        content="<p>Chơi tự do</p><p><b>Thể dục</b> sáng</p><ul><li>Hô hấp</li><li>Tay</li></ul>"
      />
      <ActivityEntry place={1} name="Giờ học" content='<a href="https://example.com">Bài hát</a>' />
    </>
  ),
  Texts: () => (
    <>
      <p>
        <HighlightedText text="Bé có 3 ngày chưa điểm danh" terms={['3 ngày']} />
      </p>
      <p>
        <HighlightedText text="Xác nhận bé Đi học 12/03" terms={['đi học']} accent />
      </p>
      <LinkedText text="Mời cô xem https://example.com/anh nhé" />
      <HtmlText
        html="Một thông báo <b>dài</b> của nhà trường về buổi họp phụ huynh đầu năm, gồm thời gian, địa điểm và nội dung, cùng nhiều chuyện khác nữa mà cô cần biết trước khi họp."
        lines={3}
      />
    </>
  ),
  'Text from outside': () => {
    const [html, setHtml] = useState('<p>Họp <b>phụ huynh</b></p>');
    return (
      <>
        <TextArea label="HTML" value={html} onChange={setHtml} maxLength={1000} />
        <div data-shown>
          <HtmlText html={html} />
        </div>
      </>
    );
  },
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
