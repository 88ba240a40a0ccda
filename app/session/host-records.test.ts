/*
 * Compares the converted records with what the host is to get, above all where null, a missing key
 * and an empty list differ.
 */
import { expect, test } from 'vitest';
import { hostClassroom, hostLogin, hostOptions, hostTeacher } from './host-records';

test('the host gets every field, an absent one as null', () => {
  expect(
    hostLogin({ Token: 'a', User: { UserName: 'lan', Roles: [{ DictionaryKey: 3 }] } }),
  ).toEqual({
    Token: 'a',
    RefreshToken: null,
    TokenTimeout: null,
    User: {
      UserName: 'lan',
      FullName: null,
      TavoId: null,
      UserId: null,
      TenantId: null,
      TenantName: null,
      Roles: [
        { RoleId: null, RoleName: null, Description: null, IsSystem: null, DictionaryKey: 3 },
      ],
    },
    Permission: null,
    AbTesting: null,
  });
  // ClassType is the one field here with a default: absent means a main class, 1, not null.
  expect(hostClassroom({})).toEqual({
    ClassroomId: null,
    ClassName: null,
    IsSelected: null,
    ClassType: 1,
  });
});

test('a teacher without classes and role has neither', () => {
  const teacher = hostTeacher({ FullName: 'Lan' });
  expect(teacher).toMatchObject({ FullName: 'Lan', Email: null });
  // Just the eleven plain fields: the classes and the role are left out as keys, not set to null.
  expect(Object.keys(teacher)).toHaveLength(11);
  // An empty list is still a list, so it stays instead of being left out.
  expect(hostTeacher({ ClassroomTeachingAssignment: [] }).ClassroomTeachingAssignment).toEqual([]);
});

test('the host has names of its own for the Saturday and for the way of taking attendance', () => {
  const options = hostOptions({ LearningSatuday: true, AttendanceSetup: 2, IsTagWarning: false });
  expect(options).toMatchObject({
    LearningSaturday: true,
    AttendanceMethod: 2,
    IsTagWarning: false,
  });
  // An option that was not given is null, while the false above stays false.
  expect(options.PostLoadOrder).toBeNull();
  expect(options).not.toHaveProperty('AttendanceSetup');
});
