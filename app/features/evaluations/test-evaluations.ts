/*
 * Prepares tests of evaluations: it signs a user in to the test app, reads the periods of the
 * class and starts a ClassEvaluation on the first one. Tests get that controller along with
 * helpers to answer questions and to look up what is stored for a child.
 */
import { expect, vi } from 'vitest';
import { testApp } from '#test-app.ts';
import { evaluationsOf } from '../../../sample-school/evaluations/evaluation-book';
import { ClassEvaluation } from './class/class-evaluation';
import type { Look } from './looks';
import type { Evaluation } from './records';
import { fetchEvaluations } from './requests';

/** A teacher before the current period of her class. */
export async function startEvaluating(
  look: Look,
  userName = look === 'newer' ? 'newer' : 'teacher',
) {
  const started = testApp({ children: 50 });
  const { app, school } = started;
  await started.enter(userName);
  const [first] = school.schools;
  const book = evaluationsOf(first);
  const classroomId = app.session.classroom.ClassroomId ?? '';
  const all = await fetchEvaluations(app.service, classroomId, new AbortController().signal);
  const evaluation = all[0] as Evaluation;
  const page = {
    id: 1,
    open: true,
    remove: vi.fn(),
    // Stands in for a real page: closing only clears the flag, which a test can check.
    close() {
      this.open = false;
    },
  };
  const ofClass = new ClassEvaluation(app, look, { evaluation }, page);
  await ofClass.start();
  // Replaced by a stub, so tests see what would be opened without opening it.
  const open = vi.spyOn(app.navigator, 'open').mockResolvedValue(undefined);
  /** What the service has of a child. */
  const saved = (studentId = '') =>
    book.period(classroomId, evaluation.evaluationId).resultOf(first.child(studentId));
  /** Answers what is asked next; without an answer the question is left. */
  const answer = async (value?: boolean | string) => {
    // The question may appear only after some asynchronous work, so this waits for a layer before
    // closing it.
    await vi.waitFor(() => expect(app.layers.top).toBeDefined());
    app.layers.top?.close(value);
  };
  return { ...started, answer, all, evaluation, ofClass, open, saved, book };
}
