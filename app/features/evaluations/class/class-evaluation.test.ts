/*
 * Checks the grouping of children on plain records first, then the controller of a class against
 * the service that startEvaluating sets up. Faults added to that service stand for lost answers,
 * refusals and deleted periods, and the toasts and the sent state show what she is told.
 */
import { describe, expect, test } from 'vitest';
import type { StudentEvaluation } from '../records';
import { startEvaluating } from '../test-evaluations';
import { childrenOfTab, groupByProgress } from './progress';

/**
 * With 5 criteria for everyone, a count of 0 is new, 2 is unfinished and 5 is finished.
 */
const child = (studentId: string, evaluatedCount: number, isSent = false): StudentEvaluation => ({
  studentId,
  evaluatedCount,
  criteriaCount: 5,
  isSent,
});

describe('every child stands in a group', () => {
  const children = [child('a', 5), child('b', 0), child('c', 2, true), child('d', 2)];
  const detail = { evaluationName: '', children, sentAt: undefined };
  // Child c is marked as sent in both rows, but this counts only once the class is sent: c then
  // leaves d's group and moves to the end, from bcda to bdac.
  test.each([
    [false, { new: 'b', unfinished: 'cd', finished: 'a' }, 'bcda'],
    [true, { new: 'b', unfinished: 'd', finished: 'a', sent: 'c' }, 'bdac'],
  ])('sent: %s', (isSent, groups, all) => {
    const ids = (some: readonly StudentEvaluation[]) => some.map((one) => one.studentId).join('');
    const found = groupByProgress({ ...detail, isSent });
    // Groups without children must be missing altogether, so the first row has no sent key.
    expect(Object.fromEntries(found.map((one) => [one.progress, ids(one.children)]))).toEqual(
      groups,
    );
    expect(ids(childrenOfTab({ ...detail, isSent }, 'all'))).toBe(all);
  });
});

test('the page of a child steps through those who show', async () => {
  const { ofClass, open } = await startEvaluating('newer');
  ofClass.select('evaluated');
  // The page must receive this very selection, not all children of the class.
  const shown = ofClass.childrenOf('evaluated');
  const [student] = shown;
  if (!student) throw new Error('Nobody is evaluated');
  ofClass.open(student);
  expect(open).toHaveBeenCalledWith(
    '/teacher-new/studentAcademicAssessment',
    expect.objectContaining({ student, children: shown }),
  );
});

test('results are sent for the class of the period, and called back', async () => {
  const { app, answer, ofClass, evaluation, school } = await startEvaluating('classic');
  // Meanwhile she works with another class.
  app.session.selectClass(app.session.classes[1] ?? {});
  // send waits for her answer, so both run together; awaiting send alone would not get past the
  // question.
  await Promise.all([ofClass.send(), answer()]);
  expect(ofClass.isSent).toBe(false);

  await Promise.all([ofClass.send(), answer(true)]);
  const { body } = school.log.at(-1) ?? {};
  // The ids must come from the period on the page, not from the class selected in the session.
  expect(body).toEqual({
    ClassroomId: evaluation.classroomId,
    EvaluationId: evaluation.evaluationId,
  });
  expect([ofClass.isSent, ofClass.detail.value?.sentAt]).toEqual([true, expect.any(Date)]);
  await ofClass.recall();
  expect(ofClass.isSent).toBe(false);
});

// A lost answer still ends in success because the period is read again and found sent; a refusal
// leaves it unsent and shows an error.
test.each([
  ['lost', { cut: true }, 'success'],
  ['a refusal', { body: false }, 'error'],
])('when the answer is %s, the service tells whether the results are sent', async (...one) => {
  const [, fault, kind] = one;
  const { app, answer, ofClass, school } = await startEvaluating('classic');
  school.faults.add({ path: 'evaluations/send', ...fault });
  await Promise.all([ofClass.send(), answer(true)]);
  expect([app.toasts.toast?.kind, ofClass.isSent]).toEqual([kind, kind === 'success']);
});

test('whoever sends the results of a deleted period is told that, and nothing else', async () => {
  const { app, answer, ofClass, school } = await startEvaluating('classic');
  school.faults.add({ path: 'evaluations', status: 404, times: 9 });
  await Promise.all([ofClass.send(), answer(true)]);
  // The one open layer is the notice about the deleted period; an error toast for the failed
  // sending would be a second message.
  expect([app.layers.openCount, app.toasts.toast]).toEqual([1, undefined]);
});

test('what a colleague was quicker to send is sent', async () => {
  const { app, answer, ofClass, book, evaluation } = await startEvaluating('classic');
  // Set behind the controller's back, so its own detail still says that nothing was sent.
  book.period(evaluation.classroomId, evaluation.evaluationId).sentAt = '2025-01-02T14:30:00';
  await Promise.all([ofClass.send(), answer(true)]);
  expect([app.toasts.toast?.kind, ofClass.isSent]).toEqual(['success', true]);
  // The hour is the colleague's, which shows that the refresh replaced the time set on this
  // device.
  expect(ofClass.detail.value?.sentAt?.getHours()).toBe(14);
});
