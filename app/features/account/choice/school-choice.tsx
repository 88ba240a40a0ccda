/*
 * Lists the schools of the account and signs in to the one picked. start() fills the loader,
 * LoadState draws the list from it, and choose() looks the picked id up in the same value before
 * it hands the school to switchSchool. Until the list is read, nothing is selected and choosing
 * changes nothing.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { fetchSchools, isCurrentSchool, switchSchool } from '#session/sign-in.ts';
import { defineScreen } from '#shell/screen.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { LoadState } from '#ui/lists/load-state.tsx';
import { OptionList } from '#ui/overlays/option-list.tsx';
import { ChoicePage } from './choice-page';

/** Signs in to another school of the same account. */
export class SchoolChoice {
  /**
   * The arrow reads this.app only when a load starts; at this point the constructor's parameters
   * may not be assigned yet.
   */
  readonly schools = new Loader(() => fetchSchools(this.app.service));

  constructor(
    private readonly app: App,
    readonly page: Layer<unknown>,
  ) {
    // The list gets choose as a bare function, which autoBind keeps tied to this object.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  start() {
    return this.schools.load(undefined);
  }

  get selected() {
    const { session } = this.app;
    return this.schools.value?.find((school) => isCurrentSchool(session, school))?.TenantId;
  }

  async choose(id: string) {
    this.app.analytics.log('Khác', 'Đăng nhập', 'Chọn trường');
    const school = this.schools.value?.find(({ TenantId }) => TenantId === id);
    // Picking the current school must not start another sign-in; an id that isn't in the list is
    // passed over as well.
    if (school && id !== this.selected) await switchSchool(this.app, school);
  }
}

const SchoolChoicePage = observer(({ controller }: { controller: SchoolChoice }) => (
  <ChoicePage title={t('Chọn trường')} page={controller.page}>
    <LoadState of={controller.schools}>
      {(schools) => (
        <OptionList
          options={schools.map(({ TenantId = '', TenantName = '' }) => ({
            value: TenantId,
            label: TenantName,
          }))}
          selected={controller.selected}
          onPick={controller.choose}
        />
      )}
    </LoadState>
  </ChoicePage>
));

export const screen = defineScreen(
  (app, _args, page) => new SchoolChoice(app, page),
  SchoolChoicePage,
);
