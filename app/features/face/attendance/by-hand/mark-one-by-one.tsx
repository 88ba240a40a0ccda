/*
 * Opens a tall sheet in which children are marked one tap at a time. The list is worked out anew
 * on each render from the current rows, the search text and the direction, arrival or going home.
 * A tap only calls mark; the child leaves the list when its row no longer passes the filter.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { hasGoneHome, isAbsent, type StudentAttendanceRow } from '#features/attendance/rows.ts';
import { nameMatches } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { useMoved } from '#ui/moved.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import { ChildRow } from '#ui/rows/child-row.tsx';
import styles from './mark-one-by-one.module.css';

interface OneByOneProps {
  app: App;
  /** The class as it is now. */
  children: () => readonly StudentAttendanceRow[];
  isArrival: boolean;
  withClass: boolean;
  mark: (child: StudentAttendanceRow) => void;
}

/** Lists those who still have to be marked. Each tap marks one, who then leaves the list. */
export function markOneByOne(props: OneByOneProps): Promise<void> {
  return openSheet(props.app.layers, { title: t('Điểm danh thủ công'), tall: true }, () => (
    <OneByOne {...props} />
  ));
}

const OneByOne = observer(({ children, isArrival, withClass, mark }: OneByOneProps) => {
  const [search, setSearch] = useState('');
  // Calling children here, inside the observer, lets changes to observable rows redraw the list. A
  // copy taken when the sheet opened would keep showing those already marked.
  const found = children().filter(
    (child) => isExpected(child, isArrival) && nameMatches(search, child.fullName, child.nickName),
  );
  // The list element is keyed by the search, so React mounts a new one for each new text, while
  // marking a child keeps the element.
  const place = useMoved<HTMLDivElement>(found.map(({ studentId }) => studentId));
  return (
    <div className={styles.chooser}>
      <SearchField delay={500} onSearch={setSearch} />
      <div key={search} ref={place} className={styles.class}>
        {found.length === 0 && <EmptyState />}
        {found.map((child) => (
          <ChildRow
            key={child.studentId}
            fullName={child.fullName}
            nickname={child.nickName}
            photo={child.avatarUrl}
            className={withClass ? child.className : undefined}
            mark="check"
            onClick={() => mark(child)}
          />
        ))}
      </div>
    </div>
  );
});

/**
 * On arrival only children with the status notAttend remain. Otherwise a child must not be absent
 * and must not have gone home yet.
 */
function isExpected(child: StudentAttendanceRow, isArrival: boolean): boolean {
  if (isArrival) return child.status === AttendanceStatus.notAttend;
  return !isAbsent(child.status) && !hasGoneHome(child);
}
