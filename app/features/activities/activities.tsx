/*
 * Draws the activities in the order given, as timeline entries or, with inCards, as a list of
 * cards. Names and contents are HTML, so the cards pass both through HtmlText. It keeps no state
 * and neither sorts nor filters.
 */
import { ActivityEntry } from '#ui/rows/activity-entry.tsx';
import { TimelineRow } from '#ui/rows/timeline-row.tsx';
import { HtmlText } from '#ui/texts/html-text.tsx';
import styles from './activities.module.css';
import type { Activity } from './records';

interface ActivitiesProps {
  activities: readonly Activity[];
  inCards?: boolean | undefined;
}

/** The activities of a day in their order; it can stand in a sheet, too. */
export function Activities({ activities, inCards }: ActivitiesProps) {
  // The index is the key in both forms, because names may repeat within a day.
  if (!inCards) {
    return (
      <div className={styles.entries}>
        {activities.map(({ name, content }, index) => (
          <ActivityEntry key={index} index={index} name={name} content={content} />
        ))}
      </div>
    );
  }
  return (
    <ul className={styles.cards}>
      {activities.map(({ name, content }, index) => (
        <TimelineRow key={index} title={<HtmlText html={name} />}>
          <HtmlText html={content} />
        </TimelineRow>
      ))}
    </ul>
  );
}
