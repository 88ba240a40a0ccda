import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { confirm } from '#ui/overlays/confirm.tsx';

/**
 * Each page, sheet or menu whose code doesn't come says so itself: mostly the line is to blame. Only
 * a new start helps when the server has a newer version by now, and no old files, or when a browser
 * won't ask a second time for what has failed once. The user knows whether something typed is open.
 */
export function offerNewStart(app: App) {
  const failed = new Set<string>();
  let isAsking = false;

  addEventListener('vite:preloadError', async ({ payload: { message } }) => {
    const isSecondTry = failed.has(message);
    failed.add(message);
    if (isAsking) return;
    isAsking = true;
    const options = { method: 'HEAD', cache: 'no-store' } as const;
    const ownScript = await fetch(import.meta.url, options).catch(() => undefined);
    const isOld = ownScript?.status === 404;
    if (isOld || (isSecondTry && ownScript?.ok)) {
      app.toasts.close();
      // Without the code of the question itself there is no other way on.
      const question = import('#ui/overlays/dialog-view.tsx');
      if (
        await question.then(
          () => ask(app, isOld),
          () => true,
        )
      )
        location.reload();
    }
    isAsking = false;
  });
}

async function ask(app: App, isOld: boolean): Promise<boolean> {
  const agrees = await confirm(app.layers, {
    title: isOld ? t('Ứng dụng đã có phiên bản mới') : t('Có lỗi xảy ra, vui lòng thử lại'),
    message: t('Mở lại ứng dụng để tiếp tục. Nội dung đang nhập dở có thể bị mất.'),
    yes: t('Mở lại'),
    no: t('later'),
  });
  // The closed question takes a step back in the browser's history, which would call off the start.
  if (agrees) await new Promise((done) => addEventListener('popstate', done, { once: true }));
  return agrees;
}
