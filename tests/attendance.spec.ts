/*
 * Marks children as teachers and managers do, on the page, and compares the result with the
 * records of the sample school behind it. A test usually picks its children with serviceDay, opens
 * the list with openAttendance and reaches each child through cardOf, which scrolls because the
 * list draws only a part of itself. The page and the sample school change at different moments, so
 * a record is read by polling unless something on the page has already shown that the answer came.
 * Faults delay or refuse single requests, and colleagueIn changes records behind the page's back.
 */
import type { Locator, Page } from '@playwright/test';
import { subMonths } from 'date-fns';
import { formatNameWithDetail } from '#text/names.ts';
import type { SampleSchool } from '../sample-school';
import {
  Attendance,
  attendanceOn,
  writeAttendance,
} from '../sample-school/attendance/attendance-days';
import {
  changeStatus,
  monthOf,
  periodOf,
  recordAbsence,
} from '../sample-school/attendance/attendance-records';
import { dayOf } from '../sample-school/data/days';
import type { Child, Employee } from '../sample-school/data/people';
import { leaveRequestOn } from '../sample-school/leave/leave-requests';
import { expect, test } from './app';
import { atRest, button, hasStarted, sheet, takesTaps, tap, top } from './on-screen';
import { now } from './today';

/**
 * With this setup 'Đi học' leads to the camera, and takePhoto or 'Điểm danh không hình ảnh' has to
 * follow; without it the tap alone marks the child. Tests set it before the app is opened.
 */
const BY_PHOTO = 2;

async function openAttendance(page: Page, area: 'classic' | 'newer' | 'branch') {
  // Begins to wait before the page is opened, so that a start which is over quickly isn't missed.
  const started = hasStarted(page);
  await page.goto('/');
  // With the days off, an open list is read again.
  await started;
  if (area !== 'classic') await tap(page, 'Tính năng');
  await tap(page, 'Điểm danh');
}

const scroll = { ordinarily: 700, toTheEnd: 1_000_000 };

/**
 * Only looks the card up and doesn't scroll, so it also suits a child who should be gone; cardOf
 * would go on scrolling for that one until it fails. A child without a nickname is sought by the
 * full name alone.
 */
function cardInSight(page: Page, { FullName, NickName }: Child): Locator {
  const name = formatNameWithDetail(FullName, NickName ?? '');
  return top(page).getByRole('article', { name, exact: true });
}

/** Scrolls from the first child until this one is there: only those in sight are drawn. */
async function cardOf(page: Page, child: Child, distance = scroll.ordinarily): Promise<Locator> {
  const card = cardInSight(page, child);
  // A sheet that closes brings its own child into sight.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The wheel turns whatever lies under the pointer, so the pointer has to rest on the list first.
  await top(page).getByRole('article').first().hover();
  // The search below goes only downwards; a child above the present place would be missed without
  // this return to the top.
  if (!(await card.isVisible())) await page.mouse.wheel(0, -scroll.toTheEnd);
  // Each round moves on by the distance and gives the card 200 ms to be drawn. Ordinary steps of
  // 700 pixels pass through the list bit by bit; toTheEnd jumps straight to its last children.
  await expect(async () => {
    if (!(await card.isVisible())) await page.mouse.wheel(0, distance);
    await expect(card).toBeVisible({ timeout: 200 });
    // Not under the head of its group.
    await card.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  }).toPass({ intervals: [0] });
  return card;
}

/** Today as the service knows it. */
function serviceDay({ schools: [school] }: SampleSchool, children: readonly Child[]) {
  // Reads the record afresh at each call, so the tests can use it to follow a change. The two
  // lists returned below are settled once and keep a child who has been marked since.
  const statusOf = (child: Child) => attendanceOn(school, child, school.today).AttendanceStatus;
  const unmarked = children.filter((child) => statusOf(child) === Attendance.none);
  const asks = (child: Child) => !!leaveRequestOn(school, child, school.today);
  // Splits the children without a mark in two: of 12 of whom 2 ask for leave, 10 are unmarked and
  // 2 asking. A count of all who are left needs both. The casts promise the first few entries to
  // the compiler and check nothing.
  return {
    statusOf,
    unmarked: unmarked.filter((child) => !asks(child)) as [Child, Child, Child],
    asking: unmarked.filter(asks) as [Child],
  };
}

const firstClass = ({ schools: [school] }: SampleSchool) =>
  school.childrenOf(school.classrooms[0]?.ClassroomId ?? '');

async function takePhoto(page: Page) {
  await tap(page, 'Chụp ảnh');
  await tap(page, 'Sử dụng ảnh này');
}

test('a day in the classic area', async ({ page, school, signIn }) => {
  school.schools[0].options.AttendanceSetup = BY_PHOTO;
  const { statusOf, unmarked, asking } = serviceDay(school, firstClass(school));
  const [first, second] = unmarked;
  await signIn('teacher');
  await openAttendance(page, 'classic');

  await tap(await cardOf(page, first), 'Đi học');
  await takePhoto(page);
  await expect(page.getByText('Đã điểm danh cho bé')).toBeVisible();
  expect(statusOf(first)).toBe(Attendance.atSchool);

  await tap(await cardOf(page, second), 'Nghỉ học');
  await tap(sheet(page), 'Con xin nghỉ ốm');
  await tap(sheet(page), 'Xác nhận');
  await tap(await cardOf(page, asking[0]), 'Xem đơn nghỉ');
  await tap(sheet(page), 'Xác nhận đơn');
  // The closed sheet is waited for because the next line reads the records just once.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect([second, asking[0]].map(statusOf)).toEqual([Attendance.onLeave, Attendance.onLeave]);

  await tap(top(page), /bé chưa điểm danh$/);
  const card = await cardOf(page, first);
  await expect(button(card, /^Giờ đến/).locator('img[data-loaded]')).toBeVisible();
  await tap(card, /^Giờ đến/);
  // The page may show a photo from this address, but not read it.
  const opening = page.waitForEvent('popup');
  await tap(page, 'Tải ảnh về máy');
  const outside = await opening;
  await outside.waitForURL(/^http:..127.0.0.1:.*files/);
  // Behind another page the browser draws this one once a second.
  await outside.close();
  await tap(page, 'Đóng');
  await tap(card, 'Khác');
  await tap(sheet(page), /^Hủy kết quả điểm danh đến/);
  await tap(sheet(page), 'Xác nhận');
  await expect.poll(() => statusOf(first)).toBe(Attendance.none);

  await tap(top(page), 'Gửi');
  await tap(sheet(page), 'Gửi');
  // The log grows as requests come in, so its last entry is looked at again until it is the
  // notice.
  await expect.poll(() => school.log.at(-1)?.path).toMatch(/Notification$/);
});

test('a day in the newer area, and a missed one', async ({ page, school, signIn }) => {
  school.schools[0].options.AttendanceSetup = BY_PHOTO;
  const { statusOf, unmarked, asking } = serviceDay(school, firstClass(school));
  const [first, second, third] = unmarked;
  await signIn('newer');
  await openAttendance(page, 'newer');

  await tap(await cardOf(page, asking[0]), 'Xác nhận');
  await tap(sheet(page), 'Xác nhận');
  await tap(await cardOf(page, first), 'Đi học');
  await tap(page, 'Điểm danh không hình ảnh');
  await tap(await cardOf(page, second), 'Đi học');
  await takePhoto(page);
  await tap(await cardOf(page, third), 'Nghỉ học');
  await sheet(page).getByText('Không phép', { exact: true }).tap();
  // Holds the answer back for a second, so that the step back below comes while the mark is still
  // on its way.
  school.faults.add({ path: 'Batch', delay: 1000 });
  await tap(sheet(page), 'Xác nhận');
  await page.goBack();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The absence has to be kept although the teacher went back before the answer. A card that has
  // left the list altogether counts as hidden too.
  await expect(button(cardInSight(page, third), 'Nghỉ học')).toBeHidden();
  await tap(await cardOf(page, second), 'Ra về');
  await takePhoto(page);
  await tap(await cardOf(page, second), 'Khác');
  await tap(sheet(page), 'Hủy kết quả điểm danh về');
  await expect(button(await cardOf(page, second), 'Ra về')).toBeVisible();
  const { atSchool, onLeave, absent } = Attendance;
  const states = [asking[0], first, second, third].map(statusOf);
  // Cancelling the way home takes back only that: the second child is still at school.
  expect(states).toEqual([onLeave, atSchool, atSchool, absent]);

  // A month back from 31 March is the last day of February, as subMonths stays within the shorter
  // month; so the month before is found on any day.
  const lastMonth = monthOf(dayOf(subMonths(now(), 1)));
  const monthOfChild = (child: Child) => periodOf(school.schools[0], child, ...lastMonth);
  // Takes a child who has a day without a mark in that month, for only such a day can still be
  // filled in below.
  const missing =
    firstClass(school).find((child) => monthOfChild(child).NumNotCheckIn > 0) ?? first;
  const { NumInClass } = monthOfChild(missing);
  await tap(page, 'Theo ngày');
  await tap(sheet(page), 'Theo tháng');
  await tap(page, 'Trước');
  await tap(top(page), new RegExp(`^${missing.FullName}`));
  const present = top(page).getByRole('listitem').filter({ hasText: 'Đi học' });
  // Number and label stand side by side without a space: 18 days read '18Đi học', and after the
  // missed day is filled in '19Đi học'.
  await expect(present).toHaveText(`${NumInClass}Đi học`);
  await tap(top(page), 'Đi học');
  await tap(sheet(page), 'Xác nhận');
  await expect(present).toHaveText(`${NumInClass + 1}Đi học`);
  expect(monthOfChild(missing).NumInClass).toBe(NumInClass + 1);
});

test('a day of a manager: one class among all, then the week and a reminder', async ({
  page,
  school,
  signIn,
}) => {
  const { statusOf, unmarked, asking } = serviceDay(school, firstClass(school));
  const [first, second] = unmarked;
  await signIn('manager');
  await openAttendance(page, 'branch');
  // The manager begins with the whole school; the children were picked from the first class, so
  // the list is narrowed to it.
  await tap(page, 'Toàn trường');
  await tap(sheet(page), school.schools[0].classrooms[0]?.ClassName ?? '');

  await tap(await cardOf(page, first), 'Đi học');
  await tap(await cardOf(page, asking[0]), 'Xác nhận');
  await tap(sheet(page), 'Xác nhận');
  await tap(await cardOf(page, second), 'Nghỉ học');
  await tap(sheet(page), 'Xác nhận');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const { none, atSchool, onLeave } = Attendance;
  expect([first, asking[0], second].map(statusOf)).toEqual([atSchool, onLeave, onLeave]);

  // Matches the filter with its count, such as 'Đi học 12', and not the plain 'Đi học' on a card.
  // The child just marked is then sought among those at school.
  await tap(top(page), /^Đi học \d+$/);
  await tap(await cardOf(page, first), 'Khác');
  await tap(sheet(page), 'Hủy kết quả điểm danh đến');
  await expect.poll(() => statusOf(first)).toBe(none);
  await tap(page, 'Gửi thông báo');
  await tap(sheet(page), 'Gửi');
  await expect.poll(() => school.log.at(-1)?.path).toMatch(/Notification$/);

  await tap(page, /^(Thứ|Chủ nhật).*\d{4}$/);
  const sundays = sheet(page).getByRole('button', { name: /^Chủ nhật/ });
  // The day marked as current is left out, as it may itself be a Sunday; the first of the others
  // must not be open to choice.
  await expect(sundays.and(page.locator(':not([aria-current])')).first()).toBeDisabled();
  await page.goBack();
  await tap(page, 'Theo ngày');
  await tap(sheet(page), 'Theo tuần');
  await tap(page, 'Tìm kiếm');
  await sheet(page).getByRole('searchbox').fill(second.FullName);
  await tap(sheet(page), new RegExp(`^${second.FullName}`));
  await tap(page, 'Gửi ngay');
  await tap(sheet(page), 'Gửi');
  await expect(page.getByText('Đã gửi thông báo cho Giáo viên!')).toBeVisible();
});

test('thirty children as fast as the thumb goes, answered in another order', async ({
  page,
  school,
  signIn,
}) => {
  const { statusOf, unmarked, asking } = serviceDay(school, school.schools[0].children);
  // The first request waits 600 ms, the next 580, the last 20, so answers tend to overtake one
  // another when the taps follow quickly. Each fault is meant for one request.
  for (let i = 0; i < 30; i++) school.faults.add({ path: 'StatusInClass', delay: 20 * (30 - i) });
  await signIn('newer');
  await openAttendance(page, 'newer');
  await tap(page, 'Mầm 1');
  await tap(sheet(page), 'Toàn trường');
  const left = unmarked.length + asking.length;
  await expect(button(page, `Chưa điểm danh ${left}`)).toBeVisible();
  // Leaves out disabled buttons, so first() moves on to a child who can be marked while earlier
  // answers are still awaited.
  const next = top(page).getByRole('article').getByRole('button', {
    name: 'Đi học',
    disabled: false,
  });
  for (let i = 0; i < 30; i++) await next.first().tap();

  await expect(button(page, `Chưa điểm danh ${left - 30}`)).toBeVisible();
  const marked = () =>
    school.log.flatMap(({ path, body }) =>
      path.endsWith('StatusInClass') ? (body as { StudentId: string }).StudentId : [],
    );
  // Thirty requests for thirty different children: a lost tap lowers the first number, a child
  // sent twice lowers the second.
  await expect.poll(() => [marked().length, new Set(marked()).size]).toEqual([30, 30]);
  const inOrder = school.schools[0].children.filter((child) => marked().includes(child.StudentId));
  await expect.poll(() => inOrder.map(statusOf)).toEqual(inOrder.map(() => Attendance.atSchool));
});

/** What the other teacher of the class records meanwhile. */
function colleagueIn({ schools: [school] }: SampleSchool) {
  // Writes straight into the sample school under the name of its last employee. The open page
  // sends nothing for it and has to find out from a later answer.
  const by = school.staff.at(-1) as Employee;
  return {
    name: by.FullName,
    writes: (child: Child, reason: string) =>
      recordAbsence(school, child, school.today, { status: Attendance.onLeave, reason, by }),
    receives: (child: Child) =>
      changeStatus(school, child, school.today, 'StatusInClass', undefined),
  };
}

test('a child whom a colleague has just marked stays as she has marked it', async ({
  page,
  school,
  signIn,
}) => {
  const { unmarked } = serviceDay(school, firstClass(school));
  const [ill, late] = unmarked;
  const colleague = colleagueIn(school);
  const reasonOf = (child: Child) =>
    attendanceOn(school.schools[0], child, school.schools[0].today).AbsenceReason;
  await signIn('newer');
  await openAttendance(page, 'newer');
  // The list must be on the page before the colleague writes, or it could show her marks from the
  // start and there would be no conflict.
  await expect(await cardOf(page, ill)).toBeVisible();
  colleague.writes(ill, 'Bé đi viện');
  colleague.writes(late, 'Bé về quê');

  await tap(await cardOf(page, ill), 'Đi học');
  // Looks for the last word of her full name only: 'A B C' gives 'C'.
  await expect(await cardOf(page, ill)).toContainText(colleague.name.split(' ').at(-1) ?? '');
  await tap(await cardOf(page, late), 'Nghỉ học');
  await tap(sheet(page), 'Con xin nghỉ ốm');
  await tap(sheet(page), 'Xác nhận');
  await expect(page.getByText(`${late.FullName}`).getByText('đã thay đổi')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Neither the tap for arrival nor the other reason for leave may replace what she wrote.
  expect([ill, late].map(reasonOf)).toEqual(['Bé đi viện', 'Bé về quê']);
});

test('the home counts what a colleague has marked, and what is answered after going back', async ({
  page,
  school,
  signIn,
}) => {
  const { unmarked, asking } = serviceDay(school, firstClass(school));
  const [first, second, third] = unmarked;
  const left = unmarked.length + asking.length;
  await signIn('newer');
  await page.goto('/');
  const tile = page.getByRole('button', { name: /chưa điểm danh/ }).first();
  await expect(tile).toContainText(`${left} chưa điểm danh`);
  const colleague = colleagueIn(school);
  for (const child of [first, second]) colleague.receives(child);

  await tile.tap();
  // Finding a card shows that the list was read before the teacher goes back. The locator is used
  // again on the second visit, where it looks the card up anew.
  const card = await cardOf(page, third);
  await page.goBack();
  await expect(tile).toContainText(`${left - 2} chưa điểm danh`);

  await tile.tap();
  school.faults.add({ path: 'StatusInClass', delay: 2000 });
  await tap(card, 'Đi học');
  await page.goBack();
  // The answer takes two seconds, so the home is there first: with 20 left at the start it shows
  // 18, then 17 once the mark has arrived. The order of these two lines is what proves the late
  // update.
  await expect(tile).toContainText(`${left - 2} chưa điểm danh`);
  await expect(tile).toContainText(`${left - 3} chưa điểm danh`);
});

test('no tap is lost on a teacher who takes a second for each child', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('teacher');
  await openAttendance(page, 'classic');
  const next = top(page).getByRole('article').getByRole('button', { name: 'Đi học', exact: true });
  await next.first().waitFor();
  for (let i = 0; i < 4; i++) {
    await page.waitForTimeout(900);
    const place = await next.first().boundingBox();
    // As a thumb does: without a look at whether the list takes it.
    if (place) await page.touchscreen.tap(place.x + place.width / 2, place.y + place.height / 2);
  }
  const marks = () => school.log.filter(({ path }) => path.endsWith('StatusInClass'));
  await expect.poll(marks).toHaveLength(4);
});

test('whoever marks children while she scrolls on finds the next one where it was', async ({
  page,
  school,
  signIn,
}) => {
  const [first] = school.schools;
  const empty = { AttendanceStatus: Attendance.none, ArrivalTime: null };
  const children = firstClass(school);
  // Empties the whole class before serviceDay reads it, so that enough children are unmarked for a
  // seventh and an eighth to exist.
  for (const child of children) writeAttendance(first, child, first.today, empty);
  const [seventh, eighth] = serviceDay(school, children).unmarked.slice(6) as [Child, Child];
  await signIn('newer');
  await openAttendance(page, 'newer');
  const marked = await cardOf(page, seventh);
  // Those before it have gone by, the last of them under the head of the group.
  await marked.evaluate((element) => {
    element.scrollIntoView();
    // Moves the list back by 20 pixels, which leaves the card a little below the upper edge.
    element.closest('[tabindex="-1"]')?.scrollBy(0, -20);
  });
  const next = cardInSight(page, eighth);
  await tap(marked, 'Đi học');
  // Measured while the marked card may still be there; once it is gone, the next child must stand
  // at the same height.
  const before = await next.boundingBox();
  await expect(marked).toBeHidden();
  // A precision of -0.5 allows a difference below 10^0.5 / 2, about 1.6 pixels.
  expect((await next.boundingBox())?.y).toBeCloseTo(before?.y ?? 0, -0.5);
});

test('without a connection the list says so, and goes on where it was', async ({
  page,
  context,
  school,
  signIn,
}) => {
  const { statusOf, unmarked } = serviceDay(school, school.schools[0].children);
  const [first] = unmarked;
  await signIn('manager');
  await openAttendance(page, 'branch');
  await expect(await cardOf(page, first)).toBeVisible();

  await context.setOffline(true);
  await tap(await cardOf(page, first), 'Đi học');
  const failure = page.getByRole('alert').filter({ hasText: 'Có lỗi xảy ra' });
  await expect(failure).toBeVisible();
  // A failed mark has to give the button back, or the child could not be marked once the
  // connection returns.
  await expect(button(await cardOf(page, first), 'Đi học')).toBeEnabled();
  await context.setOffline(false);
  await expect(failure).toBeHidden();
  await tap(await cardOf(page, first), 'Đi học');
  await expect.poll(() => statusOf(first)).toBe(Attendance.atSchool);

  school.faults.add({ path: 'Detail', status: 503 });
  const again = button(page, 'Thử lại');
  // The refusal meets the next part of the list to be read, so the test scrolls on until that
  // request has been sent and has failed.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(again).toBeVisible({ timeout: 200 });
  }).toPass();
  await again.tap();
  await expect(await cardOf(page, unmarked.at(-1) ?? first, scroll.toTheEnd)).toBeVisible();
});

test('a photo that fails can be sent again, and needs nobody to wait for it', async ({
  page,
  school,
  signIn,
}) => {
  school.schools[0].options.AttendanceSetup = BY_PHOTO;
  const { statusOf, unmarked } = serviceDay(school, firstClass(school));
  const [first, second] = unmarked;
  await signIn('newer');
  await openAttendance(page, 'newer');
  await tap(await cardOf(page, first), 'Đi học');
  school.faults.add({ path: 'file/Files', status: 503 });
  await takePhoto(page);
  await expect(page.getByText('Có lỗi xảy ra, vui lòng thử lại')).toBeVisible();
  // The photo was refused, so no mark may have been written without it.
  expect(statusOf(first)).toBe(Attendance.none);

  school.faults.add({ path: 'file/Files', delay: 6000 });
  // The same photo is still on the screen and goes out a second time, now with an answer that
  // takes six seconds.
  await tap(page, 'Sử dụng ảnh này');
  await page.goBack();
  // The upload goes on behind the list; the disabled button keeps the child from being marked
  // twice meanwhile.
  await expect(button(await cardOf(page, first), 'Đi học')).toBeDisabled();
  await tap(await cardOf(page, second), 'Đi học');
  await tap(page, 'Điểm danh không hình ảnh');
  const marked = [Attendance.atSchool, Attendance.atSchool];
  await expect.poll(() => [first, second].map(statusOf)).toEqual(marked);
  // Both have left those who are still to be marked.
  for (const child of [first, second]) await expect(cardInSight(page, child)).toBeHidden();
});

test('a class that comes late never shows under the name of another', async ({
  page,
  school,
  signIn,
}) => {
  const [slow, quick] = school.schools[0].classrooms;
  // The button bears the name of the class now chosen, so the pattern lists all three it can have
  // here.
  const classNow = async (name = '') => {
    await tap(page, /^(Toàn trường|Mầm 1|Chồi 1)$/);
    await tap(sheet(page), name);
  };
  await signIn('manager');
  await openAttendance(page, 'branch');
  await expect(top(page).getByRole('article').first()).toBeVisible();
  // Only the first class chosen is held back: the second is asked for later but can answer sooner,
  // and the late answer must not take its place.
  school.faults.add({ path: 'Detail', delay: 1500 });
  await classNow(slow?.ClassName);
  await classNow(quick?.ClassName);
  const [first] = serviceDay(
    school,
    school.schools[0].childrenOf(quick?.ClassroomId ?? ''),
  ).unmarked;
  await tap(await cardOf(page, first), 'Đi học');
  // The mark must carry the class now shown as well as the child; other fields in the body don't
  // matter.
  await expect
    .poll(() => school.log.at(-1)?.body)
    .toMatchObject({
      classroomId: quick?.ClassroomId,
      StudentId: first.StudentId,
    });
});

test.describe('in a school of 1,000', () => {
  // Overrides the option of the fixture, so the school is built with 1,000 children for this group
  // alone.
  test.use({ children: 1000 });

  test('every child is within reach, and few are drawn', async ({ page, school, signIn }) => {
    const { statusOf, unmarked } = serviceDay(school, school.schools[0].children);
    const last = unmarked.at(-1) as Child;
    await signIn('manager');
    await openAttendance(page, 'branch');
    await expect(await cardOf(page, last, scroll.toTheEnd)).toBeVisible();
    // Fewer than 1,500 elements for 1,000 children leaves no room for a card with its buttons for
    // each of them.
    expect(await page.locator('*').count()).toBeLessThan(1500);

    await tap(page, 'Tìm kiếm');
    await page.getByRole('searchbox').fill(last.FullName);
    await tap(await cardOf(page, last), 'Đi học');
    await expect.poll(() => statusOf(last)).toBe(Attendance.atSchool);
  });
});

test('two quick taps just when marked children find their new places mark nobody', async ({
  page,
  school,
  signIn,
}) => {
  const marks = () => school.log.filter(({ method }) => method === 'PUT').length;
  await signIn('teacher');
  await openAttendance(page, 'classic');
  const arrives = top(page).getByRole('button', { name: 'Đi học', exact: true });
  await arrives.nth(1).waitFor();
  // The new clock would not end what the old one has begun.
  await takesTaps(page);
  await atRest(arrives.nth(0));
  // The place is noted before the list changes, because the later taps go to this spot, whatever
  // has moved there.
  const { x = 0, y = 0 } = (await arrives.nth(0).boundingBox()) ?? {};
  await page.clock.install({ time: now() });
  // Stops the page's time a minute on; from here its timers move only with runFor, which makes the
  // moment of the two taps exact.
  await page.clock.pauseAt(now().getTime() + 60_000);
  await arrives.nth(0).tap();
  await expect.poll(marks).toBe(1);
  await page.clock.runFor(3250);
  for (const _tap of [1, 2]) {
    await page.touchscreen.tap(x + 20, y + 10);
    await page.clock.runFor(200);
  }
  await page.clock.runFor(200);
  // Both taps fell within the move and must have sent nothing, so the count stays at the first
  // mark.
  expect(marks()).toBe(1);
  await page.clock.resume();
  await takesTaps(page);
  // The same spot takes a tap again once the list has settled, which shows that the two before
  // were held off by their timing and not by an empty place.
  await page.touchscreen.tap(x + 20, y + 10);
  await expect.poll(marks).toBe(2);
});
