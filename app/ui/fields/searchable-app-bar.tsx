import { type ComponentProps, useEffect, useRef } from 'react';
import { t } from '#text/translate.ts';
import { AppBar } from '../basics/app-bar';
import { IconButton } from '../basics/icon-button';
import { SearchBar } from './search-bar';

interface SearchableAppBarProps extends Omit<ComponentProps<typeof AppBar>, 'action' | 'onPhoto'> {
  /** Ends the search first. */
  onBack: () => void;
  /** What is looked for, empty at first. Without one the title shows. */
  search: string | undefined;
  onSearch: (text: string) => void;
}

/** The bar of a page whose title gives way to a search field. */
export function SearchableAppBar({ search, onSearch, ...bar }: SearchableAppBarProps) {
  const opener = useRef<HTMLButtonElement>(null);
  const isSearching = search !== undefined;

  useEffect(() => (isSearching ? () => opener.current?.focus() : undefined), [isSearching]);

  if (isSearching) {
    return <SearchBar delay={0} onSearch={onSearch} onBack={bar.onBack} line={bar.line} />;
  }
  return (
    <AppBar
      {...bar}
      action={
        <IconButton
          ref={opener}
          icon="ic_search"
          label={t('search_hint')}
          onClick={() => onSearch('')}
        />
      }
    />
  );
}
