/*
 * Builds the records of children, their parents and employees. Nearly every detail is drawn from
 * the person's id together with a word for that detail, so the same id gives the same person, and
 * a new detail with its own word leaves the others alone. Dates also depend on the moment passed
 * in.
 */
import { subDays, subYears } from 'date-fns';
import { Role } from '../account/accounts';
import { between, draw, guid, pick } from './chance';
import { dayOf } from './days';
import { FEMALE, MALE, nameOfAdult, nameOfChild } from './names';
import { picture } from './pictures';

export interface Classroom {
  ClassroomId: string;
  ClassName: string;
  ClassType: number;
}

/**
 * Both types follow what the functions return, so a field added there is at once part of the type.
 */
export type Child = ReturnType<typeof makeChild>;
export type Employee = ReturnType<typeof makeEmployee>;

const STREETS = ['Láng Hạ', 'Kim Mã', 'Đội Cấn', 'Cầu Giấy', 'Thái Hà', 'Giảng Võ', 'Xã Đàn'];

/**
 * The Record type demands a name for every role, so a new role without one does not compile.
 */
const ROLE_NAMES: Record<Role, string> = {
  [Role.admin]: 'Quản trị viên',
  [Role.principal]: 'Hiệu trưởng',
  [Role.teacher]: 'Giáo viên',
  [Role.medicalStaff]: 'Nhân viên y tế',
  [Role.nutritionOfficer]: 'Nhân viên dinh dưỡng',
  [Role.attendanceOfficer]: 'Nhân viên điểm danh',
  [Role.mediaStaff]: 'Nhân viên truyền thông',
};

export function makeChild(
  StudentId: string,
  number: number,
  classroom: Classroom,
  birthday: Date,
  now: Date,
) {
  // Comes first, since the name and the avatar depend on it.
  const Gender = draw(StudentId, 'gender') < 0.5 ? FEMALE : MALE;
  // The number chooses the names; the id only decides whether there is a nickname.
  const name = nameOfChild(number, Gender, StudentId);
  // Passed on to the father, who shares the child's family name. The mother gets undefined, so
  // nameOfAdult draws one for her.
  const [family] = name.FullName.split(' ');
  const address = `${between(1, 300, StudentId, 'house')} ${pick(STREETS, StudentId)}`;
  return {
    StudentId,
    StudentCode: `HS${digits(6, StudentId, 'code')}`,
    ...name,
    Gender,
    DateOfBirth: midnight(birthday),
    StudentAvatar: picture(Gender === MALE ? 'boy' : 'girl', StudentId),
    ClassroomId: classroom.ClassroomId,
    ClassName: classroom.ClassName,
    Address: address,
    PermanentAddress: address,
    Status: 1,
    StartDate: midnight(subYears(now, 1)),
    Family: [makeParent(StudentId, 'Mẹ', undefined, now), makeParent(StudentId, 'Bố', family, now)],
  };
}

function makeParent(
  StudentId: string,
  RelationshipName: 'Mẹ' | 'Bố',
  family: string | undefined,
  now: Date,
) {
  const isMother = RelationshipName === 'Mẹ';
  // Differs between the two parents of a child, and serves as the key for their name, phone number
  // and age.
  const StudentFamilyId = guid(StudentId, RelationshipName);
  return {
    StudentFamilyId,
    StudentId,
    RelationshipKey: isMother ? 1 : 2,
    RelationshipName,
    FullName: nameOfAdult(isMother ? FEMALE : MALE, StudentFamilyId, family).FullName,
    PhoneNumber: phoneNumber(StudentFamilyId),
    DateOfBirth: midnight(subDays(now, between(25 * 365, 42 * 365, StudentFamilyId, 'age'))),
    IsMainContact: isMother,
  };
}

/**
 * The list of classes is kept in the record as it is, not copied, so a later change to it shows in
 * the employee too.
 */
export function makeEmployee(EmployeeId: string, role: Role, classes: Classroom[], now: Date) {
  const Gender = draw(EmployeeId, 'gender') < 0.85 ? FEMALE : MALE;
  // Made from the role alone: all employees with the same role share one RoleId.
  const RoleId = guid('role', role);
  return {
    EmployeeId,
    EmployeeAvatar: picture(Gender === MALE ? 'man' : 'woman', EmployeeId),
    ...nameOfAdult(Gender, EmployeeId),
    Gender,
    DateOfBirth: midnight(subDays(now, between(22 * 365, 55 * 365, EmployeeId, 'age'))),
    PhoneNumber: phoneNumber(EmployeeId),
    Email: `${EmployeeId.slice(0, 6)}@school.example`,
    Status: 1,
    RoleId,
    Role: { RoleId, RoleName: ROLE_NAMES[role], IsSystem: true, DictionaryKey: role },
    ClassroomTeachingAssignment: classes,
  };
}

/** Begins with 010, which nobody has, so that the app's links ring no stranger. */
function phoneNumber(key: string): string {
  return `010${digits(7, key, 'phone')}`;
}

/**
 * The highest draw has exactly count digits and lower ones are padded: 42 with six digits becomes
 * "000042". Two keys can draw the same number, so the result is no unique id.
 */
function digits(count: number, ...keys: string[]): string {
  return String(between(0, 10 ** count - 1, ...keys)).padStart(count, '0');
}

/**
 * Drops the time of day and writes the local calendar day without a zone.
 */
function midnight(date: Date): string {
  return `${dayOf(date)}T00:00:00`;
}
