/*
 * Plays through the app in a browser against a sample school, then checks the screen and, in most
 * tests, the school's own records too. The ids in school.sight.inView stand for whoever the camera
 * sees, so a test sets them before the photo that should find them. Delays put into school.faults
 * likewise have to be there before the tap whose request they slow down. A record is read once
 * where the screen has already confirmed the change, and polled where the request may still be on
 * its way.
 */
import { stripVietnameseAccents } from '#text/names.ts';
import type { SampleSchool } from '../sample-school';
import { Attendance, attendanceOn } from '../sample-school/attendance/attendance-days';
import { faceConfigsOf, facePhotosOf, isSetUp } from '../sample-school/face/faces';
import { conversationsOf } from '../sample-school/messages/conversations';
import { happens } from '../sample-school/notifications/news';
import { expect, test } from './app';
import { atRest, button, sheet, tap, top } from './on-screen';

/** The children of a class who are not marked today and whose faces are known. */
function unmarked({ schools }: SampleSchool, index = 1) {
  // The second school unless told otherwise; a sample with fewer schools falls back to its first.
  const school = schools[index] ?? schools[0];
  // Looks the status up anew at each call, so a test can ask again after tapping. The list of
  // children below is fixed when the helper runs and keeps those marked since.
  const statusOf = ({ StudentId }: { StudentId: string }) =>
    attendanceOn(school, school.child(StudentId), school.today).AttendanceStatus;
  const children = school
    .childrenOf(school.classrooms[0]?.ClassroomId ?? '')
    .filter((child) => statusOf(child) === Attendance.none)
    .filter(({ StudentId }) => facePhotosOf(school, StudentId).size > 0);
  return { school, children, statusOf };
}

test('one photo marks the children on it, in the classic area', async ({
  page,
  school,
  signIn,
}) => {
  const { children, statusOf } = unmarked(school);
  const [first, second, third, fourth, fifth] = children;
  // Five different children have a part: two on the photo, one put in by hand, one whose place
  // gets the stray tap, and one who moves into that place.
  if (!first || !second || !third || !fourth || !fifth) throw new Error('Too few are unmarked');
  school.sight.inView = [first.StudentId, second.StudentId];
  await signIn('face');
  await page.goto('/');
  await tap(page, 'Điểm danh');
  await tap(page, 'Điểm danh đến');
  await tap(page, 'Chụp ảnh');
  await expect(sheet(page).getByText(first.FullName)).toBeVisible();
  // The photo finds the first two; choosing the third puts her in the place of the first. So two
  // are still marked, but they are the second and the third, and the first stays at none.
  await tap(sheet(page), 'Thay đổi dữ liệu nhận diện');
  await sheet(page).getByText(third.FullName).tap();
  await tap(sheet(page), 'Xác nhận');
  await expect(page.getByText('Đã điểm danh cho 2 bé')).toBeVisible();
  const { none, atSchool } = Attendance;
  expect([first, second, third].map(statusOf)).toEqual([none, atSchool, atSchool]);

  // With nobody in view the sheet offers marking by hand. The first, fourth and fifth of these
  // children are still unmarked and thus listed.
  school.sight.inView = [];
  await tap(page, 'Chụp ảnh');
  await tap(sheet(page), 'Điểm danh');
  const next = sheet(page).getByText(fourth.FullName);
  // The place is measured just once, so the row must have stopped sliding before that.
  await atRest(next);
  const { x = 0, y = 0 } = (await next.boundingBox()) ?? {};
  await sheet(page).getByText(first.FullName).tap();
  // The next child has just moved away from under the thumb.
  await page.touchscreen.tap(x, y);
  // Once the first is marked, the fourth moves up and the fifth comes to where the fourth was. If
  // the stray tap counted, the fifth would be marked and gone from the list.
  await expect(sheet(page).getByText(fifth.FullName)).toBeVisible();
  await expect.poll(() => statusOf(first)).toBe(atSchool);
});

test('the camera is off under a page that a notification opens, also after a late answer', async ({
  page,
  school,
  host,
  signIn,
}) => {
  const { school: place, children, statusOf } = unmarked(school);
  const [child, other] = children;
  if (!child || !other) throw new Error('Too few children are unmarked');
  school.sight.inView = [child.StudentId];
  // Another child than the one on the photo, so that the message and the mark can't be confused.
  // It is written before the app opens; its id tells the notification what to show.
  const { StudentMessageId } = conversationsOf(place).parentWrites(other, 'Cô ơi');
  const news = { kind: 7, child: other, title: '', text: '', extra: { StudentMessageId } };
  await signIn('face');
  await page.goto('/');
  await tap(page, 'Điểm danh');
  await tap(page, 'Điểm danh đến');
  await tap(page, 'Chụp ảnh');
  // Holds the answer to the confirmation back for a second, so that the notification comes in
  // between.
  school.faults.add({ path: 'StatusInClass', delay: 1000 });
  await tap(sheet(page), 'Xác nhận');
  await host.call('DataFromNoti', JSON.stringify(happens(place, news)));
  await expect(top(page).getByText('Cô ơi')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Turning to another page must not lose the mark that was already sent.
  expect(statusOf(child)).toBe(Attendance.atSchool);
  // A video without a stream counts as off, and so does one whose tracks have all ended. The video
  // element itself must still be on the page beneath, or evaluate would wait for it in vain.
  const isOn = () =>
    page
      .locator('video')
      .evaluate(({ srcObject }: HTMLVideoElement) => !!(srcObject as MediaStream | null)?.active);
  expect(await isOn()).toBe(false);
  await page.goBack();
  // Asking for the camera again takes a moment, hence the poll.
  await expect.poll(isOn).toBe(true);
});

test("a child's face is set up photo by photo", async ({ page, school, signIn }) => {
  const place = school.schools[1];
  const children = place.childrenOf(place.classrooms[0]?.ClassroomId ?? '');
  const child = children.find(({ StudentId }) => !isSetUp(place, StudentId));
  if (!child) throw new Error('Every child is set up');
  // A child who is not set up may still have some photos, so the count is compared with this one
  // and not with zero.
  const before = faceConfigsOf(place, child.StudentId).length;
  await signIn('face');
  await page.goto('/');
  await tap(page, 'Tiện ích khác');
  await tap(page, 'Thiết lập khuôn mặt');
  // Typed without accents while the row is looked for by the full name: the search has to find one
  // by the other.
  await page.getByRole('searchbox').fill(stripVietnameseAccents(child.FullName));
  const row = page.getByRole('button', { name: child.FullName }).last();
  await row.tap();
  await expect(button(page, 'Nhìn xuống')).toBeVisible();
  await tap(page, 'Nhìn xuống');
  await tap(sheet(page), 'Chụp ảnh');
  // Set just before the shot it should spoil. Nothing here resets it, yet the next shot has to
  // succeed, so it must hold for one shot.
  school.sight.refusal = 12;
  await tap(page, 'Chụp ảnh');
  await expect(sheet(page).getByText('không đúng góc nhìn xuống')).toBeVisible();
  await tap(sheet(page), 'Chụp ảnh');
  await tap(page, 'Chụp ảnh');
  await expect(button(page, 'Nhìn xuống').locator('img').last()).toHaveAttribute('src', /files/);
  // Two shots were taken, but the refused one must leave no photo behind.
  expect(faceConfigsOf(place, child.StudentId)).toHaveLength(before + 1);
  await tap(page, 'Hoàn thành');
  // Depends on what the child had before: from none it becomes 1/5, while the last missing photo
  // completes the set.
  await expect(row).toContainText(/Thiết lập \d\/5 ảnh|Đã thiết lập/);
});

test('a teacher clocks in with her face', async ({ page, school, signIn }) => {
  await signIn('newer');
  await page.goto('/');
  await tap(page, 'Chấm công đến');
  const { UserId } = school.sessionOf('newer').User;
  // An empty view first, to reach the offer of another try; then she is in view herself.
  school.sight.inView = [];
  await tap(page, 'Chụp ảnh');
  await tap(sheet(page), 'Chụp lại');
  school.sight.inView = [UserId];
  await tap(page, 'Chụp ảnh');
  await tap(sheet(page), 'Xác nhận');
  await expect(page.getByText('Chấm công đến thành công')).toBeVisible();
  await expect(button(page, 'Chấm công về')).toBeVisible();
});

test("the month of own work doesn't move away when today's card comes", async ({
  page,
  school,
  signIn,
}) => {
  await signIn('newer');
  await page.goto('/');
  const ownDay = /chưa chấm công/;
  await button(page, ownDay).waitFor();
  // Added after the home has shown the day, so the home's own request isn't slowed, only what the
  // month asks for next. That second leaves time to measure the heading before the card arrives.
  school.faults.add({ path: 'EmployeeAttendances/check', delay: 1000 });
  await tap(page, ownDay);
  const month = top(page).getByRole('heading', { name: 'Bảng công' });
  const before = await month.boundingBox();
  await expect(button(top(page), 'Chấm công đến')).toBeVisible();
  expect((await month.boundingBox())?.y).toBe(before?.y);
});

test('who has refused the camera learns where to allow it', async ({ page, signIn }) => {
  // Runs before the page's own scripts, so it has to be added before goto. NotAllowedError is the
  // name a browser gives to a refusal.
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      throw new DOMException('', 'NotAllowedError');
    };
  });
  await signIn('newer');
  await page.goto('/');
  await tap(page, 'Chấm công đến');
  await tap(sheet(page), 'Mở cài đặt');
  await expect(sheet(page)).toContainText('cài đặt của trình duyệt');
});
