/*
 * Gives the actions that `controls.ts` offers their words and icons, which differ by area. The
 * card asks `buttonLook` for each of its buttons, and `optionsOf` turns the offered options into
 * entries for the menu. The tables hold text keys, translated only when something is drawn. An
 * action missing from an area's table is dropped silently, so a newly offered action needs an
 * entry here to be seen.
 */
import type { Area } from '#session/roles.ts';
import { type TextKey, t } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';
import type { Option } from '#ui/overlays/option-list.tsx';
import type { ChildAction, ChildControls } from './controls';

interface ButtonLook {
  label: TextKey;
  icon?: IconName;
  /** Where it is the next step; else `primary`. */
  look?: 'tint';
}

/**
 * Unlike a button, an entry in the menu must have an icon; only the classic ones add a
 * description.
 */
interface OptionLook {
  label: TextKey;
  description?: TextKey;
  icon: IconName;
}

/**
 * Several actions share words and icon because they differ only in how the arrival or departure is
 * recorded. What sets `arriveByHand` apart from `arrive` is its `tint`.
 */
const newerButtons: Partial<Record<ChildAction, ButtonLook>> = {
  recordAbsence: { label: 'absent_2', icon: 'ic_leave_school_v2' },
  arrive: { label: 'in_school', icon: 'ic_go_school_black' },
  arriveByHand: { label: 'in_school', icon: 'ic_go_school_black', look: 'tint' },
  arriveByPhoto: { label: 'in_school', icon: 'ic_camera' },
  arriveByFace: { label: 'in_school', icon: 'ic_camera' },
  openRequest: { label: 'confirm', icon: 'ic_confirm_white' },
  goHome: { label: 'gone_home', icon: 'ic_get_home', look: 'tint' },
  goHomeByPhoto: { label: 'gone_home', icon: 'ic_camera', look: 'tint' },
  viewPhotos: { label: 'view_images', icon: 'ic_select_image', look: 'tint' },
};

/** Beside the child's name an icon stands alone. */
const classicButtons: Partial<Record<ChildAction, ButtonLook>> = {
  recordAbsence: { label: 'absent_2', icon: 'ic_attendance_close' },
  arrive: { label: 'in_school', icon: 'ic_checked' },
  arriveByPhoto: { label: 'in_school', icon: 'ic_attendance_camera' },
  openRequest: { label: 'Xem đơn nghỉ' },
  goHome: { label: 'Ra về' },
};

/**
 * `arrive` reads differently here than on a button: in the menu it is offered for a child recorded
 * as absent, and so changes an earlier answer.
 */
const newerOptions: Partial<Record<ChildAction, OptionLook>> = {
  cancelArrival: { label: 'Hủy kết quả điểm danh đến', icon: 'ic_reset_attend' },
  cancelDeparture: { label: 'Hủy kết quả điểm danh về', icon: 'ic_reset_attend' },
  editAbsence: { label: 'Sửa thông tin nghỉ', icon: 'ic_edit_1' },
  arrive: { label: 'Ghi nhận bé đi học', icon: 'ic_reset_attend' },
};

const classicOptions: Partial<Record<ChildAction, OptionLook>> = {
  viewPhotos: {
    label: 'Hình ảnh điểm danh',
    description: 'Kiểm tra lại kết quả điểm danh bằng hình ảnh của bé',
    icon: 'ic_attendance_option_view_image',
  },
  arrive: {
    label: 'Thay đổi ghi nhận nghỉ học',
    description: 'Hủy đơn xin nghỉ và điểm danh đến cho bé',
    icon: 'ic_attendance_option_discard_absence',
  },
  openRequest: {
    label: 'Xem lại đơn xin nghỉ',
    description: 'Xem lại lý do nghỉ, thời gian nghỉ của bé',
    icon: 'ic_attendance_option_absence_detail',
  },
  cancelArrival: {
    label: 'Hủy kết quả điểm danh đến',
    description: 'Sửa kết quả điểm danh đến (Bé vẫn ở lớp)',
    icon: 'ic_dicard_attendance',
  },
  cancelDeparture: {
    label: 'Hủy kết quả điểm danh về',
    description: 'Sửa kết quả điểm danh về (Bé đã ra về)',
    icon: 'ic_dicard_attendance',
  },
};

/**
 * A `Record` over `Area` won't compile until a new area has its table. Newer and branch share one,
 * so a change to `newerButtons` shows in both.
 */
const buttons: Record<Area, typeof newerButtons> = {
  classic: classicButtons,
  newer: newerButtons,
  branch: newerButtons,
};

const options: Record<Area, typeof newerOptions> = {
  classic: classicOptions,
  newer: newerOptions,
  branch: newerOptions,
};

export function buttonLook(area: Area, action: ChildAction): ButtonLook | undefined {
  // Undefined where the area has no such button; the card then skips the action.
  return buttons[area][action];
}

/** The menu of a child's row. */
export function optionsOf(area: Area, offered: ChildControls['options']): Option<ChildAction>[] {
  // `flatMap` lets one step both translate and drop: an empty list vanishes, an object becomes one
  // entry. The order of the offer is kept.
  return offered.flatMap(({ action, disabled = false }) => {
    const look = options[area][action];
    // `editAbsence`, for one, has no entry in the classic table. The card shows its menu button by
    // the length of the offered list, before anything is dropped here.
    if (!look) return [];
    const { label, description, icon } = look;
    // A disabled option stays in the menu, as with `cancelDeparture` for a child who has not left
    // yet.
    return {
      value: action,
      label: t(label),
      icon,
      disabled,
      ...(description && { description: t(description) }),
    };
  });
}
