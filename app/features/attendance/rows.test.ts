/*
 * Pins down how the replies of the service become rows: what is filled in from elsewhere, what is
 * kept from an earlier row and what is dropped. The tests call `attendanceRow` and `periodRow`
 * directly with small records, so they need neither an app nor a service.
 */
import { expect, test } from 'vitest';
import { AttendanceStatus } from './records';
import { attendanceRow, periodRow } from './rows';

test('what a day leaves out comes from its photos and its leave request', () => {
  // The departure photo comes first, so picking by position instead of type would fail. The dates
  // of the year 1 must give way to those of the request, which has no end.
  const row = attendanceRow({
    StudentId: '1',
    AttendanceImages: [
      { AttendanceImageType: 2, AttendanceImageUrl: 'departure.jpg' },
      { AttendanceImageType: 1, AttendanceImageUrl: 'arrival.jpg' },
    ],
    StudentLeaveRequest: {
      Reason: 'Con ốm',
      Created: '2025-10-15T06:30:00',
      ApproveBy: 'Lan',
      StartDate: '2025-10-15T00:00:00',
    },
    AbsenceReason: '',
    StartDate: '0001-01-01T00:00:00',
    EndDate: '0001-01-01T00:00:00',
    ArrivalTime: 'soon',
  });
  expect(row).toMatchObject({
    status: AttendanceStatus.notAttend,
    arrivalImage: 'arrival.jpg',
    departureImage: 'departure.jpg',
    absenceReason: 'Con ốm',
    sendDate: new Date('2025-10-15T06:30:00'),
    approveBy: 'Lan',
    startDate: new Date('2025-10-15T00:00:00'),
    endDate: undefined,
    arrivalTime: undefined,
  });
});

test('hours are read with and without a zone', () => {
  const hour = (ArrivalTime: string) => attendanceRow({ ArrivalTime }).arrivalTime?.getTime();
  expect(hour('2025-10-15T07:30:00+07:00')).toBe(hour('2025-10-15T07:30:00'));
});

test('after a mark a row keeps the child and the class, but not how the day was', () => {
  const child = { studentId: '1', fullName: 'An', classroomId: 'art', className: 'Vẽ' };
  const known = { ...child, numMessage: 2, status: AttendanceStatus.absent, absenceReason: 'Ốm' };
  const reply = { AttendanceStatus: 1, ArrivalTime: '2025-10-15T07:30:00' } as const;
  // The reply names no child, an empty name or the main class; in all three the known class `art`
  // has to win.
  for (const named of [{}, { FullName: '' }, { ClassroomId: 'main', ClassName: 'Lá 1' }]) {
    const row = attendanceRow({ ...reply, ...named }, known);
    expect(row).toMatchObject({ ...child, numMessage: 2, status: AttendanceStatus.attended });
    expect(row.absenceReason).toBeUndefined();
  }
});

test('a month counts what is missing as 0 and a day without a date not at all', () => {
  // The first detail has a date but no state and counts as absent; the second has a state but no
  // date and is dropped.
  const month = periodRow({
    NumInClass: 3,
    NotCheckInDates: ['2025-10-09T00:00:00', ''],
    StudentAttendanceDetails: [{ AttendanceDate: '2025-10-08T00:00:00' }, { AttendanceStatus: 1 }],
  });
  expect([month.numInClass, month.numAbsent, month.notCheckInDates.length]).toEqual([3, 0, 1]);
  expect(month.dayRecords.map(({ status }) => status)).toEqual([AttendanceStatus.absent]);
});
