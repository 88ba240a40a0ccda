/*
 * Holds the medicine instructions of a school's children and the doses that follow from them. The
 * constructor draws them for the school days around today; afterwards parentAsks adds to the list
 * and withdraw takes away. The lookups return the stored objects themselves, so what a caller
 * changes in a dose or an answer stays changed. Most results come from draws keyed by ids, and the
 * id of an instruction comes from the child, the first day and a number, so these three together
 * have to be unique.
 */
import { addDays, addMinutes, eachDayOfInterval } from 'date-fns';
import { between, draw, guid, pick } from '../data/chance';
import { type Day, dateOf, dayOf, sentBefore, timeText } from '../data/days';
import type { Child, Employee } from '../data/people';
import { picture } from '../data/pictures';
import { blank, type Writing } from '../messages/conversations';
import { perSchool, type School } from '../school';
import { refusal } from '../service/refusal';

export const Accept = { no: 1, yes: 2 } as const;
export const Use = { waiting: 1, notUsed: 2, used: 3 } as const;

export interface Dose {
  MedicineMessageDetailId: string;
  MedicineMessageId: string;
  MedicineDate: string;
  Status: number;
  /** Who has recorded it. */
  by?: Employee | undefined;
}

/**
 * Derived from makeInstruction, so a field added there belongs to the type at once. The casts to
 * number in it are needed, as Status would otherwise accept only the drawn constants.
 */
export type Instruction = ReturnType<typeof makeInstruction>;

/** How far back and ahead parents have given instructions, in days. */
const BACK = 70;
const AHEAD = 5;

/** What parents have asked to be given to their children, with its doses and the talk about it. */
export const medicineOf = perSchool((school) => new Medicine(school));

class Medicine {
  #instructions: Instruction[];
  /**
   * Remembers the ids after their instructions are gone, so that a withdrawn one can be told from
   * one that never existed.
   */
  readonly #withdrawn = new Set<string>();

  constructor(private readonly school: School) {
    const today = dateOf(school.today);
    const starts = eachDayOfInterval({ start: addDays(today, -BACK), end: addDays(today, AHEAD) })
      .map(dayOf)
      .filter((day) => school.isSchoolDay(day));
    this.#instructions = school.children.flatMap((child) =>
      starts.flatMap((start) => {
        // A child falls ill on about 4 of 100 school days, each day drawn on its own, so the
        // periods of two instructions may overlap.
        const isSick = draw(child.StudentId, start, 'medicine') < 0.04;
        const hasMuch = start === school.today && isFirstOfClass(school, child);
        // The first child of each class gets two instructions today, whatever the draw says, and
        // the one numbered 2 has two doses a day. The numbers keep their ids apart.
        if (hasMuch) return [1, 2].map((number) => makeInstruction(school, child, start, number));
        return isSick ? makeInstruction(school, child, start) : [];
      }),
    );
  }

  of({ StudentId }: Child): Instruction[] {
    return this.#instructions.filter(({ child }) => child.StudentId === StudentId);
  }

  /** Those that are given that day. */
  on(children: readonly Child[], day: Day): Instruction[] {
    // Narrower than covering: three days from a Friday also cover the Saturday, but if that is a
    // day off there is no dose and the instruction is left out here.
    return this.covering(children, day).filter(({ doses }) =>
      doses.some((dose) => isOn(dose, day)),
    );
  }

  /** Those that have the day in their period, be it a day off. */
  covering(children: readonly Child[], day: Day): Instruction[] {
    const asked = new Set(children.map(({ StudentId }) => StudentId));
    // Days are compared as text, which works because year, month and day stand in that order with
    // fixed widths. The time is cut off, as an EndDate may carry either of two times.
    return this.#instructions.filter(
      ({ child, StartDate, EndDate }) =>
        asked.has(child.StudentId) && StartDate.slice(0, 10) <= day && day <= EndDate.slice(0, 10),
    );
  }

  isWithdrawn(id: string): boolean {
    return this.#withdrawn.has(id);
  }

  find(id: string): Instruction {
    const found = this.#instructions.find(({ MedicineMessageId }) => MedicineMessageId === id);
    if (!found) throw refusal(404, `No medicine "${id}" at ${this.school.name}`);
    return found;
  }

  dose(id: string): { dose: Dose; of: Instruction } {
    // The first "of" is the name of the variable, the second belongs to the loop.
    for (const of of this.#instructions) {
      const dose = of.doses.find(({ MedicineMessageDetailId }) => MedicineMessageDetailId === id);
      if (dose) return { dose, of };
    }
    throw refusal(404, `No dose "${id}" at ${this.school.name}`);
  }

  /** An answer about some medicine, with the list in which it stands. */
  answer(id: string): { answer: Writing; among: Writing[] } {
    for (const { Messages } of this.#instructions) {
      // Searches the answers to the instruction and the answers to those, but no deeper. The list
      // returned is the one that stands in the instruction, so a caller can add to it or remove
      // from it.
      for (const among of [Messages, ...Messages.map((one) => one.Messages)]) {
        const answer = among.find(({ StudentMessageId }) => StudentMessageId === id);
        if (answer) return { answer, among };
      }
    }
    throw refusal(404, `No answer "${id}" at ${this.school.name}`);
  }

  /** The parents think better of it. */
  withdraw(id: string) {
    // Throws for an unknown id before anything is recorded. A second withdrawal is refused as
    // well, because the instruction has left the list by then.
    this.find(id);
    this.#withdrawn.add(id);
    this.#instructions = this.#instructions.filter((one) => one.MedicineMessageId !== id);
  }

  /** The parents ask for something just now. */
  parentAsks(child: Child, days = 1, dosesPerDay = 1): Instruction {
    // Starts at 10 to keep clear of the numbers 0, 1 and 2 from the constructor, which would give
    // the same id for the same child and day. A child with 2 instructions gets 12.
    const number = 10 + this.of(child).length;
    const asked = makeInstruction(this.school, child, this.school.today, number, days, dosesPerDay);
    // What makeInstruction drew may already be accepted or given, which can't be for something
    // asked just now, so both are set back.
    asked.Status = Accept.no;
    for (const dose of asked.doses) dose.Status = Use.waiting;
    this.#instructions.push(asked);
    return asked;
  }
}

export function isOn({ MedicineDate }: Dose, day: Day): boolean {
  return MedicineDate.startsWith(day);
}

function isFirstOfClass(school: School, { StudentId, ClassroomId }: Child): boolean {
  return school.childrenOf(ClassroomId)[0]?.StudentId === StudentId;
}

function makeInstruction(
  school: School,
  child: Child,
  start: Day,
  number = 0,
  days = pick([1, 1, 1, 3, 5], child.StudentId, start, number),
  dosesPerDay = number === 2 ? 2 : 1,
) {
  const id = guid(child.StudentId, start, 'medicine', number);
  // The first day counts, so 3 days from a Monday end on Wednesday. Days off are not made up for
  // at the end.
  const end = dayOf(addDays(dateOf(start), days - 1));
  const parent = pick(child.Family, id);
  // Minutes from midnight of the first day: -200 is 20:40 the evening before, 460 is 7:40 in the
  // morning.
  const planned = addMinutes(dateOf(start), between(-200, 460, id, 'sent'));
  const Created = timeText(sentBefore(school.now(), planned));
  const photos = draw(id, 'photos') < 0.5 ? between(1, 5, id, 'photo count') : 0;
  // Only instructions that start today or later can still be unanswered; past ones count as
  // accepted.
  const isNew = start >= school.today && draw(id, 'new') < 0.4;
  return {
    MedicineMessageId: id,
    child,
    Status: (isNew ? Accept.no : Accept.yes) as number,
    StartDate: `${start}T00:00:00`,
    // Some of the parents' apps write the last minute of the last day.
    EndDate: `${end}T${draw(id, 'end') < 0.5 ? '23:59:59' : '00:00:00'}`,
    MedicineTypeList: pick(['1', '1,3', '2', '4', '1, 2, 3', '', '7'], id, 'types'),
    MessageContent: pick(TEXTS, id, 'text'),
    photos: Array.from({ length: photos }, (_, index) => picture('photo', guid(id, index))),
    CreatorId: parent.StudentFamilyId,
    CreatorFullName: parent.FullName,
    RelationshipName: parent.RelationshipName as string | null,
    Created,
    doses: dosesOf(school, id, start, end, dosesPerDay, isNew),
    Messages: talkAbout(id, child, Created),
  };
}

function dosesOf(
  school: School,
  id: string,
  start: Day,
  end: Day,
  perDay: number,
  isNew: boolean,
): Dose[] {
  // Only school days get doses, so an instruction whose days are all off has none.
  return eachDayOfInterval({ start: dateOf(start), end: dateOf(end) })
    .map(dayOf)
    .filter((day) => school.isSchoolDay(day))
    .flatMap((day) =>
      Array.from({ length: perDay }, (_, index) => {
        // Nothing can have been given before the school has accepted, so the doses of a new
        // instruction all wait. Otherwise each dose has a draw of its own.
        const Status = isNew ? Use.waiting : statusOn(school, day, guid(id, day, index));
        return {
          MedicineMessageDetailId: guid(id, day, 'dose', index),
          MedicineMessageId: id,
          MedicineDate: `${day}T00:00:00`,
          Status: Status as number,
          by: Status === Use.waiting ? undefined : school.staff[0],
        };
      }),
    );
}

/** Of past days hardly any was forgotten; today half of them are still to be given. */
function statusOn({ today }: School, day: Day, key: string) {
  const chance = draw(key, 'used');
  // A draw of 0.3 means given on a past day but still waiting today. Later days always wait,
  // whatever the draw.
  if (day > today || chance < (day === today ? 0.5 : 0.03)) return Use.waiting;
  return chance < 0.9 ? Use.used : Use.notUsed;
}

function talkAbout(id: string, { Family, StudentAvatar }: Child, time: string): Writing[] {
  // About three in ten instructions get one answer from the family.
  if (draw(id, 'talk') > 0.3) return [];
  // Drawn with a key of its own, so it may be another member of the family than the one who wrote
  // the instruction.
  const parent = pick(Family, id, 'talks');
  const text = 'Cô nhớ cho con uống nhiều nước sau khi uống thuốc giúp mẹ ạ.';
  return [
    {
      CreatorId: parent.StudentFamilyId,
      CreatorType: 2,
      CreatorFullName: parent.FullName,
      CreatorRoleName: 'Phụ huynh',
      RelationshipName: parent.RelationshipName,
      AvatarUrl: StudentAvatar,
      ...blank(guid(id, 'talk'), text, time),
    },
  ];
}

/**
 * Some texts contain line breaks, which are passed on as they stand.
 */
const TEXTS = [
  'Con uống 5ml siro ho sau bữa trưa 30 phút ạ.',
  'Cô cho con uống 1 gói men tiêu hóa hòa với 20ml nước ấm, trước bữa xế. Nếu con nôn thì cô gọi ngay cho mẹ: 0102 345 678.',
  'Nhỏ mắt mỗi bên 1 giọt.\nSáng: 9h\nChiều: 14h30',
  'Augmentin 250mg/31,25mg: 1 gói sau ăn trưa. Bảo quản ngăn mát tủ lạnh. Con hay nhè thuốc nên cô cho con uống bằng ống tiêm (mẹ để trong túi zip màu xanh) từng chút một, xong cho con súc miệng và uống thêm nước giúp mẹ ạ.',
  '',
];
