import { observable, runInAction } from 'mobx';
import { safeParse } from 'valibot';
import type { DeviceStorage } from '#platform/storage.ts';
import { bool, int, list, type Read, text } from '#service/reply.ts';
import {
  Classroom,
  Classrooms,
  CommentCriterion,
  Employee,
  Holiday,
  LoginResult,
  OpenPayment,
  SchoolOption,
} from './records';

/** All that the app keeps on the device, and how each value is read back. */
const stored = {
  isLoginKey: bool,
  tokenKey: text,
  refreshTokenKey: text,
  refreshTokenTimeOut: int,
  createdDateRefreshTokenKey: text,
  renewalName: text,
  cacheInfoLogin: LoginResult,
  cacheUsername: text,
  cacheTeacherInfo: Employee,
  classroomAssignment: Classroom,
  cacheAllClass: Classrooms,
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
  openPayments: list(OpenPayment),
};

type StorageKey = keyof typeof stored;
const allKeys = Object.keys(stored) as StorageKey[];
type Stored<Key extends StorageKey> = Read<(typeof stored)[Key]>;

/**
 * The app's own values, observable, in memory and on the device. A value that is damaged or of
 * another kind counts as absent.
 */
export class AppStorage {
  readonly #device: DeviceStorage;
  readonly #values = observable.map<string, unknown>(undefined, { deep: false });
  /** What the device was last seen to keep. */
  #kept: Record<string, string> = {};

  constructor(device: DeviceStorage) {
    this.#device = device;
    this.refresh();
  }

  /** Takes over what another window of the app has changed on the device. */
  refresh() {
    const found = this.#device.readAll();
    const changed = allKeys.filter((key) => found[key] !== this.#kept[key]);
    this.#kept = found;
    runInAction(() => {
      for (const key of changed) {
        const json = parseJson(found[key]);
        const read = safeParse(stored[key], json);
        if (json !== undefined && read.success) this.#values.set(key, read.output);
        else this.#values.delete(key);
      }
    });
  }

  /** Does the work while no other window does any of this kind. */
  alone<T>(kind: string, work: () => Promise<T>): Promise<T> {
    return this.#device.alone(kind, work);
  }

  read<Key extends StorageKey>(key: Key): Stored<Key> | undefined {
    return this.#values.get(key) as Stored<Key> | undefined;
  }

  /** Nothing removes what was there. */
  write<Key extends StorageKey>(key: Key, value: Stored<Key> | undefined) {
    if (value === undefined) return this.remove(key);
    runInAction(() => this.#values.set(key, value));
    const json = JSON.stringify(value);
    if (this.#device.write(key, json)) this.#kept[key] = json;
  }

  remove(key: StorageKey) {
    runInAction(() => this.#values.delete(key));
    this.#device.remove(key);
    delete this.#kept[key];
  }

  /** Removes everything but the values under these keys, at once: nobody sees half a session. */
  erase(...kept: StorageKey[]) {
    runInAction(() => {
      for (const key of allKeys) {
        if (!kept.includes(key)) this.remove(key);
      }
    });
  }
}

function parseJson(value: string | undefined): unknown {
  try {
    return value && JSON.parse(value);
  } catch {
    return undefined;
  }
}
