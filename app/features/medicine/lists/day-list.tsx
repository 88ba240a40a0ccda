/*
 * Draws one day as a list of mixed lines and sends taps back to the model that built them. The
 * model has already grouped, filtered and folded, so the renderer merely tells three shapes apart:
 * the filter string, a row with a request, and a group head. Choosing a chip or folding a head
 * changes the model, and the observers draw the new lines.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { NoMedicine } from '../card/no-medicine';
import { outcomes } from '../outcomes';
import { EMedicineUsedStatus } from '../records';
import { DayCard } from './day-card';
import type { DayLine, DayRequests } from './day-requests';
import type { MedicineLists } from './medicine-lists';
import styles from './medicine-page.module.css';

/** The requests of the day that shows, in groups. */
export const DayList = observer(({ lists }: { lists: MedicineLists }) => {
  const { app, choice, day } = lists;
  // Where medicine is due on a day off all the same, the list says so.
  const dayOff = app.session.dayOffLabel(day.date);
  return (
    <RefreshList
      from={day.loaded}
      rows={day.lines}
      keyOf={keyOf}
      placeOf={placeOf}
      about={choice.children}
      isHead={(line) => typeof line === 'object' && 'open' in line}
      empty={
        dayOff ? (
          <EmptyState picture="ic_medicine_empty" title={dayOff} />
        ) : (
          <NoMedicine in="ngày" children={choice.children} />
        )
      }
      cards
    >
      {(line) => {
        // The string has to be ruled out first, since `in` throws on a primitive. What passes both
        // tests is a group head.
        if (line === 'filter') return <Filter day={day} />;
        if ('request' in line) {
          return <DayCard app={app} row={line} day={day} showsClass={choice.isWholeSchool} />;
        }
        const { name, open, ...group } = line;
        // A head without `open` gives false here, and spreading false adds no props, so that head
        // gets no toggle.
        const folds = open !== undefined && { open, onToggle: () => day.fold(name) };
        return <GroupHeader {...group} {...folds} />;
      }}
    </RefreshList>
  );
});

function keyOf(line: DayLine): string {
  if (line === 'filter') return line;
  // A dose without an id borrows that of its request, so that the row still has a key.
  if ('request' in line) return line.dose.id || line.request.id;
  return `group ${line.name}`;
}

/** What is received goes further down, also where a filter leaves out the heads. */
function placeOf(line: DayLine): string {
  // For a dose with the id 7 the place changes from "new 7" to "7" once its request is received,
  // while its key stays "7".
  const isNew = typeof line === 'object' && 'request' in line && !line.request.isReceived;
  return isNew ? `new ${keyOf(line)}` : keyOf(line);
}

const Filter = observer(({ day }: { day: DayRequests }) => {
  const { waitingForUse, used, notUse } = EMedicineUsedStatus;
  const chips = [waitingForUse, used, notUse].map((value) => {
    // The counts leave the chosen filter aside, so the chips keep their numbers whichever is
    // pressed. With 3 waiting, 1 used and none of the last, they read 3, 1 and a disabled 0, and
    // the chip for all reads 4.
    const count = day.rowsOf(value).length;
    const { label, tone } = outcomes[value];
    return { value, label: t(label), tone, count, disabled: count === 0 };
  });
  const count = chips.reduce((sum, chip) => sum + chip.count, 0);
  return (
    <div className={styles.filter}>
      <FilterChips
        label={t('Đơn dặn thuốc trong ngày')}
        chips={[{ value: 0 as const, label: t('Tất cả'), count }, ...chips]}
        value={day.filter}
        onChange={day.filterBy}
        showZeros
      />
    </div>
  );
});
