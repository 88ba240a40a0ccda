/*
 * Keeps, for each school, the face photos and the face settings of its people. Both are made when
 * a person is first asked for, from the same initial poses, and kept in maps by person id. Callers
 * get the stored Map or array and change it directly. After the start the two are independent: a
 * new photo makes no setting, nor the other way round.
 */
import { addDays } from 'date-fns';
import { between, draw, guid } from '../data/chance';
import { dayOf } from '../data/days';
import { picture } from '../data/pictures';
import { perSchool, type School } from '../school';

/**
 * Order and number both matter: firstPoses takes its poses from the front, and isSetUp asks for as
 * many settings as there are names here.
 */
const MAIN_POSES = ['Frontal', 'Left', 'Right', 'Up', 'Down'];
export const POSES = [...MAIN_POSES, 'Other_1', 'Other_2', 'Other_3', 'Other_4', 'Other_5'];

/** The photos that the face service has of a person: their addresses by pose. */
export type FacePhotos = Map<string, string>;

/** What the school service notes of a photo. */
export interface FaceConfig {
  AttendanceFaceConfigId: string;
  StudentId: string;
  FaceType: string;
  Modified: string;
}

const photos = perSchool(() => new Map<string, FacePhotos>());
const configs = perSchool(() => new Map<string, FaceConfig[]>());

/** Most people are set up from the beginning, some half, some not at all. */
function firstPoses(id: string): string[] {
  // One draw decides: 0.05 gives no pose, 0.15 the first few, and 0.2 or more all five.
  const chance = draw(id, 'face');
  return MAIN_POSES.slice(0, chance < 0.12 ? 0 : chance < 0.2 ? between(1, 4, id, 'faces') : 5);
}

/**
 * Doesn't check that the person exists; an unknown id gets a Map as well. Callers that need a real
 * person have to check first, as knownAt does for the face service.
 */
export function facePhotosOf(school: School, personId: string): FacePhotos {
  const known = photos(school).get(personId);
  if (known) return known;
  const address = portraitOf(school, personId);
  const first = new Map(firstPoses(personId).map((pose) => [pose, address]));
  photos(school).set(personId, first);
  return first;
}

export function faceConfigsOf(school: School, personId: string): FaceConfig[] {
  const known = configs(school).get(personId);
  if (known) return known;
  // A few have photos of last year.
  const age = draw(personId, 'old face') < 0.1 ? 230 : between(20, 150, personId, 'face age');
  // The age in days is subtracted from the school's clock, not the computer's, and the time of day
  // is always eight o'clock.
  const Modified = `${dayOf(addDays(school.now(), -age))}T08:00:00`;
  const first = firstPoses(personId).map((FaceType) => ({
    AttendanceFaceConfigId: guid(personId, 'face', FaceType),
    StudentId: personId,
    FaceType,
    Modified,
  }));
  configs(school).set(personId, first);
  return first;
}

export function isSetUp(school: School, personId: string): boolean {
  return faceConfigsOf(school, personId).length >= MAIN_POSES.length;
}

/**
 * Children come before staff. An id that is neither, or a person without an avatar, gets a drawn
 * picture instead.
 */
function portraitOf({ children, staff }: School, id: string): string {
  const child = children.find(({ StudentId }) => StudentId === id);
  const employee = staff.find(({ EmployeeId }) => EmployeeId === id);
  return child?.StudentAvatar ?? employee?.EmployeeAvatar ?? picture('girl', id);
}
