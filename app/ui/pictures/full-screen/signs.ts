import { Task } from '#state/task.ts';
import { t } from '#text/translate.ts';
import { Cover } from '#ui/overlays/cover.tsx';
import { Toasts } from '#ui/overlays/toasts.tsx';

/** Toasts and loading overlay of a full-screen page, which knows the app only by its layers. */
export class Signs {
  readonly cover = new Cover();
  readonly toasts = new Toasts();
  readonly #task = new Task({
    cover: this.cover.show,
    failed: (error) => {
      console.debug(error);
      this.toasts.show('error', t('Có lỗi xảy ra, vui lòng thử lại'));
    },
  });

  /** One at a time; gives nothing when it failed, which the user has then been told. */
  task<T>(work: () => Promise<T>): Promise<T | undefined> {
    return this.#task.run(work);
  }
}
