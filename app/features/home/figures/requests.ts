/*
 * Asks the service for what a home shows: counts, birthdays, messages, dishes and fee periods,
 * with one request per function. A Scope carries the school, class and day from the caller; each
 * function takes from it what its request needs, names a record from './records' as the shape of
 * the reply and hands back the promise. A missing class means the whole school, and the requests
 * say so in different ways, so the fallback of one can't simply be copied to another. Nothing is
 * kept between calls, and failures reach the caller as rejected promises.
 */
import { fetchAttendanceDashboard, fetchOverviewToday } from '#features/attendance/requests.ts';
import { DAY, TIME } from '#service/date-forms.ts';
import { at } from '#service/groups.ts';
import { list } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { formatDate } from '#text/dates.ts';
import {
  ClassPostStats,
  DishToday,
  EvaluationDashboard,
  FaceSetupStats,
  FeedStats,
  FeePeriodYear,
  LeaveRequestStats,
  MealDashboard,
  MeasurementDashboard,
  MedicineStats,
  ParentBirthday,
  ParentMessageStats,
  StudentBirthday,
  TodayStudentMessage,
} from './records';

/** What figures are about. */
export interface Scope {
  /**
   * Read here by the feed figures alone; the other requests built from a Scope leave it out.
   */
  schoolId: string | undefined;
  /** Absent for the whole school. */
  classroomId: string | undefined;
  /**
   * Sent as a time, as a day or as month and year, depending on the request. Where a function
   * doesn't read it, choosing another day changes nothing in what is asked.
   */
  day: Date;
}

const PATH = 'teacher-mobile';

/**
 * The default steps in for undefined only, so a classroomId that is set goes through unchanged.
 */
export function fetchAttendance(service: Service, scope: Scope, signal: AbortSignal) {
  const { classroomId = WHOLE_SCHOOL_ID, day } = scope;
  return fetchAttendanceDashboard(service, { classroomId, date: day }, signal);
}

/**
 * Hands the class on as it is, undefined included, and asks without a day.
 */
export function fetchClassToday(service: Service, { classroomId }: Scope, signal: AbortSignal) {
  return fetchOverviewToday(service, classroomId, signal);
}

/**
 * The day goes out in the TIME form, as for the messages below, whereas the meals use DAY.
 */
export function fetchLeaveStats(service: Service, scope: Scope, signal: AbortSignal) {
  const query = { filterDate: formatDate(scope.day, TIME), classroomId: scope.classroomId ?? '' };
  const options = { query, reply: LeaveRequestStats, signal };
  return service.get('business', `${PATH}/StudentLeaveRequests/Dashboard/v2`, options);
}

export function fetchMessageStats(service: Service, scope: Scope, signal: AbortSignal) {
  const query = { filterDate: formatDate(scope.day, TIME), classroomId: scope.classroomId ?? '' };
  const options = { query, reply: ParentMessageStats, signal };
  return service.get('business', `${PATH}/StudentMessages/Dashboard`, options);
}

/**
 * No day is sent, so these figures stay those of the moment even when the dashboard stands on
 * another day.
 */
export function fetchMedicineStats(service: Service, scope: Scope, signal: AbortSignal) {
  const query = { classroomId: scope.classroomId ?? WHOLE_SCHOOL_ID };
  const options = { query, reply: MedicineStats, signal };
  return service.get('business', `${PATH}/MedicineMessages/Home`, options);
}

/** How many instructions wait for somebody; absent when the service doesn't say. */
export async function fetchMedicineCount(service: Service, scope: Scope, signal: AbortSignal) {
  const query = { classroomId: scope.classroomId ?? WHOLE_SCHOOL_ID };
  const options = { query, reply: MedicineStats, signal };
  // Only Total is taken from the reply. When it is missing it stays undefined and isn't turned
  // into 0, so a caller can tell "not known" from "none".
  const { Total } = await service.get('business', `${PATH}/MedicineMessages/Dashboard`, options);
  return Total;
}

/**
 * Goes to 'socialDashBoard' and not to 'business'. `tenanId` is the key that is sent, so another
 * spelling would change the request.
 */
export function fetchFeedStats(service: Service, scope: Scope, signal: AbortSignal) {
  const query = { classroomId: scope.classroomId ?? '', tenanId: scope.schoolId };
  return service.get('socialDashBoard', 'Posts/stats', { query, reply: FeedStats, signal });
}

/**
 * Takes the school's id in place of a Scope, so a chosen class has no influence. Without a signal,
 * a caller can't abort it through this function.
 */
export function fetchPostsByClass(service: Service, schoolId: string | undefined) {
  const options = { query: { classroomId: '', tenanId: schoolId }, reply: ClassPostStats };
  return service.get('socialDashBoard', 'Posts/DashboardPost', options);
}

/**
 * A missing class stays undefined here, with no fallback. The date key is `FilterDate` with a
 * capital, unlike `filterDate` for leave and messages.
 */
export function fetchMeals(service: Service, scope: Scope, signal: AbortSignal) {
  const query = { classroomId: scope.classroomId, FilterDate: formatDate(scope.day, DAY) };
  const options = { query, reply: MealDashboard, signal };
  return service.get('business', `${PATH}/Meals/Dashboard`, options);
}

/**
 * Asked by month: two days of the same month lead to the same query.
 */
export function fetchEvaluation(service: Service, scope: Scope, signal: AbortSignal) {
  const options = { query: monthOf(scope), reply: EvaluationDashboard, signal };
  return service.get('business', `${PATH}/Evaluations/Dashboard`, options);
}

export function fetchMeasurement(service: Service, scope: Scope, signal: AbortSignal) {
  const options = { query: monthOf(scope), reply: MeasurementDashboard, signal };
  return service.get('business', `${PATH}/Measurements/Dashboard`, options);
}

/**
 * getMonth counts from 0, hence the 1 added: 27 December 2024 gives month 12 and year 2024. Both
 * are read in the device's own time zone.
 */
function monthOf({ classroomId, day }: Scope) {
  return { classroomId, month: day.getMonth() + 1, year: day.getFullYear() };
}

export function fetchFaceSetup(
  service: Service,
  { classroomId = WHOLE_SCHOOL_ID }: Scope,
  signal: AbortSignal,
) {
  // Written out in full without PATH, so that the class is the one value the `at` tag receives
  // apart from the fixed text.
  const path = at`teacher-mobile/AttendanceFaceConfigs/TotalStudentNotSetupFace/${classroomId}`;
  return service.get('business', path, { reply: FaceSetupStats, signal });
}

/** Asks the teachers of the school to set up the faces that are missing. */
export function remindOfFaceSetup(service: Service, name: string) {
  const path = `${PATH}/AttendanceFaceConfigs/NotificationStudentNotSetupFace`;
  return service.post('business', path, { name });
}

/**
 * The scope is taken but not read, which lets this be called with the same three arguments as its
 * neighbours.
 */
export function fetchFeePeriods(service: Service, _scope: Scope, signal: AbortSignal) {
  const options = { reply: list(FeePeriodYear), signal };
  return service.get('business', 'fee/mobile/FeePeriods', options);
}

/**
 * Neither this nor the two birthday requests below replace a missing class by WHOLE_SCHOOL_ID; the
 * `at` tag gets classroomId as it stands.
 */
export function fetchTodayMessages(service: Service, { classroomId }: Scope, signal: AbortSignal) {
  const path = at`teacher-mobile/StudentMessages/Classroom/${classroomId}/Today`;
  return service.get('business', path, { reply: list(TodayStudentMessage), signal });
}

export function fetchBirthdays(service: Service, { classroomId }: Scope, signal: AbortSignal) {
  const path = at`teacher-mobile/Students/Classroom/${classroomId}/Birthday`;
  return service.get('business', path, { reply: list(StudentBirthday), signal });
}

export function fetchParentBirthdays(
  service: Service,
  { classroomId }: Scope,
  signal: AbortSignal,
) {
  const path = at`teacher-mobile/StudentFamilies/Classroom/${classroomId}/BirthdayToday`;
  return service.get('business', path, { reply: list(ParentBirthday), signal });
}

export async function fetchDishes(service: Service, _scope: Scope, signal: AbortSignal) {
  const options = { reply: list(DishToday), signal };
  const dishes = await service.get('business', `${PATH}/Dishs/Today`, options);
  // Entries without a name are dropped, so the list may be shorter than the reply, or empty.
  return dishes.filter(({ DishName }) => DishName);
}
