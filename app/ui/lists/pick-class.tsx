/*
 * Opens a tall sheet in which the user searches the classes of the school and taps one, and
 * resolves with the record of that class. Loading starts before the sheet opens, and `LoadState`
 * stands between the loader and the picker. Only an id comes back through `close`, so the record
 * is looked up from it afterwards. `classOptions` needs no sheet: it turns records into sorted
 * options with a group each.
 */
import { useState } from 'react';
import type { Service } from '#service/service.ts';
import type { Classroom } from '#session/records.ts';
import { isMainClass, type Session } from '#session/session.ts';
import { needSchoolClasses } from '#session/sync.ts';
import { Loader } from '#state/loader.ts';
import { nameMatches } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { EmptyState } from '../basics/empty-state';
import { SearchField } from '../fields/search-field';
import type { Layers } from '../layers';
import { OptionList } from '../overlays/option-list';
import { openSheet } from '../overlays/sheet';
import { LoadState } from './load-state';
import styles from './pick-class.module.css';

interface App {
  layers: Layers;
  service: Service;
  session: Session;
}

interface ClassChoice {
  title: string;
  /** Asked once the classes of the school are here. */
  classes: () => readonly Classroom[];
  selected: Classroom;
}

/** Lets the user find one of the classes of the school. */
export async function pickClass(
  { layers, service, session }: App,
  { title, classes, selected }: ClassChoice,
): Promise<Classroom | undefined> {
  const known = new Loader(() => needSchoolClasses(service, session).then(classes));
  void known.load(undefined);
  const id = await openSheet<string>(layers, { title, ground: 'grey', tall: true }, (close) => (
    <LoadState of={known}>
      {(all) => <ClassPicker classes={all} selected={selected} onPick={close} />}
    </LoadState>
  ));
  // Calls the getter a second time, so the record comes from the list as it is once the sheet has
  // closed.
  return classes().find(({ ClassroomId }) => ClassroomId === id);
}

/** The main classes stand first, each kind below its name. */
export function classOptions(classes: readonly Classroom[]) {
  // `toSorted` leaves the given array alone and is stable. For sub A, main B, sub C it compares 0,
  // 1, 0 and gives B, A, C, so each kind stays in one run and in its own order.
  return classes
    .toSorted((a, b) => Number(isMainClass(b)) - Number(isMainClass(a)))
    .map((one) => ({
      value: one.ClassroomId ?? '',
      label: one.ClassName ?? '',
      group: t(isMainClass(one) ? 'main_class' : 'sub_class'),
    }));
}

interface ClassPickerProps {
  classes: readonly Classroom[];
  selected: Classroom;
  onPick: (id: string) => void;
}

function ClassPicker({ classes, selected, onPick }: ClassPickerProps) {
  const [search, setSearch] = useState('');
  // Filtered before it is grouped, so a kind without a match leaves no group behind.
  const options = classOptions(classes.filter(({ ClassName }) => nameMatches(search, ClassName)));
  return (
    <div className={styles.picker}>
      <SearchField hint={t('search_class')} delay={0} onSearch={setSearch} />
      <div className={styles.classes}>
        {options.length === 0 && <EmptyState title={t('no_result')} />}
        <OptionList options={options} selected={selected.ClassroomId} onPick={onPick} />
      </div>
    </div>
  );
}
