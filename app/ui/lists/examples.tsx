/*
 * Gallery entries for the lists and the child pickers, fed with made-up children. The loaders and
 * the paged list are constants of the module, started once when it is imported, so an entry that
 * is opened later may find its rows already there. Three of them wait before they answer, which
 * leaves time to see the loading; one is empty and one always fails. The picker entries take
 * `layers` from the gallery and have their own array of students.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { PagedList } from '#state/paged-list.ts';
import { sortByGivenName } from '#text/names.ts';
import { Button } from '../basics/button';
import { Card } from '../basics/card';
import { ChildRow } from '../rows/child-row';
import { GroupHeader } from '../rows/group-header';
import { Carousel } from './carousel';
import { LoadState } from './load-state';
import { pickChild } from './pick-child';
import { pickChildren } from './pick-children';
import { RefreshList } from './refresh-list';

interface Child {
  id: number;
  fullName: string;
  nickname: string;
  className: string;
}

const names = ['Nguyễn Bảo An', 'Trần Gia Hân', 'Lê Minh Khôi', 'Phạm Ngọc Diệp', 'Đỗ Quang Huy'];
const nicknames = ['Bông', 'Na', 'Tôm', 'Mít', 'Ken'];

/**
 * The number keeps full names apart although only five are repeated: id 30 becomes 'Nguyễn Bảo An
 * 31' in 'Mầm 2'. Classes have 30 children, but the last, 'Mầm 34', has 10.
 */
const children: Child[] = Array.from({ length: 1000 }, (_, id) => ({
  id,
  fullName: `${names[id % 5]} ${id + 1}`,
  nickname: nicknames[id % 5] ?? '',
  className: `Mầm ${Math.floor(id / 30) + 1}`,
}));

const longName = 'Công Tằng Tôn Nữ Hoàng Ngọc Bảo Trân Nguyễn Phước';
/**
 * Ids 0, 7, 14 and so on get the long name, to show how a row copes with it. The names repeat
 * here, so only `studentId` tells two children apart.
 */
const students = children.slice(0, 200).map(
  ({ id, nickname, className }): StudentSummary => ({
    studentId: `${id}`,
    fullName: id % 7 ? names[id % 5] : longName,
    nickName: nickname,
    className,
  }),
);

const soon = (time: number) => new Promise((done) => setTimeout(done, time));

const all = new Loader(async (_school: string) => {
  await soon(300);
  // Puts the class name as a row of its own before ids 0, 30, 60 and so on, which makes 1,034 rows
  // of 1,000 children.
  return children.flatMap((child) => (child.id % 30 ? [child] : [child.className, child]));
});

/** Every third time it fails. */
let asked = 0;
const pages = new PagedList({
  key: (child: Child) => `${child.id}`,
  read: async (_school: string, { skip, take }) => {
    await soon(1200);
    // The count goes on over all reads, retries too: the third and the sixth fail, whichever page
    // they ask for.
    if (++asked % 3 === 0) throw new Error('No connection');
    // The list ends after 90 children: with `skip` 80 and `take` 20 it gives the last 10, and from
    // 90 on an empty page.
    return children.slice(skip, Math.min(skip + take, 90));
  },
});

const nothing = new Loader(async (_school: string): Promise<string[]> => []);
const broken = new Loader(async (_school: string): Promise<string[]> => {
  await soon(700);
  throw new Error('No connection');
});
// The readers ignore 'school'; it is only the subject that loading requires.
for (const source of [all, pages, nothing, broken]) void source.load('school');

/**
 * Heads are plain strings and children are objects, so the type alone tells them apart and narrows
 * the row for both branches below.
 */
const isHead = (row: Child | string): row is string => typeof row === 'string';
const place = { height: 600, display: 'flex' };

const letters = ['Ngắn', 'Một lá đơn rất dài của phụ huynh. '.repeat(6), 'Ngắn'];

export const examples: Examples['examples'] = {
  'Cards beside one another': () => (
    <Carousel rows={letters.map((text, id) => ({ text, id }))} keyOf={({ id }) => id}>
      {({ text }) => <Card>{text}</Card>}
    </Carousel>
  ),
  '1,000 children in groups': observer(() => {
    // Holds the title of the one folded class, or undefined when all are open. Folding a second
    // class therefore opens the first again. The filter below keeps every head, or a folded class
    // could not be opened any more.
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
  // Needs no `observer` of its own, since LoadState is one and reads the loader itself.
  Failed: () => <LoadState of={broken}>{(value) => value.length}</LoadState>,
  'Pick a child': ({ layers }) => (
    <Button
      onClick={() =>
        pickChild(layers, {
          title: 'Thay đổi dữ liệu nhận diện',
          subtitle: 'Cô có thể chọn bé khác trong danh sách dưới đây',
          children: students,
          showing: students[1],
        })
      }
    >
      Pick a child
    </Button>
  ),
  'Choose children': function Choose({ layers }) {
    const [chosen, setChosen] = useState<readonly StudentSummary[]>([]);
    // The given options are spread last, so they replace the defaults: the second button swaps the
    // 30 students for all 200.
    const choose = async (options: Partial<Parameters<typeof pickChildren>[1]>) => {
      const choice = await pickChildren(layers, {
        title: 'Nhận xét tất cả',
        children: students.slice(0, 30),
        all: 'offered',
        confirm: 'Nhận xét',
        icon: 'ic_comment_edit',
        ...options,
      });
      // An undefined result means that nothing was confirmed, and the former choice stays.
      if (choice) setChosen(choice);
    };
    return (
      <>
        <Button onClick={() => choose({ all: 'atFirst' })}>All at first</Button>{' '}
        <Button
          onClick={() =>
            choose({
              // Given as a function, the children are read anew each time the sheet opens. Those
              // already chosen are found again by `studentId`, so a choice made with the first
              // button is still ticked here.
              children: async () => {
                await soon(700);
                return sortByGivenName(students, ({ fullName }) => fullName);
              },
              withClass: true,
              chosen,
            })
          }
        >
          The whole school
        </Button>
        <p>{chosen.map(({ fullName }) => fullName).join(', ')}</p>
      </>
    );
  },
};
