import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { areas } from '../areas';
import { DayController } from '../day/day-controller';
import { DayList } from '../day/day-list';
import type { DayArgs } from '../routes';
import styles from './search-page.module.css';

const SearchPage = observer(({ controller }: { controller: DayController }) => {
  const { app, day } = controller;
  return (
    <>
      <header className={styles.bar}>
        <IconButton icon="ArrowLeft" label={t('Quay lại')} onClick={app.layers.back} />
        <SearchField
          hint={t('enter_name_nickname')}
          onSearch={(search) => void day.show({ search })}
          autoFocus
        />
      </header>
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
  { shows: ['attendance', 'leave'], staleAfter: 10 },
);
