import { t } from '#text/translate.ts';
import css from './saved-value.module.css';

/** Beneath a field: what the service has, where somebody else has changed it since. */
export function SavedValue({ value }: { value: string | undefined }) {
  if (value === undefined) return null;
  return (
    <p role="status" className={css.value}>
      {t('Đã lưu: @value', { value: value || '–' })}
    </p>
  );
}
