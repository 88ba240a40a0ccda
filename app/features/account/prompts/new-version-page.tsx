/*
 * Builds the page that tells the user of a newer version, in a forced and an optional form. The
 * flag in the arguments picks the title, the text and whether the two ways to close are rendered;
 * the store button is there in both forms. The view takes its texts and actions from the object
 * that the first function returns.
 */
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import styles from './new-version-page.module.css';

interface NewVersionArgs {
  argumentForceUpdate: boolean;
  /**
   * Shown as it stands, and only for an optional update; a forced one has its own fixed text.
   */
  argumentWhatNew?: string | undefined;
}

export const screen = defineScreen(
  ({ platform: { device, settings } }, args: NewVersionArgs, page) => ({
    forced: args.argumentForceUpdate,
    title: t(args.argumentForceUpdate ? 'force_update_title' : 'has_new_version_title'),
    content: args.argumentForceUpdate ? t('force_update_content') : args.argumentWhatNew,
    // Leaves the page open, so the prompt is still there when the user comes back from the store.
    openStore: () => device.openOutside(settings.links.store),
    close: () => page.close(),
    /** Going back is no answer. */
    mayClose: () => false,
  }),
  ({ controller }) => (
    <div className={styles.page}>
      <Illustration name="bg_update_version_v3" className={styles.picture} />
      {!controller.forced && (
        <IconButton
          icon="ic_close_update_version"
          label={t('close')}
          className={styles.close}
          onClick={controller.close}
        />
      )}
      <h1 className={styles.title}>{controller.title}</h1>
      <p className={styles.content}>{controller.content}</p>
      <Button size="large" onClick={controller.openStore}>
        {t('update_now')}
      </Button>
      {!controller.forced && (
        <Button look="text" onClick={controller.close}>
          {t('later')}
        </Button>
      )}
    </div>
  ),
);
