import { Icon } from '../icons/icon';
import { HtmlText } from '../texts/html-text';
import styles from './activity-entry.module.css';

const pictures = [
  'ic_activity_1',
  'ic_activity_2',
  'ic_activity_3',
  'ic_activity_4',
  'ic_activity_5',
  'ic_activity_6',
] as const;

interface ActivityEntryProps {
  /** Its place in the day, which gives it another picture than its neighbours have. */
  index: number;
  /** Both as HTML. */
  name: string | undefined;
  content: string | undefined;
}

/** One activity of the day's plan, beside a dotted line through the day. */
export function ActivityEntry({ index, name = '', content = '' }: ActivityEntryProps) {
  return (
    <article className={styles.entry}>
      <Icon name={pictures[index % pictures.length] ?? pictures[0]} size={32} />
      <div className={styles.line} />
      <div className={styles.texts}>
        <div className={styles.name}>
          <HtmlText html={name} />
        </div>
        <HtmlText html={content} />
      </div>
    </article>
  );
}
