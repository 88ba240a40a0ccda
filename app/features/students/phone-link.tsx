import styles from './phone-link.module.css';

/** Opens the phone's keypad with the number in it. */
export function callAddress(number: string): string {
  return `tel:${number.replace(/[^\d+*#]/g, '')}`;
}

export function PhoneLink({ number }: { number: string }) {
  return (
    <a className={styles.phone} href={callAddress(number)}>
      {number}
    </a>
  );
}
