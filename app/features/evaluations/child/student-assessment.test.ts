/*
 * Drives StudentAssessment against the sample school and checks both what shows and what the
 * school has stored. `open` starts an app in one look and opens the page at a child; the tests
 * then enter levels, words and photos through the methods that the components use. `school.faults`
 * makes requests slow, failing or cut off, and changing a `saved` record directly stands for a
 * colleague's work. A question from the page has to be answered while the call that asked it is
 * still pending, so such calls are awaited together with `answer` or after it.
 */
import { expect, test, vi } from 'vitest';
import type { Look } from '../looks';
import { startEvaluating } from '../test-evaluations';
import type { ChildEvaluation } from './child-evaluation';
import { StudentAssessment } from './student-assessment';

const PATH = 'evaluation-result';

/**
 * `openAt` makes another page on the same app, so drafts from the first are still there. `saves`
 * and `now` are functions because their results change with each step.
 */
async function open(look: Look, index = 0) {
  const started = await startEvaluating(look);
  const { app, evaluation, ofClass, school } = started;
  const { children } = ofClass;
  const openAt = async (at: number) => {
    const student = children[at];
    if (!student) throw new Error('No child');
    const page = new StudentAssessment(app, look, { evaluation, children, student });
    page.start();
    await ready(page);
    return page;
  };
  const page = await openAt(index);
  // Requests are counted, not successes: one whose reply is cut is in the log too.
  const saves = () => school.log.filter(({ path }) => path.endsWith('save-evaluation-result'));
  const now = () => current(page).child.fullName;
  return { ...started, children, page, openAt, saves, now };
}

/**
 * Gives the child that shows at the moment of the call, so the same expression means another child
 * after a move.
 */
function current(page: StudentAssessment): ChildEvaluation {
  if (!page.current) throw new Error('No child shows');
  return page.current;
}

/**
 * A value that was read ahead is enough, even while it is being read again.
 */
const ready = (page: StudentAssessment) =>
  vi.waitFor(() => expect(current(page).saved.value).toBeDefined());

/** Gives every criterion so many stars. */
const rate = (page: StudentAssessment, stars: number) => {
  // Going through `groups` leaves out the group rows themselves, which `current.criteria` would
  // include.
  const all = current(page).groups.flatMap(({ criteria }) => criteria);
  current(page).rate(all, stars);
  return all.length;
};

test('thirty children, one after the other: each gets what was entered for it', async () => {
  const { page, children, saved, saves } = await open('newer');
  for (const [index, child] of children.entries()) {
    expect(current(page).child.studentId).toBe(child.studentId);
    // The levels run 1, 2, 3, 4, 1 and so on, so neighbours differ and an entry that slipped to
    // the child beside it would be noticed.
    rate(page, 1 + (index % 4));
    current(page).write(`Nhận xét cho ${child.fullName}`);
    await page.saveAndGoOn();
    await ready(page);
  }
  expect(saves()).toHaveLength(children.length);
  // After the last one comes the first.
  expect(current(page).child.studentId).toBe(children[0]?.studentId);
  // Checked after all the saves, so a later save that changed an earlier child would show as well.
  for (const [index, child] of children.entries()) {
    const { levels, comment } = saved(child.studentId);
    expect(comment).toBe(`Nhận xét cho ${child.fullName}`);
    expect(new Set(levels.values())).toEqual(new Set([1 + (index % 4)]));
  }
});

test('the next child is there at once; a late reply stays with its own child', async () => {
  const { app, page, school } = await open('newer');
  const reads = vi.spyOn(app.service, 'get');
  await page.next();
  // Once all reads begun so far have replied, the child after this one is there too. Only then are
  // replies slowed down.
  await Promise.all(reads.mock.results.map(({ value }) => value));
  school.faults.add({ path: PATH, delay: 80 });
  await page.next();
  expect(current(page).saved.value).toBeDefined();

  await page.next();
  expect(current(page).saved.value).toBeUndefined();
  // The reply for this child is still under way. Without a saved value there is nothing to compare
  // entries with, so `isChanged` is false and `save` gives up at once.
  expect([current(page).isChanged, await current(page).save()]).toEqual([false, false]);
  // The reply for the child before comes while another one shows.
  await page.previous();
  current(page).write('Chỉ cho bé này');
  // The catch keeps one rejected read from ending the wait for the others.
  await Promise.all(reads.mock.results.map(({ value }) => value.catch(() => undefined)));
  await page.next();
  await ready(page);
  expect(current(page).comment).not.toBe('Chỉ cho bé này');
});

test('in the newer area an arrow saves first, and stays when that fails', async () => {
  const { page, school, saves, now, children, saved, app } = await open('newer');
  // Going there and back without an entry sends nothing.
  await page.next();
  await page.previous();
  expect(saves()).toEqual([]);

  rate(page, 3);
  // The fault strikes once, so the later try goes through without clearing it.
  school.faults.add({ path: 'save-evaluation-result', status: 500 });
  await page.next();
  expect([now(), app.toasts.toast?.kind]).toEqual([children[0]?.fullName, 'error']);
  expect(current(page).isChanged).toBe(true);
  // While it is being saved, a second tap does nothing.
  await Promise.all([page.next(), page.next()]);
  // The second child, not the third: two taps together move on by one.
  expect(now()).toBe(children[1]?.fullName);
  expect(new Set(saved(children[0]?.studentId).levels.values())).toEqual(new Set([3]));
});

test('the classic area asks: save, give up, or stay', async () => {
  const { page, answer, now, children, saved, saves } = await open('classic');
  const [first, second] = children;
  const before = saved(first?.studentId).comment;
  current(page).write('Mới');
  // `answer()` stays with the child, `answer(false)` gives the entries up and `answer(true)` saves
  // them. `next` waits for the answer, so awaiting it alone would never end.
  await Promise.all([page.next(), answer()]);
  expect([now(), current(page).comment]).toEqual([first?.fullName, 'Mới']);

  await Promise.all([page.next(), answer(false)]);
  expect([now(), saves().length]).toEqual([second?.fullName, 0]);
  await page.previous();
  expect(current(page).comment).toBe(before ?? '');

  current(page).write('Mới');
  await Promise.all([page.previous(), answer(true)]);
  // Before the first child comes the last one.
  expect([now(), saved(first?.studentId).comment]).toEqual([children.at(-1)?.fullName, 'Mới']);
  // Nothing is unsaved any more, so no answer is needed.
  expect(await page.mayClose()).toBe(true);
});

test('entries that could not be saved wait until the page is opened again', async () => {
  const { page, answer, openAt, school } = await open('newer');
  rate(page, 2);
  school.faults.add({ path: 'save-evaluation-result', status: 500 });
  // Not awaited yet, because it stays pending until both questions below are answered.
  const mayClose = page.mayClose();
  await answer(true);
  // It failed: she is asked again, and stays.
  await answer();
  expect(await mayClose).toBe(false);
  // This is a new page with a new ChildEvaluation; the entry comes back from `app.drafts`, where
  // it is kept by period and child.
  const again = await openAt(0);
  expect(current(again).isChanged).toBe(true);
  expect(await current(again).save()).toBe(true);
});

test('what a colleague has entered since the child was read stays, or shows beside it', async () => {
  const { page, children, saved } = await open('newer');
  const [first, second, third] = current(page).groups.flatMap(({ criteria }) => criteria);
  if (!first || !second || !third) throw new Error('No criteria');
  // This is the school's own record. The app learns of changes to it when it reads the child
  // again.
  const colleague = saved(children[0]?.studentId);
  const give = ({ EvaluationCriteriaId = '' }, level: number) =>
    colleague.levels.set(EvaluationCriteriaId, level);
  const given = () =>
    [first, second].map(({ EvaluationCriteriaId = '' }) =>
      colleague.levels.get(EvaluationCriteriaId),
    );
  current(page).rate([first], 1);
  give(second, 4);
  colleague.comment = 'Con ngoan';
  // The two have touched different things, so one save is enough: it reads the latest state first
  // and keeps the colleague's 4 and comment beside the new 1.
  expect(await current(page).save()).toBe(true);
  expect([...given(), colleague.comment]).toEqual([1, 4, 'Con ngoan']);

  current(page).rate([first], 2);
  current(page).write('Con hay khóc');
  give(first, 3);
  colleague.comment = 'Con rất ngoan';
  // Now both have changed the same criterion and the comment. The first save writes nothing and
  // returns false, so that the difference can be seen.
  expect(await current(page).save()).toBe(false);
  expect([...given(), colleague.comment]).toEqual([3, 4, 'Con rất ngoan']);
  // The colleague's words come first, then the teacher's own on a new line.
  expect(current(page).comment).toBe('Con rất ngoan\nCon hay khóc');
  expect(current(page).othersLevelOf(first)).toBe(current(page).levels[2]?.EvaluationLevelName);
  // The same save again goes through, and the teacher's 2 replaces the colleague's 3.
  expect(await current(page).save()).toBe(true);
  expect(given()).toEqual([2, 4]);
});

test('the next child, read ahead, is rated over what a colleague has given it since', async () => {
  const { page, children, saved, saves, school } = await open('newer');
  const { quick } = page;
  quick.toggle();
  // No criterion is ticked yet, so this rates nothing; the level is just remembered for the next
  // child.
  quick.choose(1);
  const colleague = saved(children[1]?.studentId);
  const ids = quick.all.map(({ EvaluationCriteriaId = '' }) => EvaluationCriteriaId);
  colleague.levels = new Map(ids.map((id) => [id, 4]));
  colleague.comment = 'Con rất ngoan';
  // Just now it can't be read again.
  school.faults.add({ path: PATH, method: 'GET', status: 500, times: 3 });
  // The child shows from the copy read ahead, which doesn't have the colleague's 4s, while reading
  // it again fails.
  await page.next();
  quick.tick(quick.all.slice(0, 1), true);
  await vi.waitFor(() => expect(current(page).saved.failed).toBe('refreshing'));
  // A save has to read the latest state first. While that fails, no request to save goes out.
  await page.saveQuickly();
  expect(saves()).toEqual([]);
  school.faults.clear();
  // It takes two tries, as in the test before: a level that the colleague has changed meanwhile
  // isn't replaced by the first. In the end the ticked criterion has 1 and the others keep their
  // 4.
  await page.saveQuickly();
  await page.saveQuickly();
  expect(ids.map((id) => colleague.levels.get(id))).toEqual([1, ...ids.slice(1).map(() => 4)]);
  expect(colleague.comment).toBe('Con rất ngoan');

  // Later the colleague thinks better of it.
  colleague.levels.set(ids[0] ?? '', 3);
  await page.next();
  await page.previous();
  // The older value is there from the start, so waiting for a value would not be enough; the new
  // read has to end.
  await vi.waitFor(() => expect(current(page).saved.state).toBe('end'));
  // An entry that has been saved no longer covers what comes from the school: 3 shows, not 1.
  expect(quick.all.slice(0, 1).map(current(page).starsOf)).toEqual([3]);
  expect(current(page).isChanged).toBe(false);
});

test('words that are typed while a save runs stay, and are saved after it', async () => {
  const { page, children, saved, school } = await open('newer');
  current(page).write('Con ngoan, hay cười');
  school.faults.add({ path: 'save-evaluation-result', delay: 50 });
  const saving = current(page).save();
  // About 20 ms into a save that is delayed by 50, so the words change while the request is under
  // way.
  await new Promise((resolve) => setTimeout(resolve, 20));
  current(page).write('Con ngoan');
  expect(await saving).toBe(true);
  // The save succeeded with the earlier words, yet the later ones still count as a change. Moving
  // on then saves them.
  expect([current(page).comment, current(page).isChanged]).toEqual(['Con ngoan', true]);
  await page.next();
  expect(saved(children[0]?.studentId).comment).toBe('Con ngoan');
});

test('a child whose reply lacks the scale gets that of the period', async () => {
  const { app, children, openAt, school, evaluation } = await open('newer');
  const query = {
    ClassroomId: evaluation.classroomId,
    EvaluationId: evaluation.evaluationId,
    StudentId: children[2]?.studentId,
  };
  const path = 'teacher-mobile/evaluations/evaluation-result';
  // The reply is fetched first and only its scale replaced, so the rest is what the school really
  // sends.
  const reply = await app.service.get<object>('business', path, { query });
  school.faults.add({ path: PATH, body: { ...reply, EvaluationLevels: null } });
  // A reply without levels leaves the shared scale alone. The four levels come with another
  // child's reply, perhaps after this page is ready.
  const page = await openAt(2);
  // The child after this one was read, too.
  await vi.waitFor(() => expect(current(page).levels).toHaveLength(4));
  rate(page, 3);
  expect(await current(page).save()).toBe(true);
});

test('a save whose reply got lost is not written twice', async () => {
  const { page, school, children, saved, saves } = await open('newer', 1);
  const photo = new File(['x'], 'a.jpg', { type: 'image/jpeg' });
  // With `cut` the school stores the save but its reply is lost. In the first round the child can
  // be read afterwards, the result is recognised and `save` returns true. In the second that read
  // fails, so `save` returns false although everything is stored.
  for (const isReadable of [true, false]) {
    rate(page, isReadable ? 4 : 3);
    current(page).photos.add([photo]);
    school.faults.add({ path: 'save-evaluation-result', cut: true });
    const count = saves().length;
    const saving = current(page).save();
    await vi.waitFor(() => expect(saves()).toHaveLength(count + 1));
    // Set after the save has gone out. Any earlier, it would hit the read that comes before the
    // save, and nothing would be sent.
    if (!isReadable) school.faults.add({ path: PATH, method: 'GET', status: 500 });
    expect(await saving).toBe(isReadable);
  }
  expect(await current(page).save()).toBe(true);
  // One photo from each round: saving again has not attached the second one twice.
  expect(saved(children[1]?.studentId).attachments).toHaveLength(2);
});

test('one level for all criteria is known as saved, though the groups have none there', async () => {
  const { page, school } = await open('classic');
  // `criteria` contains the group rows, so they are sent with a level that the school doesn't
  // keep. Comparing them too would make a save that worked look like one that failed.
  current(page).rate(current(page).criteria, 3);
  school.faults.add({ path: 'save-evaluation-result', cut: true });
  expect(await current(page).save()).toBe(true);
  expect(current(page).isChanged).toBe(false);
});

test('what the reply to a save leaves out stays as it was entered', async () => {
  const { page, school } = await open('classic');
  rate(page, 3);
  current(page).write('Con ngoan');
  // For an empty reply `send` fills in the criteria and the comment that it sent. The scale is
  // held apart from the reply, so its four levels stay.
  school.faults.add({ path: 'save-evaluation-result', body: {} });
  expect(await current(page).save()).toBe(true);
  const { comment, criteria, levels, isChanged } = current(page);
  expect([comment, isChanged, levels.length]).toEqual(['Con ngoan', false, 4]);
  expect(criteria.filter(({ LevelSortOrder }) => LevelSortOrder === 3)).not.toEqual([]);
});

test('photos are kept, taken out and added; all others are named in the request', async () => {
  const { page, saves } = await open('newer');
  const photo = (name: string) => new File([name], name, { type: 'image/jpeg' });
  current(page).photos.add([photo('a.jpg'), photo('b.jpg')]);
  await current(page).save();
  expect(current(page).isChanged).toBe(false);
  // Of a and b this leaves one; with c and d there are three, and `remove(1)` then takes out c.
  current(page).photos.remove(0);
  current(page).photos.add([photo('c.jpg'), photo('d.jpg')]);
  current(page).photos.remove(1);
  expect(current(page).photos.all).toHaveLength(2);
  await current(page).save();
  const { body } = saves().at(-1) as {
    body: { EvaluationResultAttachments: { State: number; FileName?: string }[] };
  };
  const sent = body.EvaluationResultAttachments.map(({ FileName, State }) => [FileName, State]);
  // c.jpg was taken out before it was ever saved and isn't named. Both saved photos are, although
  // one of them has been removed.
  expect(sent).toEqual([
    ['d.jpg', 1],
    [undefined, 3],
    [undefined, 0],
  ]);
  expect(current(page).photos.all).toHaveLength(2);
});

test('one level for ticked criteria; those ticked keep theirs until one is chosen', async () => {
  const { page, saved, children, saves, app } = await open('newer');
  const { quick } = page;
  rate(page, 1);
  await current(page).save();
  quick.toggle();
  const [first, second] = quick.all;
  if (!first || !second) throw new Error('No criteria');
  quick.tick([first], true);
  // A criterion is ticked but no level chosen, so `apply` changes nothing and the count stays at
  // the one save from before.
  await page.saveQuickly();
  expect(saves()).toHaveLength(1);

  // Rates the first criterion right away. The second is ticked afterwards and gets its 4 when the
  // quick save applies the level again.
  quick.choose(4);
  quick.tick([second], true);
  await page.saveQuickly();
  const { levels } = saved(children[0]?.studentId);
  const count = [...levels.values()].filter((level) => level === 4).length;
  expect([count, levels.size, quick.isTicked([first, second])]).toEqual([
    2,
    quick.all.length,
    true,
  ]);

  // She had the wrong child before her.
  quick.tickAll(true);
  // 0 stars find no level, so `rate` falls back to SortOrder 0, which takes away the 4 that
  // `tickAll` has just given.
  quick.choose(0);
  await page.saveQuickly();
  expect(saved(children[0]?.studentId).levels.size).toBe(0);

  // The level stays for the next child, the ticks don't.
  quick.choose(4);
  await page.next();
  await ready(page);
  expect([quick.stars, quick.all.some((one) => quick.isTicked([one]))]).toEqual([4, false]);
  // Ticking all applies the remembered 4 at once, and `mayClose` saves it without an answer from
  // the test.
  quick.tickAll(true);
  expect(await page.mayClose()).toBe(true);
  expect(new Set(saved(children[1]?.studentId).levels.values())).toEqual(new Set([4]));
  expect(app.toasts.toast?.kind).toBe('success');
});

test('the newer area wants a level before it saves, the classic one does not', async () => {
  const newer = await open('newer');
  // Takes away any level the child had, so that the two looks start alike.
  rate(newer.page, 0);
  newer.page.quick.toggle();
  await newer.page.saveAndGoOn();
  expect([newer.saves(), newer.app.toasts.toast?.text]).toEqual([
    [],
    'Vui lòng chọn mức đánh giá cho trẻ',
  ]);

  const classic = await open('classic');
  rate(classic.page, 0);
  await classic.page.saveAndGoOn();
  // The classic look sends the evaluation without levels and goes on to the next child.
  expect(classic.saves()).toHaveLength(1);
  expect(classic.now()).toBe(classic.children[1]?.fullName);
});
