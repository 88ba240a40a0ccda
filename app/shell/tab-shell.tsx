import { makeAutoObservable, reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import type { Area } from '#session/roles.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layer } from '#ui/layers.ts';
import { Page } from './page';
import { PageContent } from './page-view';
import { defineScreen } from './screen';
import css from './tab-shell.module.css';
import { type Tab, tabs } from './tabs';

/** The first page of an area: its tabs, each a page of its own that keeps its state. */
export class TabShell {
  current = 0;
  /** False while a side menu is open; the floating bar slides out of sight. */
  barVisible = true;
  /** A tab's page is made when it is first looked at. */
  pages: Record<number, Page> = {};
  readonly #endSubscriptions: (() => void)[];

  constructor(
    private readonly app: App,
    readonly area: Area,
    private readonly layer: Layer<unknown>,
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
    this.#endSubscriptions = [
      app.events.on('refreshAppplicationEvent', () => this.startAgain()),
      // With another class one begins at its home; the first one comes while she may be elsewhere. A
      // classic teacher, whom a notification has led to it, goes back to the tab of the others.
      reaction(
        () => app.session.classroom.ClassroomId,
        (_now, before) => before && area !== 'classic' && this.show(0),
      ),
    ];
  }

  start() {
    this.show(0);
  }

  /** A tap on a tab; on the one that shows already, its list goes back to the top. */
  select(position: number) {
    if (tabs[this.area][position]?.showsFeatures) {
      this.app.analytics.log('Khác', 'Tính năng', 'Xem danh sách');
    }
    const page = this.pages[position];
    if (position === this.current) return page?.controller?.scrollToTop?.();
    this.show(position);
    // A home knows by itself what has changed.
    if (page?.opened?.screen.options.staleAfter) page.refreshIfStale();
  }

  refresh() {
    for (const page of Object.values(this.pages)) page.refreshIfStale();
  }

  dispose() {
    for (const end of this.#endSubscriptions) end();
    for (const page of Object.values(this.pages)) page.dispose();
  }

  /** The floating bars stay where they are when the user goes back. */
  mayClose() {
    return this.area === 'classic';
  }

  get leadsTo() {
    const home = this.pages[0]?.controller;
    return [...tabs[this.area].map(({ load }) => load), ...(home?.leadsTo ?? [])];
  }

  private startAgain() {
    this.barVisible = true;
    this.show(0);
    for (const page of Object.values(this.pages)) page.controller?.refresh?.();
  }

  private show(position: number) {
    const tab = tabs[this.area][position];
    if (!tab) return;
    this.current = position;
    if (this.pages[position]) return;
    const isCurrent = () => this.current === position;
    const args = { tabShell: this };
    const page = new Page(tab.label, tab.load, this.app, args, this.layer, isCurrent);
    this.pages = { ...this.pages, [position]: page };
    void page.load();
  }
}

const TabShellPage = observer(({ controller }: { controller: TabShell }) => (
  <div className={css.shell} data-floating={controller.area !== 'classic' || undefined}>
    {Object.entries(controller.pages).map(([position, page]) => (
      <div key={position} className={css.page} hidden={Number(position) !== controller.current}>
        <PageContent page={page} />
      </div>
    ))}
    <nav className={css.bar} data-hidden={!controller.barVisible || undefined}>
      {tabs[controller.area].map((tab, position) => (
        <TabButton
          key={tab.label}
          tab={tab}
          selected={position === controller.current}
          onSelect={() => controller.select(position)}
        />
      ))}
    </nav>
  </div>
));

interface TabButtonProps {
  tab: Tab;
  selected: boolean;
  onSelect: () => void;
}

function TabButton({ tab, selected, onSelect }: TabButtonProps) {
  return (
    <button
      type="button"
      className={css.tab}
      aria-current={selected ? 'page' : undefined}
      onClick={onSelect}
    >
      <Icon name={(selected && tab.selectedIcon) || tab.icon} size={24} />
      {tab.label}
    </button>
  );
}

export const tabShellScreen = (area: Area) =>
  defineScreen((app, _args, layer) => new TabShell(app, area, layer), TabShellPage, {
    staleAfter: 0,
  });
