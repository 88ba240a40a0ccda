import { observer } from 'mobx-react-lite';
import type { ComponentProps, Key } from 'react';
import { Loader } from '#state/loader.ts';
import { PagedList } from '#state/paged-list.ts';
import { nameMatches } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { SearchField } from '../fields/search-field';
import type { Layers } from '../layers';
import { openSheet } from '../overlays/sheet';
import type { ChildHeader } from '../pictures/child-header';
import { ChildRow } from '../rows/child-row';
import styles from './pick-child.module.css';
import { RefreshList } from './refresh-list';

interface ChildChoice<Child> {
  title: string;
  subtitle?: string;
  /** All of them, or a list that the service searches for the typed text. */
  children: readonly Child[] | PagedList<string, Child>;
  keyOf: (child: Child) => Key;
  header: (child: Child) => ComponentProps<typeof ChildHeader>;
  /** Marks the child that is showing already. */
  isShowing?: (child: Child) => boolean;
}

export function pickChild<Child>(
  layers: Layers,
  { title, children, ...choice }: ChildChoice<Child>,
): Promise<Child | undefined> {
  const found =
    children instanceof PagedList
      ? children
      : new Loader(async (search: string) =>
          children.filter((child) => {
            const { fullName, nickname } = choice.header(child);
            return nameMatches(search, fullName, nickname);
          }),
        );
  void found.load('');
  return openSheet<Child>(layers, { title }, (close) => (
    <ChildPicker {...choice} found={found} onPick={close} />
  ));
}

interface ChildPickerProps<Child> extends Omit<ChildChoice<Child>, 'title' | 'children'> {
  found: PagedList<string, Child> | Loader<string, readonly Child[]>;
  onPick: (child: Child) => void;
}

const ChildPicker = observer(function ChildPicker<Child>({
  subtitle,
  found,
  keyOf,
  header,
  isShowing = () => false,
  onPick,
}: ChildPickerProps<Child>) {
  return (
    <div className={styles.picker}>
      {subtitle && <p className={styles.subtitle}>{subtitle}</p>}
      <SearchField hint={t('enter_name_nickname')} onSearch={(text) => void found.load(text)} />
      <RefreshList
        from={found}
        rows={found instanceof PagedList ? found.rows : (found.value ?? [])}
        keyOf={keyOf}
        cards
        pull={false}
      >
        {(child) => (
          <ChildRow {...header(child)} onClick={() => onPick(child)}>
            {isShowing(child) && <strong className={styles.showing}>{t('Đang xem')}</strong>}
          </ChildRow>
        )}
      </RefreshList>
    </div>
  );
}) as <Child>(props: ChildPickerProps<Child>) => React.ReactNode;
