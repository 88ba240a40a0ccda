/*
 * Names children and adults, family name first, and searches people by name. Children get theirs
 * in turn by a running number, so that neighbours differ, while adults get theirs by a draw from a
 * key. Both end in the same split into LastName and FirstName.
 */
import { draw, pick } from './chance';

// The lengths of these lists have no common divisor, so that hardly two children share a name.
export const FAMILY =
  'Nguyễn Trần Lê Phạm Hoàng Huỳnh Phan Vũ Võ Đặng Bùi Đỗ Hồ Ngô Dương Lý Đinh'.split(' ');
/**
 * Sixteen names, as in BOYS, against seventeen family names: a pair returns only after 272
 * numbers. Number 17 is back at "Nguyễn" but already at the second given name. A seventeenth name
 * here would tie each one to a single family name.
 */
const GIRLS = [
  ...['Minh Anh', 'Bảo Ngọc', 'Khánh Linh', 'Gia Hân', 'Thảo My', 'Ngọc Diệp', 'Quỳnh Chi'],
  ...['Tường Vy', 'Hà My', 'An Nhiên', 'Phương Thảo', 'Thùy Dương', 'Bảo Châu', 'Tuệ Nhi'],
  ...['Kim Ngân', 'Mai Chi'],
];
const BOYS = [
  ...['Gia Bảo', 'Minh Khôi', 'Đức Anh', 'Hoàng Long', 'Quang Huy', 'Tuấn Kiệt', 'Nhật Minh'],
  ...['Bảo Nam', 'Thiên Phúc', 'Hải Đăng', 'Anh Khoa', 'Đăng Khôi', 'Phúc Lâm', 'Trí Dũng'],
  ...['Minh Quân', 'Việt Hoàng'],
];
const NICK = [
  ...'Bông Bi Tôm Gấu Sóc Thỏ Mít Na Cún Kem Sữa Bơ Ốc Nhím Bin Su Khoai Dâu Tép Xoài'.split(' '),
  ...['Cà Rốt', 'Bắp', 'Mochi', 'Nấm', 'Đậu', 'Ken', 'Gạo'],
];
const WOMEN = 'Hương Lan Thu Hoa Mai Yến Trang Hạnh Nga Thủy Oanh Loan Hiền Nhung'.split(' ');
const MEN = 'Hùng Tuấn Dũng Sơn Thắng Cường Hải Long Việt Nam Thành Trung Kiên Tú'.split(' ');

export const FEMALE = 0;
export const MALE = 1;

/** The name of the child with this number. One in ten has no nickname. */
export function nameOfChild(number: number, gender: number, key: string) {
  return {
    ...name(`${turn(FAMILY, number)} ${turn(gender === MALE ? BOYS : GIRLS, number)}`),
    NickName: draw(key, 'has nickname') < 0.9 ? turn(NICK, number) : null,
  };
}

/**
 * The family name is drawn only when none is passed or it is undefined.
 */
export function nameOfAdult(gender: number, key: string, family = pick(FAMILY, key, 'family')) {
  const given = pick(gender === MALE ? MEN : WOMEN, key, 'name');
  return name(`${family} ${gender === MALE ? 'Văn' : 'Thị'} ${given}`);
}

/** Those whose name or nickname contains the text, whatever its accents. */
export function called<Row extends { FullName: string; NickName: string | null }>(
  people: readonly Row[],
  text = '',
): readonly Row[] {
  const wanted = plain(text.trim());
  // A blank search gives back the list itself, not a copy.
  if (!wanted) return people;
  return people.filter(({ FullName, NickName }) =>
    plain(`${FullName} ${NickName ?? ''}`).includes(wanted),
  );
}

/**
 * NFD splits a letter from its accents, which are then removed. The letter đ does not split that
 * way and needs its own step: "Đặng" becomes "dang".
 */
function plain(name: string): string {
  return name.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/gi, 'd').toLowerCase();
}

function turn(list: readonly string[], number: number): string {
  // The number must be whole and not negative, otherwise there is no entry to return.
  return list[number % list.length] as string;
}

function name(FullName: string) {
  const [family = '', ...others] = FullName.split(' ');
  // The last word is taken off before LastName is joined: "Nguyễn Minh Anh" gives "Anh" and
  // "Nguyễn Minh".
  const FirstName = others.pop() ?? '';
  return { FullName, LastName: [family, ...others].join(' '), FirstName };
}
