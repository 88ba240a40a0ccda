import { type Account, accounts, Role } from './account/accounts';
import { guid } from './data/chance';
import { type Group, makeMainClasses, makeSubClasses } from './data/classes';
import { type Day, dateOf, dayOf } from './data/days';
import { type Child, type Classroom, type Employee, makeEmployee } from './data/people';
import { picture } from './data/pictures';
import { makeHolidays, makeOptions, weekday } from './data/rules';
import { refusal } from './service/refusal';

/** Stands for all classes of a school. */
export const WHOLE_SCHOOL: Classroom = {
  ClassroomId: '00000000-0000-0000-0000-000000000000',
  ClassName: 'Toàn trường',
  ClassType: 1,
};

/**
 * One school with all who belong to it. Its records have the names and forms in which the service
 * sends them, so that a reply is a record or a choice of its fields.
 */
export class School {
  readonly id: string;
  readonly picture: string;
  readonly classrooms: Classroom[];
  readonly children: Child[];
  readonly staff: Employee[];
  readonly holidays;
  readonly options;
  readonly #groups: Map<string, Group>;

  constructor(
    readonly name: string,
    readonly address: string,
    /** Its place among the schools of an account. */
    index: number,
    size: number,
    readonly now: () => Date,
  ) {
    this.id = guid('school', index);
    this.picture = picture('school', this.id);
    const mainClasses = makeMainClasses(this.id, size, now());
    this.children = mainClasses.flatMap(({ children }) => children);
    const subClasses = makeSubClasses(this.id, this.children);
    const groups = [...mainClasses, ...subClasses];
    this.#groups = new Map(groups.map((group) => [group.classroom.ClassroomId, group]));
    this.classrooms = groups.map(({ classroom }) => classroom);
    this.holidays = makeHolidays(this.id, now());
    this.options = makeOptions(index, now());
    this.staff = [
      ...this.#staffWithAccounts(index, [...mainClasses.slice(0, 2), ...subClasses.slice(0, 1)]),
      ...mainClasses.map(({ classroom }) =>
        makeEmployee(guid(classroom.ClassroomId, 'teacher'), Role.teacher, [classroom], now()),
      ),
    ];
  }

  get today(): Day {
    return dayOf(this.now());
  }

  classroom(id: string): Classroom {
    return id === WHOLE_SCHOOL.ClassroomId ? WHOLE_SCHOOL : this.#group(id).classroom;
  }

  /** The children of a main class, of a sub class or of the whole school. */
  childrenOf(classroomId: string): readonly Child[] {
    return classroomId === WHOLE_SCHOOL.ClassroomId
      ? this.children
      : this.#group(classroomId).children;
  }

  child(id: string): Child {
    const found = this.children.find(({ StudentId }) => StudentId === id);
    if (!found) throw refusal(404, `No child "${id}" at ${this.name}`);
    return found;
  }

  employeeWith(account: Account): Employee {
    const found = this.staff.find(({ EmployeeId }) => EmployeeId === employeeId(account));
    if (!found) throw refusal(404, `${account.userName} does not work at ${this.name}`);
    return found;
  }

  holidayOn(day: Day) {
    return this.holidays.find(
      ({ FromDate, ToDate }) => FromDate.slice(0, 10) <= day && day <= ToDate.slice(0, 10),
    );
  }

  isSchoolDay(day: Day): boolean {
    return this.options.LearningTime.includes(weekday(dateOf(day))) && !this.holidayOn(day);
  }

  #group(classroomId: string): Group {
    const found = this.#groups.get(classroomId);
    if (!found) throw refusal(404, `No class "${classroomId}" at ${this.name}`);
    return found;
  }

  #staffWithAccounts(index: number, taught: Group[]): Employee[] {
    return accounts.flatMap((account) => {
      const role = account.roles[index];
      if (!role) return [];
      const classes =
        role === Role.teacher
          ? taught.map(({ classroom }) => classroom)
          : [...this.classrooms, WHOLE_SCHOOL];
      return makeEmployee(
        employeeId(account),
        role,
        account.withoutClass ? [] : classes,
        this.now(),
      );
    });
  }
}

/** The same at every school, and with it name and face. */
function employeeId({ userName }: Account): string {
  return guid('employee', userName);
}

/**
 * What a feature keeps for each school: made when first asked for, gone with the school. Other
 * features may ask for it too.
 */
export function perSchool<Data>(make: (school: School) => Data): (school: School) => Data {
  const kept = new WeakMap<School, Data>();
  return (school) => {
    const data = kept.get(school) ?? make(school);
    kept.set(school, data);
    return data;
  };
}
