/*
 * Runs `DayComments` against a sample school of 60 children, with the time set to one morning. The
 * helper `open` signs a user in, then builds and starts the controller. The tests check its tabs,
 * lines and notices, partly against figures counted from the sample data, and cover paging after
 * comments are sent and searching.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { countComments } from '../../../../sample-school/comments/day-comments';
import { CommentStatus } from '../records';
import type { DayArgs } from '../routes';
import { DayComments } from './day-comments';

const { noComment, commented, waitingApproval } = CommentStatus;
/**
 * Has no zone suffix, so it is local time and the day is the same wherever the tests run.
 */
const NOW = '2025-10-15T09:00';

afterEach(() => void vi.useRealTimers());

async function open(user: string, args: DayArgs = {}, options = { searches: false }) {
  const { app, school, enter } = testApp({ children: 60, now: () => new Date(NOW) });
  // Must come before the controller is built, whose constructor takes the teacher's class from the
  // session.
  await enter(user);
  const comments = new DayComments(
    app,
    { argumentDate: new Date(NOW), ...args },
    { forSchool: user === 'manager', ...options },
  );
  await comments.start();
  const names = () => comments.list.lines.map((line) => ('group' in line ? line.count : 'child'));
  const show = (label: string) => {
    const found = comments.tabs.find(({ tab }) => tab.label === label);
    return found && comments.showTab(found.tab);
  };
  return { app, school: school.schools[0], faults: school.faults, comments, names, show };
}

test('the groups of a class hold whom the figures count, and fold', async () => {
  const { app, school, comments } = await open('teacher');
  const id = app.session.classroom.ClassroomId ?? '';
  const stats = countComments(school, school.childrenOf(id), '2025-10-15');
  const heads = () => comments.list.lines.flatMap((line) => ('group' in line ? line : []));
  expect(comments.tabs.map(({ count }) => count)).toEqual([
    stats.TotalStudent,
    stats.NoComment,
    stats.Commented + stats.WaitApproval,
    stats.Absent,
  ]);
  // Groups with nobody in them have no head, so zeros are dropped. The middle group also holds
  // comments waiting for approval, so this needs a sample class without any.
  expect(heads().map(({ count }) => count)).toEqual(
    [stats.NoComment, stats.Commented, stats.Absent].filter((count) => count > 0),
  );
  const before = comments.list.lines.length;
  const [head] = heads();
  if (head) comments.list.fold(head.group);
  // The head stays when its group folds; only the children under it go.
  expect(comments.list.lines).toHaveLength(before - stats.NoComment);
});

test('those who were commented make nobody after them vanish', async () => {
  const { school, comments } = await open('manager');
  // Counted before anything is written, as the comments added below lower this figure.
  const all = countComments(school, school.children, '2025-10-15').NoComment;
  const seen = new Set(comments.list.children.rows.map(({ studentId }) => studentId));
  // One page of a whole school.
  expect(seen.size).toBe(20);

  const children = comments.list.children.rows.slice(0, 3);
  // Takes the place of the writing page: it saves through the service and returns what `write`
  // hands to each list.
  const write = vi.spyOn(comments.app.navigator, 'open').mockImplementation(async () => {
    const { addComment } = await import('../save');
    const texts = [{ criterionId: 'any', text: 'Con ngoan' }];
    const written = { day: comments.date, isApproved: true, texts, attachments: [] };
    await addComment(comments.app.service, children, written, 'comment');
    return { children, status: commented };
  });
  await comments.write(children);
  expect(write).toHaveBeenCalledOnce();
  // Of the 20 rows, the 3 just commented no longer belong to the tab's only group.
  expect(comments.list.lines).toHaveLength(17);
  // The service now has 17 of the loaded children ahead of the unread ones. Skipping 20 would pass
  // over three children, and the total below would fall short.
  while (comments.list.children.state === 'ready') await comments.list.children.more();
  for (const { studentId } of comments.list.children.rows) seen.add(studentId);
  expect(seen.size).toBe(all);
});

// The last column is the index of the tab chosen at the start. In the third row it is 2, because
// the teacher's written group includes `waitingApproval`; 'all' is passed over for having several
// groups.
test.each([
  ['manager', true, waitingApproval, ['no_comment', 'waiting_approval', 'commented', 'absent'], 1],
  ['manager', false, noComment, ['no_comment', 'commented', 'absent'], 0],
  ['teacher', true, waitingApproval, ['all', 'no_comment', 'Đã nhận xét', 'absent'], 2],
  ['teacher', false, undefined, ['all', 'no_comment', 'Đã nhận xét', 'absent'], 0],
] as const)('a %s, approval wanted: %s, opened with %s: tabs %j', async (...one) => {
  const [user, wanted, argumentStatus, labels, chosen] = one;
  const { app, comments } = await open(
    user,
    argumentStatus !== undefined ? { argumentStatus } : {},
  );
  const { options } = app.session;
  // Can be set after the start because `tabs` reads the option on access, while the tab was chosen
  // without it.
  app.storage.write('cacheDbOption', { ...options, IsCommentApprovalRequired: wanted });
  expect(comments.tabs.map(({ tab }) => tab.label)).toEqual(labels);
  expect(comments.tab.label).toBe(labels[chosen]);
});

test('a teacher without a class sees no children, not those of the whole school', async () => {
  const { comments } = await open('noclass');
  expect(comments.notice).toBe('Giáo viên chưa được phân công giảng dạy');
  // `load` returns before reading anything, so the totals have no value either.
  expect([comments.list.lines, comments.totals.value]).toEqual([[], undefined]);
});

test('a day off shows its name', async () => {
  const { app, comments } = await open('teacher');
  const day = '2025-10-15T00:00:00';
  app.storage.write('cacheHolidayList', [
    { HolidayName: 'Hội trường', FromDate: day, ToDate: day },
  ]);
  expect(comments.notice).toBe('Hội trường');
});

test('a search finds names in all groups and keeps what it found while the field is empty', async () => {
  const { comments } = await open('manager', {}, { searches: true });
  // The start reads nothing while there is no search text.
  expect(comments.list.children.rows).toEqual([]);
  await comments.find(' anh ');
  const found = comments.list.lines;
  expect(found.length).toBeGreaterThan(1);
  // Trims to an empty text, so nothing is read and the rows found before remain.
  await comments.find('  ');
  expect(comments.list.lines).toEqual(found);
});
