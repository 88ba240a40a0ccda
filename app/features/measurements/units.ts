/*
 * Gives the unit that is written beside each measure.
 */
import type { Measure } from './records';

export const units: Record<Measure, string> = { height: 'cm', weight: 'kg' };
