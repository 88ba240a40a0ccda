/*
 * Takes a photo, looks for the signed-in person on it and records an arrival or departure after a
 * confirmation. Control runs from start() through shoot() and recognise() to the sheet of
 * #confirm(), whose button calls save(). After a failed recognition or a retake the camera
 * resumes; after a save the page closes. Since the user may leave during any of these waits,
 * recognise() asks page.open again before it goes on.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { AttendanceStatus, type Direction } from '#features/attendance/records.ts';
import { logAttendance } from '#features/attendance/status-changes.ts';
import { LOWEST_SCORE, loadClient, recognise } from '#features/face/recognise.ts';
import { Attempt, type Entry } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import { uploadAttendancePhoto } from '#service/uploads.ts';
import { Loader } from '#state/loader.ts';
import type { Layer } from '#ui/layers.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import { CameraSession } from '#ui/pictures/camera/camera-session.ts';
import { isClocked, mayClock } from '../own-day';
import { clock, fetchOwnDay } from '../requests';
import { ConfirmPerson } from './confirm-person';
import { tellNotRecognised } from './not-recognised';

export interface ClockingArgs {
  argumentAttendanceFor: Direction;
}

interface Person {
  id: string;
  name: string;
}

/**
 * The same key starts the write, tells isSaving whether it runs and goes with the message of an
 * overtaken one; they must not drift apart.
 */
const KEY = 'own working time';

/** Records the own arrival or departure, with a photo of the own face. */
export class Clocking {
  readonly camera: CameraSession;
  private readonly found: Loader<File, Person | null>;
  /**
   * Lives as long as the page, so a retake or a second press still knows of an earlier try whose
   * answer was lost.
   */
  readonly #attempt = new Attempt();

  constructor(
    readonly app: App,
    readonly args: ClockingArgs,
    private readonly page: Pick<Layer<unknown>, 'open' | 'close'>,
  ) {
    this.camera = new CameraSession(app.layers);
    this.found = new Loader(async (photo, signal) => {
      const recognition = await recognise(app, 'recognizeTopK', photo, { signal });
      // Others on the photo don't matter: only an entry with the own id counts, and only with a
      // sufficient score or none.
      const self = recognition?.persons.find(
        // A score of 0 was not given.
        ({ id, conf }) =>
          id === app.session.teacher.EmployeeId && (conf === 0 || conf >= LOWEST_SCORE),
      );
      return self ?? null;
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** The signed-in member of staff, once recognised. */
  get employee(): Person | undefined {
    return this.found.value ?? undefined;
  }

  get isRecognising(): boolean {
    return this.found.loading;
  }

  get isSaving(): boolean {
    return this.app.isWriting(KEY);
  }

  async start() {
    // Not awaited, so that it loads while the camera starts. A failure here is only logged and
    // does not stop the camera.
    loadClient().catch(console.debug);
    // Without a camera there is nothing to do here.
    if (!(await this.camera.start())) this.page.close();
  }

  dispose() {
    this.found.clear();
    this.camera.dispose();
  }

  async shoot() {
    const photo = await this.camera.shoot();
    if (photo) await this.recognise(photo);
  }

  async recognise(photo: File) {
    const { app, found, page } = this;
    // Forgets the person of the photo before; otherwise a failed load could leave that one
    // standing as found on this photo.
    found.clear();
    await found.load(photo);
    // Whoever left during the recognition should not meet a sheet on another page.
    if (!page.open) return;
    if (this.employee) await this.#confirm(photo, this.employee);
    else if ((await tellNotRecognised(app.layers)) === 'home' && app.area === 'newer') {
      return app.navigator.backToFirst();
    }
    // Reached after a retake, a dismissed sheet or a face not recognised. After a save the page is
    // closed already and the camera stays off.
    if (page.open) await this.camera.resume();
  }

  #confirm(photo: File, person: Person): Promise<void> {
    // While the write runs the sheet can't be dismissed, so its outcome still finds the sheet
    // there.
    const options = { label: person.name, mayClose: () => !this.isSaving };
    return openSheet(this.app.layers, options, (close) => (
      <ConfirmPerson
        clocking={this}
        name={person.name}
        onRetake={close}
        onConfirm={async () => {
          // On a failure save() gives undefined and the sheet stays open with the same photo for
          // another press.
          if (!(await this.save(photo, person))) return;
          close();
          this.page.close();
        }}
      />
    ));
  }

  /**
   * The day and time are those of the confirmation, of the first one where its answer was lost. When
   * it fails, the photo stays to be sent again.
   */
  save(photo: File, employee: Person): Promise<true | undefined> {
    const { app, args } = this;
    const { service } = app;
    const direction = args.argumentAttendanceFor;
    const way = direction === AttendanceStatus.attended ? 'đến' : 'về';
    const send = async ({ time }: Entry) => {
      // Upload and day are fetched side by side to save a wait; where the day then refuses, the
      // photo was uploaded for nothing.
      const [uploaded, day] = await Promise.all([
        uploadAttendancePhoto(service, photo),
        fetchOwnDay(service, time),
      ]);
      // False is no error: the request is left out, and write() tells that the day has moved on.
      if (!mayClock(day, direction)) return false;
      await clock(service, { employee, direction, time, photo: uploaded });
      return true;
    };
    // Asks for the day of the entry's own time, not for today, so a try from before midnight is
    // looked up on its own day.
    const find = async ({ time }: Entry) =>
      isClocked(await fetchOwnDay(service, time), direction, time);
    const write = async () => {
      logAttendance(app, 'Điểm danh thường');
      logAttendance(app, `Điểm danh ${way}`);
      const isDone = await this.#attempt.add([direction], send, find);
      // The page behind shows how the day stands now: another phone was first, or it is a new one.
      if (isDone) app.toasts.show('success', `Chấm công ${way} thành công`);
      else app.tellFailure(new Overtaken(), undefined, KEY);
      // True also for the overtaken case, since trying again would not help: the sheet and the
      // page close either way. Only an error leaves them open.
      return true as const;
    };
    // Names what the write changes; the month page declares that it shows 'timeKeeping'.
    return app.task(write, { key: KEY, changes: ['timeKeeping'] });
  }
}
