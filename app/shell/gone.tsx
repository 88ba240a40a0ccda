import type { App } from '#app.ts';
import { Overtaken, ServiceError } from '#service/error.ts';
import type { Topic } from '#state/changes.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import type { Layer } from '#ui/layers.ts';
import { openDialog } from '#ui/overlays/dialog.ts';
import styles from './gone.module.css';

/** Whether the service no longer has what was asked for. Some refuse that with an explanation. */
export function isGone(error: unknown): boolean {
  return error instanceof ServiceError && ([204, 404].includes(error.status) || !!error.response);
}

/** For what fails when that is gone, so that the user is told in place of trying again. */
export function tellIfGone(text: string): (error: unknown) => never {
  return (error) => {
    throw isGone(error) ? new Overtaken(text) : error;
  };
}

interface Gone {
  app: App;
  /** Where it has shown. */
  page: Layer<unknown>;
  topic: Topic;
  /** What the user is told. */
  title: string;
  text?: string;
}

/** Closes the page of something that somebody has deleted meanwhile, with a word. */
export function leaveGone({ app, page, topic, title, text }: Gone) {
  // What has failed for that reason would have her try again.
  app.toasts.close();
  if (!page.open) return;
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
    if (isGone(error)) leaveGone(gone);
    throw error;
  });
}
