/*
 * Draws the comment page and joins it to its CommentEditor, which holds the state and handles the
 * taps. The bar at the top names the children and sends; below come notices on children left out
 * or a failed lookup, then one field per criterion and the photos. Fields, photos and tool bar
 * wait for the criteria, whereas a failed lookup of the existing comment leaves the fields in
 * place and adds a retry.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layer } from '#ui/layers.ts';
import { LoadState } from '#ui/lists/load-state.tsx';
import { AttachedPhotos } from '#ui/pictures/attached-photos.tsx';
import { viewPhotos } from '#ui/pictures/viewer/view-photos.tsx';
import { Details } from '#ui/texts/details.tsx';
import { childrenDetails, childrenTitle, leftOutText } from '../children-text';
import type { Sent, WriteArgs } from '../routes';
import { CommentEditor, MOST_PHOTOS } from './comment-editor';
import { CriterionField } from './criterion-field';
import styles from './editor-page.module.css';
import { ToolBar } from './tool-bar';

/**
 * Both components take the editor rather than its written comment, so they follow when choosing
 * other children replaces that object.
 */
interface PageProps {
  controller: CommentEditor;
}

/**
 * Criteria present before and after a change of children keep their text area, since the key is
 * the criterion's id; it is merely given another CriterionText.
 */
const EditorPage = observer(({ controller: editor }: PageProps) => {
  const { app, written, children, isNew } = editor;
  return (
    <>
      <AppBar
        title={
          <button type="button" className={styles.children} onClick={editor.chooseChildren}>
            <span>{childrenTitle(children)}</span>
            <Icon name="ic_arrow_down_round" />
          </button>
        }
        subtitle={<Details texts={[editor.otherDay, ...childrenDetails(children)]} />}
        onBack={app.layers.back}
        line
        action={
          <Button icon="ic_comment_send" disabled={!written.canSend} onClick={editor.send}>
            {t(isNew ? 'send' : 'save')}
          </Button>
        }
      />
      {written.leftOut.length > 0 && (
        <p className={styles.leftOut} role="status">
          {leftOutText(written.leftOut)}
        </p>
      )}
      {written.found.failed && <LoadFailureLine onRetry={() => void written.found.refresh()} />}
      <div className={styles.paper}>
        <LoadState of={editor.criteria}>
          {() => (
            <>
              {written.fields.map((field, index) => (
                <CriterionField
                  key={field.criterion.CommentCriteriaId}
                  field={field}
                  focus={editor.focus}
                  autoFocus={index === 0}
                />
              ))}
              <Photos controller={editor} />
            </>
          )}
        </LoadState>
      </div>
      {editor.criteria.value && <ToolBar editor={editor} />}
    </>
  );
});

const Photos = observer(({ controller: editor }: PageProps) => {
  // The remove function is handed on without its object, so it has to work detached.
  const { all: photos, remove } = editor.written.photos;
  return (
    <section className={styles.photos}>
      <h2>
        <Icon name="ic_upload_image" />
        {t('Hình ảnh (tối đa 10 ảnh)')}
        {photos.length > 0 && (
          <span>
            {photos.length}/{MOST_PHOTOS}
          </span>
        )}
      </h2>
      <AttachedPhotos
        photos={photos}
        max={MOST_PHOTOS}
        onAdd={editor.addPhotos}
        onRemove={remove}
        onOpen={(start) => viewPhotos(editor.app.layers, photos, { start })}
      />
    </section>
  );
});

/**
 * Each call of the factory makes a new editor with its own criteria loader. The layer is typed
 * with Sent because that is the value send closes the page with.
 */
export const screen = defineScreen(
  (app, args: WriteArgs, page: Layer<Sent>) => new CommentEditor(app, args, page),
  EditorPage,
);
