import { t } from '#text/translate.ts';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { stepNumberField } from '#ui/fields/number-field.tsx';
import styles from './children-page.module.css';

interface KeyboardStepsProps {
  isFirst: boolean;
  isLast: boolean;
}

/** Stands above the keyboard and leads from field to field. */
export function KeyboardSteps({ isFirst, isLast }: KeyboardStepsProps) {
  return (
    // A tap must not take the cursor out of the field from which it leads on.
    <div className={styles.steps} role="toolbar" onMouseDown={(event) => event.preventDefault()}>
      <IconButton
        icon="ic_arrow_back"
        label={t('Trước')}
        disabled={isFirst}
        onClick={() => stepNumberField(-1)}
      />
      <IconButton icon="ic_keyboard_hide" label={t('close')} onClick={hideKeyboard} />
      <IconButton
        icon="ic_arrow_next"
        label={t('Sau')}
        disabled={isLast}
        onClick={() => stepNumberField(1)}
      />
    </div>
  );
}

function hideKeyboard() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
}
