/*
 * Shows what the current area offers, in titled sections of features. The area decides the
 * sections and the picture, and whether the tab speaks for the whole school or for one class. That
 * last point governs both what is counted and how a feature opens. The grid calls the controller's
 * openFeature, so the rule about the class holds for its tiles without the page knowing of it.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { Illustration } from '#ui/icons/illustration.tsx';
import { type Figure, homeOptions } from '../figures/day-figures';
import { TopBar } from '../frames/top-bar';
import { HomeTab, type TabArgs } from '../home-tab';
import type { Feature, FeatureSection } from '../offers/feature';
import { FeatureGrid } from './feature-grid';
import styles from './features-tab.module.css';

/** The third tab of the newer and the branch area: all that one can do there. */
export class FeaturesTab extends HomeTab {
  /**
   * The count of medicines needs a whole school or a class to count in. With neither, nothing is
   * shown and so nothing is loaded.
   */
  protected get shownFigures(): readonly Figure[] {
    return this.area.isOfSchool || this.classroomId ? ['medicineCount'] : [];
  }

  get sections(): FeatureSection[] {
    return this.area.features(this.app);
  }

  override openFeature(feature: Feature) {
    if (this.area.isOfSchool) return super.openFeature(feature);
    // Outside a whole school, the opening is handed to withClass as a function and not run
    // directly. The arrow function keeps super bound to this instance.
    void this.withClass(() => super.openFeature(feature));
  }
}

const FeaturesPage = observer(({ controller: home }: { controller: FeaturesTab }) => (
  <div className={styles.page}>
    <Illustration name={home.area.featuresPicture} className={styles.art} />
    <header className={styles.header}>
      <TopBar home={home} />
      <h1>{t('feature')}</h1>
    </header>
    <main ref={home.scroller} className={styles.panel}>
      {home.sections.map(({ title, features }) => (
        <section key={title}>
          <h2>{t(title)}</h2>
          <FeatureGrid home={home} features={features} columns={2} />
        </section>
      ))}
    </main>
  </div>
));

export const screen = defineScreen(
  (app, { tabShell }: TabArgs) => new FeaturesTab(app, tabShell),
  FeaturesPage,
  homeOptions,
);
