import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { CommentCriterionKind, CommentStatus } from '../records';
import { fetchCommentsByStatus } from '../requests';
import { CommentDetail } from './comment-detail';

const day = new Date('2025-10-15T09:00');

test('a manager approves what has loaded, once, and sees a refusal', async () => {
  const { app, school, signIn } = testApp({ children: 60, now: () => day });
  school.schools[0].options.IsCommentApprovalRequired = true;
  signIn('manager');
  const query = { classroomId: undefined, day, kind: CommentCriterionKind.general };
  const { waitingApproval } = CommentStatus;
  const page = { skip: 0, take: 1 };
  const [child] = await fetchCommentsByStatus(app.service, query, waitingApproval, page);
  if (!child) throw new Error('No comment waits');
  const detail = new CommentDetail(app, { argumentStudent: child, argumentDate: day });
  const approvals = () => school.log.filter(({ path }) => path.endsWith('Batch'));

  school.faults.add({ path: 'StudentBydate', status: 500 });
  await detail.start();
  expect(detail.canApprove).toBe(false);
  await detail.refresh();
  expect(detail.canApprove).toBe(true);

  school.faults.add({ path: 'Batch', body: false });
  await detail.approve();
  expect(detail.canApprove).toBe(true);
  expect(app.toasts.toast?.kind).toBe('error');

  await Promise.all([detail.approve(), detail.approve()]);
  expect(detail.canApprove).toBe(false);
  expect(approvals()).toHaveLength(2);
  expect(detail.comment?.lines.length).toBeGreaterThan(0);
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
