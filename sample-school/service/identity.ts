import type { SampleSchool } from '..';
import { firstSchoolOf } from '../account/schools';
import type { User } from './user';

/** Finds a user by account name, phone number or e-mail address. */
export function findUser(sample: SampleSchool, name: string | null | undefined): User | undefined {
  const wanted = name?.trim().toLowerCase();
  return sample.users.find((user) => {
    const { UserName, PhoneNumber, Email } = identityOf(sample, user);
    return [UserName, PhoneNumber, Email].includes(wanted ?? '');
  });
}

/** The user as the identity service knows them. */
export function identityOf(sample: SampleSchool, { id, account }: User) {
  const { PhoneNumber, Email, FirstName, LastName, Gender, DateOfBirth } = firstSchoolOf(
    sample,
    account,
  ).employeeWith(account);
  return {
    Id: id,
    UserName: account.userName,
    PhoneNumber,
    Email,
    FirstName,
    LastName,
    Gender,
    BirthDay: DateOfBirth,
  };
}
