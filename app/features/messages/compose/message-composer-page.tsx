/*
 * Draws the page for writing to the parents of one child, in a classic and a newer look. What it
 * shows is read from the controller while rendering, so the observers draw again when the text,
 * the photos or `canSend` change, and taps go back to the controller as method calls. The page
 * keeps no state of its own. The two screens made at the end share this component and differ only
 * in the look their controller is given.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import type { Layer } from '#ui/layers.ts';
import { PhotoBlock } from '#ui/pictures/photo-block.tsx';
import { AssistedText } from '#ui/writing/assistant/assisted-text.tsx';
import type { Look } from '../routes';
import { type ComposerArgs, MessageComposer } from './message-composer';
import styles from './message-composer-page.module.css';

interface PageProps {
  controller: MessageComposer;
}

const MessageComposerPage = observer(({ controller }: PageProps) => {
  // Reading the getters here is still tracked, because it happens while the observer renders.
  // `send` and `chooseOther` can be handed over bare further down, since the controller binds its
  // methods to itself.
  const { app, look, edited, canSend } = controller;
  const isNewer = look === 'newer';
  return (
    <>
      <AppBar
        title={t(isNewer ? 'reminder_title_new' : 'reminder_title')}
        onBack={app.layers.back}
        line
        action={
          <Button
            look={isNewer ? 'primary' : 'text'}
            size="small"
            {...(isNewer && { icon: 'ic_reminder_response_send' })}
            disabled={!canSend}
            onClick={controller.send}
          >
            {edited ? t('Lưu') : t('send')}
          </Button>
        }
      />
      <div className={styles.paper}>
        <Recipient controller={controller} />
        <AssistedText
          className={styles.text ?? ''}
          placeholder={t('write_reminder')}
          aria-label={t('write_reminder')}
          assistant={controller.assistant}
          rows={4}
          autoFocus
        />
        <PhotoBlock
          layers={app.layers}
          photos={controller.written.photos.all}
          onRemove={controller.written.photos.remove}
        />
      </div>
      <footer className={styles.tools}>
        <span>{t('add_to_reminder')}</span>
        <IconButton
          icon="ic_calendar_3"
          label="Chọn ảnh"
          onClick={() => controller.addPhotos('library')}
        />
        <IconButton
          icon="ic_camera_2"
          label="Chụp ảnh"
          onClick={() => controller.addPhotos('camera')}
        />
      </footer>
    </>
  );
});

/**
 * Only the newer look lets the teacher pick another child from here; the classic one just names
 * the parents.
 */
const Recipient = observer(({ controller }: PageProps) => {
  const { look, student } = controller;
  const { fullName, nickName } = student;
  if (look === 'classic') {
    const name = formatNameWithDetail(fullName, nickName);
    return (
      <p className={styles.recipient}>
        {t('send_to')}
        <strong>{t('parents_of', { name })}</strong>
      </p>
    );
  }
  // A child without a full name is shown by the nickname alone, so the formatter is not called
  // with an empty name here.
  return (
    <div className={styles.chip}>
      <p>
        Phụ huynh <strong>{fullName ? formatNameWithDetail(fullName, nickName) : nickName}</strong>
      </p>
      <IconButton icon="X" label="Chọn bé khác" onClick={controller.chooseOther} />
    </div>
  );
});

/**
 * The controller gets the layer of its own page, typed for a boolean, because a successful `send`
 * closes it with `true`. Whoever opened the page can tell by that value that something was sent.
 */
const screenOf = (look: Look) =>
  defineScreen(
    (app, args: ComposerArgs, page: Layer<boolean>) => new MessageComposer(app, look, args, page),
    MessageComposerPage,
  );

export const classicScreen = screenOf('classic');
export const newerScreen = screenOf('newer');
