import { type ComponentProps, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { t } from '#text/translate.ts';
import { AppBar } from '../basics/app-bar';
import { IconButton } from '../basics/icon-button';
import { SearchBar } from './search-bar';

interface SearchableAppBarProps extends Omit<ComponentProps<typeof AppBar>, 'action' | 'onPhoto'> {
  /** Told the text as it changes, and an empty one when the search is left. */
  onSearch: (text: string) => void;
}

/** The bar of a page whose title gives way to a search field. */
export function SearchableAppBar({ onSearch, ...bar }: SearchableAppBarProps) {
  const [searching, setSearching] = useState(false);
  const opener = useRef<HTMLButtonElement>(null);

  const leave = () => {
    flushSync(() => setSearching(false));
    opener.current?.focus();
    onSearch('');
  };

  if (searching) {
    return <SearchBar delay={0} onSearch={onSearch} onBack={leave} line={bar.line} />;
  }
  return (
    <AppBar
      {...bar}
      action={
        <IconButton
          ref={opener}
          icon="ic_search"
          label={t('search_hint')}
          onClick={() => setSearching(true)}
        />
      }
    />
  );
}
