import type { App } from '#app.ts';
import type { Area } from '#session/roles.ts';
import type { PlainRouteName } from '#shell/routes.ts';
import type { IllustrationName } from '#ui/icons/illustration-names.ts';
import { branchFeatures } from './offers/branch';
import type { FeatureSection } from './offers/feature';
import { newerFeatures } from './offers/newer';

/** What tells the tabs of one area from those of another, apart from the cards on the first. */
interface HomeArea {
  /** Counts the whole school; else the class that the teacher has chosen, and nothing without one. */
  isOfSchool: boolean;
  features: (app: App) => FeatureSection[];
  featuresPicture: IllustrationName;
  notifications: PlainRouteName;
  /** Where that which parents send is looked after. */
  fromParents: Record<'leave' | 'medicine' | 'messages', PlainRouteName>;
}

const newer = {
  isOfSchool: false,
  features: ({ session }) => newerFeatures(session),
  featuresPicture: 'bg_home_small',
  notifications: '/teacher-new/managementNotification',
  fromParents: {
    leave: '/teacher-new/managementAbsent',
    medicine: '/medicine',
    messages: '/teacher-new/managementMessage',
  },
} as const satisfies HomeArea;

export const areas = {
  // It has one tab of its own, about the same class.
  classic: newer,
  newer,
  branch: {
    isOfSchool: true,
    features: ({ mode }) => branchFeatures(mode),
    featuresPicture: 'bg_feature',
    notifications: '/facility-management/managementNotification',
    fromParents: {
      leave: '/facility-management/managementAbsent',
      medicine: '/facility-management/medicine',
      messages: '/facility-management/managementMessage',
    },
  },
} as const satisfies Record<Area, HomeArea>;
