import { observable, runInAction } from 'mobx';
import { safeParse } from 'valibot';
import type { DeviceStorage } from '#platform/storage.ts';
import { bool, int, list, type Read, text } from '#service/reply.ts';
import {
  Classroom,
  CommentCriterion,
  Employee,
  Holiday,
  LoginResult,
  SchoolOption,
} from './records';

/** All that the app keeps on the device, and how each value is read back. */
const stored = {
  isLoginKey: bool,
  tokenKey: text,
  refreshTokenKey: text,
  refreshTokenTimeOut: int,
  createdDateRefreshTokenKey: text,
  cacheInfoLogin: LoginResult,
  cacheUsername: text,
  cacheTeacherInfo: Employee,
  classroomAssignment: Classroom,
  cacheAllClass: list(Classroom),
  cacheDbOption: SchoolOption,
  cacheHolidayList: list(Holiday),
  cacheCommentCriteria: list(CommentCriterion),
  modeType: int,
  deviceToken: text,
  deviceId: text,
  isFirstShowIntro: bool,
  isOpenNativeView: bool,
  cacheIsShowOneTimePerDay: text,
  cacheCheckUpdate: text,
  cacheIsShow2011Congratulation: bool,
  cacheMedicineGroupType: int,
};

export type StorageKey = keyof typeof stored;
export type Stored<Key extends StorageKey> = Read<(typeof stored)[Key]>;

/**
 * The app's own values, observable, in memory and on the device. A value that is damaged or of
 * another kind counts as absent.
 */
export class AppStorage {
  readonly #device: DeviceStorage;
  readonly #values = observable.map<string, unknown>(undefined, { deep: false });

  constructor(device: DeviceStorage) {
    this.#device = device;
    for (const [key, value] of Object.entries(device.readAll())) {
      const json = parseJson(value);
      if (!isStorageKey(key) || json === undefined) continue;
      const read = safeParse(stored[key], json);
      if (read.success) this.#values.set(key, read.output);
    }
  }

  read<Key extends StorageKey>(key: Key): Stored<Key> | undefined {
    return this.#values.get(key) as Stored<Key> | undefined;
  }

  /** Nothing removes what was there. */
  write<Key extends StorageKey>(key: Key, value: Stored<Key> | undefined) {
    if (value === undefined) return this.remove(key);
    runInAction(() => this.#values.set(key, value));
    this.#device.write(key, JSON.stringify(value));
  }

  remove(key: StorageKey) {
    runInAction(() => this.#values.delete(key));
    this.#device.remove(key);
  }

  /** Removes everything but the values under these keys. */
  erase(...kept: StorageKey[]) {
    for (const key of Object.keys(stored).filter(isStorageKey)) {
      if (!kept.includes(key)) this.remove(key);
    }
  }
}

function isStorageKey(key: string): key is StorageKey {
  return Object.hasOwn(stored, key);
}

function parseJson(value: string): unknown {
  try {
    return JSON.parse(value);
  } catch {
    return undefined;
  }
}
