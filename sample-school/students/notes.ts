/*
 * Makes up the notes on a child from the child's id, with nothing stored, while the dates move
 * along with the school's clock. The id of a note in turn decides its text, its writer and its age
 * in days.
 */
import { subDays } from 'date-fns';
import { between, guid, pick } from '../data/chance';
import { timeText } from '../data/days';
import type { Child } from '../data/people';
import type { School } from '../school';

const Writer = { parent: 1, teacher: 2 } as const;

/** What parents and teachers want to be remembered about a child. */
export function notesOn(school: School, { StudentId }: Child) {
  // A fourth note, with index 3, exists just where 4 is drawn, and it is the one that has null for
  // its date.
  return Array.from({ length: between(0, 4, StudentId, 'notes') }, (_, index) => {
    const id = guid(StudentId, 'note', index);
    return {
      StudentNoteId: id,
      Content: pick(TEXTS, id),
      NoteDate: index === 3 ? null : timeText(subDays(school.now(), between(1, 300, id))),
      UserType: pick(Object.values(Writer), id, 'writer'),
    };
  });
}

/**
 * Each text is HTML, from bare words to a table with merged cells.
 */
const TEXTS = [
  'Con dị ứng với <b>tôm, cua</b> và đậu phộng.',
  '<p>Con hay bị chảy máu cam khi trời hanh.</p><p>Gia đình đã cho con đi khám, bác sĩ dặn cho con uống nhiều nước.</p>',
  'Chỉ bố, mẹ và bà ngoại được đón con.',
  '<table><tr><th>Bữa</th><th>Lượng sữa</th><th>Ghi chú</th></tr><tr><td>Sáng</td><td>180 ml</td><td>Không đường</td></tr><tr><td rowspan="2">Chiều</td><td>150 ml</td><td>Có thể thay bằng sữa chua</td></tr><tr><td colspan="2">Không uống sau 16h</td></tr></table>',
  'Con ngủ trưa cần có gấu bông.<img src="x" onerror="alert(1)">',
];
