/*
 * Turns a photo into attendance marks. A shot goes through the loader to `findChildren`; matches
 * open a sheet where they can be corrected or confirmed, and an empty result leads to the question
 * whether to choose by hand. Confirmed faces and children picked outside the classic area meet in
 * `#record`, while the classic list marks through `#markOne`. Both write the returned rows into
 * `children`, which later lookups read through `#argsNow`. Call `start` before shooting and
 * `dispose` when the page goes.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import type { StudentAttendanceRow } from '#features/attendance/rows.ts';
import { changedDay, changeStatus, logAttendance } from '#features/attendance/status-changes.ts';
import { Loader } from '#state/loader.ts';
import { weekdayDateLabel } from '#text/dates.ts';
import { honorificFor } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { confirm } from '#ui/overlays/confirm.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { CameraSession } from '#ui/pictures/camera/camera-session.ts';
import { loadClient } from '../recognise';
import { chooseByHand, chooseForFace, hasClasses } from './by-hand/choose-children';
import { markOneByOne } from './by-hand/mark-one-by-one';
import { type FoundChildren, findChildren } from './recognition/find-children';
import { RecognitionLog } from './recognition/recognition-log';
import { isRecording, recordTogether } from './record-together';
import { ChosenFaces } from './result/chosen-faces';
import { ResultSheet } from './result/result-sheet';

/** Marks all children who are on one photo, or whom the user picks when nobody was recognised. */
export class FaceAttendance {
  readonly camera: CameraSession;
  /** The class as the classic area knows it; the others ask the service. */
  private children: readonly StudentAttendanceRow[];
  private readonly found: Loader<File, FoundChildren>;
  /**
   * Shared by lookup and recording, so that both report under the same classroom.
   */
  private readonly log: RecognitionLog;

  constructor(
    readonly app: App,
    readonly args: FaceArgs,
  ) {
    this.camera = new CameraSession(app.layers);
    // The newer area logs the classroom of the session; elsewhere it is the one the page was
    // opened with.
    const classroom = app.area === 'newer' ? app.session.classroom : args.argumentClassroom;
    this.log = new RecognitionLog(app, classroom);
    // Without a list this stays empty for good, because `#update` replaces rows but doesn't add
    // any.
    this.children = args.argumentStudentList ?? [];
    // `#argsNow` is read when a photo is looked up, not here, so a second photo is compared with
    // the statuses that the first one left behind.
    this.found = new Loader((photo, signal) =>
      findChildren(app, photo, this.#argsNow, this.log, signal),
    );
    // `autoBind` lets methods be handed over as plain callbacks. With `deep: false` the assignment
    // of a new array is observed, not a change inside it, so `children` has to be replaced and not
    // mutated.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get #argsNow(): FaceArgs {
    return { ...this.args, argumentStudentList: this.children };
  }

  get isClassic(): boolean {
    return this.app.area === 'classic';
  }

  get isArrival(): boolean {
    return this.args.argumentAttendanceFor === AttendanceStatus.attended;
  }

  get title(): string {
    if (this.isClassic) return t(this.isArrival ? 'take_photo_in_school' : 'take_photo_come_home');
    return t(this.isArrival ? 'attend_in_school' : 'attend_go_home');
  }

  get subtitle(): string | undefined {
    return this.isClassic ? undefined : weekdayDateLabel(this.args.argumentDate);
  }

  get isRecognising(): boolean {
    return this.found.loading;
  }

  /**
   * Fetches the recognition client ahead of the first shot. The camera doesn't wait for it, and a
   * failure here goes to the debug console without stopping the start.
   */
  start() {
    loadClient().catch(console.debug);
    return this.camera.start();
  }

  dispose() {
    this.found.clear();
    this.camera.dispose();
  }

  async shoot() {
    if (await this.camera.shoot()) await this.recognise();
  }

  /**
   * Works on the photo that the camera holds, so it can be called again after a failed lookup
   * without another shot.
   */
  async recognise() {
    const { app, camera, found } = this;
    const { photo } = camera;
    // A second call during a running lookup does nothing, which keeps two sheets from opening for
    // one photo.
    if (!photo || found.loading) return;
    // Whatever is read after the load must belong to this photo, not to an earlier one.
    found.clear();
    await found.load(photo);
    // The page has closed, or the photo stays for another try.
    if (!found.value) return found.failed && app.tellFailure('Nobody could be looked up');
    // Every way on from here has to wake the camera again. `markByHand` does that itself, hence
    // the `return`; a closed sheet and a declined question fall through to `resume` below.
    if (found.value.matches.length > 0) await this.#confirm(photo, found.value);
    else if (await this.#wantsToChoose()) return this.markByHand();
    await camera.resume();
  }

  /** With the photo that shows, if there is one; in the classic area always without. */
  async markByHand() {
    const { app, args, camera, isArrival } = this;
    if (this.isClassic) {
      await markOneByOne({
        app,
        // A function, not the array: `#update` replaces the array with each mark, and the open
        // list would otherwise keep the old one.
        children: () => this.children,
        isArrival,
        withClass: hasClasses(args),
        mark: (child) => this.#markOne(child),
      });
    } else {
      // `camera.photo` is read when the choice is made and may be missing; `#record` takes it as
      // optional.
      await chooseByHand(app, args, (chosen) => this.#record(chosen, camera.photo));
    }
    await camera.resume();
  }

  /** The child leaves the list at once, and comes back where that wasn't written. */
  async #markOne(child: StudentAttendanceRow) {
    const { app, args, isArrival } = this;
    const change = isArrival ? 'arrive' : 'goHome';
    this.#update([changedDay(change, child)]);
    const row = await changeStatus(app, change, child, args.argumentDate);
    // `child` is still the row from before the change, so writing it back undoes the update made
    // above.
    this.#update([row ?? child]);
  }

  /**
   * Tells whether the children were recorded. `undefined` from `recordTogether` means no, and the
   * list stays untouched; an empty array still counts as recorded.
   */
  async #record(chosen: readonly StudentAttendanceRow[], photo?: File): Promise<boolean> {
    const rows = await recordTogether(this.app, chosen, this.args, this.log, photo);
    if (rows) this.#update(rows);
    return rows !== undefined;
  }

  /**
   * Merges by `studentId` and keeps order and length: A, B, C with a new B gives A, new B, C. Rows
   * of children who aren't in the list are ignored, and of two rows for one child the later wins.
   */
  #update(rows: readonly StudentAttendanceRow[]) {
    const now = new Map(rows.map((row) => [row.studentId, row]));
    this.children = this.children.map((child) => now.get(child.studentId) ?? child);
  }

  async #confirm(photo: File, { matches, requestId }: FoundChildren) {
    const { app, log } = this;
    // Taken once when the sheet opens; the sheet and the choice for a face work with the same rows
    // until it closes.
    const args = this.#argsNow;
    const faces = new ChosenFaces(matches);
    // Used both for another child and for another photo: either way the recognition under this
    // `requestId` wasn't accepted.
    const disagree = () => {
      log.userDisagrees(requestId);
      logAttendance(app, 'Nhận diện sai chọn lại');
    };
    const title = t(this.isArrival ? 'confirm_student_is_in' : 'confirm_student_leaved');
    // Evaluated as a function, so closing is refused while a recording runs and possible again
    // afterwards.
    const mayClose = () => !isRecording(app);
    await openSheet(app.layers, { title, mayClose }, (close) => (
      <ResultSheet
        app={app}
        args={args}
        faces={faces}
        photo={app.area === 'branch' ? photo : undefined}
        onChange={async (card) => {
          const student = await chooseForFace(app, args, card.match.faceCandidates);
          // Leaving the chooser without a child keeps the card as it was and logs no disagreement.
          if (!student) return;
          disagree();
          faces.change(card, student);
        }}
        onRetake={() => {
          // Closing ends the wait in `recognise`, which then resumes the camera for the next
          // photo.
          disagree();
          close();
        }}
        onConfirm={async () => {
          // Read at the tap, so that it includes the corrections made through `faces.change`.
          const { students } = faces;
          if (students.length === 0) {
            return app.toasts.show('warning', 'Cần chọn học sinh điểm danh trước');
          }
          // When nothing was recorded the sheet stays open with the corrected faces, ready for
          // another try.
          if (await this.#record(students, photo)) close();
        }}
      />
    ));
  }

  /**
   * Yes leads to marking by hand, no back to the camera. The wording differs by area, the meaning
   * of the answer doesn't.
   */
  #wantsToChoose(): Promise<boolean> {
    const { app, isClassic } = this;
    const person = honorificFor(app.session.teacher.Gender);
    return confirm(app.layers, {
      title: t('face_recognize_failed'),
      message: t('face_recognize_failed_content', { person }),
      yes: t(isClassic ? 'Điểm danh' : 'Chọn học sinh'),
      no: t(isClassic ? 'try_again' : 'Chụp lại'),
    });
  }
}
