import type { App } from '#app.ts';
import { surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import { formatDate, isSameDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AttendanceStatus, LeaveRequestStatus } from '../records';
import {
  type Absence,
  approveLeaveRequest,
  fetchDayRecords,
  fetchStudentDays,
  postAbsence,
  putStatus,
} from '../requests';
import { isAbsent, isAsMarked, isAsSeen, type StudentAttendanceRow } from '../rows';
import { type AbsenceForm, wordsOf } from './absence-form';

type Day = StudentAttendanceRow;

/**
 * Records an absence, or confirms a request for it, where the child is still expected. False where a
 * colleague has recorded something else.
 */
export async function saveAbsence(app: App, form: AbsenceForm): Promise<boolean> {
  const { child, args, days, isRequest } = form;
  const isAnswered = ({ studentLeaveRequestId, leaveStatus }: Day) =>
    studentLeaveRequestId === child.studentLeaveRequestId &&
    leaveStatus !== LeaveRequestStatus.waiting;
  const isSaved = (day: Day) => {
    const { reason, withPermission } = wordsOf(day);
    const isSame = reason === form.reason && withPermission === form.withPermission;
    return isAbsent(day.status) && isSame && (!isRequest || isAnswered(day));
  };

  const { now, fresh } = await readDays(app, form);
  const isExpected = args.inMonth ? isAsMarked(now, child) : isAsSeen(now, child);
  // A child may be absent before its parents have asked; they still wait for an answer.
  const isAwaited = isRequest && isAbsent(now.status) && !isAnswered(now);
  if (!isExpected && !isAwaited) return isSaved(now);

  const write = () => send(app, form, fresh);
  const find = async () => {
    const later = await readDays(app, form);
    const coversDay = days.some((day) => isSameDate(day, args.date));
    return coversDay ? isSaved(later.now) : later.fresh.length < fresh.length;
  };
  await form.edits.save(
    async () => form.learn(now),
    () => surely(write, find),
  );
  return true;
}

/** The day that shows, as it is now, and all days of which nobody has recorded anything. */
async function readDays(app: App, { child, args: { date }, days }: AbsenceForm) {
  const others = days.filter((day) => !isSameDate(day, date));
  const [[now = child], records] = await Promise.all([
    others.length < days.length ? fetchStudentDays(app, [child], date) : [],
    others.length > 0 ? fetchDayRecords(app.service, child, others) : [],
  ]);
  const marked = records.filter(({ status }) => status !== AttendanceStatus.notAttend);
  const atSchool = marked.filter(({ status }) => !isAbsent(status));
  if (atSchool.length > 0) {
    const names = atSchool.map(({ day }) => formatDate(day, 'dd/MM')).join(', ');
    // They lie outside the day that shows; once she knows them, she can leave them out.
    throw new Overtaken(`${t('in_school')} ${names}`);
  }
  const isMarked = (day: Date) => marked.some((other) => isSameDate(day, other.day));
  return { now, fresh: days.filter((day) => !isMarked(day)) };
}

async function send({ service }: App, form: AbsenceForm, fresh: readonly Date[]): Promise<void> {
  const { child, args, days, isRequest, isPlain, isFixed, reason, withPermission, start } = form;
  const { date, editing } = args;
  if (isFixed) return approveLeaveRequest(service, child, { date, reason });
  if (isPlain) return void (await putStatus(service, 'StatusAbsent', child, date, { reason }));
  const { absent, absentNoPermission } = AttendanceStatus;
  const status = withPermission ? absent : absentNoPermission;
  const absence: Absence = { days, status, reason };
  if (isRequest) return approveLeaveRequest(service, child, { date: start, reason, absence });
  await postAbsence(service, child, { ...absence, days: editing ? days : fresh });
}
