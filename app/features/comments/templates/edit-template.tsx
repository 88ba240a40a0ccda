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

/** Lets the user write a new ready sentence, or another one in the place of an old. */
export function editTemplate(
  app: App,
  templates: CriterionTemplates,
  old?: CommentTemplate,
): Promise<void> {
  const title = t(old ? 'edit_comment_template' : 'add_comment_template');
  return openSheet<void>(app.layers, { title }, (close) => (
    <TemplateForm
      old={old?.CommentContent}
      onCancel={close}
      onSave={async (content) => {
        if (await templates.save(content, old)) close();
      }}
    />
  ));
}

interface TemplateFormProps {
  old: string | undefined;
  onCancel: () => void;
  onSave: (content: string) => void;
}

function TemplateForm({ old, onCancel, onSave }: TemplateFormProps) {
  const [content, setContent] = useState('');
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
      {old && <p className={styles.old}>{old}</p>}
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
}
