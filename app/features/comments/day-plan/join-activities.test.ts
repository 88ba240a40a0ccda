/*
 * Checks how joinActivities merges neighbours and leaves later namesakes apart.
 */
import { expect, test } from 'vitest';
import { joinActivities } from './join-activities';

test('neighbours with the same name are one activity', () => {
  const activity = (ActivityName: string, ActivityContent?: string) => ({
    ActivityName,
    ...(ActivityContent && { ActivityContent }),
  });
  // The empty second "Học" still adds its break: "A", then "A<br>", then "A<br><br>C".
  const plan = [activity('Học', 'A'), activity('Học'), activity('Học', 'C'), activity('Chơi')];
  expect(joinActivities([...plan, activity('Học', 'D')])).toEqual([
    { name: 'Học', content: 'A<br><br>C' },
    { name: 'Chơi', content: '' },
    { name: 'Học', content: 'D' },
  ]);
});
