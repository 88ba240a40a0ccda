import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { Loader } from '#state/loader.ts';
import { PagedList } from '#state/paged-list.ts';
import { Button } from '../basics/button';
import { ChildRow } from '../rows/child-row';
import { GroupHeader } from '../rows/group-header';
import { LoadState } from './load-state';
import { pickChild } from './pick-child';
import { RefreshList } from './refresh-list';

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

const isHead = (row: Child | string): row is string => typeof row === 'string';
const place = { height: 600, display: 'flex' };

export const examples: Examples['examples'] = {
  '1,000 children in groups': observer(() => {
    const [folded, setFolded] = useState<string>();
    return (
      <div style={place}>
        <RefreshList
          from={all}
          rows={(all.value ?? []).filter((row) => isHead(row) || row.className !== folded)}
          keyOf={(row) => (isHead(row) ? row : row.id)}
          isHead={isHead}
          cards
        >
          {(row) =>
            isHead(row) ? (
              <GroupHeader
                title={row}
                open={row !== folded}
                onToggle={() => setFolded(row === folded ? undefined : row)}
              />
            ) : (
              <ChildRow {...row} mark="arrow" onClick={() => {}} />
            )
          }
        </RefreshList>
      </div>
    );
  }),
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
};
