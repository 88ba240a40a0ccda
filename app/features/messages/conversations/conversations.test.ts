/*
 * Checks which class and which child the conversation list passes on, for managers and for
 * teachers. The controller runs without its page against the test app. In most of these tests
 * `navigator.open` is replaced by a spy, so no page opens and the arguments of its calls can be
 * compared.
 */
import { expect, test, vi } from 'vitest';
import { type Classroom, wholeSchool } from '#session/records.ts';
import { isMainClass } from '#session/session.ts';
import { refreshSchoolClasses } from '#session/sync.ts';
import { testApp } from '#test-app.ts';
import { type ComposerArgs, MessageComposer } from '../compose/message-composer';
import { Conversations } from './conversations';

test('a manager reads the messages of any class, and goes on elsewhere with a main one', async () => {
  const { app, signIn } = testApp();
  signIn('manager');
  await refreshSchoolClasses(app.service, app.session);
  const list = new Conversations(app, '/reminder-clone', {});
  // `chooseClass` waits for the layer it opens, so it is awaited only after that layer was closed
  // with the wanted class; awaiting it first would never end.
  const choose = async ({ ClassroomId }: Classroom = {}) => {
    const chosen = list.chooseClass();
    app.layers.top?.close(ClassroomId);
    await chosen;
    return { reads: list.classroom.ClassroomId, worksIn: app.session.classroom.ClassroomId };
  };
  const classes = app.session.schoolClasses({ subClasses: true });
  // Finds the first main class and the first one that isn't, in this order.
  const [main, extra] = [true, false].map((wanted) =>
    classes.find((one) => isMainClass(one) === wanted),
  );
  const { ClassroomId: mainId } = main ?? {};
  expect(await choose(main)).toEqual({ reads: mainId, worksIn: mainId });
  // The list goes over to the extra class, but the session stays in the main class chosen before.
  expect(await choose(extra)).toEqual({ reads: extra?.ClassroomId, worksIn: mainId });
});

test('whoever opens a conversation knows the class of the child', async () => {
  const { app, school, signIn } = testApp();
  signIn('manager');
  const list = new Conversations(app, '/facility-management/managementMessage', {});
  await list.start();
  // What the start of the app has missed.
  await vi.waitFor(() => expect(app.session.schoolClasses()).not.toEqual([]));
  // Set up after the start, so that only the opening of the row is recorded.
  const opened = vi.spyOn(app.navigator, 'open').mockResolvedValue(undefined);
  const [row = {}] = list.rows.value ?? [];
  await list.openRow(row);
  // The expected class comes from the school's own record of the child and not from the row.
  const { StudentId: studentId, ClassroomId: classroomId } = school.schools[0].child(
    row.StudentId ?? '',
  );
  expect(opened.mock.lastCall?.[1]).toEqual({
    argumentStudent: expect.objectContaining({ studentId, classroomId }),
  });
});

test('who writes from the whole school finds another child there, whatever her own class', async () => {
  const { app, signIn } = testApp();
  signIn('manager');
  // A class that must not turn up in any of the arguments below.
  app.session.selectClass({ ClassroomId: 'another class' });
  const student = { studentId: 'An' };
  // Each opened page answers with this child, so a search is always followed by the composer for
  // the child found.
  const opened = vi.spyOn(app.navigator, 'open').mockResolvedValue(student);
  await new Conversations(app, '/facility-management/managementMessage', {}).compose();
  const args = opened.mock.lastCall?.[1] as ComposerArgs;
  const page = { id: 1, open: true, close: vi.fn(), remove: vi.fn() };
  // Continues with the very arguments that the list gave to the composer, to see that the whole
  // school is passed on once more.
  await new MessageComposer(app, 'newer', args, page).chooseOther();
  const among = opened.mock.calls.map(([, of]) => (of as ComposerArgs).argumentClassroom);
  // Four calls: `compose` opens the search and the composer, and `chooseOther` does the same
  // again.
  expect(among).toEqual(Array(4).fill(wholeSchool));
});

test('a teacher finds the children of the class that shows, whatever another page has chosen', async () => {
  const { app, enter } = testApp();
  await enter('teacher');
  const [argumentClassroom, other] = app.session.classes;
  const list = new Conversations(app, '/reminder', {});
  // Changed after the list was made, which has to stay with the class it started with.
  app.session.selectClass(other ?? {});
  // Nobody is chosen, so `compose` stops after its search. That leaves two calls, one from
  // `search` and one from `compose`.
  const opened = vi.spyOn(app.navigator, 'open').mockResolvedValue(undefined);
  await list.search();
  await list.compose();
  expect(opened.mock.calls.map(([, args]) => args)).toEqual(Array(2).fill({ argumentClassroom }));
});
