import type { AddressInfo } from 'node:net';
import type { Page } from '@playwright/test';
import { wholeSchoolFirst } from '../app/session/session';
import type { SampleSchool } from '../sample-school';
import { type AppFiles, createAppServer } from '../server/server';
import { readSettings } from '../server/settings';

export const settings = readSettings({});

/** Serves the app with this school on a free port. */
export async function serve(school: SampleSchool, appFiles: AppFiles) {
  const { server } = createAppServer({ settings, sample: school, appFiles });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    baseURL: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** The next such request is done, but the connection breaks before the answer. */
    loseAnswer(path: string) {
      server.prependListener('request', function lose({ url, socket }, response) {
        if (!url?.includes(path)) return;
        server.off('request', lose);
        response.writeHead = () => {
          socket.destroy();
          return response;
        };
      });
    },
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
}

/** Lets the app begin where a sign-in has ended. Call it before the app is opened. */
export async function beginSignedIn(page: Page, school: SampleSchool, userName: string) {
  const login = school.sessionOf(userName);
  const place = school.schools.find(({ id }) => id === login.User.TenantId) ?? school.schools[0];
  const teacher = place.staff.find(({ EmployeeId }) => EmployeeId === login.User.UserId);
  const stored = {
    isLoginKey: true,
    tokenKey: login.Token,
    refreshTokenKey: login.RefreshToken,
    cacheInfoLogin: login,
    cacheUsername: userName,
    // In another order the first answer would change the class, which leads back to the home.
    cacheTeacherInfo: teacher && {
      ...teacher,
      ClassroomTeachingAssignment: wholeSchoolFirst(teacher.ClassroomTeachingAssignment),
    },
    cacheDbOption: place.options,
  };
  await page.addInitScript((values) => {
    // Only at the first opening: after a reload the app has its own.
    if (localStorage.length) return;
    for (const [key, value] of Object.entries(values)) {
      localStorage.setItem(`app.${key}`, JSON.stringify(value));
    }
  }, stored);
}
