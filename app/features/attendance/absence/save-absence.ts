import type { App } from '#app.ts';
import { Overtaken } from '#service/error.ts';
import { formatDate, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { isAsMarked, isAsSeen, type Marked, markAsSeen } from '../mark-as-seen';
import { AttendanceStatus, LeaveRequestStatus } from '../records';
import {
  type Absence,
  approveLeaveRequest,
  fetchDayRecords,
  fetchStudentDays,
  postAbsence,
  putStatus,
} from '../requests';
import { isAbsent, type StudentAttendanceRow } from '../rows';
import { type AbsenceForm, wordsOf } from './absence-form';

type Day = StudentAttendanceRow;

/** Records an absence, or confirms a request for it, where the child is still expected. */
export function saveAbsence(app: App, form: AbsenceForm): Promise<Marked> {
  const { service } = app;
  const { child, args, days, isRequest, isPlain } = form;
  const { date, editing, inMonth } = args;
  /** What is written of other days than the one that shows. */
  let recorded: readonly Date[] = [];
  const isRecorded = (day: Date) => recorded.some((other) => isSameDate(other, day));
  /** The days that nobody had written of before. */
  let fresh: readonly Date[] = [];

  const read = async () => {
    const others = days.filter((day) => !isSameDate(day, date));
    const [now, records] = await Promise.all([
      others.length < days.length ? fetchStudentDays(app, [child], date) : [child],
      others.length > 0 ? fetchDayRecords(service, child, others) : [],
    ]);
    const marked = records.filter(({ status }) => status !== AttendanceStatus.notAttend);
    const atSchool = marked.filter(({ status }) => !isAbsent(status));
    if (atSchool.length > 0) {
      const days = atSchool.map(({ day }) => formatDate(day, 'dd/MM')).join(', ');
      // They lie outside the day that shows; once she knows them, she can leave them out.
      throw new Overtaken(`${t('in_school')} ${days}`);
    }
    recorded = marked.map(({ day }) => day);
    return now;
  };

  const isAnswered = ({ studentLeaveRequestId, leaveStatus }: Day) =>
    studentLeaveRequestId === child.studentLeaveRequestId &&
    leaveStatus !== LeaveRequestStatus.waiting;

  const fits = (now: Day, seen: Day) => {
    const isUnchanged = inMonth ? isAsMarked(now, seen) : isAsSeen(now, seen);
    // A child may be absent before its parents have asked; they still wait for an answer.
    return isUnchanged || (isRequest && isAbsent(now.status) && !isAnswered(now));
  };

  const isDone = (now: Day) => {
    if (!days.some((day) => isSameDate(day, date))) return fresh.some(isRecorded);
    const { reason, withPermission } = wordsOf(now);
    const isSame = reason === form.reason && withPermission === form.withPermission;
    return isAbsent(now.status) && isSame && (!isRequest || isAnswered(now));
  };

  const send = async () => {
    const { reason, withPermission, start } = form;
    fresh = days.filter((day) => !isRecorded(day));
    if (isPlain && isRequest) return approveLeaveRequest(service, child, { date, reason });
    if (isPlain) return void (await putStatus(service, 'StatusAbsent', child, date, { reason }));
    const { absent, absentNoPermission } = AttendanceStatus;
    const status = withPermission ? absent : absentNoPermission;
    const absence: Absence = { days, status, reason };
    if (isRequest) return approveLeaveRequest(service, child, { date: start, reason, absence });
    await postAbsence(service, child, { ...absence, days: editing ? days : fresh });
  };

  return markAsSeen({
    seen: [child],
    read,
    fits,
    isDone,
    write: async (now) => {
      await form.edits.save(async () => form.learn(now), send);
      return now;
    },
  });
}
