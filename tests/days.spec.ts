/*
 * Plays the working day of a classic teacher, a newer teacher and a manager through the app's
 * screens, and checks that the numbers on the home follow what was done. In each test, cast first
 * picks children and puts a medicine request and a parent's message into the sample school. Then
 * signIn opens the home and figure takes a first reading of the numbers. The steps after that act
 * on deeper screens, go back to the home and compare with that first reading. They build on each
 * other within a test, so their order matters.
 */
import type { Locator, Page } from '@playwright/test';
import { formatAmount } from '#text/numbers.ts';
import type { SampleSchool } from '../sample-school';
import { Attendance, attendanceOn } from '../sample-school/attendance/attendance-days';
import { commentOn, writeComment } from '../sample-school/comments/day-comments';
import type { Child } from '../sample-school/data/people';
import { billsOf, sum } from '../sample-school/fees/fee-book';
import { leaveRequestOn } from '../sample-school/leave/leave-requests';
import { medicineOf } from '../sample-school/medicine/instructions';
import { conversationsOf } from '../sample-school/messages/conversations';
import { expect, test } from './app';
import { button, sheet, tap, top } from './on-screen';

const { step } = test;

// The first class has to supply the five children that cast looks for, or it throws before the app
// is opened.
test.use({ children: 60 });

const goBack = (page: Page) => tap(top(page), 'Quay lại');
/**
 * A string name also matches as part of a longer one, so first() settles it when several cards
 * fit.
 */
const cardOf = (page: Page, { FullName }: Child) =>
  top(page).getByRole('article', { name: FullName }).first();

/**
 * Name and password are asked for one after the other, and the same button is tapped after both.
 */
async function signIn(page: Page, userName: string) {
  await page.goto('/');
  await page.getByLabel('Tên đăng nhập').fill(userName);
  await tap(page, 'Đăng nhập');
  await page.getByLabel('Mật khẩu', { exact: true }).fill('Matkhau1');
  await tap(page, 'Đăng nhập');
  // Something has to have begun loading before the wait for its end makes sense: on a page that is
  // still blank, the count of busy elements would be zero at once.
  await expect(page.locator('[aria-busy]').first()).toBeVisible();
  await expect(page.locator('[aria-busy=true]')).toHaveCount(0);
}

/** A number on the home, which is to follow what she does. */
async function figure(place: Locator, text: RegExp) {
  const read = async () => {
    // Where nothing is left to do, the number is gone.
    const [words = '0'] = await place.getByText(text).allTextContents();
    // Takes the first run of digits: a match turns into its text and then into a number, so "Nghỉ
    // 3" gives 3, while no match is null and gives 0.
    return Number(/\d+/.exec(words));
  };
  // allTextContents doesn't wait for a match, so a number not yet drawn would be read as 0. That
  // is why signIn waits for loading to end before this is called.
  const atFirst = await read();
  // Each change is counted from the first reading, not from the last check. With 20 at first, a
  // drop of one and later another are checked as -1 and then -2. Polling gives the home time to
  // catch up.
  return { hasChangedBy: (change: number) => expect.poll(read).toBe(atFirst + change) };
}

/** Children of the first class for the parts of the day. */
function cast({ schools: [school] }: SampleSchool) {
  const children = school.childrenOf(school.classrooms[0]?.ClassroomId ?? '');
  const isUnmarked = (child: Child) =>
    attendanceOn(school, child, school.today).AttendanceStatus === Attendance.none;
  const asks = (child: Child) => !!leaveRequestOn(school, child, school.today);
  // These two have nothing entered for today, so the tests can mark and comment on them from
  // scratch.
  const [early, ill] = children.filter(
    (child) => isUnmarked(child) && !asks(child) && !commentOn(school, child, school.today),
  );
  const [asking] = children.filter((child) => isUnmarked(child) && asks(child));
  // Children already marked can't be among the three above, so the five are all different.
  const [coughing, writing] = children.filter((child) => !isUnmarked(child));
  if (!early || !ill || !asking || !coughing || !writing) throw new Error('Too few children');
  const comment = commentOn(school, asking, school.today);
  // Just the lines are emptied, the rest of the comment stays. The manager's test needs this child
  // to count as uncommented, because confirming its leave is to lower that number by one.
  if (comment) writeComment(school, asking, school.today, { ...comment, lines: new Map() });
  // One dose for the whole day: a longer list would have to be scrolled.
  const medicine = medicineOf(school);
  for (const other of medicine.on(school.children, school.today)) {
    medicine.withdraw(other.MedicineMessageId);
  }
  // Has to come after the loop, which would withdraw this request too. Like the message below, it
  // is in place before signIn, so the first reading includes it.
  medicine.parentAsks(coughing);
  conversationsOf(school).parentWrites(writing, 'Chiều nay bà đón con ạ');
  return { early, ill, asking, coughing, writing };
}

/**
 * Expects a request that hasn't been accepted yet, as accepting comes before giving. The last wait
 * asks for a longer text than the button "Đã dùng" has, so the button can't satisfy it.
 */
async function giveMedicine(page: Page, child: Child) {
  const card = cardOf(page, child);
  await tap(card, 'Tiếp nhận đơn');
  await tap(card, 'Đã dùng');
  await tap(sheet(page), 'Xác nhận');
  await expect(card.getByText(/^Đã dùng thuốc/)).toBeVisible();
}

async function comment(page: Page, criterion: string, text: string) {
  const field = top(page).getByRole('textbox', { name: criterion });
  await field.fill(text);
  await tap(top(page), 'Gửi');
  // The field closes once the comment is sent, so callers can go back without cutting the sending
  // short.
  await expect(field).toBeHidden();
}

/**
 * The text box is found without a name, so the screen on top may hold just one. The fresh time
 * stamp shows that the message has arrived in the thread.
 */
async function answer(page: Page, text: string) {
  await top(page).getByRole('textbox').fill(text);
  await tap(top(page), 'Gửi');
  await expect(top(page).getByText('Vài giây trước')).toBeVisible();
}

test('a classic teacher, from the first child to the last message', async ({ page, school }) => {
  const { early, ill, coughing, writing } = cast(school);
  const today = page.getByRole('button', { name: 'Tổng số' });

  await signIn(page, 'teacher');
  // All numbers are read before the first step, since a later reading would already contain part
  // of the change.
  const present = await figure(today, /^Đi học/);
  const absent = await figure(today, /^Nghỉ/);
  const unmarked = await figure(today, /^Chưa/);
  const medicine = await figure(button(page, /^Dặn thuốc/), /^\d+$/);

  await step('one child comes, another is ill', async () => {
    await tap(page, 'Điểm danh');
    await tap(cardOf(page, early), 'Đi học');
    await tap(cardOf(page, ill), 'Nghỉ học');
    await tap(sheet(page), 'Con xin nghỉ ốm');
    await tap(sheet(page), 'Xác nhận');
    await expect(sheet(page)).toBeHidden();
    await goBack(page);
    await present.hasChangedBy(1);
    await absent.hasChangedBy(1);
    // Both children leave the unmarked: one is added to the present, the other to the absent.
    await unmarked.hasChangedBy(-2);
  });

  await step('a child takes its medicine', async () => {
    await tap(page, /^Dặn thuốc/);
    await giveMedicine(page, coughing);
    await goBack(page);
    await medicine.hasChangedBy(-1);
  });

  await step('the child who came has had a good day', async () => {
    await tap(page, 'Nhận xét');
    // The name goes into the pattern as it is, so it must not contain characters with a special
    // meaning there.
    await tap(top(page), new RegExp(early.FullName));
    await comment(page, 'Chung', 'Con rất vui');
    await goBack(page);
  });

  await step('a parent is answered', async () => {
    // A locator is looked up anew at each use, so this one shows the item both before and after
    // the answer.
    const message = page.getByRole('listitem').filter({ hasText: writing.FullName }).first();
    await expect(message).toContainText('Chưa xác nhận');
    await tap(message, 'Xem');
    await answer(page, 'Vâng ạ');
    await tap(top(page), 'Xác nhận');
    await goBack(page);
    await expect(message).toContainText('Đã xác nhận');
  });
});

test('a newer teacher, from clocking in to the last child who goes home', async ({
  page,
  school,
}) => {
  const { early, asking, coughing, writing } = cast(school);
  const tile = (name: string) => button(page, new RegExp(`^${name}`));
  const [arrivals, departures] = [tile('Điểm danh đến'), tile('Điểm danh về')];

  await signIn(page, 'newer');
  const unmarked = await figure(arrivals, /chưa điểm danh/);
  const toGoHome = await figure(departures, /^Còn/);
  const askingForLeave = await figure(tile('Đơn xin nghỉ'), /chưa xác nhận/);
  const medicine = await figure(tile('Dặn thuốc'), /chưa tiếp nhận/);
  const messages = await figure(tile('Tin nhắn'), /chưa phản hồi/);
  const eating = await figure(tile('Ăn uống'), /^Nhận xét/);

  await step('she clocks in with her face', async () => {
    // The teacher has to be in view before the photo is taken, or there would be no face of hers
    // to clock in with.
    school.sight.inView = [school.sessionOf('newer').User.UserId];
    await tap(page, 'Chấm công đến');
    await tap(page, 'Chụp ảnh');
    await tap(sheet(page), 'Xác nhận');
    await expect(button(page, 'Chấm công về')).toBeVisible();
  });

  await step('one child comes, another stays at home', async () => {
    await arrivals.tap();
    await tap(cardOf(page, early), 'Đi học');
    // A marked child drops off this list, which also shows that the tap has taken effect.
    await expect(cardOf(page, early)).toBeHidden();
    await goBack(page);
    await unmarked.hasChangedBy(-1);
    await toGoHome.hasChangedBy(1);

    await tile('Đơn xin nghỉ').tap();
    await tap(cardOf(page, asking), 'Xác nhận');
    await tap(sheet(page), 'Xác nhận');
    await expect(sheet(page)).toBeHidden();
    await goBack(page);
    await askingForLeave.hasChangedBy(-1);
    // Two less than at first: the child who came and the one whose leave was just confirmed.
    await unmarked.hasChangedBy(-2);
  });

  await step('a child eats well, and takes its medicine', async () => {
    await tile('Ăn uống').tap();
    await tap(top(page), new RegExp(early.FullName));
    await comment(page, 'Ăn uống', 'Con ăn hết suất');
    await goBack(page);
    await eating.hasChangedBy(1);

    await tile('Dặn thuốc').tap();
    await giveMedicine(page, coughing);
    await goBack(page);
    await medicine.hasChangedBy(-1);
  });

  await step('a parent is answered, and a child goes home', async () => {
    await tile('Tin nhắn').tap();
    await tap(top(page), new RegExp(writing.FullName));
    await tap(top(page), 'Xem chi tiết');
    await answer(page, 'Vâng ạ');
    // The list, the child and the thread were opened one on top of the other, so it takes three
    // steps back to reach the home.
    await goBack(page);
    await goBack(page);
    await goBack(page);
    await messages.hasChangedBy(-1);

    await departures.tap();
    await tap(top(page), /^Chưa điểm danh \d+$/);
    await tap(top(page), 'Ra về');
    await expect(top(page).getByText('Ra về: ').first()).toBeVisible();
    await goBack(page);
    // The arrival added one and this departure takes one away: 10, then 11, then 10 again. It
    // makes no difference which child went home.
    await toGoHome.hasChangedBy(0);
  });
});

test('a manager, from the first request to the last fee', async ({ page, school }) => {
  const { asking, coughing, writing } = cast(school);
  // Not anchored here, so callers set ^ or $ themselves: on some tiles the label comes first, on
  // others it ends the name.
  const tile = (name: string) => button(page, new RegExp(name));

  await signIn(page, 'manager');
  const unmarked = await figure(tile('Chưa điểm danh$'), /^\d+$/);
  const onLeave = await figure(tile('Nghỉ có phép$'), /^\d+$/);
  const askingForLeave = await figure(tile('^Đơn xin nghỉ'), /chưa xác nhận/);
  const medicine = await figure(tile('^Dặn thuốc'), /chưa tiếp nhận/);
  const messages = await figure(tile('^Tin nhắn'), /chưa trả lời/);
  const commented = await figure(tile('Đã gửi$'), /^\d+$/);
  const uncommented = await figure(tile('Chưa nhận xét$'), /^\d+$/);

  await step('a child gets its leave, and needs no comment', async () => {
    await tile('^Đơn xin nghỉ').tap();
    await tap(cardOf(page, asking), 'Xác nhận');
    await tap(sheet(page), 'Xác nhận');
    await expect(sheet(page)).toBeHidden();
    await goBack(page);
    await askingForLeave.hasChangedBy(-1);
    await unmarked.hasChangedBy(-1);
    await onLeave.hasChangedBy(1);
    // A child on leave needs no comment, so it goes from this number without one being written.
    await uncommented.hasChangedBy(-1);
  });

  await step('another takes its medicine, and gets a comment', async () => {
    await tile('^Dặn thuốc').tap();
    await giveMedicine(page, coughing);
    await goBack(page);
    await medicine.hasChangedBy(-1);

    await tile('Chưa nhận xét$').tap();
    // Any child without a comment will do, so the first in the list is taken.
    await top(page).getByRole('button', { name: /Bé / }).first().tap();
    await comment(page, 'Chung', 'Con rất vui');
    await goBack(page);
    await commented.hasChangedBy(1);
    // One less for the child on leave, one less for this comment.
    await uncommented.hasChangedBy(-2);
  });

  await step('a parent is answered', async () => {
    await tile('^Tin nhắn').tap();
    await tap(top(page), new RegExp(writing.FullName));
    await tap(top(page), 'Xem chi tiết');
    await answer(page, 'Vâng ạ');
    // The words just name the screens being left; the loop runs once for each.
    for (const _ of ['thread', 'child', 'list']) await goBack(page);
    await messages.hasChangedBy(-1);
  });

  await step('the fees of a child are paid at the door', async () => {
    await page.getByText('Quản lý thu').first().tap();
    // Months count from 0 in JavaScript, hence the 1. The space at the end keeps "Tháng 1 " from
    // matching "Tháng 12 ".
    const thisMonth = tile(`^Tháng ${school.schools[0].now().getMonth() + 1} `);
    const bills = billsOf(school.schools[0]).filter(({ period }) => period.monthsAgo === 0);
    // Added up again at each call from the same bills, so the sum after the payment can be
    // compared with the one before.
    const owed = () => sum(bills, ({ remaining }) => remaining);
    const inTheMorning = owed();
    const child = bills.find(({ remaining }) => remaining > 0)?.child.FullName ?? '';
    await expect(thisMonth).toContainText(formatAmount(owed()));

    await tap(page, 'Thu tiền');
    await top(page).getByRole('searchbox').fill(child);
    await tap(top(page), new RegExp(`^${child}`));
    await tap(top(page), 'Thu tiền');
    await tap(sheet(page), 'Xác nhận');
    await tap(sheet(page), 'Đồng ý');
    await expect(top(page).getByText('Đã thu đủ').first()).toBeVisible();
    await goBack(page);
    await goBack(page);
    // The test doesn't fix how much is paid: this month's debt has to shrink, and the tile has to
    // show the new sum.
    expect(owed()).toBeLessThan(inTheMorning);
    await expect(thisMonth).toContainText(formatAmount(owed()));
  });
});
