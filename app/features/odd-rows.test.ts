/*
 * Feeds the same malformed rows to the paged reads of several features and checks that none of
 * them drops a row. A page that came back shorter than the service sent it would look like the
 * last one, and the rows after it would not be asked for.
 */
import { expect, test } from 'vitest';
import { fetchPeriod, fetchStudents } from '#features/attendance/requests.ts';
import { fetchCommentsByStatus } from '#features/comments/requests.ts';
import { fetchFeeStudents } from '#features/fees/requests.ts';
import { fetchStudentLeaveRequests } from '#features/leave/requests.ts';
import { fetchPeriods } from '#features/measurements/requests.ts';
import { fetchParentMessages, fetchStudentMessages } from '#features/messages/requests.ts';
import { fetchNotifications } from '#features/notifications/requests.ts';
import type { Service } from '#service/service.ts';
import { testApp } from '#test-app.ts';

const page = { skip: 0, take: 20 };
const date = new Date('2025-10-15T09:00');
/**
 * One object carries the class, the day, the range and the page, so each request finds the fields
 * it takes; all the dates are the same instant.
 */
const ofClass = { classroomId: 'class', date, day: date, start: date, end: date, ...page };

test.each<[string, (service: Service) => Promise<unknown[] | undefined>]>([
  ['children of a day', (service) => fetchStudents(service, { ...ofClass, statuses: [0] })],
  ['children of a month', (service) => fetchPeriod(service, ofClass)],
  ['comments', (service) => fetchCommentsByStatus(service, { ...ofClass, kind: 1 }, 0, page)],
  ['families who owe', (service) => fetchFeeStudents(service, '', page)],
  ['requests for leave', (service) => fetchStudentLeaveRequests(service, 'child', page)],
  ['measurements', async (service) => (await fetchPeriods(service, ofClass)).data],
  ['messages', (service) => fetchStudentMessages(service, 'child', page)],
  ['messages in the profile', (service) => fetchParentMessages(service, 'child', page)],
  ['notifications', (service) => fetchNotifications(service, 'Teacher', page)],
])(
  'odd rows keep their place in a page of %s, or it would look like the last',
  async (of, read) => {
    const { app, school, signIn } = testApp();
    signIn('newer');
    // A null, a bare number and an object without fields: three rows go in, so three must come
    // out.
    const rows = [null, 5, {}];
    // Measurements are matched by the label in the table above, since their rows lie under `data`;
    // renaming that label would send the wrong shape.
    school.faults.add({ path: '', body: of === 'measurements' ? { data: rows } : rows });
    expect(await read(app.service)).toHaveLength(rows.length);
  },
);
