import type { RouteName } from '#shell/routes.ts';

/** The classic pages and the newer ones, which managers have too. */
export type Look = 'classic' | 'newer';

/** What opens from the pages of each look. */
export const messageRoutes = {
  classic: {
    student: '/reminderListPost',
    detail: '/reminderDetail',
    recipient: '/reminderSearchForSend',
    compose: '/reminderSend',
  },
  newer: {
    student: '/reminderListPostV2',
    detail: '/reminderDetailV2',
    recipient: '/reminderSearchForSendV2',
    compose: '/reminderSendV2',
  },
} as const satisfies Record<Look, Record<string, RouteName>>;
