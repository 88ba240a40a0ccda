/*
 * Renders the text area of one criterion and ties it to its CriterionText. Focus and selection are
 * reported to the Focus and the field, and the field works out which ready sentences fit. Tapping
 * one lets the field rewrite its text and set a cursor, which the layout effect then puts into the
 * text area.
 */
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { AssistedText } from '#ui/writing/assistant/assisted-text.tsx';
import { lookOf } from '../criteria';
import styles from './criterion-field.module.css';
import type { CriterionText } from './criterion-text';
import type { Focus } from './focus';

interface CriterionFieldProps {
  field: CriterionText;
  focus: Focus;
  autoFocus: boolean;
}

/** What is written about one criterion, with the ready sentences that match its line. */
export const CriterionField = observer(({ field, focus, autoFocus }: CriterionFieldProps) => {
  const { criterion, cursor, quickComments } = field;
  const { CommentCriteriaName: name = '', DictionaryKey } = criterion;
  const input = useRef<HTMLTextAreaElement>(null);

  // Runs after the new text is in the text area and before painting, so the cursor doesn't visibly
  // jump. It depends on the object, not the numbers: a fresh object with the same place focuses
  // again.
  useLayoutEffect(() => {
    if (!cursor) return;
    input.current?.focus();
    input.current?.setSelectionRange(cursor.start, cursor.end);
  }, [cursor]);

  return (
    <section className={styles.criterion}>
      <h2 data-empty={!field.text || undefined}>
        <Icon name={lookOf(DictionaryKey).icon} />
        {name}
      </h2>
      <AssistedText
        ref={input}
        assistant={field.assistant}
        aria-label={name}
        placeholder={t('enter_comment')}
        autoFocus={autoFocus}
        onFocus={() => focus.enter(field)}
        onBlur={focus.leave}
        onSelect={({ currentTarget: { selectionStart: start, selectionEnd: end } }) =>
          field.select({ start, end })
        }
      >
        {quickComments.length > 0 && (
          // The keyboard stays while a sentence is tapped.
          <ul
            ref={bringIntoSight}
            className={styles.quick}
            onMouseDown={(event) => event.preventDefault()}
          >
            {quickComments.map((sentence) => (
              <li key={sentence}>
                <button type="button" onClick={() => field.completeLine(sentence)}>
                  {sentence}
                </button>
              </li>
            ))}
          </ul>
        )}
      </AssistedText>
    </section>
  );
});

/** The keyboard leaves little room below the text. */
function bringIntoSight(list: HTMLElement | null) {
  // React calls this ref when the list appears and, with null, when it goes. Being the same
  // function on each render, it doesn't scroll again while the offers merely change.
  list?.scrollIntoView({ block: 'nearest' });
}
