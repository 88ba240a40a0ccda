/*
 * Exercises the day menu, the roll, the figures of the school, the notes and the photos against a
 * sample school, with a service that can be told to fail. `open` signs a user in and starts a
 * menu; from there a test opens a roll, answers a sheet or looks straight into the records of the
 * school. A colleague is played by writing to those records or by a request past the menu, so that
 * the page under test does not learn of it. Faults count for the next fitting request, which makes
 * the moment at which they are added part of a test.
 */
import { parse } from 'valibot';
import { expect, test, vi } from 'vitest';
import { fetchMeals } from '#features/home/figures/requests.ts';
import { ServiceError } from '#service/error.ts';
import { testApp } from '#test-app.ts';
import { addDays } from '#text/dates.ts';
import { Attendance, writeAttendance } from '../../../sample-school/attendance/attendance-days';
import { eatenOn, markEaten, noteOf, setNote } from '../../../sample-school/meals/meal-days';
import { DayMenu } from './menu/day-menu';
import { galleryWith } from './photos/gallery';
import { DayMeal, type MealLedgerEntry, MealStatus } from './records';
import { addPhotos } from './requests';
import { MealRoll } from './roll/meal-roll';
import { SchoolMeals } from './school/school-meals';

/**
 * Hoisted because vitest moves `vi.mock` above the imports, and its factory can use just what
 * exists by then. `photos` is what the user would pick, `most` the limit last asked for. Both
 * outlive a test, so each test that adds photos sets its own.
 */
const chosen = vi.hoisted(() => ({ photos: [] as File[], most: 0 }));
vi.mock('#ui/pictures/choose-photos.ts', () => ({
  choosePhotos: async (_: unknown, { max }: { max: number }) => {
    chosen.most = max;
    return chosen.photos.slice(0, max);
  },
}));

/**
 * Without a zone this is local time, so it is half past eleven on 15 October wherever the tests
 * run.
 */
const wednesday = new Date('2025-10-15T11:30');
const photo = (name: string) => new File(['x'], name, { type: 'image/jpeg' });

/**
 * The user decides the area and so what the menu can do: 'teacher' comes to the classic one,
 * 'manager' to the one that counts the whole school. `args` is spread last, so it can replace the
 * date.
 */
async function open(userName: string, args = {}) {
  const started = testApp({ now: () => wednesday, children: 50 });
  const { app, school } = started;
  await started.enter(userName);
  // As the home has read them.
  const [first] = school.schools;
  // Has to be there before the menu is made, since its constructor already asks the session for
  // the first class.
  app.storage.write('cacheAllClass', first.classrooms);
  app.storage.write('cacheHolidayList', first.holidays);
  const menu = new DayMenu(app, { argumentDate: wednesday, ...args });
  await menu.start();
  // Looks into the menu at each call, so that a test sees the meal as it is after an upload or a
  // refresh, not an object from before.
  const meal = (index: number) => menu.meals[index] as DayMeal;
  // Run it side by side with the call that opens the sheet. That call ends when the sheet is
  // closed, so awaiting it first would wait forever.
  const answer = async (result?: unknown) => {
    await vi.waitFor(() => expect(app.layers.top).toBeDefined());
    const { top } = app.layers;
    top?.close(result);
    top?.remove();
  };
  /** The roll as the menu opens it. */
  const openRoll = async () => {
    // Nothing is really opened: the roll is built from the very arguments that the menu passed,
    // `onClass` among them, so a class chosen there still reaches this menu.
    const opened = vi.spyOn(app.navigator, 'open').mockResolvedValue(undefined);
    await menu.openRoll(meal(0));
    const roll = new MealRoll(app, opened.mock.calls[0]?.[1] as never);
    await roll.start();
    return roll;
  };
  return { app, school, menu, meal, answer, openRoll, first };
}

test('dishes come in their order; those without a place first, those without a name not at all', () => {
  const dish = (DishName: string | null, IngredientSortOrder?: number) => ({
    DishName,
    IngredientSortOrder,
  });
  // Sữa has no place and leads, then come Cơm with 1 and Canh with 2. The empty name is dropped
  // although it has a place, and a missing meal name becomes an empty one.
  const { name, dishes } = parse(DayMeal, {
    MealName: null,
    Dishes: [dish('Canh', 2), dish('', 1), dish('Sữa'), dish(null), dish('Cơm', 1)],
  });
  expect([name, dishes.map((one) => one.name)]).toEqual(['', ['Sữa', 'Cơm', 'Canh']]);
});

// Three days after Wednesday is Saturday; twenty days after is Tuesday 4 November, a school day
// for which there is just no menu. `closed` tells these apart: a label where nothing is asked,
// undefined where the answer was empty.
test.each([
  ['a school day', wednesday, undefined, 4],
  ['a weekend', addDays(wednesday, 3), 'Nghỉ cuối tuần', 0],
  ['a holiday', new Date('2025-09-02T08:00'), 'Quốc khánh', 0],
  ['a day without a menu', addDays(wednesday, 20), undefined, 0],
])('%s', async (_, date, closed, count) => {
  const { menu } = await open('newer');
  // `waitFor` tries again only after a throw, and the optional call does not throw when no layer
  // is there. So the picker has to be on top as soon as `chooseDay` has been called.
  await Promise.all([
    menu.chooseDay(),
    vi.waitFor(() => menu.app.layers.top?.close(date as never)),
  ]);
  // An empty list could also come from a failed reading, so `failed` is looked at as well.
  expect([menu.closed, menu.meals.length, menu.menu.failed]).toEqual([closed, count, undefined]);
});

test('a tap marks a child, another changes it; the counts follow and the child keeps its place', async () => {
  const { menu, openRoll } = await open('newer');
  const roll = await openRoll();
  const before = roll.counts;
  const child = roll.children.find(({ status }) => status === MealStatus.hasEaten);
  if (!child) throw new Error('Nobody has eaten');
  roll.show(MealStatus.hasEaten);
  // Heads of groups have no child and are left out, so what remains is the order of the children
  // alone.
  const ids = () => roll.lines.flatMap((line) => ('group' in line ? [] : line.studentId));
  const places = ids();

  // Not awaited yet, because the count of those who have eaten must fall before the service has
  // answered.
  const marking = roll.mark(child, MealStatus.notEaten);
  const { hasEaten, notEaten } = MealStatus;
  expect(roll.counts[hasEaten]).toBe(before[hasEaten] - 1);
  await marking;
  expect(roll.counts[notEaten]).toBe(before[notEaten] + 1);
  // The child no longer fits the filter but stays where it was, so that rows do not jump under the
  // finger. Setting the filter again, below, is what drops it.
  expect(ids()).toEqual(places);
  roll.show(MealStatus.hasEaten);
  expect(ids()).not.toContain(child.studentId);

  // The menu takes its counts from the service, which shows that the mark arrived there and not
  // just on the roll.
  await menu.refresh();
  expect(menu.meals[0]).toMatchObject({
    eaten: before[hasEaten] - 1,
    notEaten: before[notEaten] + 1,
  });
});

test('the last of several quick taps counts; a refused one is taken back', async () => {
  const { app, school, openRoll } = await open('newer');
  const roll = await openRoll();
  const child = () => roll.children[0] as MealLedgerEntry;
  const statusNow = () => roll.statusOf(child());
  const { hasEaten, notEaten } = MealStatus;
  // The second tap comes while the first is still under way. The refresh then reads what the
  // service holds, so it is not just the roll's own view that is tested.
  await Promise.all([roll.mark(child(), hasEaten), roll.mark(child(), notEaten)]);
  await roll.refresh();
  expect(statusNow()).toBe(MealStatus.notEaten);

  // Refused outright: the service still has notEaten from before, so the roll goes back to that
  // and shows an error.
  school.faults.add({ path: 'Meals/MealLedger', method: 'POST', status: 500 });
  await roll.mark(child(), hasEaten);
  expect([statusNow(), app.toasts.toast?.kind]).toEqual([MealStatus.notEaten, 'error']);

  // Here the mark is stored and just its answer gets lost. The roll has to find that out and keep
  // hasEaten instead of taking it back.
  school.faults.add({ path: 'Meals/MealLedger', method: 'POST', cut: true });
  await roll.mark(child(), hasEaten);
  // The error of the try before is gone, and there is none of this one.
  expect([statusNow(), app.toasts.toast]).toEqual([MealStatus.hasEaten, undefined]);
});

test('a late answer for one meal marks nobody at another; a pull sorts the filter anew', async () => {
  const { school, openRoll } = await open('newer');
  const roll = await openRoll();
  // The roll was opened for the first meal, so this is the second of the day.
  const [lunch] = roll.args.meals.slice(1);
  if (!lunch) throw new Error('Nobody eats');
  const child = () => roll.children[0] as MealLedgerEntry;
  const statusNow = () => roll.statusOf(child());
  const { hasEaten, notEaten } = MealStatus;
  // The delay keeps the mark under way until the roll has turned to the other meal and read it.
  school.faults.add({ path: 'MealLedger', method: 'POST', delay: 30 });
  const marking = roll.mark(child(), hasEaten);
  roll.meal = lunch;
  await roll.refresh();
  // Whatever the other meal says of this child has to stand when the late answer for the first one
  // comes in.
  const atLunch = statusNow();
  await marking;
  expect(statusNow()).toBe(atLunch);

  roll.show(hasEaten);
  await roll.mark(child(), hasEaten);
  // The filter still shows those who have eaten. The child now has notEaten, yet stays listed
  // until the refresh sorts anew.
  await roll.mark(child(), notEaten);
  // Compares by identity, so this holds only as long as the lines carry the very rows of
  // `children`.
  const isListed = () => roll.lines.includes(child());
  expect(isListed()).toBe(true);
  await roll.refresh();
  expect(isListed()).toBe(false);
});

/** The roll of a meal, with a child whom nobody has marked yet. */
async function openUnmarked() {
  const started = await open('newer');
  const { first, school, openRoll } = started;
  const roll = await openRoll();
  const { studentId } = roll.children.find(({ status }) => status === undefined) ?? {};
  const child = first.child(studentId ?? '');
  const { mealId } = roll.meal;
  const rowIn = ({ children }: MealRoll) =>
    children.find((row) => row.studentId === studentId) as MealLedgerEntry;
  return {
    ...started,
    roll,
    // The roll is an argument because two can be open at once. Each is searched by the id of the
    // child, as they need not share row objects.
    statusIn: (one: MealRoll) => one.statusOf(rowIn(one)),
    tap: (one: MealRoll, status: MealStatus) => one.mark(rowIn(one), status),
    held: () => eatenOn(first, child, '2025-10-15', mealId),
    // Writes to the records without a request, so an open roll goes on showing what it read
    // before.
    colleagueMarks: (status: MealStatus) => markEaten(first, child, '2025-10-15', mealId, status),
    // Marks go to a path that ends in MealLedger, readings to MealLedgers, so readings are not
    // counted here.
    sent: () => school.log.filter(({ path }) => path.endsWith('MealLedger')).length,
  };
}

test('a mark on its way shows on a roll that is opened since, and is corrected there', async () => {
  const { school, openRoll, roll, statusIn, tap, held } = await openUnmarked();
  const { hasEaten, notEaten } = MealStatus;
  school.faults.add({ path: 'MealLedger', method: 'POST', delay: 100 });
  const marking = tap(roll, hasEaten);
  // Opened before the first mark is through, so this roll has to learn of it from something other
  // than the roll that sent it.
  const again = await openRoll();
  expect(statusIn(again)).toBe(hasEaten);
  await Promise.all([marking, tap(again, notEaten)]);
  // The correction was made on the second roll, yet the first must show it, too. A mark under way
  // can therefore not be the matter of a single roll.
  expect([held(), statusIn(again), statusIn(roll)]).toEqual([notEaten, notEaten, notEaten]);
});

test("a colleague's mark is shown, not written over; once it has been seen it can be changed", async () => {
  const { app, roll, statusIn, tap, held, colleagueMarks, sent } = await openUnmarked();
  const { hasEaten, notEaten } = MealStatus;
  // The roll still takes the child for unmarked, which is what the next tap starts from.
  colleagueMarks(notEaten);
  await tap(roll, hasEaten);
  // Nothing was sent: the ledger is read before a mark goes out, and it held something other than
  // what the roll showed. The roll takes over the colleague's notEaten instead.
  expect([sent(), held(), statusIn(roll)]).toEqual([0, notEaten, notEaten]);
  expect(app.toasts.toast?.text).toContain('Nội dung đã thay đổi');
  // The same tap now goes through, since the roll has shown notEaten in the meantime and the
  // change is meant.
  await tap(roll, hasEaten);
  expect([sent(), held(), statusIn(roll)]).toEqual([1, hasEaten, hasEaten]);
  colleagueMarks(notEaten);
  // The colleague has already set what is tapped here, so there is nothing to send and nothing to
  // tell: the count stays at 1.
  await tap(roll, notEaten);
  expect([sent(), statusIn(roll), app.toasts.toast]).toEqual([1, notEaten, undefined]);
});

test("a mark of one's own is corrected, though nobody could tell that it had arrived", async () => {
  const { app, school, roll, statusIn, tap, held, sent } = await openUnmarked();
  const { hasEaten, notEaten } = MealStatus;
  school.faults.add({ path: 'MealLedger', method: 'POST', cut: true, delay: 200 });
  const marking = tap(roll, hasEaten);
  // The next fault is for the reading that looks for the mark afterwards. Added any sooner, it
  // could hit the reading that comes before a mark is sent.
  await vi.waitFor(() => expect(sent()).toBe(1));
  school.faults.add({ path: 'MealLedgers', status: 500 });
  await marking;
  // The school has the mark, but neither the answer nor the reading said so, and the roll shows
  // the child as unmarked.
  expect([held(), statusIn(roll)]).toEqual([hasEaten, undefined]);
  expect(app.toasts.toast?.text).toContain('chưa rõ');
  // The ledger now differs from what the roll shows, just as after a colleague's mark. This one is
  // the user's own, so the correction must go out without a warning.
  await tap(roll, notEaten);
  expect([held(), statusIn(roll)]).toEqual([notEaten, notEaten]);
});

test.each([500, 504])(
  'what is tapped while a mark fails (%i) has the last word',
  async (status) => {
    const { app, school, roll, tap, held, sent } = await openUnmarked();
    const { hasEaten, notEaten } = MealStatus;
    // The second time the service has it already, but after a 504 the first mark may still arrive.
    for (const _time of ['first', 'second']) {
      // `sent` counts from the start of the test, so each round is measured against its own
      // beginning.
      const before = sent();
      school.faults.add({ path: 'MealLedger', method: 'POST', status, delay: 200 });
      const marking = tap(roll, hasEaten);
      // Only once the first mark has been sent does the second tap fall into the time in which it
      // fails.
      await vi.waitFor(() => expect(sent()).toBe(before + 1));
      await Promise.all([marking, tap(roll, notEaten)]);
      // The failure of the first mark is not reported, because the later tap has taken its place
      // and came through.
      expect([held(), app.toasts.toast]).toEqual([notEaten, undefined]);
      if (status === 504) expect(school.log.at(-1)?.query.status).toBe(`${notEaten}`);
    }
  },
);

test('quick taps share a reading, and one that hangs does not hold them up for long', async () => {
  const { app, school, roll, sent } = await openUnmarked();
  const { hasEaten } = MealStatus;
  // The first child gets the reading that hangs; the others tap after it and would have to share
  // it.
  const [first, ...others] = roll.children.filter(({ status }) => status === undefined);
  if (!first || !others[0]) throw new Error('All are marked');
  const read = vi.spyOn(app.service, 'get');
  school.faults.add({ path: 'MealLedgers', silent: true });
  // Faked before the first mark, so that the limit on its reading runs on this clock, too.
  // Promises go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  void roll.mark(first, hasEaten);
  await vi.waitFor(() => expect(read).toHaveBeenCalledOnce());
  const marking = others.map((child) => roll.mark(child, hasEaten));
  // After these three seconds the others no longer wait for the hanging reading and start a new
  // one together.
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  await Promise.all(marking);
  // Two readings in all, the one that hangs and one for all the others. One mark was sent for each
  // of those, none for the first child.
  expect([read.mock.calls.length, sent()]).toEqual([2, others.length]);
  // It still hangs; after that it would be taken back.
  expect(roll.statusOf(first)).toBe(hasEaten);
});

test('a search finds children in a folded group, too', async () => {
  const { openRoll } = await open('newer');
  const roll = await openRoll();
  const { studentId, fullName = '' } = roll.children[0] ?? {};
  for (const line of roll.lines) if ('group' in line) roll.fold(line.group);
  // With each group folded just the three heads are left, so the child found below cannot come
  // from an open group.
  expect(roll.lines).toHaveLength(3);
  roll.find(fullName);
  expect(roll.lines).toContainEqual(expect.objectContaining({ studentId }));
});

test('children who went home are listed with those at school', async () => {
  const { first, openRoll } = await open('newer');
  const roll = await openRoll();
  const child = first.child(roll.children[0]?.studentId ?? '');
  // Goes straight into the records after the roll was opened, which is why it has to be refreshed.
  writeAttendance(first, child, '2025-10-15', { AttendanceStatus: Attendance.wentHome });
  await roll.refresh();
  const [head, ...rows] = roll.lines;
  expect(head).toMatchObject({ group: { title: 'in_school' } });
  // The rows of the first group end where the next head stands, so the child has to be found
  // before it.
  const next = rows.findIndex((line) => 'group' in line);
  expect(rows.slice(0, next)).toContainEqual(
    expect.objectContaining({ studentId: child.StudentId }),
  );
});

test('a class chosen in the roll is the one that the menu shows afterwards', async () => {
  const { menu, openRoll, answer, first } = await open('manager');
  const roll = await openRoll();
  const other = first.classrooms[1]?.ClassroomId;
  await Promise.all([roll.chooseClass(), answer(other)]);
  expect([roll.classroom.ClassroomId, menu.classroom.ClassroomId]).toEqual([other, other]);
});

test("a manager's menu waits for the classes of the school", async () => {
  const { app, school, first } = await open('manager');
  const path = 'Classrooms/All';
  // Without the stored classes the session knows none, and the menu must first ask for them.
  app.storage.remove('cacheAllClass');
  school.faults.add({ path, status: 500 });
  const menu = new DayMenu(app, { argumentDate: wednesday });
  await menu.start();
  // A failed reading is not the same as a school without classes: no reason is given yet, and it
  // can be tried again.
  expect([menu.first.failed, menu.closed, menu.meals]).toEqual(['loading', undefined, []]);
  await menu.first.refresh();
  // Nobody asks for the menu here. The class that arrives changes the id in `of`, and the reaction
  // to it loads the meals.
  await vi.waitFor(() => expect(menu.meals).not.toEqual([]));
  expect(menu.of.classroomId).toBe(first.classrooms[0]?.ClassroomId);

  app.storage.remove('cacheAllClass');
  // Now the service answers, but with no class at all, so the reason is known and is shown.
  school.faults.add({ path, body: [] });
  const none = new DayMenu(app, { argumentDate: wednesday });
  await none.start();
  expect(none.closed).toBe('Trường chưa có lớp nào');
});

test('a photo goes to the class that shows, also after another page has changed the class', async () => {
  const { app, menu, meal, first } = await open('newer');
  const [own, other] = first.classrooms;
  if (!own || !other) throw new Error('Only one class');
  // The session turns to the other class, while the menu goes on with the one it took when it was
  // made.
  app.session.selectClass(other);
  await menu.refresh();
  chosen.photos = [photo('a.jpg')];
  await menu.photos.add(meal(1));
  const of = { classroomId: own.ClassroomId, date: wednesday };
  // Read from the service for the class of the menu, to show that the photo is there and not just
  // on the page.
  const { meals } = await menu.area.fetchMenu(app.service, of);
  expect(meals[1]?.photos).toEqual(meal(1).photos);
});

test('the whole school is the sum of its classes, and nothing is asked without a meal', async () => {
  const { app, school, menu } = await open('manager');
  const figures = new SchoolMeals(app, menu);
  await figures.load();
  const all = figures.classes.value ?? [];
  // With a single class the comparison below would say nothing about adding up.
  expect(all.length).toBeGreaterThan(1);
  expect(figures.totals.eaten).toBeGreaterThan(menu.meals[0]?.eaten ?? 0);

  // Would make any request for the figures fail. With no meals there must be none, and so no
  // failure either.
  school.faults.add({ path: 'Meals/Classroom', status: 500 });
  const none = new SchoolMeals(app, { date: wednesday, meals: [] });
  await none.load();
  expect(none.classes.failed).toBeUndefined();
});

test('a note belongs to the day at which it was typed, and goes out before another shows', async () => {
  const { menu, first } = await open('newer');
  const { classroomId } = menu.of;
  const noteOn = (day: string) => noteOf(first, classroomId, day);
  const { note } = menu;
  note.type('20 suất');
  // Comes before the pause after typing is over, so it is the step that sends the note.
  await menu.step(1);
  expect(menu.note.text).toBe('');
  await vi.waitFor(() => expect(noteOn('2025-10-15')).toBe('20 suất'));
  expect(noteOn('2025-10-16')).toBe('');
  // Going back must find the text again, either from the note kept for that day or from what was
  // saved.
  await menu.step(-1);
  await vi.waitFor(() => expect(menu.note.text).toBe('20 suất'));
});

test('a note that is saved under another page no longer waits on its own', async () => {
  const { app, menu, first } = await open('newer');
  const openPage = () => {
    void app.layers.show(() => null);
    return app.layers.top;
  };
  const page = openPage();
  menu.note.type('20 suất');
  app.layers.noteEntry();
  const roll = openPage();
  app.layers.noteEntry();
  // The roll lies on top by now. Saving has to clear the entry of the page beneath, where the note
  // was typed, and leave the roll its own one.
  await menu.note.save();
  expect(noteOf(first, menu.of.classroomId, '2025-10-15')).toBe('20 suất');
  expect([page?.unsaved, roll?.unsaved]).toEqual([0, 1]);
});

test('two notes typed at once both stand', async () => {
  const { menu, first, school } = await open('newer');
  const { classroomId } = menu.of;
  const there = () => noteOf(first, classroomId, '2025-10-15');
  menu.note.type('25 suất');
  // Written after the menu was read, so the page learns of it only while saving.
  setNote(first, classroomId, '2025-10-15', 'Bé An kiêng cá');
  await menu.note.save();
  // What was there comes first and hers follows on a line of its own, in the records and in the
  // field alike.
  expect([there(), menu.note.text]).toEqual(Array(2).fill('Bé An kiêng cá\n25 suất'));

  // Of this try neither answer nor outcome was learned, and she goes on typing.
  school.faults.add({ path: 'MealClassrooms', cut: true, delay: 30 });
  menu.note.type(`${menu.note.text} cháo`);
  const saving = menu.note.save();
  // The failing reading is meant for the look at the outcome. It is added once the note is on its
  // way, so that an earlier reading does not use it up.
  await vi.waitFor(() => expect(school.log.at(-1)?.path).toContain('MealClassrooms'));
  school.faults.add({ path: 'GetMealByDayV2', status: 500 });
  await saving;
  menu.note.type(`${menu.note.text} gà`);
  await menu.note.save();
  // Although the outcome of the try before was unknown, no line stands twice: her own line was
  // replaced by its longer form.
  expect([there(), menu.note.text]).toEqual(Array(2).fill('Bé An kiêng cá\n25 suất cháo gà'));

  const long = 'x'.repeat(990);
  setNote(first, classroomId, '2025-10-15', long);
  // Joined to the 990 characters there, this makes just over a thousand. The joined text stays in
  // the field, while the records keep what they had.
  menu.note.type('26 suất cháo');
  await menu.note.save();
  expect([there(), menu.note.text]).toEqual([long, `${long}\n26 suất cháo`]);
});

test('whoever comes back while her note is being saved finds it, and then what the class has', async () => {
  const { app, menu, school } = await open('newer');
  const { mark } = app.changes;
  school.faults.add({ path: 'MealClassrooms', delay: 50 });
  menu.note.type('25 suất');
  // Leaving saves the note, and the delay keeps that under way while the next menu is opened.
  menu.dispose();
  const again = new DayMenu(app, { argumentDate: wednesday });
  await again.start();
  // The new menu has no notes of its own yet, so the text comes from what both share through the
  // app. It counts as taken care of, not as unsaved.
  expect([again.note.text, again.note.isUnsaved]).toEqual(['25 suất', false]);
  await vi.waitFor(() => expect(app.changes.since(mark)).toEqual(['meals']));
});

test('a note is saved a second after the last key, whole; when that fails it stays', async () => {
  const { menu, first, school } = await open('newer');
  const { note, of } = menu;
  const saved = () => noteOf(first, of.classroomId, '2025-10-15');
  const writes = () => school.log.filter(({ path }) => path.endsWith('MealClassrooms')).length;
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Each key starts the wait anew: three times 900 ms go by without a write, and 100 ms more
  // complete the second after the last key.
  for (const text of ['2', '25', '25 suất']) {
    note.type(text);
    await vi.advanceTimersByTimeAsync(900);
  }
  expect(writes()).toBe(0);
  await vi.advanceTimersByTimeAsync(100);
  vi.useRealTimers();
  await vi.waitFor(() => expect([writes(), saved()]).toEqual([1, '25 suất']));
  // The first save must be over before the fault is added, or it would not be the emptied note
  // that fails.
  await vi.waitFor(() => expect(note.pending).toBe(false));

  school.faults.add({ path: 'MealClassrooms', status: 500 });
  // Emptying a note is a change like any other. When it fails the field stays empty and unsaved,
  // while the school keeps the old text.
  note.type('');
  await note.save();
  expect([note.text, note.isUnsaved, saved()]).toEqual(['', true, '25 suất']);
  await note.save();
  expect([note.text, note.isUnsaved, saved()]).toEqual(['', false, '']);
});

// Sending photos takes both of these requests, and a failure of either must leave all of them to
// be sent again.
test.each(['UploadMealPictureV2', 'files/multi'])(
  'when %s fails the photos are kept and can be sent again',
  async (path) => {
    const { menu, meal, school } = await open('newer');
    chosen.photos = Array.from({ length: 9 }, (_, index) => photo(`${index}.jpg`));
    school.faults.add({ path, method: 'POST', status: 500 });
    await menu.photos.add(meal(1));
    // Nine were picked, but the menu asked for at most six, and none of them has reached the meal.
    expect([chosen.most, meal(1).photos.length]).toEqual([6, 0]);
    expect(menu.photos.unsentOf(meal(1))).toHaveLength(6);
    expect(menu.photos.hasFailed(meal(1))).toBe(true);
    const sending = menu.photos.send(meal(1));
    // Looked at before the sending ends: the sign of failure goes as soon as another try begins.
    expect(menu.photos.hasFailed(meal(1))).toBe(false);
    await sending;
    expect([meal(1).photos.length, menu.photos.unsentOf(meal(1)).length]).toEqual([6, 0]);
  },
);

test.each([
  ['newer', 1],
  ['teacher', 0],
])('photos of which only the answer got lost are there once (%s)', async (user, index) => {
  const { app, menu, meal, school } = await open(user);
  chosen.photos = [photo('a.jpg')];
  school.faults.add({ path: 'UploadMealPicture', method: 'POST', cut: true });
  await menu.photos.add(meal(index));
  // The photo is found on the meal after the lost answer, so it is neither kept as unsent nor
  // added a second time.
  expect([meal(index).photos.length, menu.photos.unsentOf(meal(index))]).toEqual([1, []]);
  expect(app.toasts.toast).toBeUndefined();
});

test("what a colleague adds meanwhile is nobody else's photo, and leaves less room", async () => {
  const { app, menu, meal, school } = await open('newer');
  chosen.photos = Array.from({ length: 5 }, (_, index) => photo(`${index}.jpg`));
  school.faults.add({ path: 'UploadMealPictureV2', method: 'POST', status: 500 });
  await menu.photos.add(meal(1));
  // The one in the middle was not meant.
  await menu.photos.remove(meal(1), 2);
  expect(menu.photos.unsentOf(meal(1)).map(({ name }) => name)).toEqual([
    ...['0.jpg', '1.jpg', '3.jpg', '4.jpg'],
  ]);
  const colleague = [photo('a.jpg'), photo('b.jpg'), photo('c.jpg'), photo('d.jpg')];
  // Goes past the menu, which still takes the meal to be without photos.
  await addPhotos(
    app.service,
    { ...menu.of, mealId: meal(1).mealId },
    await menu.area.photos.upload(app.service, colleague),
  );
  await menu.photos.send(meal(1));
  // Four of the colleague's leave room for two of the four that wait: 4 + 2 = 6. The other two are
  // given up, and the message tells of the limit.
  expect([meal(1).photos.length, menu.photos.unsentOf(meal(1))]).toEqual([6, []]);
  expect(app.toasts.toast?.text).toMatch('tối đa 6 ảnh');
});

test('photos are looked for on the meal before they are sent again', async () => {
  const { menu, meal, school } = await open('newer');
  chosen.photos = [photo('a.jpg')];
  // Attaches for real, then makes the next two readings fail and throws, so the first try cannot
  // find out that it worked. Later calls go to the real function again.
  const attach = vi.spyOn(menu.area.photos, 'attach').mockImplementationOnce(async (...meant) => {
    await addPhotos(...meant);
    school.faults.add({ path: 'GetMealByDayV2', times: 2, status: 500 });
    throw new ServiceError('lost');
  });
  await menu.photos.add(meal(1));
  await menu.photos.send(meal(1));
  // One call in all: the second try saw the photo on the meal and did not attach it again.
  expect([meal(1).photos.length, attach.mock.calls.length]).toEqual([1, 1]);
});

test('only the photo that was meant is deleted', async () => {
  const { menu, meal } = await open('newer');
  chosen.photos = [photo('a.jpg'), photo('b.jpg'), photo('c.jpg')];
  await menu.photos.add(meal(1));
  // Taken before the removal, so that the two left can be compared by content and order.
  const [a, , c] = meal(1).photos;
  await menu.photos.remove(meal(1), 1);
  expect(meal(1).photos).toEqual([a, c]);
});

test('the photo that a colleague has put in the place of an old one stays', async () => {
  const { app, menu, meal } = await open('teacher');
  const { fetchMenu, photos } = menu.area;
  const of = { ...menu.of, mealId: meal(0).mealId };
  // Replaces the photo at the service while the menu still shows the old one.
  await photos.attach(app.service, of, await photos.upload(app.service, [photo('a.jpg')]));
  const [there] = (await fetchMenu(app.service, menu.of)).meals;
  // Meant for the old photo, which is gone. Nothing may be deleted, and the menu now shows the new
  // one.
  await menu.photos.remove(meal(0), 0);
  expect(meal(0).photos).toEqual(there?.photos);
  // By now the colleague's photo is the one that shows, so this time it is meant.
  await menu.photos.remove(meal(0), 0);
  expect(meal(0).photos).not.toEqual(there?.photos);
});

test('the home counts a meal once it has a photo, and reads again what was changed', async () => {
  const { app, menu, meal } = await open('newer');
  const scope = { classroomId: menu.of.classroomId, day: wednesday, schoolId: undefined };
  const count = async () =>
    (await fetchMeals(app.service, scope, new AbortController().signal)).TotalMealHasImage ?? 0;
  const before = await count();
  const { mark } = app.changes;
  chosen.photos = [photo('a.jpg')];
  await menu.photos.add(meal(1));
  // One photo on a meal that had none adds one to the count, and the change is noted once.
  expect([await count(), app.changes.since(mark)]).toEqual([before + 1, ['meals']]);
});

test('the classic area has one photo of a meal, which a new one replaces', async () => {
  const { menu, meal } = await open('teacher');
  const [old] = meal(0).photos;
  chosen.photos = [photo('a.jpg')];
  await menu.photos.add(meal(0));
  expect(meal(0).photos).toHaveLength(1);
  // A single photo could also be the old one, so its address is compared.
  expect(meal(0).photos[0]?.address).not.toBe(old?.address);
});

test('a photo opens among those that its area shows together', () => {
  // The id is made of name and addresses, which keeps the two meals called Sáng apart.
  const meal = (name: string, ...addresses: string[]): DayMeal => ({
    ...parse(DayMeal, { MealId: name + addresses, MealName: name }),
    photos: addresses.map((address) => ({ id: address, address })),
  });
  const meals = [meal('Sáng', 'a1', 'a2'), meal('Trưa', 'b1', 'b2'), meal('Sáng', 'c1')];
  const show = (which: 'sameName' | 'samePlace', tapped: number, index: number) => {
    const { photos, start } = galleryWith(meals, meals[tapped] as DayMeal, index, which);
    return [photos.map((one) => one.photo.address).join(' '), start];
  };
  // The third meal is tapped. Both called Sáng give a1, a2 and c1, and its own first photo comes
  // at index 2.
  expect(show('sameName', 2, 0)).toEqual(['a1 a2 c1', 2]);
  // The second photo of the second meal is tapped. The third meal has no second photo, so a2 and
  // b2 are left and b2 is at index 1.
  expect(show('samePlace', 1, 1)).toEqual(['a2 b2', 1]);
});
