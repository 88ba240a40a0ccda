/*
 * Offers all, unread and read messages as chips; the chosen one is held by the caller, which gets
 * the new value through `onChange` and must pass it back as `value`.
 */
import { t } from '#text/translate.ts';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { MessageReadFilter } from '../records';

interface ReadFilterChipsProps {
  value: MessageReadFilter;
  onChange: (filter: MessageReadFilter) => void;
}

export function ReadFilterChips({ value, onChange }: ReadFilterChipsProps) {
  const chips = [
    { value: MessageReadFilter.all, label: t('all'), tone: 'accent' },
    { value: MessageReadFilter.notRead, label: t('not_read'), tone: 'accent' },
    { value: MessageReadFilter.read, label: t('read'), tone: 'accent' },
  ] as const;
  return (
    <FilterChips label={t('reminder_title')} chips={chips} value={value} onChange={onChange} />
  );
}
