import { observer } from 'mobx-react-lite';
import { type ComponentProps, type ReactNode, useState } from 'react';
import type { StudentSummary } from '#session/students.ts';
import { Loader } from '#state/loader.ts';
import { PagedList } from '#state/paged-list.ts';
import { nameMatches } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { SearchField } from '../fields/search-field';
import { ChildRow } from '../rows/child-row';
import styles from './child-search.module.css';
import { RefreshList } from './refresh-list';

/** All of them, or how they are read. */
export type Children<Child> = readonly Child[] | (() => Promise<readonly Child[]>);

export function readChildren<Child>(children: Children<Child>) {
  const all = new Loader(async (_all: string) =>
    typeof children === 'function' ? children() : children,
  );
  void all.load('');
  return all;
}

interface ChildSearchProps<Child> {
  /** All of them, or a list that the service searches for the typed text. */
  from: Loader<string, readonly Child[]> | PagedList<string, Child>;
  /** The title over a child and those after it that have the same one. */
  groupOf?: ((child: Child) => string) | undefined;
  /** Where the children are of several classes. */
  withClass?: boolean | undefined;
  /** Stands above the search. */
  head?: ((found: readonly Child[]) => ReactNode) | undefined;
  /** Told each name that is typed, where all children are here. */
  onSearch?: (text: string) => void;
  /** What the row of a child does and shows beside its name. */
  rowOf: (child: Child) => Omit<ComponentProps<typeof ChildRow>, 'fullName'>;
}

export function isCalled({ fullName, nickName }: StudentSummary, name: string): boolean {
  return nameMatches(name, fullName, nickName);
}

/** Children that are found by name or nickname, whatever the accents. */
export const ChildSearch = observer(function ChildSearch<Child extends StudentSummary>({
  from,
  groupOf,
  withClass,
  head,
  onSearch,
  rowOf,
}: ChildSearchProps<Child>) {
  const [search, setSearch] = useState('');
  const searchHere = (text: string) => {
    setSearch(text);
    onSearch?.(text);
  };
  const found =
    from instanceof PagedList
      ? from.rows
      : (from.value ?? []).filter((child) => isCalled(child, search));
  const rows = found.map((child, index) => {
    const group = groupOf?.(child);
    const before = found[index - 1];
    return { child, title: before && groupOf?.(before) === group ? undefined : group };
  });

  return (
    <div className={styles.place}>
      {head?.(found)}
      <div className={styles.search}>
        <SearchField
          hint={t('enter_name_nickname')}
          {...(from instanceof PagedList
            ? { onSearch: (text) => void from.load(text) }
            : { onSearch: searchHere, delay: 0 })}
        />
      </div>
      <RefreshList
        from={from}
        rows={rows}
        keyOf={({ child }) => child.studentId}
        about={search}
        cards
        pull={false}
      >
        {({ child, title }) => (
          <>
            {title && <h3 className={styles.group}>{title}</h3>}
            <ChildRow
              fullName={child.fullName}
              nickname={child.nickName}
              photo={child.avatarUrl}
              className={withClass ? child.className : undefined}
              {...rowOf(child)}
            />
          </>
        )}
      </RefreshList>
    </div>
  );
}) as <Child extends StudentSummary>(props: ChildSearchProps<Child>) => ReactNode;
