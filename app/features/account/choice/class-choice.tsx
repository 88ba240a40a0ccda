/*
 * Lets the user pick the class that the rest of the app works on. The options are computed from
 * the session, so a class that start() brings in appears without further work here. A pick goes
 * through choose(), which writes the class to the session and then goes back to the first page;
 * what depends on the class follows the session.
 */
import { makeAutoObservable } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { Classroom } from '#session/records.ts';
import { isMainClass } from '#session/session.ts';
import { readClasses } from '#shell/choose-own-class.ts';
import { defineScreen } from '#shell/screen.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import type { Layer } from '#ui/layers.ts';
import { OptionList } from '#ui/overlays/option-list.tsx';
import { ChoicePage } from './choice-page';

/** Changes the class that the screens work on. */
export class ClassChoice {
  constructor(
    private readonly app: App,
    readonly page: Layer<unknown>,
  ) {
    // autoBind lets choose be handed to the list as a bare function; deep: false leaves the values
    // held here unconverted.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** She may just have been given another. */
  start() {
    return readClasses(this.app, { cover: true });
  }

  get options() {
    const { classes } = this.app.session;
    const isSubClass = (one: Classroom) => !isMainClass(one);
    const inGroup = (group: string, members: Classroom[]) =>
      members.map(({ ClassroomId = '', ClassName }) => ({
        value: ClassroomId,
        label: withClassTitle(ClassName),
        group,
      }));
    // Main classes come first, whatever their order in the session; within a group that order is
    // kept.
    return [
      ...inGroup(t('main_class'), classes.filter(isMainClass)),
      ...inGroup(t('sub_class'), classes.filter(isSubClass)),
    ];
  }

  get selected() {
    // The two ids may differ in case. What is given back is the option's own spelling, so that the
    // list and choose() can compare it exactly.
    const current = this.app.session.classroom.ClassroomId?.toLowerCase();
    return this.options.find(({ value }) => value.toLowerCase() === current)?.value;
  }

  /** The home follows the class by itself. */
  choose(id: string) {
    const { analytics, navigator, session } = this.app;
    analytics.log('Khác', 'Đăng nhập', 'Chọn lớp');
    const classroom = session.classes.find(({ ClassroomId }) => ClassroomId === id);
    // An unknown id or the current class ends here, before the session is written and pages are
    // closed.
    if (!classroom || id === this.selected) return;
    session.selectClass({ ...classroom, IsSelected: true });
    navigator.backToFirst();
  }
}

const ClassChoicePage = observer(({ controller }: { controller: ClassChoice }) => (
  <ChoicePage title={t('Chọn lớp')} page={controller.page}>
    <OptionList
      options={controller.options}
      selected={controller.selected}
      onPick={controller.choose}
    />
  </ChoicePage>
));

export const screen = defineScreen(
  (app, _args, page) => new ClassChoice(app, page),
  ClassChoicePage,
);
