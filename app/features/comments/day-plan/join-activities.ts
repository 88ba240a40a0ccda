import type { TodayPlan } from '../records';

/** Neighbours with the same name become one activity, their contents below one another. */
export function joinActivities(activities: NonNullable<TodayPlan['ListActivity']>) {
  const joined: { name: string; content: string }[] = [];
  for (const { ActivityName: name = '', ActivityContent: content = '' } of activities) {
    const last = joined.at(-1);
    if (last?.name === name) last.content += `<br>${content}`;
    else joined.push({ name, content });
  }
  return joined;
}
