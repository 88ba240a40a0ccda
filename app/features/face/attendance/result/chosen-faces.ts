import { makeAutoObservable } from 'mobx';
import type { StudentAttendanceRow } from '#features/attendance/rows.ts';
import type { ChildMatch } from '../recognition/find-children';

export interface FaceCard {
  /** The child whom the face service has found. */
  match: ChildMatch;
  /** The same, or whom the user has put in its place. */
  student: StudentAttendanceRow;
  ticked: boolean;
}

/** Whom of the children that were found on a photo the user wants to mark. */
export class ChosenFaces {
  cards: readonly FaceCard[];

  constructor(matches: readonly ChildMatch[]) {
    this.cards = matches.map((match) => ({ match, student: match.student, ticked: match.isBest }));
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  /** With a single child there is nothing to choose. */
  get hasTicks(): boolean {
    return this.cards.length > 1;
  }

  /** Each child once, also when it stands on two cards. */
  get students(): StudentAttendanceRow[] {
    const ticked = this.cards.filter((card) => card.ticked || !this.hasTicks);
    return [...new Map(ticked.map(({ student }) => [student.studentId, student])).values()];
  }

  toggle(card: FaceCard) {
    this.#replace(card, { ticked: !card.ticked });
  }

  change(card: FaceCard, student: StudentAttendanceRow) {
    this.#replace(card, { student });
  }

  #replace(old: FaceCard, change: Partial<FaceCard>) {
    this.cards = this.cards.map((card) => (card === old ? { ...card, ...change } : card));
  }
}
