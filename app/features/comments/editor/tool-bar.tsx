/*
 * Draws the bar with the templates, the activity plan and the keyboard switch. What the first and
 * last button do depends on whether a field has the cursor: templates are chosen for that field or
 * else managed for all fields, and the keyboard is hidden or brought back.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { chooseTemplate, manageTemplates } from '../templates/template-sheets';
import type { CommentEditor } from './comment-editor';
import styles from './tool-bar.module.css';

/** What helps with writing, above the keyboard. */
export const ToolBar = observer(({ editor }: { editor: CommentEditor }) => {
  const { app, focus, written } = editor;
  // Still set when a click arrives, because the footer's mousedown handler keeps the text area
  // from losing focus.
  const { field } = focus;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a tap here leaves the cursor where it is
    <footer className={styles.bar} data-fields onMouseDown={(event) => event.preventDefault()}>
      <Button
        look="text"
        icon="ic_comment_suggest"
        onClick={() => (field ? chooseTemplate(app, field) : manageTemplates(app, written.fields))}
      >
        {t('comment_template')}
      </Button>
      <Button look="text" icon="ic_calendar_round" onClick={editor.showPlan}>
        {t('activity_plan')}
      </Button>
      <IconButton
        icon={field ? 'ic_keyboard_hide' : 'ic_keyboard_show'}
        label={field ? 'Ẩn bàn phím' : 'Hiện bàn phím'}
        onClick={() => focus.toggleKeyboard(written.fields)}
      />
    </footer>
  );
});
