/*
 * Opens a sheet with the suggestions for one wrong word. A tap stores the choice in the assistant,
 * from which both the pressed state here and the preview are worked out; the written text stays as
 * it is until the assistant applies it.
 */
import { observer } from 'mobx-react-lite';
import { honorificFor } from '#text/names.ts';
import { Icon } from '../../icons/icon';
import { openSheet } from '../../overlays/sheet';
import styles from './suggestions.module.css';
import type { WritingAssistant } from './writing-assistant';

/** Shows what may stand for a wrong word. A choice counts for all its places in the text. */
export function openSuggestions(assistant: WritingAssistant, word: string): Promise<void> {
  const { layers, session } = assistant.helpers;
  return openSheet<void>(layers, { title: 'Gợi ý từ trợ lý Zel' }, () => (
    <div className={styles.place}>
      <p>
        <Icon name="ic_ai_zel" /> {honorificFor(session.teacher.Gender)} có thể chọn 1 trong các từ
        dưới đây
      </p>
      <Choices assistant={assistant} word={word} />
    </div>
  ));
}

/**
 * An observer of its own, so that a tap moves the pressed state while the sheet is open. Before
 * any choice the first suggestion is pressed, since replacementOf falls back to it.
 */
const Choices = observer(({ assistant, word }: { assistant: WritingAssistant; word: string }) => (
  <div className={styles.choices}>
    {assistant.suggestionsFor(word).map((suggestion) => (
      <button
        key={suggestion}
        type="button"
        aria-pressed={suggestion === assistant.replacementOf(word)}
        onClick={() => assistant.choose(word, suggestion)}
      >
        {suggestion}
      </button>
    ))}
  </div>
));
