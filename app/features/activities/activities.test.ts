/*
 * Runs ActivityPlan against a test app whose clock stands on a Wednesday, and joinNeighbours by
 * itself. Each plan test signs in as a user, whose area decides the rules, lets the first load
 * finish, and then compares the names that the plan holds. An undefined list means that nothing is
 * loaded, an empty one that the service had nothing for the day.
 */
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { addDays } from '#text/dates.ts';
import { ActivityPlan } from './activity-plan';
import { joinNeighbours } from './records';

const wednesday = new Date('2025-10-15T11:30');

async function open(userName: string) {
  const started = testApp({ now: () => wednesday, children: 50 });
  await started.enter(userName);
  const plan = new ActivityPlan(started.app, { argumentDate: wednesday });
  await plan.start();
  // A function, so that each call reads the loader's present value.
  const names = () => plan.activities.value?.map(({ name }) => name);
  return { ...started, plan, names };
}

// The empty content in the middle still adds its line break, hence two between A and C. The last
// entry stays apart, since another name stands before it.
test('neighbours with the same name are joined, others stay apart', () => {
  const texts = [
    ['Học', 'A'],
    ['Học', ''],
    ['Học', 'C'],
    ['Chơi', ''],
    ['Học', 'D'],
  ] as const;
  const activities = texts.map(([name, content]) => ({ name, content }));
  expect(joinNeighbours(activities)).toEqual([
    { name: 'Học', content: 'A<br><br>C' },
    { name: 'Chơi', content: '' },
    { name: 'Học', content: 'D' },
  ]);
});

test.each([
  ['teacher', ['Đón trẻ', 'Hoạt động học', 'Hoạt động học', 'Hoạt động <b>ngoài trời</b>', '']],
  ['newer', ['Đón trẻ', 'Hoạt động học', 'Hoạt động <b>ngoài trời</b>', '']],
])('activities without content are left out for %s', async (userName, expected) => {
  expect((await open(userName)).names()).toEqual(expected);
});

test('a day off is asked for in the newer area only, and no other day shows meanwhile', async () => {
  for (const [userName, asked] of [
    ['teacher', undefined],
    ['newer', []],
  ] as const) {
    const { plan, names } = await open(userName);
    // Three days after Wednesday the 15th is Saturday the 18th.
    await plan.show(addDays(wednesday, 3));
    expect([plan.dayOff, names()]).toEqual(['Nghỉ cuối tuần', asked]);
  }
});

test('a failed load is no empty day', async () => {
  const { plan, school, names } = await open('teacher');
  school.faults.add({ path: 'activitys', status: 500 });
  await plan.step(1);
  expect([plan.activities.failed, names()]).toEqual(['loading', undefined]);
});
