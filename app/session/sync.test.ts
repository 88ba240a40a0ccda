import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { refreshSchoolClasses, syncSessionData } from './sync';

test('the sync keeps the current class while it is one of the teacher’s, else takes the first', async () => {
  const { app, calls, signIn } = testApp();
  signIn('teacher');
  const sync = () => syncSessionData(app.service, app.session, app.host);
  await sync();
  const [first, second] = app.session.classes;
  expect(app.session.classroom).toEqual(first);
  // The school has renamed it since.
  app.session.selectClass({ ...second, ClassName: 'Lớp cũ' });
  await sync();
  expect(app.session.classroom).toEqual(second);
  app.session.selectClass({ ClassroomId: 'gone', ClassName: 'Lớp cũ' });
  calls.length = 0;
  await sync();
  expect(app.session.classroom).toEqual(first);
  const told = calls.find(({ method }) => method === 'selectedClassAssignment');
  expect(told?.values).toMatchObject([first]);
});

test('what was asked for in one session never comes into the next', async () => {
  const { app, school, calls, signIn } = testApp();
  signIn('teacher');
  for (const path of ['TeacherInfo', 'Classrooms/All']) school.faults.add({ path, delay: 50 });
  const late = Promise.allSettled([
    syncSessionData(app.service, app.session, app.host),
    refreshSchoolClasses(app.service, app.session),
  ]);
  await app.signOut();
  signIn('noclass');
  calls.length = 0;
  await late;
  expect(app.session.teacher).toEqual({});
  expect(app.session.schoolClasses()).toEqual([]);
  expect(calls).toEqual([]);
});
