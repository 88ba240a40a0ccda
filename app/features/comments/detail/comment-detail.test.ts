/*
 * Tests CommentDetail against the school of testApp, whose faults make single requests fail and
 * whose log tells what was sent. openWaiting signs in a manager and opens a comment that waits for
 * approval; the tests then let a load fail, an approval be refused or a colleague write in
 * between. What counts is both what the page offers afterwards and how many approvals went out.
 */
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { CommentCriterionKind, CommentStatus } from '../records';
import { fetchCommentsByStatus } from '../requests';
import { commentsOf } from '../test-comments';
import { CommentDetail } from './comment-detail';

const day = new Date('2025-10-15T09:00');

/** A manager before a comment that waits for her. */
async function openWaiting() {
  // The clock and the day asked for are the same moment, so the comment is looked up on the day
  // the school takes for today.
  const { app, school, signIn } = testApp({ children: 60, now: () => day });
  school.schools[0].options.IsCommentApprovalRequired = true;
  signIn('manager');
  const query = { classroomId: undefined, day, kind: CommentCriterionKind.general };
  const { waitingApproval } = CommentStatus;
  const page = { skip: 0, take: 1 };
  const [child] = await fetchCommentsByStatus(app.service, query, waitingApproval, page);
  if (!child) throw new Error('No comment waits');
  const detail = new CommentDetail(app, { argumentStudent: child, argumentDate: day });
  // Evaluated anew at each call, so it counts the approvals sent up to then, refused ones
  // included.
  const approvals = () => school.log.filter(({ path }) => path.endsWith('Batch'));
  return { app, school, child, detail, approvals, ...commentsOf(school.schools[0], '2025-10-15') };
}

test('a manager approves what has loaded, once, and sees a refusal', async () => {
  const { app, school, detail, approvals } = await openWaiting();
  // The fault is used up by one request: start() fails and leaves nothing to approve, the
  // refresh() after it succeeds.
  school.faults.add({ path: 'StudentBydate', status: 500 });
  await detail.start();
  expect(detail.canApprove).toBe(false);
  await detail.refresh();
  expect(detail.canApprove).toBe(true);

  school.faults.add({ path: 'Batch', body: false });
  await detail.approve();
  expect(detail.canApprove).toBe(true);
  expect(app.toasts.toast?.kind).toBe('error');

  // Two presses at once may send one approval only; together with the refused one before, that
  // makes two.
  await Promise.all([detail.approve(), detail.approve()]);
  expect(detail.canApprove).toBe(false);
  expect(approvals()).toHaveLength(2);
  expect(detail.comment?.lines.length).toBeGreaterThan(0);
});

test('what the teacher has corrected since is not approved unread, nor is the old text sent', async () => {
  const { app, school, child, detail, approvals, saved, texts, colleagueWrites } =
    await openWaiting();
  await detail.start();
  colleagueWrites(child, CommentCriterionKind.general, 'Con bị sốt, mẹ đón sớm');
  await detail.approve();
  // No approval was sent at all: the comparison with what she had read comes before the request.
  expect([saved(child)?.isApproved, approvals().length]).toEqual([false, 0]);
  expect(app.toasts.toast?.text).toContain('đã thay đổi');
  // The attempt itself has brought the new text onto the page, without a refresh() here, so the
  // next approve() is about what she can now read.
  expect(detail.comment?.lines[0]?.CommentContent).toBe('Con bị sốt, mẹ đón sớm');

  // The approval is carried out but its answer is lost; looking the comment up again shows that it
  // went through, hence the success.
  school.faults.add({ path: 'Batch', cut: true });
  await detail.approve();
  expect([saved(child)?.isApproved, texts(child)[0]]).toEqual([true, 'Con bị sốt, mẹ đón sớm']);
  expect(app.toasts.toast?.kind).toBe('success');
});

test('a teacher cannot approve', async () => {
  const { app, school, signIn } = testApp({ children: 60, now: () => day });
  school.schools[0].options.IsCommentApprovalRequired = true;
  signIn('teacher');
  const [child] = school.schools[0].children;
  const detail = new CommentDetail(app, {
    argumentStudent: { studentId: child?.StudentId ?? '' },
    argumentDate: day,
  });
  await detail.start();
  expect(detail.canApprove).toBe(false);
});
