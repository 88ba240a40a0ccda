// The code of most pages comes over the line: when they are first opened, or some time before.
import { reaction } from 'mobx';
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { fetchScreen } from './screen';

/** Whoever comes back to the home mostly taps on. */
const QUIET = 2000;

/** Nobody has asked for what is fetched just now. */
let isAhead = false;

/**
 * Fetches the pages that the home leads to, one after the other, while nothing lies over it. What is
 * here already takes no time.
 */
export function fetchAhead({ layers, navigator }: App) {
  const isOnTop = () => layers.openCount === 1;
  let quiet: ReturnType<typeof setTimeout>;

  const fetchAll = async () => {
    isAhead = true;
    try {
      for (const load of navigator.pages[0]?.controller?.leadsTo ?? []) {
        if (isOnTop()) await fetchScreen(load);
      }
    } catch {
      // Without a connection each comes when it is wanted.
    }
    isAhead = false;
  };
  reaction(
    isOnTop,
    () => {
      clearTimeout(quiet);
      quiet = setTimeout(fetchAll, QUIET);
    },
    { fireImmediately: true },
  );
}

/**
 * A file that was asked for ahead of its import and didn't come is fetched until the line is back. An
 * iPhone would else give the import the same failure, however often the user tries again.
 */
export function fetchAgain() {
  const isMissing = (address: string) =>
    fetch(address).then(
      ({ status }) => status >= 500,
      () => true,
    );
  const follow = async ({ target }: Event) => {
    if (!(target instanceof HTMLLinkElement) || target.rel !== 'modulepreload') return;
    while (await isMissing(target.href)) await new Promise((next) => setTimeout(next, 1000));
  };
  // Such an event doesn't bubble.
  addEventListener('error', follow, true);
}

/**
 * Each page, sheet or menu whose code doesn't come says so itself: mostly the line is to blame. Only
 * a new start helps when the server has a newer version by now, and no old files, or when a browser
 * won't ask a second time for what has failed once. The user knows whether something typed is open.
 */
export function offerNewStart(app: App) {
  // Which file it was can't be told: an iPhone names none.
  let hasFailed = false;
  let isAsking = false;

  addEventListener('vite:preloadError', async () => {
    const isSecondTry = hasFailed;
    hasFailed = true;
    if (isAsking || isAhead) return;
    isAsking = true;
    const options = { method: 'HEAD', cache: 'no-store' } as const;
    const ownScript = await fetch(import.meta.url, options).catch(() => undefined);
    const isOld = ownScript?.status === 404;
    if (isOld || (isSecondTry && ownScript?.ok)) {
      app.toasts.close();
      if (await ask(app, isOld)) location.reload();
    }
    isAsking = false;
  });
}

/** Once there is a newer version, the code of this question can't be fetched any more. */
export const fetchQuestion = () =>
  Promise.all([import('#ui/overlays/confirm.tsx'), import('#ui/overlays/dialog-view.tsx')]);

async function ask(app: App, isOld: boolean): Promise<boolean> {
  const title = isOld ? t('Ứng dụng đã có phiên bản mới') : t('Có lỗi xảy ra, vui lòng thử lại');
  const message = t('Mở lại ứng dụng để tiếp tục. Nội dung đang nhập dở có thể bị mất.');
  const code = await fetchQuestion().catch(() => undefined);
  // Without the code of our own question the browser asks.
  if (!code) return window.confirm(`${title}\n${message}`);
  const [{ confirm }] = code;
  const agrees = await confirm(app.layers, { title, message, yes: t('Mở lại'), no: t('later') });
  // The closed question takes a step back in the browser's history, which would call off the start.
  if (agrees) await new Promise((done) => addEventListener('popstate', done, { once: true }));
  return agrees;
}
