/*
 * Lists the schools of a user and switches to the one she taps. During a sign-in the arguments can
 * bring the list and a token; from the menu both are absent, and the list is fetched instead.
 * `start` hands what is known to the loader, `LoadState` draws from that loader, and `choose`
 * passes the school on with the token.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { TenantItem } from '#session/records.ts';
import { fetchSchools, isCurrentSchool, switchSchool } from '#session/sign-in.ts';
import { defineScreen } from '#shell/screen.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import css from './schools-page.module.css';

/** What a sign-in gives that goes on with the choice of a school; from the menu there is nothing. */
export interface TenantPickerArgs {
  token?: string | undefined;
  schools?: TenantItem[] | undefined;
}

/** Lets the user enter one of her schools. */
class TenantPickerController {
  /**
   * A list that came along is used as it is, without a request; an empty one counts as not known
   * and is fetched. `this.app` is read only when the function runs, not while the field is set up.
   */
  readonly schools = new Loader(async (known: TenantItem[]) =>
    known.length ? known : fetchSchools(this.app.service),
  );

  constructor(
    readonly app: App,
    private readonly args: TenantPickerArgs,
  ) {}

  start() {
    // Turns a missing list into an empty one, which is the loader's sign to fetch.
    return this.schools.load(this.args.schools ?? []);
  }

  choose(school: TenantItem) {
    const { app, args } = this;
    app.analytics.log('Khác', 'Đăng nhập', 'Chọn trường');
    // The token ties the choice to the sign-in that led here; it is undefined when the page was
    // opened from the menu.
    return switchSchool(app, school, { signInToken: args.token, tellRequest: true });
  }
}

const TenantPickerPage = observer(({ controller }: { controller: TenantPickerController }) => {
  const { app, schools } = controller;
  return (
    <>
      <AppBar title={t('Chọn trường')} onBack={app.layers.back} line />
      <main className={css.schools}>
        <LoadState of={schools}>
          {(known) =>
            known.map((school) => (
              <button
                key={school.TenantId}
                type="button"
                className={css.school}
                aria-current={isCurrentSchool(app.session, school)}
                onClick={() => controller.choose(school)}
              >
                <span className={css.texts}>
                  <span className={css.name}>{school.TenantName}</span>
                  {school.Address}
                </span>
                <Icon name="ic_arrow_right" />
              </button>
            ))
          }
        </LoadState>
      </main>
    </>
  );
});

export const screen = defineScreen(
  (app, args: TenantPickerArgs) => new TenantPickerController(app, args),
  TenantPickerPage,
);
