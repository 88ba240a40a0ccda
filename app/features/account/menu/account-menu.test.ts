/*
 * Checks what the account menu offers to different people: places of work, features, a change of
 * role, and feedback by e-mail. menuOf builds a person from a few traits by writing login, teacher
 * record and chosen role straight into the session and storage, then makes the menu on top. The
 * tables therefore vary three things: the role she holds, the role she works in, and whether she
 * belongs to the newer area.
 */
import { describe, expect, test, vi } from 'vitest';
import { EmployeeRoleKind } from '#session/records.ts';
import { ModeType } from '#session/roles.ts';
import { testApp } from '#test-app.ts';
import { AccountMenu } from './account-menu';

interface Person {
  role: keyof typeof EmployeeRoleKind;
  /** Works in the newer area when she teaches. */
  newer?: boolean;
  /**
   * The role she has switched to; left out, the role she holds decides.
   */
  worksAs?: keyof typeof ModeType;
  /**
   * Names of classes, which menuOf uses as their ids, too, so they must differ from each other.
   */
  classes?: string[];
}

function menuOf({ role, newer = false, worksAs, classes = [] }: Person) {
  const { app, school, calls } = testApp();
  const login = school.sessionOf('teacher');
  // AbTesting is what puts a teacher in the newer area; the rest of the login stays as the made-up
  // school gives it.
  app.session.saveLogin({ ...login, AbTesting: newer });
  app.session.saveTeacher({
    Role: { RoleName: 'Cô giáo', DictionaryKey: EmployeeRoleKind[role] },
    ClassroomTeachingAssignment: classes.map((ClassName) => ({
      ClassroomId: ClassName,
      ClassName,
    })),
  });
  app.storage.write('modeType', worksAs && ModeType[worksAs]);
  app.storage.write('cacheUsername', 'teacher');
  return { app, calls, menu: new AccountMenu(app) };
}

const SCHOOL = 'Mầm non Hoa Sen';

describe('who sees which places of work, and who may change the role', () => {
  // Each row gives the person, the labels in their order, and whether the role may change. In the
  // newer area a class named A1 is shown as "Lớp A1", while "Lớp Chồi" already has its title and
  // gets no second one. A principal who isn't working as a teacher sees the school alone, even
  // with a class assigned.
  const cases: [Person, string[], boolean][] = [
    [{ role: 'teacher' }, ['Chọn trường'], false],
    [{ role: 'attendanceOfficer' }, ['Chọn trường'], false],
    [{ role: 'admin', worksAs: 'teacher' }, ['Chọn trường', 'Chuyển vai trò Quản lý'], true],
    [{ role: 'principal', worksAs: 'teacher' }, ['Chọn trường', 'Chuyển vai trò Quản lý'], true],
    [{ role: 'mediaStaff', worksAs: 'teacher' }, ['Chọn trường', 'Chuyển vai trò Quản lý'], true],
    [{ role: 'teacher', newer: true }, [SCHOOL], false],
    [{ role: 'teacher', newer: true, classes: ['A1'] }, [SCHOOL, 'Lớp A1'], false],
    [{ role: 'teacher', newer: true, classes: ['Lớp Chồi'] }, [SCHOOL, 'Lớp Chồi'], false],
    [{ role: 'principal', newer: true, worksAs: 'teacher' }, [SCHOOL], true],
    [{ role: 'mediaStaff', newer: true, worksAs: 'teacher' }, [SCHOOL], true],
    [{ role: 'principal', newer: true, classes: ['A1'] }, [SCHOOL], true],
    [{ role: 'mediaStaff' }, [SCHOOL], true],
  ];
  test.each(cases)('%j', (person, workplace, mayChangeRole) => {
    const { menu } = menuOf(person);
    expect(menu.workplace.map(({ label }) => label)).toEqual(workplace);
    expect(menu.mayChangeRole).toBe(mayChangeRole);
  });
});

test('only the classic area changes the password; all else is the same everywhere', () => {
  // Makes a new app for each person, so that nothing written for one carries over to the next.
  const labelsFor = (person: Person) => menuOf(person).menu.features.map(({ label }) => label);
  const everywhere = [
    'Xác thực 2 bước',
    'Góp ý với nhà phát triển',
    'Thông tin sản phẩm',
    'Chính sách lưu trữ video/ảnh',
    'Cập nhật dữ liệu',
  ];
  expect(labelsFor({ role: 'teacher' })).toEqual(['Đổi mật khẩu', ...everywhere]);
  expect(labelsFor({ role: 'teacher', newer: true })).toEqual(everywhere);
  // She isn't in the newer area either, yet has no password entry: the area of her current role
  // decides, not the flag alone.
  expect(labelsFor({ role: 'principal' })).toEqual(everywhere);
});

// The change goes back and forth between two roles. Media staff go to teacher when they work as
// themselves, and back to mediaStaff when they work as a teacher. The flag picks the kind of
// teacher: a principal becomes teacher without it and teacherNew with it.
test.each([
  [{ role: 'principal' }, 'teacher'],
  [{ role: 'principal', newer: true }, 'teacherNew'],
  [{ role: 'admin', worksAs: 'teacher' }, 'facilityManagement'],
  [{ role: 'mediaStaff' }, 'teacher'],
  [{ role: 'mediaStaff', worksAs: 'teacher' }, 'mediaStaff'],
] satisfies [Person, string][])('%j changes the role to %s', (person, mode) => {
  const { app, menu } = menuOf(person);
  menu.changeRole();
  expect(app.mode).toBe(mode);
  // The new role starts from the home route alone, with no page of the former role left beneath.
  expect(app.navigator.pages.map(({ name }) => name)).toEqual(['/bridgeScreenChangeMode']);
});

describe('feedback', () => {
  test('tells who writes and on what device', async () => {
    const { app, menu } = menuOf({ role: 'teacher' });
    const writeMail = vi.spyOn(app.platform.device, 'writeMail');
    await menu.features.find(({ label }) => label.startsWith('Góp ý'))?.open();
    // The device gets the whole message as one address. Parsed as a URL, its parameters come out
    // decoded and can be compared as plain text.
    const mail = new URL(writeMail.mock.calls[0]?.[0] ?? '');
    // In the subject the user name and the device's name stand together without a space: "teacher"
    // and "Phone 1" give "teacherPhone 1".
    expect(Object.fromEntries(mail.searchParams)).toEqual({
      subject: 'Góp ý cho ứng dụng OVAN Giáo viên gửi từ tài khoản teacherPhone 1',
      body: 'Thông tin thiết bị: Phone 1\nThông tin phiên bản hệ điều hành: System 2',
    });
    expect(app.toasts.toast).toBeUndefined();
  });

  test('says so when the device writes no e-mails', async () => {
    const { app, menu } = menuOf({ role: 'teacher' });
    // writeMail doesn't fail here but resolves to false, and the menu has to turn that answer into
    // a toast.
    vi.spyOn(app.platform.device, 'writeMail').mockResolvedValue(false);
    await menu.features.find(({ label }) => label.startsWith('Góp ý'))?.open();
    expect(app.toasts.toast?.text).toBe('Bạn không thể gửi phản hồi từ thiết bị này');
  });
});
