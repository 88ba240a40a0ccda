/*
 * Reads medicine requests from the service by day, by month and singly, lists the children who
 * have medicine, and writes a receipt or a dose's outcome. Each read names the schema for its
 * reply, so callers work with the types of the records and not with the service's field names. A
 * day and a month are both sent as medicineDate in the same format; the path decides which is
 * meant.
 */
import { SLASHED_MONTH_FIRST } from '#service/date-forms.ts';
import { ServiceError } from '#service/error.ts';
import { at, known } from '#service/groups.ts';
import { list, record } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { formatDate } from '#text/dates.ts';
import {
  type EMedicineUsedStatus,
  MedicineDayRow,
  type MedicineRequest,
  MedicineRequestDetail,
  StudentMedicineMonth,
  StudentMedicineStatusItem,
} from './records';

const PATH = 'teacher-mobile/MedicineMessages';

interface ClassQuery {
  classroomId: string;
  /** A day, or any day of a month. */
  date: Date;
}

export async function fetchMedicineOfDay(
  service: Service,
  { classroomId, date }: ClassQuery,
  signal?: AbortSignal,
): Promise<MedicineRequest[]> {
  const query = { classroomId, medicineDate: formatDate(date, SLASHED_MONTH_FIRST) };
  const reply = record({ MedicineMessages: list(MedicineDayRow) });
  const day = await service.get('business', `${PATH}/ByDate`, { query, reply, signal });
  // The reply has a row for each dose, so rows of the same request are joined here. A Map keeps
  // the order in which the ids first came: rows A1, B1, A2 give A with two doses, then B with one.
  const requests = new Map<string, MedicineRequest>();
  for (const row of day.MedicineMessages ?? []) {
    // The rows carry no date of their own and are read with day undefined, so the day that was
    // asked for is filled in.
    const doses = row.doses.map((dose) => ({ ...dose, day: date }));
    const before = requests.get(row.id)?.doses ?? [];
    // Apart from the doses, the fields of the last row win. A row without a dose still keeps its
    // request in the result.
    requests.set(row.id, { ...row, doses: [...before, ...doses] });
  }
  return [...requests.values()];
}

/** The children who have medicine in the month. */
export function fetchMedicineStudents(
  service: Service,
  { classroomId, date }: ClassQuery,
  signal?: AbortSignal,
) {
  const query = { classroomId, medicineDate: formatDate(date, SLASHED_MONTH_FIRST) };
  const reply = list(StudentMedicineStatusItem);
  return service.get('business', `${PATH}/Students`, { query, reply, signal });
}

export function fetchMedicineMonth(
  service: Service,
  { studentId, month }: { studentId: string; month: Date },
  signal?: AbortSignal,
) {
  const query = { studentId, medicineDate: formatDate(month, SLASHED_MONTH_FIRST) };
  const options = { query, reply: StudentMedicineMonth, signal };
  return service.get('business', `${PATH}/InMonthByStudentId`, options);
}

const NO_CONTENT = 204;

/** Nothing once the parents have taken it back. */
export async function fetchMedicineRequest(
  service: Service,
  id: string,
  signal?: AbortSignal,
): Promise<MedicineRequest | undefined> {
  const path = at`teacher-mobile/MedicineMessages/DetailById/${id}`;
  try {
    return await service.get('business', path, { reply: MedicineRequestDetail, signal });
  } catch (error) {
    // A request that is gone arrives here as a ServiceError with this status. Other errors are
    // thrown on, so that a failed call isn't taken for a request withdrawn.
    if (error instanceof ServiceError && error.status === NO_CONTENT) return undefined;
    throw error;
  }
}

export function approveMedicineRequest(service: Service, id: string) {
  return put(service, 'Approve', { medicineMessageId: known(id) });
}

/** Records what became of one dose; waiting takes the result back. */
export function confirmMedicineDose(service: Service, id: string, status: EMedicineUsedStatus) {
  // The id is that of a dose, whereas approving takes that of the whole request.
  return put(service, 'Confirm', { medicineMessageDetailId: known(id), status });
}

function put(service: Service, action: string, query: Record<string, string | number>) {
  // The values travel in the query; the body is an empty object.
  return service.put('business', `${PATH}/${action}`, { query, body: {} });
}
