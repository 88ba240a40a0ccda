/*
 * Tests the conversations between teachers and parents: answering, writing with photos, editing
 * and deleting, and what happens to the view when others write at the same time. Parents have no
 * phone here; the tests write their words straight into the sample school's conversations, and the
 * app learns of them with a later request. The same conversations are read at the end to see that
 * nothing was stored twice or lost. Where reading must not be disturbed, a card's position is
 * measured at rest before and after the change, and the two are compared.
 */
import type { Page } from '@playwright/test';
import type { SampleSchool } from '../sample-school';
import { timeText } from '../sample-school/data/days';
import { medicineOf } from '../sample-school/medicine/instructions';
import {
  blank,
  conversationsOf,
  Status,
  staffAuthor,
} from '../sample-school/messages/conversations';
import { happens } from '../sample-school/notifications/news';
import { expect, test } from './app';
import { atRest, sheet, tap, top } from './on-screen';

/**
 * The throw also tells TypeScript that the child exists, so the callers need no check of their
 * own.
 */
function firstFamily({ schools: [first] }: SampleSchool) {
  const [child] = first.children;
  if (!child) throw new Error('No child');
  return { first, child, conversations: conversationsOf(first) };
}

/** The teacher has a message of her own about the first child. */
function teacherWrites(school: SampleSchool, text: string) {
  const [first] = school.schools;
  const [child] = first.children;
  const { UserId } = school.sessionOf('teacher').User;
  // The author has to be the member of staff behind the account that signs in as teacher, because
  // the tests edit and delete the message from that account.
  const teacher = first.staff.find(({ EmployeeId }) => EmployeeId === UserId);
  if (!child || !teacher) throw new Error('No child or no teacher');
  const now = timeText(first.now());
  // Later spreads win over earlier ones, so the child, status and dates given last replace what
  // the blank message may hold for them.
  const message = {
    ...staffAuthor(teacher),
    ...blank('two phones', text, now),
    ...{ child, Status: Status.waiting, StartDate: now, EndDate: now },
  };
  // The object that goes into the conversations is also the one returned, so a test can read from
  // it what an edit on a phone has stored.
  conversationsOf(first).add(message);
  return message;
}

test('a teacher answers a parent, also when the line breaks in between', async ({
  page,
  school,
  signIn,
}) => {
  const [first] = school.schools;
  const [child, other] = first.children;
  if (!child || !other) throw new Error('No children');
  // This second family stays unanswered throughout, so that the count on the home does not depend
  // on the answered message alone.
  conversationsOf(first).parentWrites(other, 'Cô ơi');
  conversationsOf(first).parentWrites(child, 'Trưa nay con ăn cháo giúp mẹ nhé');
  await signIn('newer');
  await page.goto('/');
  const tile = page.getByRole('button', { name: /^Tin nhắn/ }).first();
  const unanswered = tile.getByText('chưa phản hồi');
  // Takes the number off the front of the text: "7 chưa phản hồi" gives 7. The sample data has
  // unanswered messages of its own, so later counts are compared with this one.
  const before = Number.parseInt((await unanswered.textContent()) ?? '', 10);
  await tile.tap();

  const row = top(page).getByRole('button', { name: /Trưa nay con ăn cháo/ });
  await expect(row.getByRole('img', { name: 'Chưa đọc' })).toBeVisible();
  await row.tap();
  await tap(top(page), 'Xem chi tiết');
  // The first attempt to send fails. The fault is spent on it, and the tap on "Gửi lại" goes
  // through.
  school.faults.add({ path: 'StudentMessages', method: 'POST', status: 503 });
  await top(page).getByRole('textbox').fill('Vâng, cô nhớ rồi ạ');
  await tap(top(page), 'Gửi');
  await expect(top(page).getByText('Chưa gửi được')).toBeVisible();

  // She looks at something else and comes back.
  await page.goBack();
  await expect(top(page).getByText('Chưa gửi được')).toBeVisible();
  await tap(top(page), 'Xem chi tiết');
  await tap(top(page), 'Gửi lại');
  await expect(top(page).getByText('Vài giây trước')).toBeVisible();
  const [message] = conversationsOf(first).of(child);
  // Exactly one answer is stored: the failed attempt left nothing behind, and sending again did
  // not double it.
  expect(message?.Messages.map((answer) => answer.MessageContent)).toEqual(['Vâng, cô nhớ rồi ạ']);

  await page.goBack();
  await expect(top(page).getByText('1 phản hồi')).toBeVisible();
  await page.goBack();
  await expect(row).toBeVisible();
  await expect(row.getByRole('img', { name: 'Chưa đọc' })).toBeHidden();
  await page.goBack();
  // If 7 messages were unanswered before, 6 are now.
  await expect(unanswered).toHaveText(`${before - 1} chưa phản hồi`);

  // Whoever only looks in finds what has come since counted on the home, too.
  conversationsOf(first).parentWrites(other, 'Chiều nay mẹ đón muộn');
  await tile.tap();
  await expect(top(page).getByRole('button', { name: /mẹ đón muộn/ })).toBeVisible();
  await page.goBack();
  // The other child already had an unanswered message, and the new one still raises the count from
  // 6 back to 7. It counts messages, not children.
  await expect(unanswered).toHaveText(`${before} chưa phản hồi`);
});

test('a message with photos waits for its child, and is there once though its answer is lost', async ({
  page,
  school,
  server,
  signIn,
}) => {
  const [first] = school.schools;
  await signIn('teacher');
  await page.goto('/');
  await tap(top(page), 'Tin nhắn');

  const writeTo = async (name: string) => {
    await tap(top(page), 'Soạn tin');
    await top(page).getByRole('searchbox').fill(name);
    await top(page).getByRole('button', { name }).tap();
  };
  // Two children are needed to show that a draft belongs to the child it was written for.
  const [one, other] = first.childrenOf(first.classrooms[0]?.ClassroomId ?? '');
  if (!one || !other) throw new Error('No children');
  const text = () => top(page).getByRole('textbox');
  await writeTo(one.FullName);
  await text().fill('Con ngủ ngon, chiều vui lắm ạ');
  // The wait starts before the tap and is awaited after it; started later, it could miss the
  // event.
  const chooser = page.waitForEvent('filechooser');
  await tap(top(page), 'Chọn ảnh');
  const buffer = await page.screenshot({ type: 'jpeg' });
  const photos = ['a.jpg', 'b.jpg'].map((name) => ({ name, mimeType: 'image/jpeg', buffer }));
  await (await chooser).setFiles(photos);
  // Leaving the page before both photos are in would test a draft that is not complete yet.
  await expect(top(page).getByRole('button', { name: 'Xem ảnh 2' })).toBeVisible();
  await page.goBack();

  await writeTo(other.FullName);
  await expect(text()).toHaveValue('');
  await page.goBack();
  await writeTo(one.FullName);
  await expect(text()).toHaveValue('Con ngủ ngon, chiều vui lắm ạ');
  // Counted just before sending, because the child may already have messages in the sample data.
  const before = conversationsOf(first).of(one).length;
  server.loseAnswer('StudentMessages');
  await tap(top(page), 'Gửi');
  await expect(page.getByText(/đã được gửi đến Phụ huynh bé/)).toBeVisible();
  const [message, ...others] = conversationsOf(first).of(one);
  expect(message).toMatchObject({ MessageContent: 'Con ngủ ngon, chiều vui lắm ạ' });
  expect(message?.Attachments).toHaveLength(2);
  // The newest message comes first, the rest must be as many as before. If sending again after the
  // lost answer had stored a second copy, there would be one more.
  expect(others).toHaveLength(before);
  await expect(top(page).getByRole('button', { name: /chiều vui lắm/ })).toBeVisible();
});

test('whoever has read a thread to its end sees the next answer come', async ({
  page,
  school,
  signIn,
}) => {
  const { child, conversations } = firstFamily(school);
  conversations.parentWrites(child, 'Cô ơi');
  const [message] = conversations.of(child);
  // Passing the message as the third argument adds to its thread instead of starting a new one.
  // Twenty additions make the thread far longer than the screen.
  for (let place = 1; place <= 20; place++) {
    conversations.parentWrites(child, `Còn nữa ${place}`, message);
  }
  await signIn('newer');
  await page.goto('/');
  await tap(top(page), /^Tin nhắn/);
  await tap(top(page), /Cô ơi/);
  await tap(top(page), 'Xem chi tiết');
  // The match is exact because "Còn nữa 1" is also the beginning of "Còn nữa 10" to "Còn nữa 19".
  await expect(top(page).getByText('Còn nữa 1', { exact: true })).toBeInViewport();
  // The wheel acts on whatever lies under the mouse, so the mouse has to be over the thread first.
  await top(page).getByText('Còn nữa 3', { exact: true }).hover();
  const last = top(page).getByText('Còn nữa 20', { exact: true });
  // One turn of the wheel may not reach the end, so it is repeated. The short timeout inside keeps
  // a failed round from using up the time for the next.
  await expect(async () => {
    await page.mouse.wheel(0, 1000);
    await expect(last).toBeInViewport({ timeout: 200 });
  }).toPass();
  conversations.parentWrites(child, 'Cảm ơn cô ạ', message);
  await tap(top(page), 'Xác nhận');
  await expect(top(page).getByText('Cảm ơn cô ạ')).toBeInViewport({ ratio: 1 });

  // Looked up anew at each use: after the two answers below, it is the button of the newest card.
  const like = top(page).getByRole('article').last().getByRole('button', { name: 'Yêu thích' });
  // With half a second of delay for both, the second answer is written while the first may still
  // be under way.
  school.faults.add({ path: 'StudentMessages', method: 'POST', delay: 500, times: 2 });
  for (const text of ['Dạ', 'Mai cô nhắn tiếp nhé']) {
    await top(page).getByRole('textbox').fill(text);
    await tap(top(page), 'Gửi');
  }
  await expect(top(page).getByText('Đang gửi...')).toHaveCount(0);
  await expect(like).toBeInViewport({ ratio: 1 });
});

for (const about of ['a message', 'a request for medicine']) {
  test(`who answers ${about} sees what the mother has written meanwhile, though the keyboard goes`, async ({
    page,
    school,
    host,
    signIn,
  }) => {
    const { first, child, conversations } = firstFamily(school);
    const { StudentMessageId } = conversations.parentWrites(child, 'Cô ơi');
    const request = medicineOf(first).parentAsks(child);
    const isMessage = about === 'a message';
    // The same steps run for both kinds: the mother's further words are added to whichever of the
    // two is being answered.
    const answered = isMessage ? conversations.message(StudentMessageId) : request;
    const motherWrites = (text: string) => conversations.parentWrites(child, text, answered);
    for (const place of [1, 2, 3]) motherWrites(`Còn nữa ${place}`);
    await signIn('newer');
    await page.goto('/');
    // Both ids are sent along in either case, so the kind of the news has to decide which page
    // opens.
    const extra = { StudentMessageId, MedicineMessageId: request.MedicineMessageId };
    const news = { kind: isMessage ? 7 : 12, child, title: '', text: '', extra };
    await host.call('DataFromNoti', JSON.stringify(happens(first, news)));

    const text = top(page).getByRole('textbox');
    await text.tap();
    // The keyboard takes 324 of the 844 pixels of height that the screen gets back below.
    await page.setViewportSize({ width: 390, height: 520 });
    const last = top(page).getByText('Còn nữa 3');
    await expect(last).toBeInViewport({ ratio: 1 });
    await text.fill('Vâng ạ');
    // Repeated twenty times, her words make a tall card, which could easily push the teacher's own
    // answer out of view.
    motherWrites('Chiều nay ông ngoại đón con ạ. '.repeat(20));
    let answer = () => {};
    // The promise hands its resolve function out to the test, which then decides when the held
    // requests may go on.
    const keyboardHasGone = new Promise<void>((resolve) => (answer = resolve));
    // Set up before the answer is sent, so that its request is caught. The teacher's words must be
    // on the screen while this request is still held.
    await page.route(/(Student|Medicine)Messages/, async (route) => {
      await keyboardHasGone;
      await route.continue();
    });
    await tap(top(page), 'Gửi');
    await expect(top(page).getByText('Vâng ạ')).toBeInViewport({ ratio: 1 });
    // A keyboard takes its time, too.
    await page.waitForTimeout(300);
    await page.setViewportSize({ width: 390, height: 844 });
    // The answer is released only when the larger screen has settled, so the new words arrive
    // after the keyboard has gone and not during the change.
    await atRest(last);
    answer();
    await expect(top(page).getByText(/ông ngoại/)).toBeInViewport({ ratio: 1 });
    await expect(top(page).getByText('Vâng ạ')).toBeInViewport({ ratio: 1 });
  });
}

test('a message that comes in above pushes nothing away that is being read', async ({
  page,
  school,
  signIn,
}) => {
  const { child, conversations } = firstFamily(school);
  const writes = (text: string) => conversations.parentWrites(child, text);
  for (let number = 1; number <= 10; number++) writes(`Tin ${number}`);
  await signIn('teacher');
  await page.goto('/');
  await tap(top(page), 'Tin nhắn');
  await tap(top(page), /Tin 10/);
  // The text may stand anywhere in a card, so "Tin 1" would also find "Tin 10"; the tests use
  // texts that fit one card.
  const cardOf = (text: string) => top(page).getByRole('article').filter({ hasText: text });
  await cardOf('Tin 10').hover();
  await page.mouse.wheel(0, 800);
  const read = cardOf('Tin 4');
  await atRest(read);
  // Taken at rest, since a list still gliding would give a useless number. The later position may
  // differ by less than 50 pixels, which leaves room for the button that goes.
  const before = await read.boundingBox();

  writes('Chiều nay ông ngoại đón con ạ');
  await tap(read, 'Xác nhận');
  await expect(read.getByText('Đã xác nhận')).toBeVisible();
  await atRest(read);
  // Its own card is a little lower without the button.
  expect((await read.boundingBox())?.y).toBeCloseTo(before?.y ?? 0, -2);
  await expect(async () => {
    // A movement under way ends where the list makes room for what has come.
    await page.mouse.wheel(0, -2000);
    await expect(cardOf('ông ngoại')).toBeVisible({ timeout: 1000 });
  }).toPass();
});

test('a child whose mother has just written comes up without pushing what is read', async ({
  page,
  school,
  signIn,
}) => {
  const [first] = school.schools;
  const conversations = conversationsOf(first);
  const lastWord = (child: (typeof first.children)[0]) => conversations.of(child)[0]?.Created ?? '';
  // Puts the child with the latest message first, the order in which the list is expected to show
  // the rows.
  const inOrder = first
    .childrenOf(first.classrooms[0]?.ClassroomId ?? '')
    .toSorted((a, b) => lastWord(b).localeCompare(lastWord(a)));
  // Places 0, 10 and 12 give one row at the top, one to be read in the middle and one a little
  // below it. The class needs at least 13 children for that.
  const [highest, read, below] = [0, 10, 12].map((place) => inOrder[place]);
  if (!highest || !read || !below) throw new Error('Too few children');
  await signIn('newer');
  await page.goto('/');
  await tap(top(page), /^Tin nhắn/);
  const rowOf = ({ FullName }: typeof read) =>
    top(page).getByRole('button', { name: FullName }).first();
  await rowOf(highest).hover();
  await page.mouse.wheel(0, 800);
  await expect(rowOf(below)).toBeInViewport({ ratio: 1 });
  await atRest(rowOf(read));
  const before = await rowOf(read).boundingBox();

  await rowOf(read).tap();
  await expect(rowOf(read)).toBeHidden();
  // Both go to the top. The highest was above the read row anyway, but the lower one changes
  // sides, so without a correction the read row would slip down by one.
  for (const child of [below, highest]) conversations.parentWrites(child, 'Cô ơi');
  await page.goBack();
  // A row merely scrolled out of sight does not count as hidden for Playwright, so this expects
  // the list not to render it there at all.
  await expect(rowOf(below)).toBeHidden();
  await atRest(rowOf(read));
  // Less than 5 pixels of difference is allowed, so a shift by a whole row would fail.
  expect((await rowOf(read).boundingBox())?.y).toBeCloseTo(before?.y ?? 0, -1);
  await expect(async () => {
    await page.mouse.wheel(0, -2000);
    await expect(rowOf(below)).toBeInViewport({ timeout: 1000 });
  }).toPass();
});

test('a message that is changed on two phones loses neither change', async ({
  page,
  colleague,
  school,
  signIn,
}) => {
  const message = teacherWrites(school, 'Mai lớp đi dã ngoại');
  await signIn('teacher');
  const other = await colleague('teacher');
  // Both phones open the form before either saves, so each edit starts from the same old text.
  for (const phone of [page, other]) {
    await phone.goto('/');
    await tap(top(phone), 'Tin nhắn');
    await tap(top(phone), /Mai lớp đi dã ngoại/);
    await tap(top(phone), 'Sửa, xóa tin nhắn');
    await tap(phone, 'Sửa');
  }
  const text = (phone: Page) => top(phone).getByRole('textbox');
  await text(page).fill('Thứ Sáu lớp đi dã ngoại');
  await text(other).fill('Mai lớp đi dã ngoại, mang mũ ạ');
  await tap(top(other), 'Lưu');
  await expect(other.getByText(/đã được gửi đến Phụ huynh bé/)).toBeVisible();

  await tap(top(page), 'Lưu');
  await expect(page.getByText(/^Nội dung đã thay đổi/)).toBeVisible();
  // The colleague's saved text comes first and the teacher's own follows on a new line.
  const both = 'Mai lớp đi dã ngoại, mang mũ ạ\nThứ Sáu lớp đi dã ngoại';
  await expect(text(page)).toHaveValue(both);
  // The first attempt to save has written nothing; the joined text is stored only when she saves
  // again, having seen it.
  expect(message.MessageContent).toBe('Mai lớp đi dã ngoại, mang mũ ạ');
  await tap(top(page), 'Lưu');
  await expect(page.getByText(/đã được gửi đến Phụ huynh bé/)).toBeVisible();
  expect(message.MessageContent).toBe(both);
});

test('whoever answers a message that a colleague deletes meanwhile is told, and gets out', async ({
  page,
  colleague,
  school,
  server,
  signIn,
}) => {
  teacherWrites(school, 'Mai lớp đi dã ngoại');
  await signIn('newer');
  const other = await colleague('teacher');
  for (const phone of [page, other]) {
    await phone.goto('/');
    await tap(top(phone), /^Tin nhắn/);
    await tap(top(phone), /Mai lớp đi dã ngoại/);
    await tap(top(phone), 'Xem chi tiết');
  }
  // Written before the deletion, so the page still offers the field and the answer goes to a
  // message that no longer exists.
  await top(page).getByRole('textbox').fill('Cô cũng đi');
  // Set before the deletion, which must report success on the other phone all the same.
  server.loseAnswer('StudentMessages');
  await tap(top(other), 'Sửa, xóa tin nhắn');
  await tap(other, 'Xóa');
  await tap(sheet(other), 'Đồng ý');
  await expect(other.getByText('Xóa tin nhắn thành công!')).toBeVisible();

  await tap(top(page), 'Gửi');
  await expect(sheet(page)).toContainText('Tin nhắn đã bị xóa');
  await tap(sheet(page), 'Đóng');
  // Closing the sheet leads away from the thread, and the list behind it no longer shows the
  // message.
  await expect(top(page).getByRole('textbox')).toHaveCount(0);
  await expect(top(page).getByText('Mai lớp đi dã ngoại')).toHaveCount(0);
});
