/*
 * Pins down what `controlsOf` offers for a child by area, method of attendance, status and kind of
 * day. `said` flattens the answer into one string, so that each case is a single line in a table.
 * Order is part of what is tested, since the card makes the last button stand out.
 */
import { describe, expect, test } from 'vitest';
import { EAttendanceMethod } from '#session/records.ts';
import type { Area } from '#session/roles.ts';
import { controlsOf } from './controls';
import { AttendanceStatus } from './records';
import type { StudentAttendanceRow } from './rows';

const { faceRecognize: face, captureImage: photo, noUseImage: plain } = EAttendanceMethod;

/**
 * `satisfies` checks each row as a real one and still keeps the exact names, so that a misspelt
 * row in the tables below won't compile. `unmarked` and `requested` differ only in the id of the
 * request, as that alone changes the buttons.
 */
const rows = {
  unmarked: { studentId: '1', status: AttendanceStatus.notAttend },
  requested: { studentId: '1', status: AttendanceStatus.notAttend, studentLeaveRequestId: 'r' },
  atSchool: { studentId: '1', status: AttendanceStatus.attended, arrivalTime: new Date() },
  goneHome: { studentId: '1', status: AttendanceStatus.goneHome, departureTime: new Date() },
  // The older list keeps the state of those who went home and only adds the hour.
  goneByHour: { studentId: '1', status: AttendanceStatus.attended, departureTime: new Date() },
  absent: { studentId: '1', status: AttendanceStatus.absentNoPermission },
  excused: { studentId: '1', status: AttendanceStatus.absent, studentLeaveRequestId: 'r' },
} satisfies Record<string, StudentAttendanceRow>;

/** Buttons, then options; a minus marks what is shown but can't be done. */
function said(area: Area, method: EAttendanceMethod, child: keyof typeof rows, extra = {}) {
  // `extra` comes last, so a test can replace the normal day or say that the day is still to come.
  const situation = { area, method, dayType: 'normal' as const, ...extra };
  const { buttons, options, photos } = controlsOf(rows[child], situation);
  const menu = options.map(({ action, disabled }) => (disabled ? `-${action}` : action));
  // Empty parts keep their separators: two buttons without options or photos give `recordAbsence
  // arrive |  | `, with the blank at the end.
  return [buttons.join(' '), menu.join(' '), photos ? 'photos' : ''].join(' | ');
}

describe('what can be done with a child', () => {
  // Some cases stand in pairs that differ in one thing. With `face`, a requested child gets
  // `arriveByFace` in the newer area but not in branch. `goneByHour` still has the status of a
  // child at school, yet must be offered `cancelDeparture`, as its hour of departure counts. In
  // the classic area with photos a child at school has no button to go home.
  test.each<[Area, EAttendanceMethod, keyof typeof rows, string]>([
    ['classic', face, 'unmarked', 'recordAbsence |  | '],
    ['classic', photo, 'unmarked', 'recordAbsence arriveByPhoto |  | '],
    ['classic', plain, 'unmarked', 'recordAbsence arrive |  | '],
    ['classic', plain, 'requested', 'openRequest |  | '],
    ['classic', plain, 'atSchool', 'goHome | cancelArrival | '],
    ['classic', photo, 'atSchool', ' | viewPhotos cancelArrival | photos'],
    ['classic', plain, 'goneByHour', ' | cancelDeparture | '],
    ['classic', plain, 'absent', ' | arrive | '],
    ['classic', plain, 'excused', ' | openRequest arrive | '],
    ['newer', face, 'unmarked', 'recordAbsence arriveByHand |  | '],
    ['newer', photo, 'unmarked', 'recordAbsence arriveByPhoto |  | '],
    ['newer', face, 'requested', 'arriveByFace openRequest |  | '],
    ['newer', plain, 'requested', 'arrive openRequest |  | '],
    ['newer', plain, 'atSchool', 'goHome | cancelArrival -cancelDeparture | '],
    ['newer', photo, 'atSchool', 'goHomeByPhoto | cancelArrival -cancelDeparture | photos'],
    ['newer', face, 'goneHome', 'viewPhotos | -cancelArrival cancelDeparture | photos'],
    ['newer', plain, 'goneHome', ' | -cancelArrival cancelDeparture | '],
    ['newer', plain, 'absent', ' | editAbsence arrive | '],
    ['branch', face, 'requested', 'openRequest |  | '],
    ['branch', photo, 'requested', 'arriveByPhoto openRequest |  | '],
    ['branch', photo, 'goneHome', 'viewPhotos | -cancelArrival cancelDeparture | photos'],
  ])('%s area, method %i, %s', (area, method, child, controls) => {
    expect(said(area, method, child)).toBe(controls);
  });

  test('on a day to come absences alone', () => {
    // The same child on a normal day also gets `arrive`; only the absence is left.
    expect(said('newer', plain, 'unmarked', { isToCome: true })).toBe('recordAbsence |  | ');
    // A request can still be answered ahead of its day, but the arrival by photo goes.
    expect(said('newer', photo, 'requested', { isToCome: true })).toBe('openRequest |  | ');
    // On the day itself this child could be changed to `arrive`; before it, the menu is empty too.
    expect(said('classic', plain, 'absent', { isToCome: true })).toBe(' |  | ');
  });

  test('nothing on a day without school', () => {
    // The kind of day outweighs the status: neither an unmarked child nor one already at school is
    // offered anything.
    expect(said('newer', plain, 'unmarked', { dayType: 'holiday' })).toBe(' |  | ');
    expect(said('classic', plain, 'atSchool', { dayType: 'weekend' })).toBe(' |  | ');
  });
});
