import type { PlainRouteName } from '#shell/routes.ts';
import type { TextKey } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';

/** A tile that leads to a part of the app. */
export interface Feature {
  title: TextKey;
  icon: IconName;
  /** A page, or what a tab shows. */
  opens: PlainRouteName | 'newsfeed' | 'fees';
  /** The figure that tells how much waits there for the user. */
  badge?: 'medicineCount';
  /** The name of the tap in the usage figures, where it has one. */
  logged?: string;
}

export interface FeatureSection {
  title: TextKey;
  features: readonly Feature[];
}

/** Gives the function that puts features of a table together under a heading. */
export const sectionsOf =
  <Kind extends string>(features: Record<Kind, Feature>) =>
  (title: TextKey, ...kinds: Kind[]): FeatureSection => ({
    title,
    features: kinds.map((kind) => features[kind]),
  });
