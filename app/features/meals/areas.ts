import type { Area } from '#session/roles.ts';
import type { RouteName } from '#shell/routes.ts';
import * as requests from './requests';

/** How photos of a meal are kept. */
const severalPhotos = {
  most: 6,
  upload: requests.uploadMealPhotos,
  attach: requests.addPhotos,
  remove: requests.removePhoto,
};

/** A new one takes the place of the old. */
const onePhoto: typeof severalPhotos = {
  most: 1,
  upload: requests.uploadOnlyPhoto,
  attach: requests.setOnlyPhoto,
  remove: requests.removeOnlyPhoto,
};

/** What tells the meals of one area from those of the others. */
interface MealArea {
  fetchMenu: typeof requests.fetchMenu;
  photos: typeof severalPhotos;
  /** Which others show with a photo: those of meals with that name, or those in the same place. */
  gallery: 'sameName' | 'samePlace';
  /** Where one marks who ate. With it come the counts and the note on the portions. */
  roll?: RouteName & `${string}/mealStudentInfo`;
  /** A menu without a single dish counts as none. */
  needsDishes?: true;
  /** One steps through the days; else there is only the calendar. */
  stepsThroughDays?: true;
  /** Any class can be chosen, and the whole school counted. */
  ofSchool?: true;
  /** What analytics are told when another day is chosen. */
  dayLogged: readonly [feature: string, action: string];
}

export const areas: Record<Area, MealArea> = {
  classic: {
    fetchMenu: requests.fetchClassicMenu,
    photos: onePhoto,
    gallery: 'samePlace',
    needsDishes: true,
    stepsThroughDays: true,
    dayLogged: ['Thực đơn', 'Lọc theo tháng'],
  },
  newer: {
    fetchMenu: requests.fetchMenu,
    photos: severalPhotos,
    gallery: 'sameName',
    roll: '/teacher-new/mealStudentInfo',
    dayLogged: ['Điểm danh', 'Lọc theo ngày'],
  },
  branch: {
    fetchMenu: requests.fetchMenu,
    photos: severalPhotos,
    gallery: 'samePlace',
    roll: '/facility-management/mealStudentInfo',
    needsDishes: true,
    ofSchool: true,
    dayLogged: ['Điểm danh', 'Lọc theo ngày'],
  },
};
