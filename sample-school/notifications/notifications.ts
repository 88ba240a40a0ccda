/*
 * Serves the two notification lists page by page and records who has read what. Rows are shared by
 * all users of a school, so the read marks are kept apart and joined to copies of the rows in each
 * answer.
 */
import { literal, object, strictObject, string } from 'valibot';
import { perSchool } from '../school';
import { bodyOf, endpoints, pageOf, paging, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import { feedNewsOf, newsOf } from './news';

export const notifications = endpoints();

const PATH = '/apis/platform/notification/Notifications';

/** User and notification together: everybody reads for themselves. */
const read = perSchool(() => new Set<string>());

for (const [path, list] of [
  ['Teacher', newsOf],
  ['Feeds', feedNewsOf],
] as const) {
  notifications.get(`${PATH}/${path}`, (c) => {
    const { school, user } = c.var;
    const rows = pageOf(list(school), queryOf(c, object(paging)));
    return c.json(
      rows.map((row) => ({ ...row, UserID: user.id, IsRead: read(school).has(user.id + row.Id) })),
    );
  });
}

notifications.put(`${PATH}/Status`, async (c) => {
  const { school, user } = c.var;
  const { id } = queryOf(c, object({ id: string() }));
  // Both lists are searched, as the id does not tell which one it came from. An unknown id is
  // refused before anything is marked.
  const known = [...newsOf(school), ...feedNewsOf(school)].some(({ Id }) => Id === id);
  if (!known) throw refusal(404, `No notification "${id}"`);
  read(school).add(user.id + id);
  return c.json(true);
});

notifications.put(`${PATH}/Reads/Status`, async (c) => {
  const { school, user, employee } = c.var;
  const User = { userId: literal(employee.EmployeeId), tavoId: literal(user.id) };
  queryOf(c, object(User));
  await bodyOf(c, strictObject(User));
  // Marks what exists at this moment; whatever is told later starts unread.
  for (const { Id } of [...newsOf(school), ...feedNewsOf(school)]) read(school).add(user.id + Id);
  return c.json(true);
});
