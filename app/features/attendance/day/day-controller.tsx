/*
 * Turns what a user does on a day or search page into work on one AttendanceDay, which holds the
 * class, the date and the rows. Actions on a row meet in run: the options sheet and an absence
 * sheet answered with 'arrives' both come back to it, so the same questions and pages apply
 * whichever way an action was chosen. The entry of app.area in areas decides whether to ask first,
 * and whether photos open in a sheet or on a page. Handlers are arrow function fields, so a
 * component can pass them on without binding.
 */
import type { App } from '#app.ts';
import { pickSchoolDay } from '#shell/pick-school-day.ts';
import { formatDate } from '#text/dates.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Illustration } from '#ui/icons/illustration.tsx';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import { openAbsence } from '../absence/absence-sheet';
import { areas } from '../areas';
import { optionsOf } from '../control-looks';
import { arrivalOfOne, type ChildAction } from '../controls';
import { ChildPhotos } from '../photo/child-photos';
import { openPhotosSheet } from '../photo/photos-sheet';
import { AttendanceStatus, type Direction } from '../records';
import { notifyParents } from '../requests';
import {
  attendanceRoutes,
  type ChildPhotosArgs,
  type DayArgs,
  type FaceArgs,
  type PhotoArgs,
} from '../routes';
import type { StudentAttendanceRow } from '../rows';
import { logAttendance } from '../status-changes';
import { AttendanceDay } from './attendance-day';
import { tabOfStatus } from './groups';

interface DayControllerOptions {
  searches?: boolean;
}

/** What the day and search pages of all areas do with the children of a class. */
export class DayController {
  readonly day: AttendanceDay;

  constructor(
    readonly app: App,
    { argumentClassroom, argumentDate, argumentStatus }: DayArgs = {},
    { searches = false }: DayControllerOptions = {},
  ) {
    // A missing argument leaves its key out instead of passing undefined. A status is widened to
    // its tab: goneHome, for example, opens 'inSchool', where attended children stand too.
    this.day = new AttendanceDay(app, {
      searches,
      ...(argumentClassroom && { classroom: argumentClassroom }),
      ...(argumentDate && { date: argumentDate }),
      ...(argumentStatus && { tab: tabOfStatus(argumentStatus) }),
    });
  }

  start() {
    return this.day.load();
  }

  /**
   * Does the same as start, but as a field it can be handed over as a callback.
   */
  refresh = () => this.day.load();

  /** Whom a manager has found stays while the field is empty; a teacher sees her whole class again. */
  searchFor = async (search: string): Promise<void> => {
    const { app, day } = this;
    // All three conditions must hold. Clearing the field after a search that found 3 children in
    // an area with inPages reads nothing; after one that found none, the day is shown anew, as
    // there is nothing to keep.
    const keeps = !search.trim() && areas[app.area].inPages && day.children.rows.length > 0;
    if (!keeps) await day.show({ search });
  };

  /** What a button or an option of a child's row does. */
  run = async (action: ChildAction, child: StudentAttendanceRow): Promise<void> => {
    const { day } = this;
    // Each case returns, so no action falls through into the next. A new ChildAction needs a case
    // here, or run would end without doing anything.
    switch (action) {
      case 'arrive':
      case 'goHome':
        return day.mark(action, child);
      // By hand is a matter of the button alone; the day gets a plain 'arrive'.
      case 'arriveByHand':
        return day.mark('arrive', child);
      case 'cancelArrival':
      case 'cancelDeparture':
        // The mark waits for the answer, and a refusal leaves the row untouched.
        if (await this.#mayCancel(action, child)) await day.mark(action, child);
        return;
      case 'arriveByPhoto':
        return this.#takePhoto(AttendanceStatus.attended, child);
      case 'goHomeByPhoto':
        return this.#takePhoto(AttendanceStatus.goneHome, child);
      case 'arriveByFace':
        // The child is not passed on, since the face page works with the whole list.
        return this.markByFace(AttendanceStatus.attended);
      case 'viewPhotos':
        return this.#viewPhotos(child);
      case 'recordAbsence':
      case 'editAbsence':
      case 'openRequest':
        return this.#openAbsence(action, child);
    }
  };

  openOptions = async (child: StudentAttendanceRow): Promise<void> => {
    const { app, day } = this;
    const options = optionsOf(app.area, day.controlsOf(child).options);
    // Closing the sheet without a choice gives no action. A chosen one goes through run, so
    // cancelling from here asks just as a button does.
    const action = await chooseOption(app.layers, { options });
    if (action) await this.run(action, child);
  };

  /** A tap on the place of a photo; an empty one may be the way to take it. */
  openPhoto = async (direction: Direction, child: StudentAttendanceRow): Promise<void> => {
    const { app } = this;
    // Without photos in place the tap opens the photo page, whether or not there is a picture for
    // this direction.
    if (!areas[app.area].photos.inPlace) return this.#viewPhotos(child);
    const photos = new ChildPhotos(app, this.#photosOf(child));
    if (photos.has(direction)) await photos.view(direction);
    else await this.#takePhoto(direction, child);
  };

  markByFace = async (direction: Direction): Promise<void> => {
    const { app, day } = this;
    const args: FaceArgs = {
      argumentAttendanceFor: direction,
      argumentClassroom: day.classroom,
      argumentDate: day.date,
      argumentStudentList: day.children.rows,
    };
    await app.navigator.open(attendanceRoutes[app.area].byFace, args);
  };

  pickDay = async (): Promise<void> => {
    const { app, day } = this;
    const { closesWeekends } = areas[app.area];
    // Weekends are closed only where the area says so and the session counts the date as one; the
    // double negation turns a missing setting into false.
    const isClosed = (date: Date) => !!closesWeekends && app.session.isWeekend(date);
    const date = await pickSchoolDay(app, day.date, isClosed);
    // Leaving before the log entry means that only a day really chosen is logged and shown.
    if (!date) return;
    logAttendance(app, 'Lọc theo ngày');
    await day.show({ date });
  };

  notifyParents = async (): Promise<void> => {
    const { app, day } = this;
    const { classroom, date } = day;
    // Logged on the tap, before the question, so the entry doesn't prove that a notice went out.
    logAttendance(app, 'Gửi thông báo');
    const question = {
      title: t('notification'),
      message: t('notification_send_attendance'),
      picture: <Illustration name="ic_meteor" />,
      yes: t('Gửi'),
      no: t('close'),
    };
    if (!(await confirm(app.layers, question))) return;
    await app.task(async () => {
      const { ClassroomId: classroomId } = classroom;
      // The key joins date and class, so the attempt is found again after the page was reopened.
      // The counts tell notices apart: with 10 unmarked and 85 in school, one arrival makes 9 and
      // 86, which is new content.
      const { attempt } = app.drafts.at(`notice of ${formatDate(date)} to ${classroomId}`);
      // Once more children are marked, it is another notice.
      await attempt.add(Object.values(day.counts), ({ name }) =>
        notifyParents(app.service, { classroomId, date, name }),
      );
      // Reached once the sending has resolved; a failure leaves the task before this line.
      app.toasts.show('success', t('sent_notification_success'));
    });
  };

  /**
   * Resolves to true when the cancelling may go on. Areas that don't ask get there without a
   * dialog.
   */
  async #mayCancel(
    action: 'cancelArrival' | 'cancelDeparture',
    { fullName, nickName }: StudentAttendanceRow,
  ): Promise<boolean> {
    if (!areas[this.app.area].asksToCancel) return true;
    const isArrival = action === 'cancelArrival';
    const warning = isArrival
      ? 'discard_attendance_result_warning'
      : 'discard_come_home_result_warning';
    return confirm(this.app.layers, {
      title: t(isArrival ? 'discard_attendance_result' : 'discard_come_home_result'),
      message: `${t(warning)}${formatNameWithDetail(fullName, nickName)} không?`,
      picture: <Illustration name="ic_parent_stand" />,
      yes: t('Xác nhận'),
      no: t('cancel'),
    });
  }

  async #takePhoto(direction: Direction, child: StudentAttendanceRow) {
    const { app, day } = this;
    // Read once, so the page and the later update mean the same day even if another one is picked
    // meanwhile.
    const { date } = day;
    const args: PhotoArgs = {
      argumentAttendanceFor: direction,
      argumentStudent: child,
      argumentDate: date,
    };
    // Not awaited here: the promise covers both the visit to the page and the update after it, and
    // children.during gets it as a whole. A falsy answer, as when no photo was taken, skips the
    // update.
    const taken = app.navigator
      .open(attendanceRoutes[app.area].byPhoto, args)
      .then((changed) => changed && day.update(child, date, changed));
    await day.children.during(taken);
  }

  async #viewPhotos(child: StudentAttendanceRow) {
    const { app } = this;
    const args = this.#photosOf(child);
    if (areas[app.area].photos.inPlace) await openPhotosSheet(app, args);
    else await app.navigator.open(attendanceRoutes[app.area].photos, args);
  }

  /**
   * The sheet, the page and ChildPhotos share these arguments, so they look at the same class and
   * day.
   */
  #photosOf(argumentStudent: StudentAttendanceRow): ChildPhotosArgs {
    const { classroom, date } = this.day;
    return { argumentStudent, argumentClassroom: classroom, argumentDate: date };
  }

  async #openAbsence(
    action: 'recordAbsence' | 'editAbsence' | 'openRequest',
    child: StudentAttendanceRow,
  ) {
    const { app, day } = this;
    // Opening a request goes unlogged where the area has plainAbsence. Recording and editing are
    // logged in all areas, each with its own text.
    if (action !== 'openRequest' || !areas[app.area].plainAbsence) {
      logAttendance(app, action === 'editAbsence' ? 'Sửa thông tin nghỉ' : 'Điểm danh nghỉ');
    }
    // Kept from before the sheet opens, so that the update afterwards belongs to the day the sheet
    // was about.
    const { date } = day;
    const editing = action === 'editAbsence';
    const result = await openAbsence(app, { child, date, editing });
    // A sheet closed without a result has changed nothing, so there is nothing to update.
    if (!result) return;
    if (result !== 'arrives') return day.update(child, date);
    // The child comes after all. Going through run lets arrivalOfOne choose the way, which may
    // lead on to the photo page.
    await this.run(arrivalOfOne(app), child);
  }
}
