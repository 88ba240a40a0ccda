/*
 * Checks how a reply of the service ends up as a state. The first table judges the day as it was
 * read, the second sends it through `byTimes` first. The rows also pin the order of the checks:
 * leave and absence come before a face that is not set up, and that before a day without times.
 */
import { expect, test } from 'vitest';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { byTimes, ownDayState, readOwnDay } from './own-day';

const { attended, goneHome, absent, absentNoPermission } = AttendanceStatus;
const arrival = { ArrivalTime: '2026-12-28T07:05:00' };
const departure = { DepartureTime: '2026-12-28T17:00:00' };

test.each([
  [{}, true, 'face unknown'],
  [{}, false, 'not there yet'],
  [{ FaceAngleCountSet: 1 }, true, 'not there yet'],
  [{ AttendanceStatus: absent }, true, 'on leave'],
  [{ AttendanceStatus: absentNoPermission }, true, 'absent'],
  [{ AttendanceStatus: attended, ...arrival }, false, 'at work'],
  [{ AttendanceStatus: attended, ...arrival, ...departure }, false, 'over'],
  [{ AttendanceStatus: goneHome, ...arrival, ...departure }, false, 'over'],
  [{ ArrivalTime: 'no time' }, false, 'not there yet'],
])('the own day %o, by face %s: %s', (reply, byFace, state) => {
  expect(ownDayState(readOwnDay(reply), byFace)).toBe(state);
});

// A day marked `goneHome` with only an arrival shows the difference: `byTimes` makes it `attended`
// and so 'at work', while its own status would give 'over'.
test.each([
  [arrival, 'at work'],
  [{ AttendanceStatus: goneHome, ...arrival }, 'at work'],
  [{ AttendanceStatus: attended }, 'not there yet'],
  [{ AttendanceStatus: attended, ...arrival, ...departure }, 'over'],
  [{ AttendanceStatus: absent, ...arrival }, 'on leave'],
])('by its times the day %o is: %s', (reply, state) => {
  expect(ownDayState(byTimes(readOwnDay(reply)), false)).toBe(state);
});
