import styles from './details.module.css';

/** What else is known of somebody, in one line with a dot between; what is absent is left out. */
export function Details({ texts }: { texts: readonly (string | false | undefined)[] }) {
  return texts.filter(Boolean).map((text, position) => (
    <span key={position} className={styles.detail}>
      {text}
    </span>
  ));
}
