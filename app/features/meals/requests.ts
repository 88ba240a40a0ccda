/*
 * Puts the questions and changes about meals to the service: menus, notes, marks, figures and
 * photos. Adding photos takes two calls, an upload and then an attach that gets the upload's
 * answer as its body, so that a failed second step can be repeated without uploading again.
 * `momentOf` and `dayOf` build the queries that name a meal, each with its own form of the date.
 */
import { literal } from 'valibot';
import { DAY, TIME } from '#service/date-forms.ts';
import { known } from '#service/groups.ts';
import { anything, list, record, text } from '#service/reply.ts';
import type { Service } from '#service/service.ts';
import { uploadKind, uploadPhoto, uploadPhotos } from '#service/uploads.ts';
import { formatDate } from '#text/dates.ts';
import { ClassroomMealSummary, DayMeal, MealLedgerEntry, type MealStatus } from './records';

const SCHOOL = 'teacher-mobile';
const PATH = `${SCHOOL}/Meals`;

export interface ClassDay {
  classroomId: string;
  date: Date;
}

export interface ClassMeal extends ClassDay {
  mealId: string;
}

export interface Menu {
  meals: readonly DayMeal[];
  /** What the class has noted on its portions. */
  note: string;
}

/**
 * This `Description` is the note of the class for the whole day; each meal carries another one of
 * its own.
 */
const DailyMealMenu = record({ MealDatas: list(DayMeal), Description: text });

export async function fetchMenu(
  service: Service,
  { classroomId, date }: ClassDay,
  signal?: AbortSignal,
): Promise<Menu> {
  const query = { filterDate: formatDate(date, DAY), classroomId };
  const options = { query, reply: DailyMealMenu, signal };
  const menu = await service.get('business', `${PATH}/GetMealByDayV2`, options);
  // Fields left out become an empty list and an empty text, so callers can compare and merge the
  // note without checking for undefined.
  return { meals: menu.MealDatas ?? [], note: menu.Description ?? '' };
}

/** As the classic area knows it: with one photo of each meal, and no note. */
export async function fetchClassicMenu(
  service: Service,
  { classroomId, date }: ClassDay,
  signal?: AbortSignal,
): Promise<Menu> {
  const query = { filterDate: formatDate(date, DAY), classroomId };
  // Here the reply is the bare list of meals, not a record around it.
  const options = { query, reply: list(DayMeal), signal };
  return { meals: await service.get('business', `${PATH}/GetMealByDay`, options), note: '' };
}

/**
 * Replaces the whole note, so a caller must first merge in what others wrote. `PortionNote` reads
 * the note before this call, and can read it again to learn whether a save without an answer has
 * arrived.
 */
export function saveNote(
  service: Service,
  { classroomId, date }: ClassDay,
  Description: string,
): Promise<unknown> {
  const model = { MealDate: formatDate(date, DAY), Description, classroomId, State: 1 };
  const body = { model, ReturnRecord: true };
  return service.post('business', `${SCHOOL}/MealClassrooms`, { body });
}

/** Everybody of a class, with or without a mark. */
export function fetchLedger(
  service: Service,
  meal: ClassMeal,
  signal?: AbortSignal,
): Promise<MealLedgerEntry[]> {
  const options = { query: momentOf(meal), reply: list(MealLedgerEntry), signal };
  return service.get('business', `${PATH}/MealLedgers`, options);
}

export interface MealMark {
  studentId: string;
  status: MealStatus;
  /** Sent again under the same one, it is done once. */
  name: string;
}

/**
 * The mark travels in the query, without a body. The reply must be exactly `true`; another answer
 * does not fit the schema. To repeat a mark, keep its `name`, since a new one makes it a new
 * request.
 */
export function markMeal(
  service: Service,
  meal: ClassMeal,
  { studentId, status, name }: MealMark,
): Promise<unknown> {
  const { mealId, mealDate } = momentOf(meal);
  return service.post('business', `${PATH}/MealLedger`, {
    query: { studentId, mealId, mealDate, status },
    reply: literal(true),
    name,
  });
}

/** The figures of all classes. */
export function fetchMealByClass(
  service: Service,
  meal: Omit<ClassMeal, 'classroomId'>,
  signal: AbortSignal,
): Promise<ClassroomMealSummary[]> {
  const query = momentOf({ ...meal, classroomId: '' });
  const options = { query, reply: list(ClassroomMealSummary), signal };
  return service.get('business', `${PATH}/Classroom`, options);
}

/**
 * Differs from `dayOf` in the form of the date alone. The ledger, the marks and the figures by
 * class go through here, the photo calls through `dayOf`.
 */
function momentOf({ classroomId, mealId, date }: ClassMeal) {
  return { classroomId, mealId, mealDate: formatDate(date, TIME) };
}

/** What the file service answers is passed on unread. */
export function uploadMealPhotos(service: Service, photos: readonly File[]): Promise<unknown> {
  return uploadPhotos(service, uploadKind.meal, photos, anything);
}

/**
 * `uploaded` is what `uploadMealPhotos` returned, so that call has to succeed first.
 */
export function addPhotos(service: Service, meal: ClassMeal, uploaded: unknown): Promise<unknown> {
  return attach(service, 'UploadMealPictureV2', meal, uploaded);
}

/**
 * The photo's id goes out as `fileName`. It may be undefined in a `MealPhoto`, so it passes
 * through `known` first.
 */
export function removePhoto(service: Service, meal: ClassMeal, id: string | undefined) {
  return remove(service, 'MealPictureV2', { ...dayOf(meal), fileName: known(id) });
}

/** The classic area has one photo of a meal; a new one takes its place. */
export async function uploadOnlyPhoto(service: Service, [photo]: readonly File[]) {
  // An empty list gives undefined without a request.
  return photo && uploadPhoto(service, uploadKind.meal, photo, anything);
}

export function setOnlyPhoto(service: Service, meal: ClassMeal, uploaded: unknown) {
  return attach(service, 'UploadMealPicture', meal, uploaded);
}

/**
 * Needs no photo id: with one photo to a meal, the meal, day and class are enough to name it.
 */
export function removeOnlyPhoto(service: Service, meal: ClassMeal) {
  return remove(service, 'MealPicture', dayOf(meal));
}

function dayOf({ classroomId, mealId, date }: ClassMeal) {
  return { mealId, mealDate: formatDate(date, DAY), classroomId };
}

function attach(service: Service, path: string, meal: ClassMeal, body: unknown) {
  // Takes `mealId` out and sends it as `meaId`; the day and the class stay as `dayOf` made them.
  const { mealId: meaId, ...query } = dayOf(meal);
  const options = { query: { meaId, ...query }, body };
  return service.post('business', `${PATH}/${path}`, options);
}

/** The service wants the same in the address and in the body. */
function remove(service: Service, path: string, query: Record<string, string>) {
  return service.delete('business', `${PATH}/${path}`, { query, body: query });
}
