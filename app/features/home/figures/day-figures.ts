/*
 * Defines the figures that the homes can show and ties each to the changes that make it out of
 * date. A dashboard creates the set once from the service, then loads single figures with a scope
 * of school, class and day. When something changes, it compares the topics with the table here and
 * reads the touched figures again. The names of the figures are derived from the set, so the set
 * and the table cannot drift apart unnoticed.
 */
import { fetchCommentTotals, fetchCommentTotalsByCriterion } from '#features/comments/requests.ts';
import { fetchOwnDay } from '#features/time-keeping/requests.ts';
import type { Service } from '#service/service.ts';
import type { Topic } from '#state/changes.ts';
import { Loader } from '#state/loader.ts';
import type { Scope } from './requests';
import * as requests from './requests';

/** All that the homes count, each read by a request of its own. */
export type DayFigures = ReturnType<typeof dayFigures>;
/**
 * A new entry in the set below becomes a name here, and the compiler then demands its topics as
 * well.
 */
export type Figure = keyof DayFigures;

/**
 * Each call makes new loaders, so two dashboards share neither values nor failures.
 */
export function dayFigures(service: Service) {
  // Fixes the service, so that a loader needs only the scope, and passes on the loader's signal.
  // The type of the value follows from the request.
  const figure = <Value>(
    fetch: (service: Service, scope: Scope, signal: AbortSignal) => Promise<Value>,
  ) => new Loader((scope: Scope, signal: AbortSignal) => fetch(service, scope, signal));

  return {
    attendance: figure(requests.fetchAttendance),
    leave: figure(requests.fetchLeaveStats),
    medicine: figure(requests.fetchMedicineStats),
    medicineCount: figure(requests.fetchMedicineCount),
    messages: figure(requests.fetchMessageStats),
    posts: figure(requests.fetchFeedStats),
    meals: figure(requests.fetchMeals),
    comments: figure(fetchCommentTotals),
    criteria: figure(fetchCommentTotalsByCriterion),
    evaluation: figure(requests.fetchEvaluation),
    measurement: figure(requests.fetchMeasurement),
    ownDay: figure((service, { day }, signal) => fetchOwnDay(service, day, signal)),
    faceSetup: figure(requests.fetchFaceSetup),
    fees: figure(requests.fetchFeePeriods),

    classToday: figure(requests.fetchClassToday),
    todayMessages: figure(requests.fetchTodayMessages),
    birthdays: figure(requests.fetchBirthdays),
    parentBirthdays: figure(requests.fetchParentBirthdays),
    dishes: figure(requests.fetchDishes),
  };
}

/** The changes that touch a figure. */
export const topicsOf: Record<Figure, readonly Topic[]> = {
  attendance: ['attendance', 'leave'],
  leave: ['leave', 'attendance'],
  medicine: ['medicine'],
  medicineCount: ['medicine'],
  messages: ['messages'],
  posts: ['posts'],
  meals: ['meals'],
  comments: ['comments', 'attendance'],
  criteria: ['comments', 'attendance'],
  evaluation: ['evaluations'],
  measurement: ['measurements'],
  ownDay: ['timeKeeping'],
  faceSetup: ['faces'],
  fees: ['fees'],

  classToday: ['attendance', 'leave'],
  todayMessages: ['messages'],
  birthdays: ['children'],
  parentBirthdays: ['children'],
  dishes: ['meals'],
};

/**
 * Topics occur under several figures, so the set reduces them to one each: the table yields 13
 * different ones.
 */
const shows: readonly Topic[] = [...new Set(Object.values(topicsOf).flat())];

/**
 * Leaves 12 of the 13 topics under counts. A change of the children still counts as shown, and the
 * dashboard answers it by reading all its shown figures again.
 */
export const homeOptions = {
  shows,
  // Who the children are hardly changes while one looks at them.
  counts: shows.filter((topic) => topic !== 'children'),
  staleAfter: 0,
};
