/*
 * Shows the ways in which a user can get a code and closes with the one she picks. The ways are
 * worked out once from the arguments; for email and phone the page first has a code sent, and
 * stays open if that fails, so that another way can be tried. Whoever opened the page thus gets a
 * way only when a code can be expected from it.
 */
import type { App } from '#app.ts';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import type { Layer } from '#ui/layers.ts';
import type { AuthenticatorInfo } from '../records';
import { requestCode } from '../request-code';
import { StepPage } from '../steps/step-page';
import { maskPhoneNumber, type NoticeText, WayType, waysOf } from './code-ways';
import css from './code-ways-page.module.css';

/** Offers the ways to get a one-time code; has it sent, then closes with the way chosen. */
class ChooseCodeController {
  readonly ways: NoticeText[];

  constructor(
    readonly app: App,
    user: AuthenticatorInfo,
    private readonly page: Layer<unknown>,
  ) {
    this.ways = waysOf(user);
  }

  async choose(way: NoticeText) {
    // The authenticator app makes its own codes, so nothing is sent for it. The others get the
    // full address; the mask is only for display.
    const isReady =
      way.type === WayType.authenticator ||
      (await requestCode(this.app, way.SubTitle, 'twoFactorAuthen'));
    if (isReady) this.page.close(way);
  }
}

/**
 * Indexed by `WayType`: email 0, phone 1, authenticator 2. The order must follow those values.
 */
const icons: IconName[] = ['IC_2StepAuth_Mail', 'IC_2StepAuth_SMS', 'IC_2StepAuth_Shield'];

const ChooseCodePage = ({ controller }: { controller: ChooseCodeController }) => (
  <StepPage title={t('Chọn cách thức nhận mã')} onBack={controller.app.layers.back}>
    {controller.ways.map((way) => (
      <button
        key={way.type}
        type="button"
        className={css.way}
        onClick={() => controller.choose(way)}
      >
        <Icon name={icons[way.type] ?? 'IC_2StepAuth_Shield'} size={32} />
        <span>
          {way.Title}
          {way.SubTitle && (
            <span className={css.address}>
              {way.type === WayType.phone ? maskPhoneNumber(way.SubTitle) : way.SubTitle}
            </span>
          )}
        </span>
      </button>
    ))}
  </StepPage>
);

export const screen = defineScreen(
  (app, args: AuthenticatorInfo, page: Layer<NoticeText>) =>
    new ChooseCodeController(app, args, page),
  ChooseCodePage,
);
