import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Edits, type KeptEdits } from '#service/edits.ts';
import { Draft } from '#session/drafts.ts';
import { isToday } from '#shell/today.ts';
import { dateOnly, eachDay, formatDate, isSameDate, weekdayLabel } from '#text/dates.ts';
import { type TextKey, t } from '#text/translate.ts';
import { pickDateRange } from '#ui/dates/pick-date-range.tsx';
import { areas } from '../areas';
import { arrivesOn } from '../controls';
import { AttendanceStatus } from '../records';
import { isAbsent, type StudentAttendanceRow } from '../rows';
import { logAttendance, logLeaveRequest, showChildToast, tellOvertaken } from '../status-changes';
import { saveAbsence } from './save-absence';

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

/** Reasons that are ready to be used; some also say whether there is permission. */
export const reasonPresets: readonly { reason: TextKey; withPermission?: boolean }[] = [
  { reason: 'Con xin nghỉ ốm' },
  { reason: 'Con xin nghỉ có việc gia đình' },
  { reason: 'Con xin nghỉ có phép', withPermission: true },
  { reason: 'Con xin nghỉ không phép', withPermission: false },
  { reason: 'Con xin nghỉ về quê' },
];

interface AbsenceWords {
  reason: string;
  withPermission: boolean;
}

export function wordsOf({ absenceReason = '', status }: StudentAttendanceRow): AbsenceWords {
  return { reason: absenceReason, withPermission: status !== AttendanceStatus.absentNoPermission };
}

/** An absence of one or several days, or a parent's request for one that waits for a yes. */
export class AbsenceForm {
  readonly child: StudentAttendanceRow;
  start: Date;
  end: Date;
  wasSent = false;
  /** What the service has of this day. */
  private saved: AbsenceWords;
  readonly edits: Edits<AbsenceWords>;

  constructor(
    private readonly app: App,
    readonly args: AbsenceArgs,
  ) {
    const { child, date } = args;
    this.child = child;
    this.start = dateOnly((!this.isOneDay && child.startDate) || date);
    this.end = dateOnly((!this.isOneDay && child.endDate) || date);
    this.saved = wordsOf(child);
    this.edits = new Edits(new Draft<KeptEdits>(), () => this.saved);
    makeAutoObservable(this, { args: false, edits: false }, { autoBind: true, deep: false });
  }

  /** A parent has asked for it. One day of a month is changed by itself, not the whole request. */
  get isRequest(): boolean {
    return !!this.child.studentLeaveRequestId && !this.args.inMonth;
  }

  /** It can only be confirmed: the parents' words stay as they are. */
  get isFixed(): boolean {
    return this.isPlain && this.isRequest;
  }

  /** The child can come after all. */
  get mayArrive(): boolean {
    return this.isRequest && arrivesOn(this.app, this.args.date);
  }

  /** One day, always with permission. A child's month is the same page in all areas. */
  get isPlain(): boolean {
    return !!areas[this.app.area].plainAbsence && !this.args.inMonth;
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
    return isToday(this.start) ? `${t('Hôm nay')} (${first})` : first;
  }

  /** Several days are always with permission. */
  get mayBeWithoutPermission(): boolean {
    return isSameDate(this.start, this.end);
  }

  get mayConfirm(): boolean {
    if (this.isPlain) return true;
    const isExplained = !this.isRequest || this.reason.trim() !== '';
    return isExplained && this.days.length > 0;
  }

  get reason(): string {
    return this.edits.get('reason');
  }

  /** Beside the parents' name stand their own words, whatever a manager has recorded since. */
  get shownReason(): string {
    return (this.isFixed && this.child.requestReason) || this.reason;
  }

  setReason(reason: string) {
    this.edits.set('reason', reason);
  }

  usePreset({ reason, withPermission }: (typeof reasonPresets)[number]) {
    logLeaveRequest(this.app, 'Nhập nhanh lý do');
    const mayUse =
      this.isPlain || withPermission === undefined || this.choosePermission(withPermission);
    if (mayUse) this.setReason(t(reason));
  }

  get withPermission(): boolean {
    return !this.mayBeWithoutPermission || this.edits.get('withPermission');
  }

  /** What a colleague has chosen since the sheet was opened. */
  get othersPermission(): boolean | undefined {
    return this.edits.othersOf('withPermission');
  }

  /** Tells whether it can be chosen. */
  choosePermission(withPermission: boolean): boolean {
    const isAllowed = withPermission || this.mayBeWithoutPermission;
    if (isAllowed) this.edits.set('withPermission', withPermission);
    else this.app.toasts.show('info', t('Nghỉ dài ngày không chọn "không phép"'));
    return isAllowed;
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
    // Back on a single day, that choice stays.
    if (!this.mayBeWithoutPermission) this.choosePermission(true);
  }

  /** False when it failed: the sheet stays open with all that was typed. */
  async save(): Promise<boolean> {
    const { app, child } = this;
    this.wasSent = true;
    const write = async () => {
      this.#log();
      const isSaved = await saveAbsence(app, this);
      const confirmed = 'toast_confirm_leave_request_success';
      if (!isSaved) tellOvertaken(app, [child]);
      else showChildToast(app, this.isRequest ? confirmed : 'toast_attendance_success', child);
      return true;
    };
    return (await app.task(write, { changes: ['attendance', 'leave'] })) ?? false;
  }

  get days(): Date[] {
    return eachDay(this.start, this.end);
  }

  /**
   * Takes over what the service has of this absence, but no words of a request that isn't open here.
   * An extra class doesn't know what the parents have written.
   */
  learn(now: StudentAttendanceRow) {
    const isOfThis = this.isRequest || isAbsent(now.status);
    if (isOfThis && now.absenceReason !== undefined) this.saved = wordsOf(now);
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
