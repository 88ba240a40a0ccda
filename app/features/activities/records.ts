import { pipe, transform } from 'valibot';
import { record, type Schema, text } from '#service/reply.ts';

/** Something that a class does on a day. Both texts are HTML. */
export interface Activity {
  name: string;
  content: string;
}

export const Activity: Schema<Activity> = pipe(
  record({ ActivityName: text, ActivityContent: text }),
  transform(({ ActivityName = '', ActivityContent = '' }) => ({
    name: ActivityName,
    content: ActivityContent,
  })),
);

/** Those without content come with an empty paragraph. */
export function hasContent({ content }: Activity): boolean {
  return content.replaceAll('<p></p>', '').trim() !== '';
}

/** Neighbours with the same name become one activity, their contents below one another. */
export function joinNeighbours(activities: readonly Activity[]): Activity[] {
  const joined: Activity[] = [];
  for (const activity of activities) {
    const last = joined.at(-1);
    if (last?.name === activity.name) last.content += `<br>${activity.content}`;
    else joined.push({ ...activity });
  }
  return joined;
}
