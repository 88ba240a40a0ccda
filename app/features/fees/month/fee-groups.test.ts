/*
 * Checks groupStudents with six children of mixed statuses, comparing only names, so that filter,
 * search, the order of groups and the order within them all show in the result.
 */
import { expect, test } from 'vitest';
import { EConfirmPaymentStatus } from '../records';
import { groupStudents } from './fee-groups';

const { all, waiting, notSend, confirmed } = EConfirmPaymentStatus;
const student = (fullName: string, paymentStatus: number, confirmStatus: number | undefined) => ({
  studentId: fullName,
  fullName,
  nickName: fullName === 'Lê An' ? 'Sóc' : undefined,
  paymentStatus,
  confirmStatus: confirmStatus as typeof waiting | undefined,
});
/**
 * Payment status 1 lands among the owing, 0 and 2 among the collected. Bùi Gia is collected and
 * still waiting, which proves that the waiting filter leaves such a child out.
 */
const students = [
  student('Lê An', 1, notSend),
  student('Đỗ Bình', 2, confirmed),
  student('Vũ Chi', 1, waiting),
  student('Hồ Dũng', 0, undefined),
  student('Lý Én', 1, undefined),
  student('Bùi Gia', 2, waiting),
];

test.each([
  [
    'everybody, who waits first',
    all,
    '',
    [
      ['Vũ Chi', 'Lê An', 'Lý Én'],
      ['Đỗ Bình', 'Hồ Dũng', 'Bùi Gia'],
    ],
  ],
  ['only who waits and owes', waiting, '', [['Vũ Chi']]],
  ['by name, whatever the accents', all, 'do b', [['Đỗ Bình']]],
  ['by nickname', all, 'SOC', [['Lê An']]],
  ['nobody', waiting, 'binh', []],
])('a month shows %s', (_case, filter, search, names) => {
  const groups = groupStudents(students, { filter, search });
  // Groups without children are dropped, so finding nobody gives an empty list, not two empty
  // ones.
  expect(groups.map((group) => group.students.map(({ fullName }) => fullName))).toEqual(names);
});
