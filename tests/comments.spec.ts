/*
 * Plays teachers who comment on children, and compares what their screens show with what the
 * sample school has stored. The first test follows one teacher from a single child to the whole
 * class and counts the requests. The second has two phones write to one school in a fixed order,
 * so that each save meets what the other has just changed. The last one lets a save fail while the
 * teacher is already going back.
 */
import type { Page } from '@playwright/test';
import { commentOn, Status, statusOf } from '../sample-school/comments/day-comments';
import type { Child } from '../sample-school/data/people';
import { expect, test } from './app';
import { sheet, tap, top } from './on-screen';

test('a teacher comments one child after the other, with ready and corrected sentences', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('teacher');
  await page.goto('/');
  await page.getByRole('button', { name: 'Nhận xét' }).first().click();
  const waiting = page.getByRole('button', { name: /^Chưa nhận xét \d/ }).first();
  // "Chưa nhận xét 12" gives 12: the match is a list of one text, which Number reads as that text.
  // The counts further down are reckoned from it.
  const left = Number((await waiting.textContent())?.match(/\d+/));
  await waiting.click();
  const rows = page.getByRole('button', { name: /Bé / });

  // A page that closes is there for a moment longer.
  const top = page.locator('#root > section').last();
  const general = top.getByRole('textbox', { name: 'Chung' });
  const send = () => top.getByRole('button', { name: 'Gửi', exact: true }).click();

  // A ready sentence is found without accents, and a wrong word corrected.
  const [first = ''] = await rows.allTextContents();
  await rows.first().click();
  const eating = page.getByRole('textbox', { name: 'Ăn uống' });
  const ready = page.getByRole('button', { name: 'Con ăn hết suất, tự xúc gọn gàng.' });
  // A keyboard takes the lower half of the screen.
  await page.setViewportSize({ width: 390, height: 300 });
  await eating.pressSequentially('con an het');
  // The whole suggestion has to lie in the 300 pixels that are left, not just its edge.
  await expect(ready).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 390, height: 844 });
  const assistant = page.getByRole('button', { name: 'Trợ lý số Tavo Zel' });
  // The assistant opens and closes in between: the suggestion must still be there, and choosing it
  // must lead back to the field.
  await assistant.click();
  await page.getByRole('button', { name: 'Đóng' }).click();
  await ready.click();
  await expect(eating).toBeFocused();
  await page.keyboard.type('Con ngũ ngon');
  await assistant.click();
  await page.getByRole('button', { name: 'Sửa lỗi chính tả' }).click();
  await page.getByRole('button', { name: 'Thay thế văn bản' }).click();
  // The ready sentence has replaced the "con an het" typed so far. The second sentence was typed
  // without a line break, yet stands on a line of its own.
  await expect(eating).toHaveValue('Con ăn hết suất, tự xúc gọn gàng.\nCon ngủ ngon');
  await send();

  // The next child has taken the place.
  const told = page.getByText('Đã gửi nhận xét cho');
  await expect(told).toBeVisible();
  // The row just commented has left the list, so another child's text stands first.
  await expect(rows.first()).not.toHaveText(first);
  await expect(page.getByRole('button', { name: `Chưa nhận xét ${left - 1}` })).toBeVisible();

  // What she gives up on the way back is gone.
  await rows.first().click();
  // The short limit makes sure that the notice goes when the next child is opened, or soon after.
  await expect(told).toBeHidden({ timeout: 1500 });
  await general.fill('Con rất buồn');
  await page.goBack();
  await page.getByRole('button', { name: 'Hủy' }).click();
  await rows.first().click();
  await expect(general).toHaveValue('');
  await general.fill('Con rất vui');
  await send();

  // All others get the same.
  await page.getByRole('button', { name: 'Nhận xét tất cả' }).click();
  const sheet = page.getByRole('dialog', { name: 'Nhận xét tất cả' });
  // Two children are done by now: of 12 at the start, 10 are left to choose.
  await sheet.getByRole('button', { name: `Nhận xét (${left - 2})` }).click();
  await general.fill('Cả lớp đi dã ngoại');
  await send();
  await expect(page.getByText('Không có dữ liệu')).toBeVisible();
  const sent = school.log.filter(({ path }) => path.endsWith('StudentMulti'));
  // One request for the first child, one for the second and a single one for all the others. The
  // text that was given up has sent none.
  expect(sent).toHaveLength(3);
});

test('two teachers write about the same children: neither loses a word', async ({
  colleague: openPhone,
  page,
  school,
  server,
  signIn,
}) => {
  const [place] = school.schools;
  // A child without a comment gives an empty list.
  const textsOf = (child: Child) =>
    [...(commentOn(place, child, place.today)?.lines.values() ?? [])].map(
      ({ CommentContent }) => CommentContent,
    );
  // Taken once, before anybody writes. All of these children are still without a comment, which
  // the check of the others at the end builds on.
  const [an, binh, ...others] = place
    .childrenOf(place.classrooms[0]?.ClassroomId ?? '')
    .filter((child) => statusOf(place, child, place.today) === Status.none);
  if (!an || !binh) throw new Error('Too few children without a comment');
  const field = (teacher: Page, name = 'Chung') => top(teacher).getByRole('textbox', { name });
  const open = (teacher: Page, { FullName }: Child) => tap(top(teacher), new RegExp(FullName));
  const send = async (teacher: Page) => {
    await tap(top(teacher), 'Gửi');
    // The field goes away only after a save that went through, so later steps can rely on what is
    // stored.
    await expect(field(teacher)).toBeHidden();
  };

  const colleague = await openPhone('newer');
  await signIn('teacher');
  await page.goto('/');
  await tap(page, 'Nhận xét');
  await colleague.goto('/');
  await tap(colleague, /^Chung/);

  // Both have the child open, still without a comment, before either sends.
  await open(page, an);
  await field(page).fill('Con ngoan');
  await open(colleague, an);
  await field(colleague).fill('Con hơi mệt');
  await field(colleague, 'Ăn uống').fill('Con ăn ít');
  await send(colleague);
  // Not by send(), which would wait for the field to go: this time the form has to stay open.
  await tap(top(page), 'Gửi');
  // The colleague's words come first and her own below them. Nothing of this is stored yet, as the
  // next line checks; it takes another tap to save it.
  await expect(field(page)).toHaveValue('Con hơi mệt\nCon ngoan');
  expect(textsOf(an)).toEqual(['Con hơi mệt', 'Con ăn ít']);
  await tap(top(page), 'Lưu');
  await expect(field(page)).toBeHidden();
  expect(textsOf(an)).toEqual(['Con hơi mệt\nCon ngoan', 'Con ăn ít']);

  await tap(top(page), 'Nhận xét tất cả');
  // Binh is still without a comment at this point and so among the chosen. The colleague writes to
  // him only afterwards.
  await tap(sheet(page), /^Nhận xét/);
  await field(page).fill('Cả lớp đi dã ngoại');
  await open(colleague, binh);
  await field(colleague).fill('Con ho');
  await send(colleague);
  server.loseAnswer('StudentMulti');
  await send(page);
  await expect(page.getByText(`Bỏ qua ${binh.FullName}`)).toBeVisible();
  expect(textsOf(binh)).toEqual(['Con ho']);
  // One text for each child: a second copy from a repeated request would make the list longer, and
  // a child left out would make it shorter.
  expect(others.flatMap(textsOf)).toEqual(others.map(() => 'Cả lớp đi dã ngoại'));
});

test('going back gives up nothing that is still being saved', async ({ page, school, signIn }) => {
  await signIn('teacher');
  await page.goto('/');
  await tap(page, 'Nhận xét');
  await tap(page, /Bé /);
  await top(page).getByRole('textbox', { name: 'Chung' }).tap();
  await tap(top(page), 'Mẫu nhận xét');
  await tap(sheet(page), 'Thêm mẫu nhận xét');
  const template = sheet(page).getByRole('textbox');
  await template.fill('Con tự đi giày');
  // The second of delay leaves time to go back while the save is under way; only then does it
  // fail.
  school.faults.add({ path: 'CommentTemplates', method: 'POST', delay: 1000, status: 500 });
  await tap(sheet(page), 'Lưu');
  await page.goBack();
  await expect(page.getByText('Có lỗi xảy ra, vui lòng thử lại')).toBeVisible();
  // The sheet is still there with the text, so she can try again.
  await expect(template).toHaveValue('Con tự đi giày');
});
