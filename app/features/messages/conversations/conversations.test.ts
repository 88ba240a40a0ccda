import { expect, test, vi } from 'vitest';
import type { Classroom } from '#session/records.ts';
import { isMainClass } from '#session/session.ts';
import { refreshSchoolClasses } from '#session/sync.ts';
import { testApp } from '#test-app.ts';
import { pickClass } from '#ui/lists/pick-class.tsx';
import { Conversations } from './conversations';

vi.mock('#ui/lists/pick-class.tsx', () => ({ pickClass: vi.fn() }));

test('a manager reads the messages of any class, and goes on elsewhere with a main one', async () => {
  const { app, signIn } = testApp();
  signIn('manager');
  await refreshSchoolClasses(app.service, app.session);
  const list = new Conversations(app, '/reminder-clone', {});
  const choose = async (isWanted: (one: Classroom) => boolean) => {
    vi.mocked(pickClass).mockImplementation(async (_, { classes }) => classes.find(isWanted));
    await list.chooseClass();
    return { reads: list.classroom.ClassroomId, worksIn: app.session.classroom.ClassroomId };
  };
  const [main] = app.session.schoolClasses();
  const extra = app.session.schoolClasses({ subClasses: true }).find((one) => !isMainClass(one));
  expect(await choose((one) => one === main)).toEqual({
    reads: main?.ClassroomId,
    worksIn: main?.ClassroomId,
  });
  expect(await choose((one) => one === extra)).toEqual({
    reads: extra?.ClassroomId,
    worksIn: main?.ClassroomId,
  });
});
