import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { ChildAction } from '#features/attendance/controls.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { type Classroom, WHOLE_SCHOOL_ID } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';
import { PagedList } from '#state/paged-list.ts';
import { coversDay } from '#text/dates.ts';
import { answerRequest } from '../answer';
import { fetchStudentLeaveRequests, type StudentLeaveRequest } from '../requests';

/** All requests for leave of one child; for the profile and a page of its own. */
export class StudentLeave {
  readonly requests: PagedList<string, StudentLeaveRequest>;

  constructor(
    readonly app: App,
    readonly student: StudentSummary,
    /** The day that the page before shows. */
    private readonly date = new Date(),
    /** The class that one works in: there the child is marked. */
    private readonly classroom: Classroom = app.session.classroom,
  ) {
    this.requests = new PagedList({
      read: async (studentId, page, signal): Promise<StudentLeaveRequest[]> => {
        const rows = await fetchStudentLeaveRequests(app.service, studentId, page, signal);
        return rows.map((row) => ({ ...row, classroomId: this.classroomOf(row) }));
      },
      key: ({ studentLeaveRequestId }) => studentLeaveRequestId,
      take: 10,
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  load() {
    return this.requests.load(this.student.studentId);
  }

  private classroomOf({ classroomId }: StudentSummary) {
    const { ClassroomId } = this.classroom;
    return ClassroomId && ClassroomId !== WHOLE_SCHOOL_ID ? ClassroomId : classroomId;
  }

  /** Without those that were refused, or answered as an absence without leave. */
  get shown(): readonly StudentLeaveRequest[] {
    return this.requests.rows.filter(
      ({ isRejected, status }) => !isRejected && status !== AttendanceStatus.absentNoPermission,
    );
  }

  /** The day on which the child would be marked. */
  dateOf({ startDate, endDate }: StudentLeaveRequest): Date {
    return coversDay(startDate, endDate, this.date) ? this.date : (startDate ?? this.date);
  }

  async answer(action: ChildAction, request: StudentLeaveRequest): Promise<void> {
    const isAnswered = await answerRequest(this.app, action, request, this.dateOf(request));
    if (isAnswered) this.requests.remove(request.studentLeaveRequestId);
    await this.load();
  }
}
