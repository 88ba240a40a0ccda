import { type ReactNode, useEffect, useRef, useState } from 'react';
import { t } from '#text/translate.ts';
import { OtpField } from '#ui/fields/otp-field.tsx';
import css from './code-entry.module.css';
import { CodeSender } from './code-sender';

interface CodeEntryProps {
  /** Says which code is asked for. */
  prompt: ReactNode;
  length: number;
  code: string;
  onChange: (code: string) => void;
  /** Sends a whole code without a tap; true when it was the right one. */
  send?: (code: string) => Promise<boolean>;
  /** Whether a whole code was sent; without `send` by a tap. */
  isSent?: boolean;
}

export function CodeEntry(props: CodeEntryProps) {
  const { prompt, length, code, onChange, send, isSent = !!send } = props;
  const [sender] = useState(() => send && new CodeSender(send));
  useEffect(() => () => sender?.stop(), [sender]);
  const place = useRef<HTMLDivElement>(null);
  const digits = code.length;
  useEffect(() => {
    if (digits === length) return;
    // The page may still be sliding in; scrolling to the field would tear it out of place.
    place.current?.querySelectorAll('input')[digits]?.focus({ preventScroll: true });
  }, [digits, length]);
  return (
    <div ref={place} className={css.entry}>
      <p>{prompt}</p>
      <OtpField
        label={t('Nhập mã OTP')}
        length={length}
        value={code}
        isSent={isSent}
        onChange={(next) => {
          onChange(next);
          sender?.change(code, next, length);
        }}
      />
    </div>
  );
}
