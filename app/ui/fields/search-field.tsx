/*
 * Keeps the typed text itself and tells `onSearch` about it after a pause, or at once when the
 * form is sent or the text is cleared. These ways all end in `search`, which drops the waiting
 * timeout and passes on only a text that differs from the last one searched.
 */
import { useEffect, useRef, useState } from 'react';
import { t } from '#text/translate.ts';
import { IconButton } from '../basics/icon-button';
import { Icon } from '../icons/icon';
import styles from './search-field.module.css';

interface SearchFieldProps {
  hint?: string;
  /** How long the keys must rest before the text is searched. */
  delay?: number;
  /** Told the text after a pause, when it is another than before. */
  onSearch: (text: string) => void;
  autoFocus?: boolean;
}

export function SearchField({
  hint = t('search_hint'),
  delay = 800,
  onSearch,
  autoFocus,
}: SearchFieldProps) {
  const [text, setText] = useState('');
  const input = useRef<HTMLInputElement>(null);
  // Starts empty, so text typed and removed again before the first search tells nothing.
  const searched = useRef('');
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);

  // Without this a timeout could still search after the field has gone.
  useEffect(() => () => clearTimeout(resting.current), []);

  const search = (wanted: string) => {
    clearTimeout(resting.current);
    if (wanted === searched.current) return;
    searched.current = wanted;
    onSearch(wanted);
  };

  const change = (typed: string) => {
    setText(typed);
    clearTimeout(resting.current);
    // Even a `delay` of 0 goes through a timer, after the change has been handled.
    resting.current = setTimeout(() => search(typed), delay);
  };

  return (
    <form
      className={styles.box}
      onSubmit={(event) => {
        // Otherwise the browser would send the form and load a page.
        event.preventDefault();
        search(text);
        input.current?.blur();
      }}
    >
      <Icon name="ic_search" />
      <input
        ref={input}
        type="search"
        enterKeyHint="search"
        placeholder={hint}
        aria-label={hint}
        // biome-ignore lint/a11y/noAutofocus: a page opened to search in
        autoFocus={autoFocus}
        value={text}
        onChange={(event) => change(event.target.value)}
      />
      {text && (
        <IconButton
          icon="ic_cancel"
          label={t('Xóa nội dung')}
          onClick={() => {
            setText('');
            // Goes around `change`, so the empty text needs no pause.
            search('');
            input.current?.focus();
          }}
        />
      )}
    </form>
  );
}
