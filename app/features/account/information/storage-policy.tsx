import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import type { Layer } from '#ui/layers.ts';
import styles from './storage-policy.module.css';

const SANDBOX = 'allow-scripts allow-same-origin allow-popups';

class StoragePolicy {
  constructor(
    private readonly app: App,
    readonly page: Layer<unknown>,
  ) {}

  get address() {
    return this.app.session.options.LinkPolicyAttachment;
  }

  openOutside() {
    if (this.address) this.app.platform.device.openOutside(this.address);
  }
}

/** How long the school keeps videos and photos, on a page that the school names. */
const StoragePolicyPage = observer(({ controller }: { controller: StoragePolicy }) => (
  <>
    <AppBar title={t('videoStoragePolicy')} onBack={() => controller.page.close()} line />
    {controller.address ? (
      <>
        <iframe
          className={styles.frame}
          title={t('videoStoragePolicy')}
          src={controller.address}
          // Browsers show no PDF in a sandbox.
          sandbox={controller.address.endsWith('.pdf') ? undefined : SANDBOX}
        />
        {/* Some sites don't let themselves be shown in another page. */}
        <Button look="text" onClick={() => controller.openOutside()}>
          {t('Mở trong trình duyệt')}
        </Button>
      </>
    ) : (
      <EmptyState />
    )}
  </>
));

export const screen = defineScreen(
  (app, _args, page) => new StoragePolicy(app, page),
  StoragePolicyPage,
);
