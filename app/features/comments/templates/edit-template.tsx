/*
 * Opens a sheet in which a ready sentence is typed and saved through the given CriterionTemplates.
 * The promise ends with true after a successful save and with undefined when the user cancels. The
 * form holds just the typed text; the old sentence is looked up anew in the shared list.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { GrowingText } from '#ui/fields/growing-text.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { SheetForm } from '#ui/overlays/sheet-form.tsx';
import type { CommentTemplate } from '../records';
import styles from './edit-template.module.css';
import type { CriterionTemplates } from './templates';

/** Lets the user write a new ready sentence, or another one in the place of an old. True if saved. */
export function editTemplate(
  app: App,
  templates: CriterionTemplates,
  old?: CommentTemplate,
): Promise<true | undefined> {
  const title = t(old ? 'edit_comment_template' : 'add_comment_template');
  // A colleague may change it while the sheet is open.
  const latest = () => old && templates.latest(old);
  return openSheet<true>(app.layers, { title }, (close) => (
    <TemplateForm
      old={latest}
      onCancel={close}
      onSave={async (content) => {
        // Looks the old one up again at this moment. If a colleague has changed it, save gives
        // false, the sheet stays open with the typed text, and the colleague's sentence shows
        // above. Saving once more then replaces that one.
        if (await templates.save(content, latest())) close(true);
      }}
    />
  ));
}

interface TemplateFormProps {
  /**
   * A function and not a value, so that the observer reads the list while drawing and follows its
   * changes.
   */
  old: () => CommentTemplate | undefined;
  onCancel: () => void;
  onSave: (content: string) => void;
}

const TemplateForm = observer(({ old, onCancel, onSave }: TemplateFormProps) => {
  // Starts empty for an old sentence, too: that one is shown above the field and isn't copied into
  // it.
  const [content, setContent] = useState('');
  const oldContent = old()?.CommentContent;
  return (
    <SheetForm
      answers={
        <>
          <Button look="secondary" onClick={() => onCancel()}>
            {t('cancel')}
          </Button>
          <Button disabled={!content.trim()} onClick={() => onSave(content)}>
            {t('save')}
          </Button>
        </>
      }
    >
      {oldContent && <p className={styles.old}>{oldContent}</p>}
      <GrowingText
        className={styles.text}
        aria-label={t('comment_template')}
        placeholder={t('enter_content')}
        maxLength={2500}
        rows={3}
        autoFocus
        value={content}
        onChange={setContent}
      />
    </SheetForm>
  );
});
