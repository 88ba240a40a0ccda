/*
 * Receives medicine requests and records what became of their doses. Both actions read the request
 * again before they write, since parents or colleagues may have changed it meanwhile. The write
 * goes through `surely`, together with a check that reads from the service whether it arrived;
 * after that the outcome goes into `medicineResults` and a toast tells the user. Each runs as a
 * task under a key of its own, by which a second tap is ignored while the first is under way.
 */
import type { App } from '#app.ts';
import { titleOf } from '#features/messages/writer.ts';
import { surely } from '#service/attempt.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { outcomes, told } from './outcomes';
import { EMedicineUsedStatus, type MedicineDose, type MedicineRequest } from './records';
import { approveMedicineRequest, confirmMedicineDose, fetchMedicineRequest } from './requests';
import { medicineResults } from './results';

export function logMedicine(app: App, action: string) {
  app.analytics.log('Tương tác', 'Dặn thuốc', action);
}

export async function receiveRequest(app: App, request: MedicineRequest): Promise<void> {
  if (isReceiving(app, request)) return;
  logMedicine(app, 'Tiếp nhận');
  const { service } = app;
  const isReceived = async () => (await fetchMedicineRequest(service, request.id))?.isReceived;
  const write = async () => {
    const now = await readAgain(app, request);
    if (!now) return;
    // When the request turns out to be received already, nothing is sent, but it is still marked
    // here and the same notice shows.
    if (!now.isReceived) {
      await surely(() => approveMedicineRequest(service, request.id), isReceived);
    }
    medicineResults(app).receive(request);
    app.toasts.show('success', receivedNotice(app, request));
  };
  await app.task(write, { key: keyOfRequest(request), changes: ['medicine'] });
}

export function isReceiving(app: App, request: MedicineRequest): boolean {
  return app.isWriting(keyOfRequest(request));
}

function keyOfRequest({ id }: MedicineRequest) {
  // The words in front keep a request and a dose with the same id from blocking each other.
  return `medicine request ${id}`;
}

function receivedNotice({ session }: App, { child, start, end }: MedicineRequest): string {
  // The formatted texts are compared, so a start and end that read alike give one date and not a
  // range.
  const [first, last] = [formatDate(start), formatDate(end)];
  const days = first === last ? first : `(${first} - ${last})`;
  const who = titleOf(session.teacher);
  return `${who} vừa tiếp nhận đơn dặn thuốc của bé ${child.fullName ?? ''} ngày ${days}`;
}

/** Nothing when the parents have taken their request back, which the user is then told. */
async function readAgain(app: App, { id }: MedicineRequest): Promise<MedicineRequest | undefined> {
  const now = await fetchMedicineRequest(app.service, id);
  if (!now) {
    medicineResults(app).withdraw(id);
    app.toasts.show('error', 'Phụ huynh đã thu hồi đơn dặn thuốc');
  }
  return now;
}

/** Records what became of a dose, or takes that back. Its row tells when it could not be saved. */
export async function recordDose(
  app: App,
  request: MedicineRequest,
  dose: MedicineDose,
  status: EMedicineUsedStatus,
): Promise<void> {
  if (isRecording(app, dose)) return;
  const { service, session } = app;
  const { teacher } = session;
  const results = medicineResults(app);
  logMedicine(app, outcomes[status].logged);
  // A dose that is no longer in the request counts as unchanged.
  const statusIn = ({ doses }: MedicineRequest) =>
    doses.find(({ id }) => id === dose.id)?.status ?? dose.status;
  const isRecorded = async () => {
    const now = await fetchMedicineRequest(service, request.id);
    return now && statusIn(now) === status;
  };
  const write = async () => {
    const now = await readAgain(app, request);
    if (!now) return true;
    const current = statusIn(now);
    // Somebody else was first: if the row still says waiting but the service says used, nothing is
    // sent. The row takes over the service's status, without a name.
    if (current !== dose.status) {
      results.record(request, dose, { status: current, takenBy: undefined });
      // As an error, it takes the place of any other message.
      const title = t(outcomes[current].title);
      app.toasts.show('error', `Lần dùng thuốc này đã được ghi nhận: ${title}`);
      return true;
    }
    await surely(() => confirmMedicineDose(service, dose.id, status), isRecorded);
    results.record(request, dose, {
      status,
      takenBy: { fullName: teacher.FullName, gender: teacher.Gender },
    });
    // Taking a result back shows no toast.
    if (status !== EMedicineUsedStatus.waitingForUse) {
      app.toasts.show('success', told[status].toast);
    }
    return true;
  };
  // `write` returns true at each of its ends, also when the request was withdrawn or the dose was
  // recorded elsewhere. A falsy answer thus means that it did not get to an end, and the row is
  // marked with the status that was wanted.
  const isSaved = await app.task(write, { key: keyOfDose(dose), changes: ['medicine'] });
  if (!isSaved) results.fail(dose, status);
}

export function isRecording(app: App, dose: MedicineDose): boolean {
  return app.isWriting(keyOfDose(dose));
}

function keyOfDose({ id }: MedicineDose) {
  return `dose ${id}`;
}
