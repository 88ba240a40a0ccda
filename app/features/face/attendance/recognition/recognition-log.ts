/*
 * Ships messages about recognition and confirmation to the service's log. The public methods
 * differ in title and fields; they meet in `#ship`, which adds school, class and teacher and sends
 * without waiting. The user's flow therefore doesn't depend on how quickly a message gets through.
 */
import type { App } from '#app.ts';
import { shipLog } from '#service/log-shipping.ts';
import type { Classroom } from '#session/records.ts';
import type { StudentSummary } from '#session/students.ts';

/**
 * A value may be undefined, so callers can pass optional names from the session as they are.
 */
type Fields = Record<string, string | undefined>;

/**
 * Tells the service how faces were recognised, so that its people can find out why a child wasn't.
 * Nobody waits for it.
 */
export class RecognitionLog {
  constructor(
    private readonly app: App,
    private readonly classroom: Classroom,
  ) {}

  attemptFailed(requestID: string, data: string) {
    const action = 'request nhận diện bị lỗi';
    this.#ship('Điểm danh khuôn mặt', { requestID, companyID: this.#company, action, data });
  }

  /** The user takes another photo, or says that the face is another child's. */
  userDisagrees(requestID: string) {
    const action = 'request nhận diện được nhưng người dùng chọn thử lại';
    this.#ship('Điểm danh khuôn mặt', { requestID, companyID: this.#company, action });
  }

  /**
   * Carries no request id, unlike the two methods above: it concerns the children named.
   */
  otherClass(names: readonly (string | undefined)[]) {
    const action = 'Học sinh ở lớp khác';
    this.#ship('Điểm danh khuôn mặt', { action, ...this.#concerns(names) });
  }

  confirms(children: readonly StudentSummary[]) {
    const { companyID, studentName } = this.#concerns(namesOf(children));
    this.#ship('Xác nhận điểm danh khuôn mặt', { companyID, studentName });
  }

  /**
   * Arrival and going home differ in the title. The reply is sent whole as JSON.
   */
  confirmed(children: readonly StudentSummary[], isArrival: boolean, reply: unknown) {
    const title = `Xác nhận điểm danh khuôn mặt ${isArrival ? 'đến' : 'về'}`;
    const { companyID, studentName } = this.#concerns(namesOf(children));
    this.#ship(title, { data: JSON.stringify(reply), companyID, studentName });
  }

  confirmationFailed(children: readonly StudentSummary[], error: unknown) {
    // Anything can be thrown in JavaScript, so a value that isn't an `Error` is put into the text
    // as it is.
    const action = `Exception: ${error instanceof Error ? error.message : error}`;
    const concerns = this.#concerns(namesOf(children));
    this.#ship('Lỗi xác nhận điểm danh khuôn mặt', { action, ...concerns });
  }

  get #company() {
    return this.app.session.tenantId;
  }

  /**
   * A missing name leaves an empty place, so the number of children can still be read: An,
   * undefined, Bo becomes "An;;Bo".
   */
  #concerns(names: readonly (string | undefined)[]) {
    return { studentName: names.map((name) => name ?? '').join(';'), companyID: this.#company };
  }

  #ship(title: string, fields: Fields) {
    const { service, session } = this.app;
    // The shared fields come after the spread, so a caller can't override school, class or
    // teacher.
    void shipLog(service, title, {
      ...fields,
      schoolName: session.login.User?.TenantName,
      className: this.classroom.ClassName,
      teacherName: session.teacher.FullName,
    });
  }
}

function namesOf(children: readonly StudentSummary[]) {
  return children.map(({ fullName }) => fullName);
}
