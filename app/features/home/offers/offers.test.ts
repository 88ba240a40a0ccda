/*
 * Checks which tiles and figures the classic, the newer and the branch home page offer to
 * different users. Each test signs in to a test app by user name, changes the storage where the
 * case asks for it, and passes the resulting session or mode to the functions under test. Tiles
 * are compared by their translated titles, figures by their names.
 */
import { describe, expect, test } from 'vitest';
import type { AppStorage } from '#session/app-storage.ts';
import { EAttendanceMethod, EClassType, type LoginResult } from '#session/records.ts';
import { testApp } from '#test-app.ts';
import { t } from '#text/translate.ts';
import { branchFeatures, branchFigures } from './branch';
import { classicFeatures, classicFigures, withOverflow } from './classic';
import type { Feature, FeatureSection } from './feature';
import { newerFeatures, newerFigures } from './newer';

type Change = (storage: AppStorage) => void;

/**
 * The change runs after enter, on top of what signing in has stored; permission relies on that, as
 * it reads the stored login back.
 */
async function signedIn(userName: string, change: Change = () => {}) {
  const { app, enter } = testApp();
  await enter(userName);
  change(app.storage);
  return app;
}

const byFace: Change = (storage) =>
  storage.write('cacheDbOption', { AttendanceSetup: EAttendanceMethod.faceRecognize });
/**
 * Replaces the permissions and keeps the rest of the stored login, so the user and the role stay
 * as they were.
 */
const permission =
  (Permission: LoginResult['Permission']): Change =>
  (storage) =>
    storage.write('cacheInfoLogin', { ...storage.read('cacheInfoLogin'), Permission });
/**
 * Makes the current class a sub class. All three codes are written each time, with IsApply false
 * for those not named, so the tests cover parts that are listed but switched off.
 */
const subClass =
  (...applied: string[]): Change =>
  (storage) => {
    storage.write('classroomAssignment', { ClassroomId: '7', ClassType: EClassType.subClass });
    const ExtraClassrooomConfig = ['StudentAttendance', 'LeaveRequest', 'Communication'].map(
      (SubsystemCode) => ({ SubsystemCode, IsApply: applied.includes(SubsystemCode) }),
    );
    storage.write('cacheDbOption', { ExtraClassrooomConfig });
  };

/**
 * The expected texts are what t gives for a title, not the title in the table: the classic menu is
 * entered as 'Thực đơn' and expected as 'Bán trú'.
 */
const titles = (features: readonly Feature[]) => features.map(({ title }) => t(title));
/**
 * Keyed by heading, so toEqual compares the order of the tiles within a section but not the order
 * of the sections.
 */
const sections = (all: FeatureSection[]) =>
  Object.fromEntries(all.map(({ title, features }) => [t(title), titles(features)]));

describe('the classic area offers', () => {
  // The tiles that stay on the page when there are more than eight features: medicine, message and
  // the first five modules.
  const SEVEN = [
    ...['Dặn thuốc', 'Tin nhắn', 'Điểm danh', 'Nhận xét', 'Đánh giá', 'Hồ sơ trẻ', 'Sức khỏe'],
  ];
  // Four modules that are open. With Measurement and Meal added there are six, and medicine and
  // message make eight, the largest number that fits.
  const OPEN = { StudentAttendance: [2], StudentComment: [2], Evaluation: [2], Student: [2] };

  // The columns are the name of the case, the user, the change to the storage, the titles on the
  // page and the titles behind the last tile. A teacher with all modules has nine features, so
  // seven are shown and two are not; attendance by face adds a tenth, which goes to the others.
  test.each<[string, string, Change | undefined, string[], string[]]>([
    ['a teacher', 'teacher', undefined, SEVEN, ['Bán trú', 'Hoạt động']],
    [
      'where faces are recognised',
      'teacher',
      byFace,
      SEVEN,
      ['Bán trú', 'Hoạt động', 'Thiết lập khuôn mặt'],
    ],
    ['a teacher without a class', 'noclass', undefined, SEVEN, ['Bán trú', 'Hoạt động']],
    [
      'eight features, which fit',
      'teacher',
      permission({ ...OPEN, Measurement: [2], Meal: [2] }),
      [...SEVEN, 'Bán trú'],
      [],
    ],
    [
      'a session without permissions, which closes nothing',
      'teacher',
      permission({}),
      SEVEN,
      ['Bán trú', 'Hoạt động'],
    ],
    [
      'a closed module',
      'teacher',
      permission({ StudentAttendance: [1] }),
      ['Dặn thuốc', 'Tin nhắn'],
      [],
    ],
    ['an attendance officer', 'attendance', undefined, ['Điểm danh', 'Thiết lập khuôn mặt'], []],
    [
      'an officer who may not even do that',
      'attendance',
      permission({ StudentAttendance: [1] }),
      [],
      [],
    ],
  ])('%s', async (_, user, change, shown, others) => {
    const { session } = await signedIn(user, change);
    const offer = withOverflow(classicFeatures(session));
    // Both lists are compared at once, so a tile on the wrong side of the split fails the test as
    // well as a missing one.
    expect([titles(offer.shown), titles(offer.others)]).toEqual([shown, others]);
  });

  // The officer lacks the counts of medicine and messages as well as the dishes. The user without
  // a class has no figures, though the tiles above are the same as for a teacher with one.
  test.each([
    [
      'teacher',
      ['classToday', 'medicineCount', 'todayMessages', 'birthdays', 'parentBirthdays', 'dishes'],
    ],
    ['attendance', ['classToday', 'birthdays', 'parentBirthdays']],
    ['noclass', []],
  ])('%s these figures', async (user, figures) => {
    expect(classicFigures((await signedIn(user)).session)).toEqual(figures);
  });
});

describe('the newer area offers', () => {
  test('a teacher of a main class everything', async () => {
    const { session } = await signedIn('newer');
    expect(sections(newerFeatures(session))).toEqual({
      'Hoạt động': [
        ...['Điểm danh', 'Dặn thuốc', 'Đơn xin nghỉ', 'Tin nhắn'],
        ...['Bán trú', 'Lịch hoạt động', 'Nhận xét', 'Bảng tin'],
      ],
      Khác: ['Hồ sơ trẻ', 'Nhận diện trẻ', 'Cân đo', 'Đánh giá'],
      'Quản trị': ['Chấm công'],
    });
    // Six figures of the day and five for posts and tasks. The length alone is checked, so a
    // change of their order would pass.
    expect(newerFigures(session)).toHaveLength(11);
  });

  // The columns are the applied codes, the tiles under the first heading and the figures. The last
  // row shows that the section stays with an empty list and that faceSetup is there without any
  // option.
  test.each([
    [['LeaveRequest'], ['Đơn xin nghỉ'], ['faceSetup', 'leave']],
    [
      ['StudentAttendance', 'Communication'],
      ['Điểm danh', 'Bảng tin'],
      ['faceSetup', 'attendance', 'posts'],
    ],
    [[], [], ['faceSetup']],
  ])('a sub class that uses %j', async (applied, activities, figures) => {
    const { session } = await signedIn('newer', subClass(...applied));
    expect(sections(newerFeatures(session))).toEqual({
      'Hoạt động': activities,
      Khác: ['Hồ sơ trẻ', 'Nhận diện trẻ'],
    });
    // Here the order counts too: faceSetup first, then the applied parts in the order of the
    // table.
    expect(newerFigures(session)).toEqual(figures);
  });

  test('a teacher without a class only the own day', async () => {
    expect(newerFigures((await signedIn('noclass')).session)).toEqual(['ownDay']);
  });
});

describe('the branch area offers', () => {
  test('a manager the whole school', async () => {
    const { mode } = await signedIn('manager');
    expect(sections(branchFeatures(mode))).toEqual({
      'Hoạt động': [
        ...['Điểm danh', 'Dặn thuốc', 'Nhận xét', 'Đơn xin nghỉ'],
        ...['Tin nhắn', 'Bán trú', 'Quản lý thu'],
      ],
      Khác: ['Hồ sơ trẻ', 'Nhận diện trẻ'],
      'Quản trị': ['Chấm công'],
    });
    // Fees are what sets the manager's figures apart from those of media staff; the other figures
    // are not checked here.
    expect(branchFigures(mode)).toContain('fees');
  });

  test('media staff what parents send, and posts', async () => {
    const { mode } = await signedIn('media');
    // The object has no entry for 'Khác', so the test also fails if media staff are given that
    // section.
    expect(sections(branchFeatures(mode))).toEqual({
      'Hoạt động': ['Dặn thuốc', 'Đơn xin nghỉ', 'Tin nhắn'],
      'Quản trị': ['Chấm công'],
    });
    expect(branchFigures(mode)).toEqual(['ownDay', 'leave', 'medicine', 'messages', 'posts']);
  });
});
