/*
 * Runs the session's reads against the app that testApp builds, whose school answers the requests
 * and whose calls list what the host is told. Each test signs in first, because syncSessionData
 * returns at once without a login. Faults replace or delay single replies, so that odd records and
 * late answers can be played through.
 */
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { refreshHolidays, refreshSchoolClasses, syncSessionData } from './sync';

test('the sync keeps the current class while it is one of the teacher’s, else takes the first', async () => {
  const { app, calls, signIn } = testApp();
  signIn('teacher');
  const sync = () => syncSessionData(app.service, app.session, app.host);
  await sync();
  const [first, second] = app.session.classes;
  expect(app.session.classroom).toEqual(first);
  // The school has renamed it since.
  app.session.selectClass({ ...second, ClassName: 'Lớp cũ' });
  // The class is found again by its identifier and taken from the fresh list, so the school's own
  // name replaces 'Lớp cũ'.
  await sync();
  expect(app.session.classroom).toEqual(second);
  app.session.selectClass({ ClassroomId: 'gone', ClassName: 'Lớp cũ' });
  // Drops what the earlier syncs have told, since find gives the first match and would else return
  // one of theirs.
  calls.length = 0;
  await sync();
  expect(app.session.classroom).toEqual(first);
  const told = calls.find(({ method }) => method === 'selectedClassAssignment');
  expect(told?.values).toMatchObject([first]);
});

test('a class without an identifier is left out, and takes no other with it', async () => {
  const { app, school, signIn } = testApp();
  signIn('teacher');
  const [first] = school.schools;
  const classes = [{ ClassroomId: null, ClassName: 'Lớp lẻ' }, {}, ...first.classrooms];
  const teacher = { FullName: 'Lan', ClassroomTeachingAssignment: classes };
  school.faults.add({ path: 'TeacherInfo', body: teacher });
  school.faults.add({ path: 'Classrooms/All', body: classes });
  await syncSessionData(app.service, app.session, app.host);
  await refreshSchoolClasses(app.service, app.session);
  const { session } = app;
  const ids = first.classrooms.map(({ ClassroomId }) => ClassroomId);
  for (const known of [session.classes, session.schoolClasses({ subClasses: true })]) {
    expect(known.map(({ ClassroomId }) => ClassroomId)).toEqual(ids);
  }
  expect(session.classroom.ClassroomId).toBe(ids[0]);
});

test('last year’s days off stay known, once; of this year’s only those that the school still has', async () => {
  const { app, school, signIn } = testApp();
  signIn('teacher');
  const year = new Date().getFullYear();
  const holiday = (HolidayId: string, of: number) => {
    const day = `${of}-12-24T00:00:00`;
    return { HolidayId, HolidayName: HolidayId, FromDate: day, ToDate: day };
  };
  const known = [holiday('long ago', year - 2), holiday('last', year - 1), holiday('gone', year)];
  app.storage.write('cacheHolidayList', [...known, { HolidayName: 'without a day' }]);
  const told = [holiday('new', year)];
  // Round one is told 'new' alone and keeps 'last' from the storage, while 'long ago' and 'gone'
  // fall to the check of the year. Round two is told 'last' as well, so the stored copy must go.
  // Round three is told 'new' alone again and depends on what round two has written.
  for (const body of [told, [...told, holiday('last', year - 1)], told]) {
    school.faults.add({ path: 'CurrentYear', body });
    await refreshHolidays(app.service, app.session);
    expect(app.session.holidays.map(({ name }) => name)).toEqual(['new', 'last']);
  }
});

test('what was asked for in one session never comes into the next', async () => {
  const { app, school, calls, signIn } = testApp();
  signIn('teacher');
  for (const path of ['TeacherInfo', 'Classrooms/All']) school.faults.add({ path, delay: 50 });
  // Started but not awaited, so that the delayed replies are still due when the user changes. A
  // read that outlives its session may reject, which allSettled takes without failing the test.
  const late = Promise.allSettled([
    syncSessionData(app.service, app.session, app.host),
    refreshSchoolClasses(app.service, app.session),
  ]);
  await app.signOut();
  signIn('noclass');
  // Cleared after the second sign-in, so that whatever is in the list at the end was caused by the
  // late replies.
  calls.length = 0;
  await late;
  expect(app.session.teacher).toEqual({});
  expect(app.session.schoolClasses()).toEqual([]);
  expect(calls).toEqual([]);
});
