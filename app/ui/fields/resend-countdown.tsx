import { useEffect, useState } from 'react';
import { t } from '#text/translate.ts';
import styles from './resend-countdown.module.css';

const WAIT = 60;

interface ResendCountdownProps {
  /** When the last code was sent, in milliseconds. Without it another can be asked for at once. */
  sentAt: number | undefined;
  onResend: () => void;
  /** The wording that speaks of the code's life. */
  expiry?: boolean;
}

/** Asks for another code, a minute after the last one. */
export function ResendCountdown({ sentAt = 0, onResend, expiry = false }: ResendCountdownProps) {
  const [now, setNow] = useState(Date.now);
  const rest = Math.min(WAIT, WAIT + Math.ceil((sentAt - now) / 1000));

  useEffect(() => {
    if (rest <= 0) return;
    const tick = setTimeout(() => setNow(Date.now()), 1000);
    return () => clearTimeout(tick);
  });

  const seconds = (
    <b className={styles.seconds}>
      {rest}
      {t('s')}
    </b>
  );
  const again = (text: string) => (
    <button type="button" className={styles.again} onClick={onResend}>
      {text}
    </button>
  );

  if (expiry && rest > 0) {
    return (
      <p className={styles.line}>
        {t('Mã hết hạn sau')} {seconds}
      </p>
    );
  }
  return (
    <p className={styles.line}>
      {expiry ? `${t('Bạn không nhận được mã')} ` : t('Không nhận được mã xác nhận? ')}
      {rest > 0 ? (
        <span className={styles.waiting}>
          {t('Gửi lại mã sau ')}
          {seconds}
        </span>
      ) : (
        again(expiry ? t('Gửi lại') : t('Gửi lại mã'))
      )}
    </p>
  );
}
