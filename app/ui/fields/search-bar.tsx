import type { ComponentProps } from 'react';
import { t } from '#text/translate.ts';
import { IconButton } from '../basics/icon-button';
import styles from './search-bar.module.css';
import { SearchField } from './search-field';

interface SearchBarProps extends ComponentProps<typeof SearchField> {
  onBack: () => void;
  /** A line along the bottom edge. */
  line?: boolean | undefined;
}

/** The bar of a page that one opens to search in. */
export function SearchBar({
  onBack,
  line,
  hint = t('enter_name_nickname'),
  ...field
}: SearchBarProps) {
  return (
    <header className={styles.bar} data-line={line || undefined}>
      <IconButton icon="ArrowLeft" label={t('Quay lại')} onClick={onBack} />
      <SearchField autoFocus hint={hint} {...field} />
    </header>
  );
}
