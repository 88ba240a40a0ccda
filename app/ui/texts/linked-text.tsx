import styles from './outside-text.module.css';

/** Plain text whose web addresses can be tapped. They open outside the app. */
export function LinkedText({ text }: { text: string }) {
  return (
    <span className={styles.plain}>
      {text.split(/(https?:\/\/\S+)/).map((piece, index) =>
        index % 2 ? (
          <a key={index} href={piece} target="_blank" rel="noreferrer">
            {piece}
          </a>
        ) : (
          piece
        ),
      )}
    </span>
  );
}
