import type { Area } from '#session/roles.ts';

/** What tells the requests for leave of one area from those of the others. */
interface LeaveArea {
  /** A manager chooses among all classes and sees how many requests there are. */
  choosesClass: boolean;
  /** A teacher looks up the requests of one child. */
  searches: boolean;
}

const ofClass: LeaveArea = { choosesClass: false, searches: true };

export const areas: Record<Area, LeaveArea> = {
  newer: ofClass,
  // It has no such page of its own.
  classic: ofClass,
  branch: { choosesClass: true, searches: false },
};
