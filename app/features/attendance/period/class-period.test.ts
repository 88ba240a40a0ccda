/*
 * Runs ClassPeriod against the sample school with a fixed clock, once as a teacher and once as a
 * manager, since the area of the user decides how rows are read.
 */
import { expect, test } from 'vitest';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { testApp } from '#test-app.ts';
import { ClassPeriod } from './class-period';

const now = new Date('2025-10-15T08:00');

function start(userName: string) {
  const started = testApp({ now: () => now, children: 60 });
  started.signIn(userName);
  const [classroom = {}] = started.school.schools[0].classrooms;
  return { ...started, classroom };
}

test('a teacher sees who has days to make up for, or everybody', async () => {
  const { app, classroom } = start('newer');
  const period = new ClassPeriod(app, classroom);
  await period.show({ date: now });
  // Nothing has set onlyUnmarked yet, so these rows show the default the constructor took from the
  // type of the class.
  const behind = period.children.rows;
  expect(behind.every(({ numNotCheckIn }) => numNotCheckIn > 0)).toBe(true);
  await period.show({ onlyUnmarked: false });
  expect(period.children.rows.length).toBeGreaterThan(behind.length);
});

test('a manager reads weeks page by page, from Monday to Sunday', async () => {
  const { app, school } = start('manager');
  const period = new ClassPeriod(app, { ClassroomId: WHOLE_SCHOOL_ID });
  await period.show({ mode: 'week', date: new Date('2025-10-08T10:00') });
  // The 8th falls in the second block of seven days, ceil(8 / 7) = 2, and its Monday is the 6th.
  expect(period.title).toBe('Tuần 2 (06/10 - 12/10)');
  expect(school.log.at(-1)?.body).toMatchObject({
    startDate: '2025-10-06T10:00:00.000',
    endDate: '2025-10-12T10:00:00.000',
  });
  // Asks for page after page until the list is no longer ready; only then can all 60 children be
  // counted.
  while (period.children.state === 'ready') await period.children.more();
  expect(period.children.rows).toHaveLength(60);
  await period.show({ mode: 'month', date: new Date('2025-01-31T00:00') });
  // Goes from January back over the turn of the year.
  await period.showPrevious();
  expect(period.title).toBe('Tháng 12/2024');
});
