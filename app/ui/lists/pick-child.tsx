/*
 * Opens a tall sheet with a searchable list of children, where a tap on a row closes it with that
 * child, without a further button to confirm. An array or a reading function becomes a loader
 * whose children are filtered here by the typed text; a paged list is passed on as it is and loads
 * anew for each search.
 */
import type { StudentSummary } from '#session/students.ts';
import { PagedList } from '#state/paged-list.ts';
import { t } from '#text/translate.ts';
import type { Layers } from '../layers';
import { openSheet } from '../overlays/sheet';
import { type Children, ChildSearch, readChildren } from './child-search';
import styles from './pick-child.module.css';

interface ChildChoice<Child> {
  title: string;
  subtitle?: string;
  /** All of them, or a list that the service searches for the typed text. */
  children: Children<Child> | PagedList<string, Child>;
  groupOf?: (child: Child) => string;
  withClass?: boolean;
  /** The child that is showing already. */
  showing?: StudentSummary | undefined;
}

/** Lets the user find one child. */
export function pickChild<Child extends StudentSummary>(
  layers: Layers,
  { title, subtitle, children, showing, ...look }: ChildChoice<Child>,
): Promise<Child | undefined> {
  const from = children instanceof PagedList ? children : readChildren(children);
  // Begins with the empty text that the search field shows, whatever the list was last asked for.
  // `readChildren` has already started its own reading.
  if (from instanceof PagedList) void from.load('');
  return openSheet<Child>(layers, { title, tall: true }, (close) => (
    <div className={styles.picker}>
      {subtitle && <p className={styles.subtitle}>{subtitle}</p>}
      <ChildSearch
        {...look}
        from={from}
        rowOf={(child) => ({
          onClick: () => close(child),
          children: child.studentId === showing?.studentId && (
            <strong className={styles.showing}>{t('Đang xem')}</strong>
          ),
        })}
      />
    </div>
  ));
}
