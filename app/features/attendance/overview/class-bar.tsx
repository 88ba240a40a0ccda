/*
 * Lays out the choices above the list from the flags of AttendanceOverview, and sends each press
 * back to it. The main field chooses the class where that is allowed, else the filter, else it
 * starts a search. Where both class and filter can be chosen, the filter moves to a line of its
 * own.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { AttendanceOverview } from './attendance-overview';
import styles from './bars.module.css';

/** Whose attendance shows: the choice of the class, of all or some of its children, and the search. */
export const ClassBar = observer(({ overview }: { overview: AttendanceOverview }) => {
  const { choosesClass, classroom, hasFilter, filterLabel, showsDay } = overview;
  // No search is lost by this: DayBar has its own search button whenever the class can't be
  // chosen.
  if (!choosesClass && showsDay) return null;
  if (!choosesClass && !hasFilter) {
    return (
      <div className={styles.bar}>
        <button type="button" className={styles.field} onClick={overview.search}>
          <Icon name="ic_search" />
          {t('Tìm kiếm học sinh')}
        </button>
      </div>
    );
  }
  // From here on at least one of choosesClass and hasFilter is true, so the field has something to
  // open.
  return (
    <>
      <div className={styles.bar}>
        <button
          type="button"
          className={styles.field}
          onClick={choosesClass ? overview.chooseClass : overview.chooseFilter}
        >
          <Icon name="ic_filter_attendance" />
          <span>{choosesClass ? classroom.ClassName || t('Chọn lớp') : filterLabel}</span>
          <Icon name="ic_dropdown_attendance" />
        </button>
        <IconButton
          icon="ic_search"
          label={t('search_hint')}
          className={styles.search ?? ''}
          onClick={overview.search}
        />
      </div>
      {choosesClass && hasFilter && (
        <div className={styles.filter}>
          <Button look="text" iconAfter="ic_arrow_down" onClick={overview.chooseFilter}>
            {filterLabel}
          </Button>
        </div>
      )}
    </>
  );
});
