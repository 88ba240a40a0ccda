import { t } from './translate';

const ACCENTED = {
  a: 'àáảãạăằắẳẵặâầấẩẫậ',
  d: 'đ',
  e: 'èéẻẽẹêềếểễệ',
  i: 'ìíỉĩị',
  o: 'òóỏõọôồốổỗộơờớởỡợ',
  u: 'ùúủũụưừứửữự',
  y: 'ỳýỷỹỵ',
};

const plainLetters = new Map(
  Object.entries(ACCENTED).flatMap(([plain, accented]) =>
    [...accented].flatMap((letter): [string, string][] => [
      [letter, plain],
      [letter.toUpperCase(), plain.toUpperCase()],
    ]),
  ),
);

/** A letter with separate combining marks stays as it is. */
export function stripVietnameseAccents(text: string): string {
  return text.replace(/[À-ỹ]\p{M}*/gu, (letter) => plainLetters.get(letter) ?? letter);
}

/** For comparing names whatever their case and accents, and however another program has written them. */
export function foldName(text = ''): string {
  return stripVietnameseAccents(text.normalize()).trim().replace(/\s+/g, ' ').toLowerCase();
}

export function nameMatches(search: string, ...names: (string | undefined)[]): boolean {
  // Nicknames and classes show with these titles, and so some write them, too.
  const wanted = foldName(search).replace(/^(be|lop) /, '');
  return names.some((name) => foldName(name).includes(wanted));
}

/** For a search by the service, which keeps the names without the title that they show with. */
export function searchedName(typed: string): string {
  return typed
    .trim()
    .replace(/\s+/g, ' ')
    .replace(/^b[eé] /i, '');
}

/** Vietnamese names end with the given name: it decides first, then the whole name. */
export function sortByGivenName<Row>(
  rows: readonly Row[],
  fullNameOf: (row: Row) => string | undefined,
): Row[] {
  return rows
    .map((row) => ({ row, key: givenNameFirst(foldName(fullNameOf(row))) }))
    .sort((a, b) => (a.key < b.key ? -1 : Number(a.key > b.key)))
    .map(({ row }) => row);
}

function givenNameFirst(name: string): string {
  const givenName = name.split(' ').findLast((word) => /^[a-z]/.test(word)) ?? '';
  return `${givenName} ${name}`;
}

/** The letter under which a list of children groups this one. */
export function givenNameInitial(fullName = ''): string {
  return stripVietnameseAccents(givenName(fullName).charAt(0));
}

export function givenName(fullName = ''): string {
  return fullName.trim().split(' ').at(-1) ?? '';
}

export function withChildTitle(name = ''): string {
  const title = t('Bé');
  if (!name || name.toLowerCase().includes(title.toLowerCase())) return name;
  return `${title} ${name}`;
}

export function withClassTitle(name = ''): string {
  const title = t('Lớp');
  const plain = name.trim().toLowerCase();
  if (!name || plain.startsWith(title.toLowerCase()) || plain === 'toàn trường') return name;
  return `${title} ${name}`;
}

export function formatNameWithDetail(fullName = '', nickname = ''): string {
  return nickname ? `${fullName} (${withChildTitle(nickname)})` : fullName;
}

export function honorificFor(gender = 0): string {
  return t(gender > 0 ? 'mr' : 'miss');
}
