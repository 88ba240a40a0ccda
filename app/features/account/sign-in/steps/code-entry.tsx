import { type ReactNode, useEffect, useRef } from 'react';
import { t } from '#text/translate.ts';
import { OtpField } from '#ui/fields/otp-field.tsx';
import css from './code-entry.module.css';

interface CodeEntryProps {
  /** Says which code is asked for. */
  prompt: ReactNode;
  length: number;
  code: string;
  onChange: (code: string) => void;
  onComplete?: (code: string) => void;
}

export function CodeEntry({ prompt, length, code, onChange, onComplete }: CodeEntryProps) {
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
        onChange={onChange}
        onComplete={onComplete}
      />
    </div>
  );
}
