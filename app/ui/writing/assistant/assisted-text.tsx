/*
 * Joins a growing text field to a WritingAssistant, which holds the text, the marks and whether
 * the preview is open. Typing goes to the assistant, and its marks come back to the field. The
 * offer button leads through a menu to the preview, where a tap on a replaced word opens its
 * suggestions. Both components are observers, so they follow the assistant without state of their
 * own.
 */
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import { t } from '#text/translate.ts';
import { Button } from '../../basics/button';
import { GrowingText, type GrowingTextProps } from '../../fields/growing-text';
import { Icon } from '../../icons/icon';
import { chooseOption } from '../../overlays/choose-option';
import styles from './assisted-text.module.css';
import { openSuggestions } from './suggestions';
import type { WritingAssistant } from './writing-assistant';

/**
 * The props left out are those that the assistant provides or that would compete with it.
 */
interface AssistedTextProps
  extends Omit<GrowingTextProps, 'value' | 'onChange' | 'marks' | 'markLook' | 'onMark'> {
  assistant: WritingAssistant;
  /** Stands right below the text. */
  children?: ReactNode;
}

/** A text of several lines with marks under wrong words, and the assistant that corrects them. */
export const AssistedText = observer((props: AssistedTextProps) => {
  const { assistant, className, children, ...text } = props;
  const { isOffered, isPreviewing, helpers } = assistant;
  // The effect only returns its cleanup: on unmount, or with another assistant, the check still
  // waiting for the keys to rest is cancelled. Passing stop without its object works because the
  // assistant binds its methods.
  useEffect(() => assistant.stop, [assistant]);

  const askAssistant = async () => {
    const log = (action: string) => helpers.analytics.log('Nuôi dạy trẻ', 'Nhận xét', action);
    log('Trợ lý Zel');
    const chosen = await chooseOption(helpers.layers, {
      options: [
        {
          value: 'spelling',
          label: t('spell_check'),
          icon: 'ic_spell_check',
          // A getter counts the marks when the option is read, not when the list is made, as a
          // check may still be on its way.
          get disabled() {
            return assistant.marks.length === 0;
          },
        },
      ],
    });
    if (!chosen) return;
    log('Sửa lỗi chính tả');
    assistant.openPreview();
  };

  // The caller's props may override the length and the capitals, as they are spread after those,
  // but not the value, the marks or the handler, which follow.
  return (
    <div className={className}>
      <GrowingText
        maxLength={2500}
        autoCapitalize="sentences"
        {...text}
        value={assistant.text}
        onChange={assistant.type}
        marks={assistant.marks}
        markLook={isPreviewing ? 'tint' : 'line'}
      />
      {children}
      {isPreviewing && <Preview assistant={assistant} />}
      {isOffered && (
        <button type="button" className={styles.offer} onClick={askAssistant}>
          <Icon name="ic_zel_robot" />
          Trợ lý số Tavo Zel
        </button>
      )}
    </div>
  );
});

/**
 * With "ngủ" for "ngũ", the text "Bé ngũ" becomes "Bé ", a button "ngủ" and an empty rest. The
 * button hands on the wrong word, not the one it shows, because suggestions and choices are kept
 * by the wrong word.
 */
const Preview = observer(({ assistant }: { assistant: WritingAssistant }) => (
  <section className={styles.preview} aria-label={t('spell_check')}>
    <p>
      {assistant.preview.map(({ text, instead }, index) =>
        instead === undefined ? (
          text
        ) : (
          <button key={index} type="button" onClick={() => openSuggestions(assistant, instead)}>
            {text}
          </button>
        ),
      )}
    </p>
    <footer>
      <Button look="text" size="small" className={styles.skip ?? ''} onClick={assistant.skip}>
        {t('skip')}
      </Button>
      <Button look="text" size="small" onClick={assistant.apply}>
        {t('replace_text')}
      </Button>
    </footer>
  </section>
));
