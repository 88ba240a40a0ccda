/*
 * Controls the newer home page: it tells the cards which class and day they show and turns their
 * taps into usage figures and opened pages. The session decides about the class, its kind and what
 * may be done, while the day comes from the dashboard. Most taps are logged first and then open a
 * page, so a tap counts even where nothing can be opened. Which figures the page has is left to
 * newerFigures.
 */
import { arrivesOn } from '#features/attendance/controls.ts';
import { AttendanceStatus, type Direction } from '#features/attendance/records.ts';
import type { CommentCriterionKind } from '#features/comments/records.ts';
import { readEvaluation } from '#features/evaluations/records.ts';
import { EAttendanceMethod } from '#session/records.ts';
import { isMainClass } from '#session/session.ts';
import { formatDate, weekdayLabel } from '#text/dates.ts';
import { withClassTitle } from '#text/names.ts';
import { DayHome } from '../day-home';
import type { EvaluationDashboard, MeasurementDashboard } from '../figures/records';
import { appliesToSubClasses, newerFigures } from '../offers/newer';

/** The day of the teacher's class. */
export class NewerHome extends DayHome {
  protected get shownFigures() {
    return newerFigures(this.app.session);
  }

  get hasClass() {
    return this.app.session.classes.length > 0;
  }

  get className() {
    return withClassTitle(this.app.session.classroom.ClassName);
  }

  get dayText() {
    const { day } = this.dashboard;
    return `${weekdayLabel(day)}, ${formatDate(day)}`;
  }

  /** Those who teach classes of both kinds see which one it is. */
  get classKind(): 'main_class' | 'sub_class' | undefined {
    const { classes, classroom } = this.app.session;
    // The set holds at most true and false. No class gives size 0, three main classes give 1, and
    // a main class beside a sub class gives 2, the one case with a badge.
    if (new Set(classes.map(isMainClass)).size < 2) return undefined;
    return isMainClass(classroom) ? 'main_class' : 'sub_class';
  }

  get mayTakeAttendance() {
    const { session } = this.app;
    // A main class needs no option for this; a sub class needs StudentAttendance applied to it in
    // the session's options.
    return isMainClass(session.classroom) || appliesToSubClasses(session, 'StudentAttendance');
  }

  takeAttendance() {
    this.log('Công việc', 'Điểm danh');
    return this.withClass(() => this.openCard('/teacher-new/attendance'));
  }

  postPhotos() {
    this.log('Công việc', 'Đăng ảnh');
    // The newsfeed is opened before the host is asked for its view for a new post.
    this.openNewsfeed();
    this.app.host.call('openCreatePostViewController');
  }

  /** Where attendance is taken by face, its camera opens at once, on a day that has children. */
  openAttendance(argumentAttendanceFor: Direction = AttendanceStatus.attended) {
    const { app, dashboard } = this;
    const byFace = app.session.attendanceMethod === EAttendanceMethod.faceRecognize;
    // The plain page is opened without the direction; it goes along to the camera page, together
    // with the classroom and the day.
    if (!byFace || !arrivesOn(app, dashboard.day)) return this.openCard('/teacher-new/attendance');
    void this.open('/teacher-new/attendanceByFaceRecognize', {
      argumentAttendanceFor,
      argumentClassroom: app.session.classroom,
      argumentDate: dashboard.day,
    });
  }

  openMeals() {
    this.log('Công việc', 'Xem ảnh bữa ăn');
    this.openCard('/teacher-new/menuMeal');
  }

  openComments(argumentCommentCriteria: CommentCriterionKind) {
    this.app.analytics.log('Nuôi dạy trẻ', 'Nhận xét', 'Lọc theo tiêu chí');
    this.openCard('/comment', { argumentCommentCriteria });
  }

  openEvaluation(evaluation: EvaluationDashboard | undefined) {
    this.log('Công việc', 'Đánh giá');
    // The card can be tapped before its figure is there. Without an EvaluationId the tap is logged
    // and no page opens.
    if (!evaluation?.EvaluationId) return;
    this.open('/teacher-new/classAcademicAssessment', {
      evaluation: readEvaluation(evaluation, this.classroomId ?? ''),
    });
  }

  openMeasurement(measurementPeriod: MeasurementDashboard | undefined) {
    this.log('Công việc', 'Cân đo');
    // As with the evaluation, a missing period leaves it at the log entry.
    if (measurementPeriod) this.open('/list-measurement-page', { measurementPeriod });
  }

  openFaceSetup() {
    void this.open('/teacher-new/faceRecognizerSetting');
  }
}
