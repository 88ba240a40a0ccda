import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { dateOnly, eachDay, formatDate, isSameDate, weekdayLabel } from '#text/dates.ts';
import { type TextKey, t } from '#text/translate.ts';
import { pickDateRange } from '#ui/dates/pick-date-range.tsx';
import { areas } from '../areas';
import { AttendanceStatus } from '../records';
import { type Absence, approveLeaveRequest, postAbsence, putStatus } from '../requests';
import type { StudentAttendanceRow } from '../rows';
import { arrivesOn, logAttendance, logLeaveRequest, showChildToast } from '../status-changes';

export interface AbsenceArgs {
  child: StudentAttendanceRow;
  date: Date;
  /** The absence is recorded already. */
  editing?: boolean;
  /** In a child's month it is about this one day. */
  inMonth?: boolean;
}

/**
 * What the sheet closes with: the absence is saved, or may be, since no answer came, or the child
 * comes to school after all.
 */
export type AbsenceResult = 'saved' | 'unclear' | 'arrives';

export const reasonPresets: readonly TextKey[] = [
  'Con xin nghỉ ốm',
  'Con xin nghỉ có việc gia đình',
  'Con xin nghỉ có phép',
  'Con xin nghỉ không phép',
  'Con xin nghỉ về quê',
];

/** An absence of one or several days, or a parent's request for one that waits for a yes. */
export class AbsenceForm {
  readonly child: StudentAttendanceRow;
  start: Date;
  end: Date;
  withPermission: boolean;
  reason: string;
  wasSent = false;

  constructor(
    private readonly app: App,
    private readonly args: AbsenceArgs,
  ) {
    const { child, date } = args;
    this.child = child;
    this.start = dateOnly((!this.isOneDay && child.startDate) || date);
    this.end = dateOnly((!this.isOneDay && child.endDate) || date);
    this.withPermission =
      !this.mayBeWithoutPermission || child.status !== AttendanceStatus.absentNoPermission;
    this.reason = child.absenceReason ?? '';
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** A parent has asked for it. One day of a month is changed by itself, not the whole request. */
  get isRequest(): boolean {
    return !!this.child.studentLeaveRequestId && !this.args.inMonth;
  }

  /** The child can come after all. */
  get mayArrive(): boolean {
    return this.isRequest && arrivesOn(this.app, this.args.date);
  }

  /** One day, with permission; a parent's words stay as they are. */
  get isPlain(): boolean {
    return !!areas[this.app.area].plainAbsence;
  }

  get isOneDay(): boolean {
    return this.isPlain || !!this.args.inMonth;
  }

  get title(): string {
    const { editing, inMonth, date } = this.args;
    if (this.isPlain) {
      const key = this.isRequest ? 'application_absence_title' : 'title_absence_confirm';
      return t(key, { date: formatDate(date) });
    }
    if (inMonth) {
      const day = `${weekdayLabel(date).toLowerCase()}, ngày ${formatDate(date, 'dd/MM')}`;
      return `${t(editing ? 'Sửa thông tin ' : 'Ghi nhận bé ')}${t('Nghỉ học')} ${day}`;
    }
    if (editing) return t('Sửa thông tin nghỉ');
    return t(this.isRequest ? 'Xác nhận đơn xin nghỉ' : 'Ghi nhận bé nghỉ học');
  }

  get daysText(): string {
    const [first, last] = [formatDate(this.start), formatDate(this.end)];
    if (first !== last) return `${first} - ${last}`;
    return isSameDate(this.start, new Date()) ? `${t('Hôm nay')} (${first})` : first;
  }

  /** Several days are always with permission. */
  get mayBeWithoutPermission(): boolean {
    return isSameDate(this.start, this.end);
  }

  get mayConfirm(): boolean {
    if (this.isPlain) return true;
    const isExplained = !this.isRequest || this.reason.trim() !== '';
    return isExplained && this.#days.length > 0;
  }

  setReason(reason: string) {
    this.reason = reason;
  }

  usePreset(preset: TextKey) {
    logLeaveRequest(this.app, 'Nhập nhanh lý do');
    this.reason = t(preset);
  }

  choosePermission(withPermission: boolean) {
    if (withPermission || this.mayBeWithoutPermission) this.withPermission = withPermission;
    else this.app.toasts.show('info', t('Nghỉ dài ngày không chọn "không phép"'));
  }

  async pickDays() {
    logLeaveRequest(this.app, 'Chọn ngày nghỉ');
    const { start, end } = this;
    const { weekendDays } = this.app.session;
    const days = await pickDateRange(this.app.layers, { start, end, weekendDays });
    if (days) this.setDays(days);
  }

  setDays({ start, end }: { start: Date; end: Date }) {
    this.start = start;
    this.end = end;
    if (!this.mayBeWithoutPermission) this.withPermission = true;
  }

  /** False when it failed: the sheet stays open with all that was typed. */
  async save(): Promise<boolean> {
    this.wasSent = true;
    const saved = await this.app.task(
      async () => {
        this.#log();
        await (this.isPlain ? this.#savePlain() : this.#saveDays());
        const toast = this.isRequest
          ? 'toast_confirm_leave_request_success'
          : 'toast_attendance_success';
        showChildToast(this.app, toast, this.child);
        return true;
      },
      { changes: ['attendance', 'leave'] },
    );
    return saved ?? false;
  }

  get #days(): Date[] {
    return eachDay(this.start, this.end);
  }

  async #savePlain() {
    const { child, reason } = this;
    const { service } = this.app;
    const { date } = this.args;
    if (this.isRequest) await approveLeaveRequest(service, child, { date, reason });
    else await putStatus(service, 'StatusAbsent', child, date, { reason });
  }

  #saveDays() {
    const { child, reason, start } = this;
    const { service } = this.app;
    const { absent, absentNoPermission } = AttendanceStatus;
    const status = this.withPermission ? absent : absentNoPermission;
    const absence: Absence = { days: this.#days, status, reason };
    if (!this.isRequest) return postAbsence(service, child, absence);
    return approveLeaveRequest(service, child, { date: start, reason, absence });
  }

  #log() {
    const { app } = this;
    if (this.isPlain) {
      logLeaveRequest(app, 'Xác nhận');
      logAttendance(app, 'Duyệt đơn');
      return;
    }
    logAttendance(app, this.withPermission ? 'Nghỉ có phép' : 'Nghỉ không phép');
    logLeaveRequest(app, this.isRequest ? 'Xác nhận' : 'Duyệt đơn');
  }
}
