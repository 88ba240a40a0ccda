import type { Area } from '#session/roles.ts';

/** What tells the plan of one area from that of the others. */
interface PlanArea {
  /** The days stand side by side, with a way back to today; else one steps through them. */
  daysInStrip?: true;
  /** Neighbours with the same name are one activity. */
  joinsNeighbours?: true;
  /** A class may do something on a day off, too. */
  asksOnDaysOff?: true;
  /** Those who teach several classes choose one here. */
  choosesClass?: true;
  /** Opening the plan counts in the usage figures. */
  logsOpening?: true;
}

export const areas: Record<Area, PlanArea> = {
  classic: {},
  newer: { daysInStrip: true, joinsNeighbours: true, asksOnDaysOff: true, logsOpening: true },
  branch: { choosesClass: true },
};
