import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { AttendanceOverview } from './attendance-overview';
import styles from './bars.module.css';

/** The day that shows, and the way to another. */
export const DayBar = observer(({ overview }: { overview: AttendanceOverview }) => (
  <div className={styles.bar}>
    <button type="button" className={styles.day} onClick={overview.dayController.pickDay}>
      {overview.dayText}
      <Icon name="ic_calendar_round" />
    </button>
    {!overview.choosesClass && (
      <IconButton icon="ic_search" label={t('search_hint')} onClick={overview.search} />
    )}
  </div>
));
