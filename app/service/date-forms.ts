// The forms in which the service reads dates. Each request has the one that it is written for.

export const TIME = 'yyyy-MM-ddTHH:mm:ss.SSS';
/** The minute again, where others write milliseconds. */
export const TIME_WITH_MINUTE_TWICE = 'yyyy-MM-ddTHH:mm:ss.mmm';
export const TIME_WITH_MICROSECONDS = 'yyyy-MM-ddTHH:mm:ss.SSS000';
export const TIME_IN_SECONDS = 'yyyy-MM-ddTHH:mm:ss';
export const SPACED_TIME = 'yyyy-MM-dd HH:mm:ss.SSS';
export const MIDNIGHT = 'yyyy-MM-ddT00:00:00';
export const DAY = 'yyyy-MM-dd';
export const MONTH_FIRST = 'MM-dd-yyyy';
export const SHORT_MONTH_FIRST = 'M-dd-yyyy';
export const SLASHED_MONTH_FIRST = 'M/dd/yyyy';
