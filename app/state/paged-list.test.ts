/*
 * Checks `PagedList` against a small service in memory that lists only children not marked yet, so
 * that each mark moves those behind it up and shifts the positions by which pages are asked for.
 * Children are changed at the service between or during reads; the list hears of some changes
 * through `replace`, `remove` or `during`, and of others not at all. Pages overlap by one row:
 * with a `take` of 5 and no changes they begin at 0, 4 and 8.
 */
import { describe, expect, test } from 'vitest';
import { type Page, PagedList } from './paged-list';

interface Child {
  id: string;
  marked: boolean;
}

/** A service that lists the children who are not marked yet. */
function schoolOf(size: number) {
  const children: Child[] = Array.from({ length: size }, (_, i) => ({ id: `${i}`, marked: false }));
  // Puts a new object in the old one's place instead of altering it, since the list may hold the
  // old one: it learns of a change only when told or when it reads.
  const change = (child: Child) => {
    children[children.findIndex(({ id }) => id === child.id)] = child;
    return child;
  };
  const school = {
    children,
    fails: false,
    /** Where the pages began that were asked for. */
    asked: [] as number[],
    /** Runs when a page has been asked for and is about to be read. */
    beforeReading: () => {},
    mark: (id: string) => change({ id, marked: true }),
    takeBack: (id: string) => change({ id, marked: false }),
    add: (id: string) => children.unshift({ id, marked: false }),
  };
  const list = new PagedList({
    key: (child: Child) => child.id,
    // A marked row may stay in sight, but takes up no place at the service any more, so it must
    // not count towards the next `skip`.
    counted: (child) => !child.marked,
    take: 5,
    read: async (_subject: string, { skip, take }: Page) => {
      if (school.fails) throw new Error('no connection');
      // Comes after the failure above, so `asked` holds only reads that were answered.
      school.asked.push(skip);
      school.beforeReading();
      return children.filter((child) => !child.marked).slice(skip, skip + take);
    },
  });
  return { school, list, ids: () => list.rows.map((child) => child.id) };
}

type School = ReturnType<typeof schoolOf>['school'];

const allOf = (size: number) => Array.from({ length: size }, (_, i) => `${i}`);

/** Draws from 0 up to 1, the same ones for the same course of events. */
function chances(course: number) {
  // Must not begin at 0, which would stay 0 for good; the courses therefore count from 1.
  let last = course * 99_991;
  return () => {
    // The product stays far below the largest exact integer, so no digits are lost and a course
    // runs the same each time.
    last = (last * 48_271) % 2_147_483_647;
    return last / 2_147_483_647;
  };
}

async function readToEnd(list: PagedList<string, Child>) {
  while (list.state === 'ready') await list.more();
}

describe('PagedList', () => {
  test('reads page by page to the end, each row once', async () => {
    const { school, list, ids } = schoolOf(12);
    await list.load('today');
    expect([ids(), list.state]).toEqual([allOf(5), 'ready']);
    // Two calls at once make one read: `asked` has a single 4. That page repeats row 4, hence 9
    // rows and not 10.
    await Promise.all([list.more(), list.more()]);
    expect(ids()).toEqual(allOf(9));
    await readToEnd(list);
    expect([ids(), list.state]).toEqual([allOf(12), 'end']);
    expect(school.asked).toEqual([0, 4, 8]);
  });

  test('a failed next page keeps the rows and is the next one again', async () => {
    const { school, list, ids } = schoolOf(8);
    await list.load('today');
    school.fails = true;
    await list.more();
    expect([ids(), list.failed]).toEqual([allOf(5), 'more']);
    school.fails = false;
    await list.more();
    expect(ids()).toEqual(allOf(8));
  });

  test('tells failed, empty and another subject apart', async () => {
    const { school, list } = schoolOf(0);
    school.fails = true;
    await list.load('today');
    expect(list.state).toBe('error');
    school.fails = false;
    await list.refresh();
    expect(list.state).toBe('empty');
    school.children.push({ id: '0', marked: false });
    await list.refresh();
    expect(list.state).toBe('end');
    const next = list.load('tomorrow');
    // Looked at before the reply is awaited: the rows of 'today' must be gone as soon as another
    // subject is chosen.
    expect([list.rows.length, list.state]).toEqual([0, 'loading']);
    await next;
  });

  test('read again, a list is as long as before; cleared, it knows nothing more', async () => {
    const { school, list, ids } = schoolOf(20);
    await list.load('today');
    await list.more();
    const refresh = list.refresh();
    expect([list.state, ids()]).toEqual(['refreshing', allOf(9)]);
    await refresh;
    // The 9 rows came from two pages that overlapped; read again, they become two full times 5.
    expect(ids()).toEqual(allOf(10));
    school.fails = true;
    await list.refresh();
    expect([list.failed, ids()]).toEqual(['refreshing', allOf(10)]);
    list.clear();
    expect([list.failed, ids()]).toEqual([undefined, []]);
  });

  test('the rows that follow still come when all before them have left', async () => {
    const { school, list, ids } = schoolOf(7);
    await list.load('today');
    // `ids()` gives an array of its own, so removing rows doesn't disturb the loop.
    for (const id of ids()) {
      school.mark(id);
      list.remove(id);
    }
    expect(list.state).toBe('ready');
    await list.more();
    expect(ids()).toEqual(['5', '6']);
  });

  test('no child is skipped after others were marked', async () => {
    const { school, list, ids } = schoolOf(20);
    await list.load('today');
    // Without 0 and 3 the service lists 1, 2, 4, 5, 6 and so on. A page begun at 4, as if nothing
    // had happened, would start with 6 and miss 5.
    for (const id of ['0', '3']) list.replace(school.mark(id));
    await readToEnd(list);
    expect(ids()).toEqual(allOf(20));
  });

  test('no child is skipped while others are being marked', async () => {
    const { school, list, ids } = schoolOf(20);
    await list.load('today');
    let marked = 0;
    // The service has the mark before it reads the page; the app has its answer after the page.
    const mark = async (id: string) => {
      // The promise calls its function at once, so `answer` is the real one before the timer can
      // use it.
      let answer = (_child: Child) => {};
      const write = list.during(new Promise<Child>((resolve) => (answer = resolve)));
      const child = school.mark(id);
      setTimeout(() => answer(child), 1);
      list.replace(await write);
    };
    // Runs when `skip` is settled but the rows are not yet cut, so in each of the first three
    // reads one child leaves in between.
    school.beforeReading = () => {
      if (marked < 3) void mark(`${marked++}`);
    };
    await list.more();
    await readToEnd(list);
    expect(ids().toSorted()).toEqual(allOf(20).toSorted());
  });

  // The list is told of none of these changes. In the first, 0, 1 and 2 leave, and 5 and 6 move up
  // to positions 2 and 3, in front of the 4 where the next page would begin. The third value names
  // who has to be there besides the first seven.
  test.each<[string, (school: School) => void, string[]?]>([
    ['have left', ({ mark }) => allOf(3).forEach(mark)],
    ['have left with the last known one', ({ mark }) => mark('4')],
    ['have changed places', ({ children }) => children.unshift(...children.splice(4, 1))],
    ['have come in', ({ add }) => add('new'), ['new']],
  ])('the rows that follow still come, once, when others %s', async (_, happens, more = []) => {
    const { school, list, ids } = schoolOf(7);
    await list.load('today');
    happens(school);
    await readToEnd(list);
    expect(ids().toSorted()).toEqual([...allOf(7), ...more]);
  });

  test('whatever others do while one reads on, nobody who waits is missing', async () => {
    const missing: object[] = [];
    for (let course = 1; course <= 300; course++) {
      const chance = chances(course);
      const { school, list, ids } = schoolOf(Math.floor(chance() * 40));
      // Those whom nobody has touched in this course. Whoever is marked or taken back leaves it
      // for good, since the list need not show them.
      const waiting = new Set(school.children.map(({ id }) => id));
      const share = chance() / 3;
      await list.load('today');
      while (list.state === 'ready') {
        // `filter` gives a copy, so the marks made in the loop don't change what it runs over.
        for (const { id, marked } of school.children.filter(() => chance() < share)) {
          waiting.delete(id);
          if (marked) school.takeBack(id);
          else if (chance() < 0.7) school.mark(id);
          else list.replace(school.mark(id));
        }
        await list.more();
      }
      const lost = [...waiting].filter((id) => !ids().includes(id));
      // Collected over all courses, so that a failure names each course that lost somebody, to be
      // played again by its number.
      if (lost.length > 0) missing.push({ course, lost });
      expect(ids()).toHaveLength(new Set(ids()).size);
    }
    expect(missing).toEqual([]);
  });

  test('what a colleague has taken back is there to be marked again', async () => {
    const { school, list } = schoolOf(12);
    await list.load('today');
    list.replace(school.mark('1'));
    school.takeBack('1');
    await list.more();
    // The list had counted 1 as gone while the service lists it again; the old mark must give way
    // to what the service says.
    expect(list.rows[1]).toEqual({ id: '1', marked: false });
  });

  test('rows without a key are left out, and take nobody else away', async () => {
    const { school, list, ids } = schoolOf(20);
    for (const place of [2, 4, 9, 10]) school.children[place] = { id: '', marked: false };
    await list.load('today');
    list.replace(school.mark('1'));
    await readToEnd(list);
    expect(ids()).toEqual(allOf(20).filter((id) => !['2', '4', '9', '10'].includes(id)));
    // Rows without a key still take up places: of the first five rows one was marked, which leaves
    // four, and the overlap of one makes 3.
    expect(school.asked).toEqual([0, 3, 7, 11, 15]);
  });

  test('a service that always gives the same rows comes to an end', async () => {
    const list = new PagedList({ read: async () => [1, 2, 3], key: String, take: 3 });
    await list.load('today');
    // Each page is full, so a short one never tells the end; it has to follow from no row being
    // new. The fixed count keeps a failure from running forever.
    for (let page = 0; page < 5; page++) await list.more();
    expect([list.rows, list.state]).toEqual([[1, 2, 3], 'end']);
  });

  test('a mark stays that was made while the next page was on its way', async () => {
    const { school, list } = schoolOf(12);
    await list.load('today');
    const more = list.more();
    // The page on its way overlaps at row 4 and may bring it as not marked yet.
    list.replace(school.mark('4'));
    await more;
    expect(list.rows[4]?.marked).toBe(true);
  });

  test('nobody is missing whose mark began while the list waited for another one', async () => {
    const { school, list, ids } = schoolOf(3);
    school.mark('1');
    await list.load('today');
    const ends: (() => void)[] = [];
    const write = () => list.during(new Promise<void>((end) => ends.push(end)));
    const first = write();
    const refresh = list.refresh();
    void write();
    // The second write has begun by now, so the refresh has to wait for that one, too. If it read
    // at once, 1 would still be marked and missing from the rows.
    ends[0]?.();
    await first;
    setTimeout(() => {
      school.children[1] = { id: '1', marked: false };
      ends[1]?.();
    }, 1);
    await refresh;
    expect(ids()).toEqual(allOf(3));
  });
});
