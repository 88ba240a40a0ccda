import { honorificFor } from '#text/names.ts';
import { type TextKey, t } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';
import type { IllustrationName } from '#ui/icons/illustration-names.ts';
import type { Tone } from '#ui/tone.ts';
import {
  doseNumber,
  EMedicineUsedStatus,
  type MedicineDose,
  type MedicineRequest,
} from './records';

interface Outcome {
  label: TextKey;
  /** Over those that have it, and on their cards. */
  title: TextKey;
  tone: Tone;
  /** What analytics are told. */
  logged: string;
  /** The way to it from another result. */
  option: { label: TextKey; icon: IconName };
}

/** What the teacher is asked and told. Taking a result back needs neither. */
interface Told {
  question: string;
  picture: IllustrationName;
  toast: string;
}

const { waitingForUse, notUse, used } = EMedicineUsedStatus;

export type RecordedStatus = typeof notUse | typeof used;

/** What can become of a dose, in the order in which the lists show it. */
export const outcomes: Record<EMedicineUsedStatus, Outcome> = {
  [waitingForUse]: {
    label: 'Chưa dùng',
    title: 'Chưa dùng thuốc',
    tone: 'waiting',
    logged: 'Xóa KQ dùng thuốc',
    option: { label: 'Hủy kết quả dùng thuốc', icon: 'ic_cancel_attendance' },
  },
  [notUse]: {
    label: 'Không dùng',
    title: 'Không dùng thuốc',
    tone: 'faint',
    logged: 'Không dùng thuốc',
    option: { label: 'Chuyển thành không dùng thuốc', icon: 'ic_leave_school_v2' },
  },
  [used]: {
    label: 'Đã dùng',
    title: 'Đã dùng thuốc',
    tone: 'accent',
    logged: 'Đã dùng thuốc',
    option: { label: 'Xác nhận bé đã dùng thuốc', icon: 'ic_medicine_confirm' },
  },
};

export const told: Record<RecordedStatus, Told> = {
  [notUse]: {
    question: 'Xác nhận bé không dùng thuốc',
    picture: 'ic_medicine_popup_reject',
    toast: 'Thông tin bé không dùng thuốc sẽ được gửi tới phụ huynh!',
  },
  [used]: {
    question: 'Xác nhận bé đã dùng thuốc',
    picture: 'ic_medicine_popup_confirm',
    toast: 'Thông tin bé đã dùng thuốc sẽ được gửi tới phụ huynh!',
  },
};

/** What became of a dose, which one it is, and who says so. */
export function outcomeOf(request: MedicineRequest, dose: MedicineDose): string {
  const { fullName, gender } = dose.takenBy ?? {};
  const isRecorded = dose.status !== EMedicineUsedStatus.waitingForUse;
  const number = doseNumber(request, dose);
  const who = isRecorded && fullName ? ` (${honorificFor(gender)} ${fullName})` : '';
  return `${t(outcomes[dose.status].title)}${number ? `, ${number}` : ''}${who}`;
}
