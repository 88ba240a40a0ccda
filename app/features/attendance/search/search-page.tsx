/*
 * Shows a search bar above the list of children's days. The screen builds one `DayController` in
 * its searching mode from the opening arguments; the bar hands it the text, and the list draws
 * from the same controller.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { SearchBar } from '#ui/fields/search-bar.tsx';
import { areas } from '../areas';
import { DayController } from '../day/day-controller';
import { DayList } from '../day/day-list';
import type { DayArgs } from '../routes';

const SearchPage = observer(({ controller }: { controller: DayController }) => {
  // Where the area doesn't quote the search, `empty` is false and no message is handed over.
  const { app, day } = controller;
  return (
    <>
      <SearchBar onSearch={controller.searchFor} onBack={app.layers.back} />
      <DayList
        controller={controller}
        empty={areas[app.area].quotesSearch && <NobodyFound name={day.search.trim()} />}
      />
    </>
  );
});

const NobodyFound = ({ name }: { name: string }) => (
  <EmptyState picture="ic_search_empty" title={`Không tìm thấy bé nào với từ khóa "${name}"`} />
);

export const screen = defineScreen(
  (app, args: DayArgs) => new DayController(app, args, { searches: true }),
  SearchPage,
  { shows: ['attendance', 'leave', 'schoolDays'], staleAfter: 10 },
);
