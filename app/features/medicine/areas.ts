import type { Area } from '#session/roles.ts';

/** What tells the medicine page of one area from those of the others. */
interface MedicineArea {
  /** Any class and the whole school, and in them chosen children; else the teacher's class. */
  choosesClass: boolean;
  /** The days lie side by side, with a way back to today; else a calendar opens. */
  dayStrip: boolean;
  /** The two views are chosen with icons in the bar at the top. */
  iconSwitch: boolean;
}

const ofClass: MedicineArea = { choosesClass: false, dayStrip: true, iconSwitch: false };

export const areas: Record<Area, MedicineArea> = {
  classic: ofClass,
  newer: ofClass,
  branch: { choosesClass: true, dayStrip: false, iconSwitch: true },
};
