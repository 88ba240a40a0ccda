import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import type { Call } from './endpoints';
import { refusal } from './refusal';

/** What can be asked before anyone has signed in. */
const OPEN = [
  '/apis/platform/auth/',
  '/apis/g1/kids/teacher-mobile/api/User/Teacher/',
  '/apis/g1/kids/teacher-mobile/Systems/NewVersion',
];

/** Lets only those requests pass that the service would take. */
export const checkSession = createMiddleware<Call>(async (c, next) => {
  for (const name of ['Content-Type', 'x-tavo-version']) {
    if (!c.req.header(name)) throw refusal(400, `The header ${name} is missing`);
  }
  if (!OPEN.some((path) => c.req.path.startsWith(path))) {
    const { user, school } = readSession(c);
    const tenantId = c.req.header('TenantId');
    if (tenantId !== school.id) {
      throw refusal(400, `TenantId is "${tenantId}", but the session is for "${school.id}"`);
    }
    c.set('user', user);
    c.set('school', school);
    c.set('employee', school.employeeWith(user.account));
  }
  await next();
});

/** Who sent a request, and the school at which they are signed in. */
export function readSession(c: Context<Call>) {
  const token = c.req.header('Authorization');
  if (!token) throw refusal(401, 'The header Authorization is missing or empty');
  const { sample } = c.env;
  const bearer = sample.tokens.read('access', token);
  const user = sample.users.find(({ account }) => account.userName === bearer?.userName);
  const school = sample.schools.find(({ id }) => id === bearer?.schoolId);
  if (!user || !school) throw refusal(401, 'The token in Authorization is not valid (any more)');
  return { user, school };
}
