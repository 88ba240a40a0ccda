/*
 * Lists for each area the tabs that `TabShell` draws and opens, in their order. A tab's position
 * is its number in the shell, which keeps pages by it and goes to 0 at the start and on a new
 * class, so the home has to stay first. A home's `load` returns the screen itself, while the
 * others return a promise that `fetchScreen` waits for.
 */
import { screen as branchHome } from '#features/home/branch/branch-home-page.tsx';
import { screen as classicHome } from '#features/home/classic/classic-home-page.tsx';
import { screen as newerHome } from '#features/home/newer/newer-home-page.tsx';
import type { Area } from '#session/roles.ts';
import type { IconName } from '#ui/icons/icons.ts';
import type { LoadScreen } from './screen';

export interface Tab {
  /**
   * Also the React key of the tab's button, so no two tabs of one area may share it.
   */
  label: string;
  icon: IconName;
  /**
   * Where it is left out, the selected tab keeps `icon`.
   */
  selectedIcon?: IconName;
  load: LoadScreen;
  /** The way to all features is on it. */
  showsFeatures?: boolean;
}

const features = () =>
  import('#features/home/features/features-tab.tsx').then(({ screen }) => screen);
/**
 * One function for all three areas: `fetchScreen` remembers a screen by the function that loads
 * it, not by its module.
 */
const newsFeed = () => import('./news-feed-page').then(({ screen }) => screen);

/** The homes come with their tabs, so that their figures are asked for before anything is drawn. */
export const tabs: Record<Area, Tab[]> = {
  classic: [
    {
      label: 'Trang chủ',
      icon: 'ic_tab_home_page',
      selectedIcon: 'ic_tab_home_page_selected',
      load: () => classicHome,
      showsFeatures: true,
    },
    {
      label: 'Bảng tin',
      icon: 'ic_tab_newsfeed',
      selectedIcon: 'ic_tab_newsfeed_selected',
      load: newsFeed,
    },
    {
      label: 'Thông báo',
      icon: 'ic_tab_notification',
      selectedIcon: 'ic_tab_notification_selected',
      load: () =>
        import('#features/notifications/centre/centre-page.tsx').then(({ screen }) => screen),
    },
    {
      label: 'Thiết lập',
      icon: 'ic_tab_setting',
      selectedIcon: 'ic_tab_setting_selected',
      load: () => import('#features/account/menu/account-tab.tsx').then(({ screen }) => screen),
    },
  ],
  newer: [
    {
      label: 'Trang chủ',
      icon: 'ic_home_tab_bar',
      load: () => newerHome,
    },
    { label: 'Bảng tin', icon: 'ic_new_feed', load: newsFeed },
    { label: 'Tính năng', icon: 'ic_tab_feature', load: features, showsFeatures: true },
  ],
  branch: [
    {
      label: 'Trang chủ',
      icon: 'ic_home_tab_bar',
      load: () => branchHome,
    },
    { label: 'Bảng tin', icon: 'ic_new_feed', load: newsFeed },
    { label: 'Tính năng', icon: 'ic_feature_bar', load: features, showsFeatures: true },
  ],
};
