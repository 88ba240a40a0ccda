/*
 * Checks which children `ChosenFaces` hands on as cards are ticked, unticked and given another
 * child.
 */
import { expect, test } from 'vitest';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { ChosenFaces } from './chosen-faces';

const childOf = (studentId: string) => ({ studentId, status: AttendanceStatus.notAttend });
const matchOf = (studentId: string, isBest = true) => ({
  candidate: { id: studentId, name: studentId, conf: 90 },
  student: childOf(studentId),
  isBest,
  faceCandidates: [],
});
const ids = ({ students }: ChosenFaces) => students.map(({ studentId }) => studentId);

test('the likeliest children are chosen; a corrected card hands on the other child, each once', () => {
  const faces = new ChosenFaces([matchOf('An'), matchOf('Bo', false), matchOf('Chi')]);
  // Looked up anew for each step: a change puts a new object in the place of the card, and a card
  // held from before would no longer be found.
  const card = (index: number) => faces.cards[index] as (typeof faces.cards)[number];
  expect(ids(faces)).toEqual(['An', 'Chi']);
  // Cards 0 and 2 now both stand for An, so unticking card 0 still leaves An chosen through card
  // 2. Once that is unticked too, nobody is left.
  faces.change(card(2), childOf('An'));
  expect(ids(faces)).toEqual(['An']);
  faces.toggle(card(0));
  expect(ids(faces)).toEqual(['An']);
  faces.toggle(card(2));
  expect(ids(faces)).toEqual([]);
  faces.change(card(1), childOf('Dan'));
  faces.toggle(card(1));
  expect(ids(faces)).toEqual(['Dan']);
});

test('a single child is chosen without a tick', () => {
  const faces = new ChosenFaces([matchOf('An')]);
  expect([faces.hasTicks, ids(faces)]).toEqual([false, ['An']]);
});
