/*
 * Drives the controller of evaluation periods directly, without rendering its page. Choosing
 * another class must reload the periods and change what a period is opened with, while the class
 * of the session stays as it was. An account without a class must cause no request.
 */
import { expect, test, vi } from 'vitest';
import { WHOLE_SCHOOL_ID } from '#session/records.ts';
import { testApp } from '#test-app.ts';
import { startEvaluating } from '../test-evaluations';
import { EvaluationPeriods } from './evaluation-periods';

test('a class that is chosen counts for this page and for what opens from it', async () => {
  const { app, answer, open } = await startEvaluating('classic', 'manager');
  const periods = new EvaluationPeriods(app, '/monthAcademicAssessmentClone');
  await periods.start();
  const { classroom } = app.session;
  const other = app.session.classes.at(-1);
  // The choice waits for an answer, so both run together; awaiting chooseClass first would leave
  // nobody to give it.
  await Promise.all([periods.chooseClass(), answer(other?.ClassroomId)]);
  // What was read for the class before is gone at once.
  expect(periods.periods.value).toBeUndefined();
  await vi.waitFor(() => expect(periods.periods.value).toHaveLength(7));
  expect(app.session.classroom).toEqual(classroom);

  const evaluation = periods.periods.value?.[0];
  if (!evaluation) throw new Error('No period');
  periods.open(evaluation);
  expect(evaluation.classroomId).toBe(other?.ClassroomId);
  const route = '/classAcademicAssessment';
  expect(open).toHaveBeenCalledWith(route, { evaluation, showsClass: false });

  // Among the whole school each period still has its own class.
  await Promise.all([periods.chooseClass(), answer(WHOLE_SCHOOL_ID)]);
  await vi.waitFor(() => expect(periods.periods.value?.length).toBeGreaterThan(7));
  const classes = new Set(periods.periods.value?.map(({ classroomId }) => classroomId));
  expect([classes.has(WHOLE_SCHOOL_ID), classes.size > 1]).toEqual([false, true]);
  // The same evaluation as before now opens with showsClass true, since the flag follows the class
  // chosen on the page.
  periods.open(evaluation);
  expect(open).toHaveBeenCalledWith(route, { evaluation, showsClass: true });
});

test('without a class nothing is asked for', async () => {
  const { app, enter } = testApp();
  await enter('noclass');
  // Spied on only after entering, so that requests made by entering are not counted.
  const get = vi.spyOn(app.service, 'get');
  await new EvaluationPeriods(app, '/teacher-new/monthAcademicAssessment').start();
  expect(get).not.toHaveBeenCalled();
});
