/*
 * Ties the names by which pages are opened to the code that draws them. A name leads to an entry
 * whose `load` gives a screen, mostly through a dynamic import, and the flags beside it can be
 * read before that code has arrived. Several names may lead to one screen, and one module may
 * offer several screens, so both the path and the chosen export matter. The types at the end are
 * worked out from the table itself: from a name they find the screen's `create`, and from that the
 * arguments a page takes and the result it closes with.
 */
import { screen as login } from '#features/account/sign-in/login/login-page.tsx';
import type { Layer } from '#ui/layers.ts';
import type { LoadScreen } from './screen';

/**
 * The table below is deliberately usable without this annotation: declared as a record of Route,
 * every `load` would have the broad type LoadScreen, and the types at the end could no longer tell
 * one screen's arguments from another's.
 */
export interface Route {
  /** The screen's code comes over the line when it is first opened. */
  load: LoadScreen;
  /** Whether it opens the sign-in instead while nobody is signed in. */
  guarded?: boolean;
  /** Then the tap that opens it also asks how the phone is held. */
  hasCamera?: boolean;
}

/** Every screen of the app: the manager's area, the newer teacher area, the classic one. */
export const routes = {
  '/facility-management/attendance': {
    // The import runs when `load` is called, not when the table is built. Its path is a plain
    // literal so that the bundler can find the module and split it off. Once loaded, a module is
    // kept by the module system, so opening the page again doesn't evaluate it anew.
    load: () => import('#features/attendance/overview/overview-page.tsx').then((m) => m.screen),
  },
  '/facility-management/attendanceByImage': {
    // The flag stands here and not in the screen's options, because the tap must ask for the
    // motion sensor before the screen's code is there. Other names for this capture page carry the
    // flag themselves; it isn't taken over from one entry to the next.
    load: () => import('#features/attendance/photo/capture-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/facility-management/attendanceByFaceRecognize': {
    load: () => import('#features/face/attendance/face-attendance-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/facility-management/attendanceSearch': {
    load: () => import('#features/attendance/search/search-page.tsx').then((m) => m.screen),
  },
  '/facility-management/imageAttendance': {
    // Looks at photos and has no camera flag, unlike the capture page from the same folder.
    load: () => import('#features/attendance/photo/photos-page.tsx').then((m) => m.screen),
  },
  '/facility-management/paymentMonthDetails': {
    load: () => import('#features/fees/month/month-page.tsx').then((m) => m.screen),
  },
  '/listCollectionPeriods': {
    // This name has no area prefix although it stands among those that do. Names are matched as
    // whole keys, so a caller must write it exactly so.
    load: () => import('#features/fees/child/child-page.tsx').then((m) => m.screen),
  },
  '/facility-management/collectMoney': {
    load: () => import('#features/fees/search/search-page.tsx').then((m) => m.screen),
  },
  '/facility-management/recognitionSettings': {
    // The same screen also opens as '/teacher-new/faceRecognizerSetting' and under two names
    // without a prefix. A change to its arguments therefore reaches the callers of all four.
    load: () => import('#features/face/setup/class/class-faces-page.tsx').then((m) => m.screen),
  },
  '/facility-management/listProfile': {
    load: () => import('#features/students/list/list-page.tsx').then((m) => m.screen),
  },
  '/facility-management/profileStudent': {
    load: () => import('#features/students/profile/profile-page.tsx').then((m) => m.screen),
  },
  '/facility-management/managementNotification': {
    load: () => import('#features/notifications/centre/centre-page.tsx').then((m) => m.screen),
  },
  '/facility-management/comment': {
    // The module has two screens: this one, and `teacherScreen`, which opens as '/comment'. The
    // comment search further down is split in the same way.
    load: () => import('#features/comments/overview/overview-page.tsx').then((m) => m.branchScreen),
  },
  '/facility-management/commentDetail': {
    load: () => import('#features/comments/detail/detail-page.tsx').then((m) => m.screen),
  },
  '/facility-management/commentSearch': {
    load: () => import('#features/comments/search/search-page.tsx').then((m) => m.branchScreen),
  },
  '/facility-management/writeComment': {
    load: () => import('#features/comments/editor/editor-page.tsx').then((m) => m.screen),
  },
  '/facility-management/managementAbsent': {
    load: () => import('#features/leave/day/leave-page.tsx').then((m) => m.screen),
  },
  '/facility-management/managementMessage': {
    // One of four screens from this module. The others are `managementScreen`, `ownClassScreen`
    // and `schoolScreen`, each under a name of its own.
    load: () =>
      import('#features/messages/conversations/conversations-page.tsx').then((m) => m.branchScreen),
  },
  '/facility-management/profileSearch': {
    load: () => import('#features/students/list/search-page.tsx').then((m) => m.screen),
  },
  '/facility-management/medicine': {
    load: () => import('#features/medicine/lists/medicine-page.tsx').then((m) => m.screen),
  },
  '/facility-management/medicineSearch': {
    // The student search comes from the messages feature, not from medicine. '/reminderSearchNew'
    // and '/reminderSearch' open the very same screen, so work on it for messages shows here too.
    load: () =>
      import('#features/messages/search/student-search-page.tsx').then((m) => m.searchScreen),
  },
  '/facility-management/medicineStudentDetail': {
    load: () => import('#features/medicine/month/month-page.tsx').then((m) => m.screen),
  },
  '/medicineDetail': {
    load: () => import('#features/medicine/detail/detail-page.tsx').then((m) => m.screen),
  },
  '/facility-management/attendanceStudentMonth': {
    load: () => import('#features/attendance/month/month-page.tsx').then((m) => m.screen),
  },
  '/facility-management/menuMeal': {
    load: () => import('#features/meals/menu/menu-page.tsx').then((m) => m.screen),
  },
  '/facility-management/mealStudentInfo': {
    load: () => import('#features/meals/roll/roll-page.tsx').then((m) => m.screen),
  },
  '/facility-management/timeKeeping': {
    // Takes `ownScreen`, while '/teacher-new/faceRecognizerSettingDetail' takes `screen` from the
    // same module.
    load: () => import('#features/face/setup/person/face-setup-page.tsx').then((m) => m.ownScreen),
  },
  '/facility-management/timeKeeping/detail': {
    // The slash makes no child route: the table is flat, and this entry takes nothing from
    // '/facility-management/timeKeeping'.
    load: () => import('#features/time-keeping/month/month-page.tsx').then((m) => m.screen),
  },
  '/facility-management/timeKeepingByFaceRecognize': {
    load: () => import('#features/time-keeping/clock/clocking-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/facility-management/faceRecognizerSettingsCamera': {
    load: () => import('#features/face/setup/capture/capture-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },

  '/teacher-new/managementAbsent': {
    load: () => import('#features/leave/day/leave-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/managementMessage': {
    load: () =>
      import('#features/messages/conversations/conversations-page.tsx').then(
        (m) => m.managementScreen,
      ),
  },
  '/teacher-new/managementAbsentList': {
    load: () => import('#features/leave/student/student-leave-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/faceRecognizerSetting': {
    load: () => import('#features/face/setup/class/class-faces-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/faceRecognizerSettingDetail': {
    load: () => import('#features/face/setup/person/face-setup-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/faceRecognizerSettingsCamera': {
    load: () => import('#features/face/setup/capture/capture-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/reminderSearchNew': {
    load: () =>
      import('#features/messages/search/student-search-page.tsx').then((m) => m.searchScreen),
  },
  '/reminderListPostV2': {
    // The newer of two variants; '/reminderListPost' without the V2 opens `classicScreen` from the
    // same module.
    load: () =>
      import('#features/messages/student/student-messages-page.tsx').then((m) => m.newerScreen),
  },
  '/teacher-new/managementNotification': {
    load: () => import('#features/notifications/centre/centre-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/lstProfile': {
    load: () => import('#features/students/list/list-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/profileSearch': {
    load: () => import('#features/students/list/search-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/profileStudent': {
    load: () => import('#features/students/profile/profile-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/monthAcademicAssessment': {
    // The periods, class and child pages of evaluations each have a newer and a classic screen.
    // The names with this prefix take the newer ones, those without take the classic ones.
    load: () => import('#features/evaluations/periods/periods-page.tsx').then((m) => m.newerScreen),
  },
  '/teacher-new/classAcademicAssessment': {
    load: () => import('#features/evaluations/class/class-page.tsx').then((m) => m.newerScreen),
  },
  '/teacher-new/studentAcademicAssessment': {
    load: () => import('#features/evaluations/child/child-page.tsx').then((m) => m.newerScreen),
  },
  '/teacher-new/attendance': {
    load: () => import('#features/attendance/overview/overview-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/attendanceByImage': {
    load: () => import('#features/attendance/photo/capture-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/teacher-new/attendanceByFaceRecognize': {
    load: () => import('#features/face/attendance/face-attendance-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/teacher-new/timeKeepingByFaceRecognize': {
    load: () => import('#features/time-keeping/clock/clocking-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/teacher-new/attendanceSearch': {
    load: () => import('#features/attendance/search/search-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/imageAttendance': {
    load: () => import('#features/attendance/photo/photos-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/menuMeal': {
    load: () => import('#features/meals/menu/menu-page.tsx').then((m) => m.screen),
  },
  '/classSelection': {
    load: () => import('#features/account/choice/class-choice.tsx').then((m) => m.screen),
  },
  '/schoolSelection': {
    load: () => import('#features/account/choice/school-choice.tsx').then((m) => m.screen),
  },
  '/teacher-new/activityPlan': {
    load: () => import('#features/activities/plan-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/attendanceStudentMonth': {
    load: () => import('#features/attendance/month/month-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/mealStudentInfo': {
    load: () => import('#features/meals/roll/roll-page.tsx').then((m) => m.screen),
  },
  '/teacher-new/timeKeeping': {
    load: () => import('#features/face/setup/person/face-setup-page.tsx').then((m) => m.ownScreen),
  },
  '/teacher-new/timeKeeping/detail': {
    load: () => import('#features/time-keeping/month/month-page.tsx').then((m) => m.screen),
  },

  // Comes with the app itself: fetching it apart delays the first screen on a slow line.
  '/login': { load: () => login },
  '/tenant': {
    load: () => import('#features/account/sign-in/schools-page.tsx').then((m) => m.screen),
  },
  '/mainTabBar': {
    // One function serves the three tab bars and gets the variant as its argument, so what is
    // loaded here is the result of a call and not a constant of the module. `guarded` is read from
    // the table, so the sign-in can be chosen without the tab bar's code.
    load: () => import('./tab-shell').then((m) => m.tabShellScreen('classic')),
    guarded: true,
  },
  '/mainTabBarTeacherNew': {
    load: () => import('./tab-shell').then((m) => m.tabShellScreen('newer')),
    guarded: true,
  },
  '/mainTabBarFacility': {
    load: () => import('./tab-shell').then((m) => m.tabShellScreen('branch')),
    guarded: true,
  },
  '/forgotPassword': {
    load: () => import('#features/account/sign-in/recovery/start-page.tsx').then((m) => m.screen),
  },
  '/confirmOTPPasswordTeacher': {
    load: () => import('#features/account/sign-in/recovery/code-page.tsx').then((m) => m.screen),
  },
  '/confirmNewPassword': {
    load: () => import('#features/account/sign-in/recovery/end-page.tsx').then((m) => m.screen),
  },
  '/confirmOTPTwoVerify': {
    load: () =>
      import('#features/account/sign-in/two-step/two-step-page.tsx').then((m) => m.screen),
  },
  '/chooseReceiveCode': {
    load: () =>
      import('#features/account/sign-in/two-step/code-ways-page.tsx').then((m) => m.screen),
  },
  '/detailContact': {
    load: () => import('#features/students/contact/contact-page.tsx').then((m) => m.screen),
  },
  '/support': {
    load: () => import('#features/account/information/support.tsx').then((m) => m.screen),
  },
  '/appInfo': {
    load: () => import('#features/account/information/about.tsx').then((m) => m.screen),
  },
  '/changePassword': {
    load: () => import('#features/account/password/change-password.tsx').then((m) => m.screen),
  },
  '/moreSetting': {
    // Opens the account tab's screen as a page by its own name.
    load: () => import('#features/account/menu/account-tab.tsx').then((m) => m.screen),
  },
  '/firstChangePassword': {
    load: () =>
      import('#features/account/sign-in/activation/first-password-page.tsx').then((m) => m.screen),
  },
  '/confirmOtpSecurityUpgrade': {
    load: () =>
      import('#features/account/sign-in/activation/activation-page.tsx').then((m) => m.screen),
  },
  '/attendance': {
    load: () => import('#features/attendance/overview/overview-page.tsx').then((m) => m.screen),
  },
  '/attendanceByImage': {
    load: () => import('#features/attendance/photo/capture-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/attendanceByFaceRecognize': {
    load: () => import('#features/face/attendance/face-attendance-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/monthAcademicAssessment': {
    load: () =>
      import('#features/evaluations/periods/periods-page.tsx').then((m) => m.classicScreen),
  },
  '/monthAcademicAssessmentClone': {
    // The ending in this name does not mean the same screen: '/monthAcademicAssessment' takes
    // `classicScreen`, this one `choiceScreen`.
    load: () =>
      import('#features/evaluations/periods/periods-page.tsx').then((m) => m.choiceScreen),
  },
  '/classAcademicAssessment': {
    load: () => import('#features/evaluations/class/class-page.tsx').then((m) => m.classicScreen),
  },
  '/studentAcademicAssessment': {
    load: () => import('#features/evaluations/child/child-page.tsx').then((m) => m.classicScreen),
  },
  '/reminder': {
    load: () =>
      import('#features/messages/conversations/conversations-page.tsx').then(
        (m) => m.ownClassScreen,
      ),
  },
  '/reminder-clone': {
    // Here too the screen differs from the one without the ending: '/reminder' opens
    // `ownClassScreen`.
    load: () =>
      import('#features/messages/conversations/conversations-page.tsx').then((m) => m.schoolScreen),
  },
  '/reminderSearch': {
    load: () =>
      import('#features/messages/search/student-search-page.tsx').then((m) => m.searchScreen),
  },
  '/reminderSearchV2': {
    load: () =>
      import('#features/messages/search/student-search-page.tsx').then((m) => m.schoolSearchScreen),
  },
  '/reminderSearchForSend': {
    // Four screens share this module: two that search and two that choose recipients. The
    // recipient ones come as classic and newer, matching the two composers '/reminderSend' and
    // '/reminderSendV2'.
    load: () =>
      import('#features/messages/search/student-search-page.tsx').then(
        (m) => m.classicRecipientScreen,
      ),
  },
  '/reminderSearchForSendV2': {
    load: () =>
      import('#features/messages/search/student-search-page.tsx').then(
        (m) => m.newerRecipientScreen,
      ),
  },
  '/reminderDetail': {
    // The newer counterpart, '/reminderDetailV2', stands near the end of the table.
    load: () =>
      import('#features/messages/thread/message-thread-page.tsx').then((m) => m.classicScreen),
  },
  '/reminderListPost': {
    load: () =>
      import('#features/messages/student/student-messages-page.tsx').then((m) => m.classicScreen),
  },
  '/reminderSend': {
    load: () =>
      import('#features/messages/compose/message-composer-page.tsx').then((m) => m.classicScreen),
  },
  '/reminderSendV2': {
    load: () =>
      import('#features/messages/compose/message-composer-page.tsx').then((m) => m.newerScreen),
  },
  '/studentProfile': {
    // Opens the list of students in spite of its name; a single student's profile is
    // '/detailStudentProfile'.
    load: () => import('#features/students/list/list-page.tsx').then((m) => m.screen),
  },
  '/detailStudentProfile': {
    load: () => import('#features/students/profile/profile-page.tsx').then((m) => m.screen),
  },
  '/comment': {
    load: () =>
      import('#features/comments/overview/overview-page.tsx').then((m) => m.teacherScreen),
  },
  '/commentSearch': {
    load: () => import('#features/comments/search/search-page.tsx').then((m) => m.teacherScreen),
  },
  '/menuMeal': {
    load: () => import('#features/meals/menu/menu-page.tsx').then((m) => m.screen),
  },
  '/activityPlan': {
    load: () => import('#features/activities/plan-page.tsx').then((m) => m.screen),
  },
  '/activityPlanClone': {
    // Here the two names do lead to one screen, the same as '/activityPlan'.
    load: () => import('#features/activities/plan-page.tsx').then((m) => m.screen),
  },
  '/measurement-period-page': {
    load: () => import('#features/measurements/periods/periods-page.tsx').then((m) => m.screen),
  },
  '/list-measurement-page': {
    load: () => import('#features/measurements/children/children-page.tsx').then((m) => m.screen),
  },
  '/measurement-detail-page': {
    load: () => import('#features/measurements/result/result-page.tsx').then((m) => m.screen),
  },
  '/tabNotification': {
    load: () => import('#features/notifications/centre/centre-page.tsx').then((m) => m.screen),
  },
  '/face-recognizer-settings': {
    load: () => import('#features/face/setup/class/class-faces-page.tsx').then((m) => m.screen),
  },
  '/face-recognizer-settings-clone': {
    // Also the same screen as the name without the ending.
    load: () => import('#features/face/setup/class/class-faces-page.tsx').then((m) => m.screen),
  },
  '/face-recognizer-settings-detail': {
    load: () => import('#features/face/setup/person/face-setup-page.tsx').then((m) => m.screen),
  },
  '/face-recognizer-settings-camera': {
    // The name that the test of the motion sensor opens; without the flag no permission would be
    // asked for.
    load: () => import('#features/face/setup/capture/capture-page.tsx').then((m) => m.screen),
    hasCamera: true,
  },
  '/reminderDetailV2': {
    load: () =>
      import('#features/messages/thread/message-thread-page.tsx').then((m) => m.newerScreen),
  },
  '/bridgeScreenChangeMode': { load: () => import('./bridge-page').then((m) => m.screen) },
  '/videoStoragePolicy': {
    load: () => import('#features/account/information/storage-policy.tsx').then((m) => m.screen),
  },
  '/medicine': {
    load: () => import('#features/medicine/lists/medicine-page.tsx').then((m) => m.screen),
  },
};

/**
 * Follows the table: a new entry adds its name here, and a misspelt name fails the type check
 * wherever a RouteName is expected.
 */
export type RouteName = keyof typeof routes;

/**
 * `Awaited` unwraps the promise of an import and leaves the login screen, which is given directly,
 * as it is. For a union of names this is a union of functions, and the conditional types below
 * test it as a whole. Arguments stand in parameter position, so they are inferred as an
 * intersection: screens taking { a } and { b } together ask for { a } & { b }.
 */
type Create<Name extends RouteName> = Awaited<ReturnType<(typeof routes)[Name]['load']>>['create'];

/** What a page is opened with. A name that may be one of several takes what suits them all. */
export type ArgsOf<Name extends RouteName> =
  Create<Name> extends (app: never, args: infer Args extends object, page: never) => unknown
    ? Args
    : never;

/** Those that open by their name alone. */
export type PlainRouteName = {
  /**
   * An empty object fits arguments that have no required field, so a screen taking { day?: Date }
   * keeps its name here and one taking { id: string } becomes never. Reading the mapped type by
   * RouteName then joins the names that are left, as never vanishes from a union.
   */
  [Name in RouteName]: Record<never, never> extends ArgsOf<Name> ? Name : never;
}[RouteName];

/** What a page closes with. */
export type ResultOf<Name extends RouteName> =
  Create<Name> extends (app: never, args: never, page: Layer<infer Result>) => unknown
    ? Result
    : never;
