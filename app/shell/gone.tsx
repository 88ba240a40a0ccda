import type { App } from '#app.ts';
import { isGone } from '#service/error.ts';
import type { Topic } from '#state/changes.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { Layer } from '#ui/layers.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import styles from './gone.module.css';

interface Gone {
  app: App;
  /** Where it has shown. */
  page: Layer<unknown>;
  topic: Topic;
  /** What the user is told. */
  title: string;
  text?: string | undefined;
}

/** Closes the page of something that somebody has deleted meanwhile, with a word. */
export function leaveGone({ app, page, topic, title, text }: Gone) {
  if (!page.open) return;
  // What has failed for that reason would have her try again.
  app.toasts.close();
  // The list behind may still have it.
  app.changes.note(topic);
  page.close();
  void openDialog(app.layers, { title, dismissible: false }, (close) => (
    <>
      {text && <p className={styles.text}>{text}</p>}
      <Button look="text" block onClick={() => close()}>
        {t('close')}
      </Button>
    </>
  ));
}

/** Reads what a page shows; leaves the page where that is gone. */
export function readOrLeave<Value>(reading: Promise<Value>, gone: Gone): Promise<Value> {
  return reading.catch((error) => {
    // The service may know better why.
    if (isGone(error)) leaveGone({ text: error.response?.Message, ...gone });
    throw error;
  });
}
