import { makeAutoObservable } from 'mobx';
import type { Host } from '#platform/host.ts';
import { readServerTime, weekdayOf } from '#text/dates.ts';
import {
  classifyDay,
  dayOffLabel,
  type EDayType,
  type HolidayRange,
  weekendWeekdays,
} from '#text/days.ts';
import type { AppStorage } from './app-storage';
import { hostClassroom } from './host-records';
import { isModuleAllowed, type PermissionModule } from './permissions';
import {
  type Classroom,
  EAttendanceMethod,
  EClassType,
  type Employee,
  type LoginResult,
  type SchoolOption,
  type TokenRefreshResult,
  WHOLE_SCHOOL_ID,
  wholeSchool,
} from './records';
import { type AppMode, appModeOf } from './roles';

/** Who is signed in, with their school and class. All of it lives in the storage. */
export class Session {
  constructor(
    readonly storage: AppStorage,
    private readonly host: Host,
  ) {
    makeAutoObservable<this, 'host'>(this, { storage: false, host: false }, { autoBind: true });
  }

  /** When the device has lost the record of who it is, nobody is. */
  get isLoggedIn(): boolean {
    const { storage } = this;
    return storage.read('isLoginKey') === true && storage.read('cacheInfoLogin') !== undefined;
  }

  /** Who is signed in at which school; empty for nobody. */
  get account(): string {
    const { UserId, TenantId } = this.login.User ?? {};
    return this.isLoggedIn ? `${UserId} at ${TenantId}` : '';
  }

  get token(): string {
    return this.storage.read('tokenKey') || this.login.Token || '';
  }

  get refreshToken(): string {
    return this.storage.read('refreshTokenKey') || this.login.RefreshToken || '';
  }

  /** In seconds; 0 when it isn't known. */
  get tokenLife(): number {
    return this.storage.read('refreshTokenTimeOut') ?? this.login.TokenTimeout ?? 0;
  }

  get login(): LoginResult {
    return this.storage.read('cacheInfoLogin') ?? {};
  }

  get tenantId(): string | undefined {
    return this.login.User?.TenantId;
  }

  get teacher(): Employee {
    return this.storage.read('cacheTeacherInfo') ?? {};
  }

  /** Whether teacher and school have been read since the sign-in. */
  get isComplete(): boolean {
    const { storage } = this;
    return !!storage.read('cacheTeacherInfo') && !!storage.read('cacheDbOption');
  }

  get mode(): AppMode {
    const login = this.storage.read('cacheInfoLogin');
    return appModeOf(login, this.teacher, this.storage.read('modeType'));
  }

  isModuleAllowed(module: PermissionModule): boolean {
    return isModuleAllowed(this.login, module);
  }

  /** The classes that the teacher teaches, the whole school first. */
  get classes(): Classroom[] {
    return this.teacher.ClassroomTeachingAssignment ?? [];
  }

  /** The class that the screens work on; without any class a record without fields. */
  get classroom(): Classroom {
    return this.storage.read('classroomAssignment') ?? this.classes[0] ?? {};
  }

  /** The classes of the whole school, as the last home screen has read them. */
  schoolClasses({ subClasses = false } = {}): Classroom[] {
    const all = this.storage.read('cacheAllClass') ?? [];
    return subClasses ? all : all.filter(isMainClass);
  }

  /** What a class picker of a manager offers. */
  schoolClassChoices(options?: { subClasses?: boolean }): Classroom[] {
    return [wholeSchool, ...this.schoolClasses(options)];
  }

  /** What the school has decided; empty until it is known. */
  get options(): SchoolOption {
    return this.storage.read('cacheDbOption') ?? {};
  }

  get attendanceMethod(): EAttendanceMethod {
    return this.options.AttendanceSetup ?? EAttendanceMethod.noUseImage;
  }

  /** The weekdays without school, Monday 1 to Sunday 7. */
  get weekendDays(): number[] {
    return weekendWeekdays(this.options.LearningTime);
  }

  isWeekend(date: Date): boolean {
    return this.weekendDays.includes(weekdayOf(date));
  }

  get holidays(): HolidayRange[] {
    return (this.storage.read('cacheHolidayList') ?? []).map((holiday) => ({
      name: holiday.HolidayName,
      start: readServerTime(holiday.FromDate),
      end: readServerTime(holiday.ToDate),
    }));
  }

  dayType(date: Date): EDayType {
    return classifyDay(date, this.holidays, this.weekendDays);
  }

  /** The name of a day off; nothing on a school day. */
  dayOffLabel(date: Date): string | undefined {
    return dayOffLabel(date, this.holidays, this.weekendDays);
  }

  selectClass(classroom: Classroom) {
    // Each class has its own reminder of the day.
    this.storage.remove('cacheIsShowOneTimePerDay');
    this.storage.write('classroomAssignment', classroom);
    this.host.call('selectedClassAssignment', hostClassroom(classroom));
  }

  /** Keeps a new record of the teacher, and the current class only while it is one of hers. */
  saveTeacher(teacher: Employee) {
    const classes = wholeSchoolFirst(teacher.ClassroomTeachingAssignment ?? []);
    this.storage.write('cacheTeacherInfo', { ...teacher, ClassroomTeachingAssignment: classes });
    const current = this.storage.read('classroomAssignment');
    const known = classes.find(({ ClassroomId }) => ClassroomId === current?.ClassroomId);
    const [first] = classes;
    // It may have another name by now.
    if (known)
      this.storage.write('classroomAssignment', { ...current, ClassName: known.ClassName });
    else if (first) this.selectClass(first);
    else this.storage.remove('classroomAssignment');
  }

  /** A whole new session: after a sign-in, a silent one or a change of school. */
  saveLogin(login: LoginResult) {
    const { storage } = this;
    storage.remove('tokenKey');
    storage.remove('refreshTokenKey');
    storage.write('cacheInfoLogin', login);
    this.saveTokens({ ...login, AccessToken: login.Token });
    storage.write('isLoginKey', true);
  }

  /** New tokens of the same session. What is missing among them stays as it was. */
  saveTokens({ AccessToken, RefreshToken, TokenTimeout = 0 }: TokenRefreshResult) {
    const { storage } = this;
    if (AccessToken) storage.write('tokenKey', AccessToken);
    if (RefreshToken) {
      storage.write('refreshTokenKey', RefreshToken);
      storage.remove('renewalName');
      storage.write('createdDateRefreshTokenKey', new Date().toISOString());
    }
    if (TokenTimeout > 0) storage.write('refreshTokenTimeOut', TokenTimeout);
  }
}

export function isMainClass({ ClassType = EClassType.mainClass }: Classroom): boolean {
  return ClassType !== EClassType.subClass;
}

export function wholeSchoolFirst(classes: Classroom[]): Classroom[] {
  const isWhole = (one: Classroom) => one.ClassroomId === WHOLE_SCHOOL_ID;
  return [...classes.filter(isWhole), ...classes.filter((one) => !isWhole(one))];
}
