/*
 * Decides from the mode alone what the home page of a branch offers: branchFeatures gives the
 * tiles under their headings, branchFigures the figures to load. Both single out mediaStaff for a
 * shorter list and give the full one to every other mode. The tiles come from one table, from
 * which section picks by key.
 */
import type { AppMode } from '#session/roles.ts';
import type { Figure } from '../figures/day-figures';
import { type Feature, type FeatureSection, sectionsOf } from './feature';

/**
 * With satisfies the entries are checked as Feature while the keys stay known by name, so a
 * misspelt kind in a call of section does not compile.
 */
const features = {
  attendance: {
    title: 'Điểm danh',
    icon: 'ic_attendance',
    opens: '/facility-management/attendance',
  },
  medicine: {
    title: 'Dặn thuốc',
    icon: 'ic_feature_medicine',
    opens: '/facility-management/medicine',
    badge: 'medicineCount',
  },
  comment: {
    title: 'Nhận xét',
    icon: 'ic_comment_feature',
    opens: '/facility-management/comment',
  },
  applyLeave: {
    title: 'Đơn xin nghỉ',
    icon: 'ic_apply_leave',
    opens: '/facility-management/managementAbsent',
  },
  message: {
    title: 'reminder_title',
    icon: 'ic_message',
    opens: '/facility-management/managementMessage',
  },
  menu: { title: 'Bán trú', icon: 'ic_menu', opens: '/facility-management/menuMeal' },
  revenueManager: { title: 'revenue_management', icon: 'ic_revenue_manager', opens: 'fees' },
  childProfile: {
    title: 'Hồ sơ trẻ',
    icon: 'ic_child_profile',
    opens: '/facility-management/listProfile',
  },
  recognitionSettings: {
    title: 'identification_settings',
    icon: 'ic_recognition_settings',
    opens: '/face-recognizer-settings-clone',
    logged: 'Cài đặt nhận diện',
  },
  timeKeeping: {
    title: 'Chấm công',
    icon: 'ic_time_keeping',
    opens: '/facility-management/timeKeeping/detail',
  },
} satisfies Record<string, Feature>;

const section = sectionsOf(features);

export function branchFeatures(mode: AppMode): FeatureSection[] {
  // Built ahead of the branch because both lists end with it.
  const administration = section('administration', 'timeKeeping');
  if (mode === 'mediaStaff') {
    return [section('bustle', 'medicine', 'applyLeave', 'message'), administration];
  }
  // The order of the arguments is the order of the tiles under a heading.
  return [
    section(
      'bustle',
      ...(['attendance', 'medicine', 'comment', 'applyLeave'] as const),
      ...(['message', 'menu', 'revenueManager'] as const),
    ),
    section('other', 'childProfile', 'recognitionSettings'),
    administration,
  ];
}

/** In the order of the page: what stands first is asked for first. */
export function branchFigures(mode: AppMode): Figure[] {
  // Shared by both lists, so media staff and the others get what parents send in the same order.
  // The const assertion keeps the names literal, as Figure needs them.
  const fromParents = ['leave', 'medicine', 'messages'] as const;
  if (mode === 'mediaStaff') return ['ownDay', ...fromParents, 'posts'];
  return ['ownDay', 'faceSetup', 'attendance', ...fromParents, 'posts', 'comments', 'fees'];
}
