/*
 * Turns what the app does with measurements into calls on the `business` service: periods are
 * paged, created, deleted and announced under one path, the details of a child are saved, compared
 * and charted under another. The functions build a query or body and, where the answer matters,
 * name the schema it is read with. Rows of children pass through `studentMeasurement` both when
 * they are listed and when one is saved, so a saved row can take the place of a listed one. Ids
 * are optional in these records, which is why they go through `known` before they enter a request.
 */
import { pipe, transform } from 'valibot';
import type { Entry } from '#service/attempt.ts';
import { TIME } from '#service/date-forms.ts';
import { known } from '#service/groups.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import type { Page } from '#state/paged-list.ts';
import { formatDate } from '#text/dates.ts';
import {
  type EChartType,
  GrowthChartData,
  GrowthStandardEntry,
  MeasurementComparison,
  MeasurementPeriod,
  MeasurementPeriodPage,
  type Size,
  type StudentMeasurement,
  StudentMeasurementRecord,
  studentMeasurement,
} from './records';

const PERIODS = 'teacher-mobile/Measurements';
const DETAILS = 'teacher-mobile/MeasurementDetails';

export function fetchPeriods(
  service: Service,
  { classroomId, ...page }: Page & { classroomId: string },
  signal?: AbortSignal,
) {
  // The service calls the classroom `classId` here; the remaining fields of the page go out under
  // their own names.
  const query = { classId: classroomId, ...page };
  const options = { query, reply: MeasurementPeriodPage, signal };
  return service.get('business', `${PERIODS}/paging`, options);
}

export interface NewPeriod {
  classroomId: string;
  /** Only its month and year count. */
  month: Date;
  day: Date;
}

const ADDED = 1;

export function createPeriod(
  service: Service,
  { classroomId, month, day }: NewPeriod,
  { name }: Entry,
) {
  // `getMonth()` counts from 0 and the service from 1, so a `month` in October goes out as 9 + 1 =
  // 10. The exact moment comes from `day`, which may lie in another month.
  const model = {
    MeasurementPeriodId: null,
    MeasurementPeriodName: null,
    MeasurementDate: formatDate(day, TIME),
    MeasurementMonth: month.getMonth() + 1,
    MeasurementYear: month.getFullYear(),
    ClassroomId: classroomId,
    NumStudent: null,
    NumStudentMeasure: null,
    IsNotified: null,
    State: ADDED,
  };
  // A batch is a list even for one period, so the reply is read as a list as well.
  const body = [{ ignores: [], model, returnRecord: true, State: ADDED }];
  const options = { body, reply: list(MeasurementPeriod), name };
  return service.post('business', `${PERIODS}/batch`, options);
}

export function deletePeriod(service: Service, period: MeasurementPeriod) {
  const options = { body: { id: known(period.MeasurementPeriodId) } };
  return service.delete('business', PERIODS, options);
}

const Children = list(pipe(StudentMeasurementRecord, transform(studentMeasurement)));

export async function fetchPeriodChildren(
  service: Service,
  period: MeasurementPeriod,
  signal?: AbortSignal,
) {
  const query = { measurementId: known(period.MeasurementPeriodId) };
  // Without a signal the key is left out, not set to undefined.
  const options = { query, reply: Children, ...(signal && { signal }) };
  return service.get('business', `${PERIODS}/detail`, options);
}

/** Tells the parents what was measured. */
export function sendResults(service: Service, period: MeasurementPeriod, { name }: Entry) {
  const query = { measurementId: known(period.MeasurementPeriodId) };
  const options = { query, body: {}, name };
  return service.post('business', `${PERIODS}/notify`, options);
}

export function saveMeasurement(service: Service, child: StudentMeasurement, size: Size) {
  const { measurementDetailId, studentId } = lineOf(child);
  // A value that is not given goes out as null, since JSON drops keys that are undefined: `{
  // height: 98 }` is sent with `weight: null`.
  const { weight = null, height = null } = size;
  const model = { studentId, measurementDetailId, weight, height };
  const body = { ignores: [], returnRecord: true, model };
  const reply = pipe(StudentMeasurementRecord, transform(studentMeasurement));
  return service.put('business', DETAILS, { body, reply });
}

export async function fetchComparison(
  service: Service,
  child: StudentMeasurement,
  signal?: AbortSignal,
) {
  const options = { query: lineOf(child), reply: MeasurementComparison, signal };
  return service.get('business', `${DETAILS}/detail-student`, options);
}

export async function fetchGrowthChart(
  service: Service,
  child: StudentMeasurement,
  type: EChartType,
  signal: AbortSignal,
) {
  const options = { query: { ...lineOf(child), type }, reply: GrowthChartData, signal };
  return service.get('business', `${DETAILS}/chart`, options);
}

export async function fetchWeightForHeight(
  service: Service,
  child: StudentMeasurement,
  signal: AbortSignal,
) {
  const options = { query: lineOf(child), reply: list(GrowthStandardEntry), signal };
  return service.get('business', `${DETAILS}/chart-hw`, options);
}

/**
 * The two ids that together point out one child in one period; saving, comparing and both chart
 * requests rely on them.
 */
function lineOf({ measurementDetailId, studentId }: StudentMeasurement) {
  return { measurementDetailId: known(measurementDetailId), studentId: known(studentId) };
}
