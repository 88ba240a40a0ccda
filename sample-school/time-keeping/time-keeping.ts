/*
 * Lets the signed-in employee look up a day or a month of their own attendance and clock in or
 * out. The employee comes from the session, and the records come from the workdays module, which
 * derives them or returns what was clocked before. The write route finishes its checks before it
 * stores anything, so a refused request leaves the day as it was.
 */
import {
  array,
  literal,
  minLength,
  nullable,
  object,
  picklist,
  pipe,
  regex,
  strictObject,
  string,
} from 'valibot';
import { Attendance } from '../attendance/attendance-days';
import { monthOf } from '../attendance/attendance-records';
import { readDay } from '../data/days';
import { faceConfigsOf } from '../face/faces';
import { bodyOf, day, endpoints, queryOf } from '../service/endpoints';
import { refusal } from '../service/refusal';
import { clock, monthTotals, workdayOn, workdaysBetween } from './workdays';

/** The staff's own time. */
export const timeKeeping = endpoints();

const PATH = '/apis/g1/kids/student-attendance/mobile/EmployeeAttendances';

timeKeeping.get(`${PATH}/check/:day`, (c) => {
  const { school, employee } = c.var;
  const { EmployeeId } = employee;
  // A set, so that two pictures of the same FaceType count once. The reply gives this number in
  // place of the fixed one in the record.
  const poses = new Set(faceConfigsOf(school, EmployeeId).map(({ FaceType }) => FaceType));
  const day = workdayOn(school, employee, readDay(c.req.param('day')));
  return c.json({
    FaceAngleCountSet: poses.size,
    EmployeeAttendanceId: day.EmployeeAttendanceId,
    EmployeeId,
    AttendanceDate: day.Date,
    ArrivalTime: day.ArrivalTime,
    DepartureTime: day.DepartureTime,
    AttendanceStatus: day.AttendanceStatus,
    NumberAttendance: day.NumberAttendance,
  });
});

timeKeeping.get(`${PATH}/ByMonth`, (c) => {
  const { school, employee } = c.var;
  // The date may be any day of the wanted month; monthOf turns it into the start and end that are
  // spread below.
  const month = monthOf(queryOf(c, strictObject({ date: day })).date);
  const days = workdaysBetween(school, employee, ...month);
  return c.json({ ...monthTotals(days), ListAttendance: days });
});

/**
 * Stays text, unlike `moment`, because the handler still needs the hours. Null is accepted, but a
 * missing key is not.
 */
const time = nullable(pipe(string(), regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}$/)));
const Clocking = strictObject({
  EmployeeId: string(),
  AttendanceStatus: picklist([Attendance.atSchool, Attendance.wentHome]),
  AttendanceDate: day,
  AttendanceImages: pipe(array(object({ FileId: string() })), minLength(1)),
  FullName: string(),
  NumberAttendance: literal(1),
  DepartureTime: time,
  ArrivalTime: time,
  AttendanceType: literal(3),
});
timeKeeping.put(`${PATH}/Status`, async (c) => {
  const { school, employee } = c.var;
  const sent = await bodyOf(c, Clocking);
  if (sent.EmployeeId !== employee.EmployeeId) throw refusal(400, 'EmployeeId is a colleague');
  const { AttendanceDate, AttendanceStatus, ArrivalTime, DepartureTime } = sent;
  const isArrival = AttendanceStatus === Attendance.atSchool;
  // Arriving needs ArrivalTime set and DepartureTime null, leaving the reverse. A body with both
  // times or with neither is refused.
  const [own, other] = isArrival ? [ArrivalTime, DepartureTime] : [DepartureTime, ArrivalTime];
  if (!own || other) throw refusal(400, 'Only the time that is clocked belongs into the body');
  if (!own.startsWith(AttendanceDate)) throw refusal(400, 'The time is of another day');
  // The results are not used. The lookup stands before clock, so that an error from it stops the
  // request while nothing is written.
  for (const { FileId } of sent.AttendanceImages) c.env.sample.uploads.get(FileId);
  // Cuts the milliseconds: "2024-05-06T07:12:30.250" is stored as "2024-05-06T07:12:30", the form
  // of derived times. The reply repeats the time as it was sent.
  const { Date: day } = clock(school, employee, AttendanceDate, isArrival, own.slice(0, 19));
  return c.json({ AttendanceDate: day, AttendanceStatus, ArrivalTime, DepartureTime });
});
