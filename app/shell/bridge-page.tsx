import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { AppMode } from '#session/roles.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { LoadFailure } from '#ui/basics/load-failure.tsx';
import { Spinner } from '#ui/basics/spinner.tsx';
import type { Layer } from '#ui/layers.ts';
import { announceMode, followUp, syncSession } from './area';
import { defineScreen } from './screen';

/** Stands between a sign-in, or a change of school or role, and the home that follows. */
class BridgeController {
  readonly session = new Loader(async () => {
    const { app, page } = this;
    await syncSession(app).catch((error) => {
      // After a change of role, what was read before will do.
      if (!app.session.isComplete) throw error;
    });
    if (!page.open) return;
    // The teacher's record may name another role than the sign-in did.
    this.tellMode();
    app.navigator.reset(app.home);
    followUp(app);
  });

  private toldMode: AppMode | undefined;

  constructor(
    private readonly app: App,
    private readonly page: Layer<unknown>,
  ) {}

  start() {
    this.tellMode();
    return this.session.load(undefined);
  }

  private tellMode() {
    const { app } = this;
    if (app.mode !== this.toldMode) announceMode(app);
    this.toldMode = app.mode;
  }

  signOut() {
    return this.app.signOut();
  }
}

const BridgePage = observer(({ controller }: { controller: BridgeController }) =>
  controller.session.failed ? (
    <LoadFailure onRetry={() => controller.session.refresh()}>
      <Button look="text" onClick={() => controller.signOut()}>
        {t('Đăng xuất')}
      </Button>
    </LoadFailure>
  ) : (
    <Spinner />
  ),
);

export const screen = defineScreen(
  (app, _args, page) => new BridgeController(app, page),
  BridgePage,
);
