/*
 * Tests the order of children, the span in which a child counts as new, and `StudentList` against
 * the test app's school.
 */
import { expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { byInitial, isNewIn } from './order';
import { StudentList } from './student-list';

test('children stand by the initial of their given name, accents aside', () => {
  // An and Ánh share the initial A, so the whole names decide and Lê comes before Nguyễn. The
  // empty name has no initial and goes first.
  const names = ['Trần Đức', 'Nguyễn Văn Ánh', '', 'Lê Thị An', 'Bình', 'Lê Văn Dũng'];
  const children = names.map((fullName) => ({ studentId: fullName, fullName }));
  expect(byInitial(children).map(({ fullName }) => fullName)).toEqual([
    '',
    'Lê Thị An',
    'Nguyễn Văn Ánh',
    'Bình',
    'Lê Văn Dũng',
    'Trần Đức',
  ]);
});

// Calendar days count, not hours: seen from 08:00 on the 15th, the second and third cases lie one
// minute apart, yet midnight of the 12th is three days ago and 23:59 of the 11th is four.
test.each([
  ['today', '2025-10-15T23:00', true],
  ['three days ago', '2025-10-12T00:00', true],
  ['four days ago', '2025-10-11T23:59', false],
  ['tomorrow', '2025-10-16T00:00', false],
])('a child who came %s', (_, came, expected) => {
  const child = { studentId: '1', lastTransferDate: new Date(came) };
  expect(isNewIn('class', child, new Date('2025-10-15T08:00'))).toBe(expected);
});

/**
 * Each call sets up its own app and school, so faults and filters don't leak between users. The
 * list gets no class, which leaves the choice to the user's area.
 */
async function open(userName: string) {
  const { app, school, enter } = testApp({ children: 60 });
  await enter(userName);
  return { school, first: school.schools[0], list: new StudentList(app, {}) };
}

test('a manager sees the whole school, a teacher her class; boys and girls alone', async () => {
  const manager = await open('manager');
  await manager.list.start();
  expect(manager.list.count('all')).toBe(60);

  const { list, first } = await open('newer');
  await list.start();
  const ofClass = first.childrenOf(first.classrooms[0]?.ClassroomId ?? '');
  list.show('girls');
  const girls = ofClass.filter(({ Gender }) => Gender === 0);
  expect(list.shown).toHaveLength(girls.length);
  const initials = list.rows.flatMap((row) => ('initial' in row ? row.initial : []));
  // Equality with the sorted set proves two things at once: no letter heads two groups, and the
  // letters ascend.
  expect(initials).toEqual([...new Set(initials)].sort());
});

test('one steps from a child to the next as they stand in the list', async () => {
  const { list } = await open('newer');
  await list.start();
  const opened = vi.spyOn(list.app.navigator, 'open').mockResolvedValue(undefined);
  // Headings are taken out, since the profile steps through children alone.
  const children = list.rows.filter((row) => 'studentId' in row);
  if (children[0]) await list.open(children[0]);
  expect(opened.mock.lastCall?.[1]).toMatchObject({ argumentStudentList: children });
});

test('a class that can not be read is no empty one', async () => {
  const { list, school } = await open('teacher');
  // The fault strikes once, so the first read fails and the refresh after it succeeds with the 30
  // children.
  school.faults.add({ path: 'Students/Classroom', times: 1, status: 500 });
  await list.start();
  expect(list.students.state).toBe('error');
  await list.refresh();
  expect(list.count('all')).toBe(30);
});
