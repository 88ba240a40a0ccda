/*
 * Checks how names are folded, searched, sorted and given titles. Accents, letter case, blanks and
 * the ways of writing one letter in Unicode are the edge cases that run through them.
 */
import { describe, expect, test } from 'vitest';
import * as names from './names';

test('accents fall away, also from capitals', () => {
  expect(names.stripVietnameseAccents('Nguyễn Thị Hồng Đào, Ỷ Ưng, đặng')).toBe(
    'Nguyen Thi Hong Dao, Y Ung, dang',
  );
  expect(names.stripVietnameseAccents('Zoë a\u0300 A\u0302\u0301')).toBe(
    'Zoë a\u0300 A\u0302\u0301',
  );
});

// An empty search matches whatever name there is. A title typed before the name is dropped after
// folding, so "Bé Bi" finds "Bi".
test.each([
  ['  ĐÀO ', ['Nguyễn Thị Hồng Đào', undefined], true],
  ['dao', ['Nguyễn Thị Hồng Đào'], true],
  ['thi hong  dao', ['Nguyễn  Thị\u00a0Hồng Đào'], true],
  ['bi', ['Lê An', 'Bi'], true],
  ['nguyen', ['Nguyê\u0303n An'], true],
  ['Bé Bi', ['Lê An', 'Bi'], true],
  ['lớp mầm 1', ['Mầm 1'], true],
  ['', ['Lê An'], true],
  ['binh', ['Lê An', undefined], false],
])('search %j in %j', (search, candidates, expected) => {
  expect(names.nameMatches(search, ...candidates)).toBe(expected);
});

// The title goes only when a blank and more text follow: "Bé" alone stays, and so does "Bảo An".
// Unlike in folding, accents and capitals are kept.
test.each([
  [' Bé  Gấu ', 'Gấu'],
  ['be gau', 'gau'],
  ['Bảo  An', 'Bảo An'],
  ['Bé', 'Bé'],
])('the service is asked for %j as %j', (typed, name) => {
  expect(names.searchedName(typed)).toBe(name);
});

// "Đỗ Chi 2" sorts under "chi", as the last word that begins with a letter. "Lê An" gets the key
// "an le an" and "Vũ Ánh" gets "anh vu anh"; the blank puts the first before the second. A missing
// name has an empty key and leads.
test('children stand by given name, then by whole name', () => {
  const rows = ['Trần Thị Bình', 'Nguyễn Văn An', 'Vũ Ánh', undefined, 'Lê An', 'Đỗ Chi 2'];
  expect(names.sortByGivenName(rows, (name) => name)).toEqual([
    undefined,
    'Lê An',
    'Nguyễn Văn An',
    'Vũ Ánh',
    'Trần Thị Bình',
    'Đỗ Chi 2',
  ]);
  expect(['Vũ Ánh ', 'Đỗ', '', undefined].map(names.givenNameInitial)).toEqual(['A', 'D', '', '']);
});

describe('titles', () => {
  // The child's title is looked for anywhere in the name, so "Nguyễn Bé Na" gets no second one.
  test.each([
    ['Minh', 'Bé Minh'],
    ['bé Minh', 'bé Minh'],
    ['Nguyễn Bé Na', 'Nguyễn Bé Na'],
    ['', ''],
    [undefined, ''],
  ])('child %j', (name, expected) => {
    expect(names.withChildTitle(name)).toBe(expected);
  });

  // Here only the beginning counts: "Chồi lớp 2" still gets its title. A name that needs none
  // comes back with its blanks.
  test.each([
    ['Mầm 1', 'Lớp Mầm 1'],
    [' lớp Mầm', ' lớp Mầm'],
    ['Toàn trường', 'Toàn trường'],
    ['Chồi lớp 2', 'Lớp Chồi lớp 2'],
    ['', ''],
  ])('class %j', (name, expected) => {
    expect(names.withClassTitle(name)).toBe(expected);
  });

  test('full name with nickname, and teachers', () => {
    expect(names.formatNameWithDetail('Lê An', 'Na')).toBe('Lê An (Bé Na)');
    expect(names.formatNameWithDetail('Lê An', '')).toBe('Lê An');
    expect([names.honorificFor(1), names.honorificFor(0)]).toEqual(['Thầy', 'Cô']);
  });
});
