import type { App } from '#app.ts';
import { EAttendanceMethod } from '#session/records.ts';
import type { Area } from '#session/roles.ts';
import { isToCome } from '#text/dates.ts';
import type { EDayType } from '#text/days.ts';
import { type DayState, type StudentAttendanceRow, stateOf } from './rows';

export type ChildAction =
  | 'arrive'
  /** Where it is the exception: a camera knows the children. */
  | 'arriveByHand'
  | 'arriveByPhoto'
  | 'arriveByFace'
  | 'goHome'
  | 'goHomeByPhoto'
  | 'cancelArrival'
  | 'cancelDeparture'
  | 'recordAbsence'
  | 'editAbsence'
  /** Opens a parent's request for leave, to be confirmed or turned into an arrival. */
  | 'openRequest'
  | 'viewPhotos';

interface Situation {
  area: Area;
  method: EAttendanceMethod;
  dayType: EDayType;
  /** Absences can be recorded ahead; nobody arrives before the day. */
  isToCome?: boolean;
}

export interface ChildControls {
  /** On the row; the last one is the usual next step. */
  buttons: readonly ChildAction[];
  /** Behind the row's menu. */
  options: readonly { action: ChildAction; disabled?: boolean }[];
  /** Whether the photos of arrival and departure show, in the place of the hours alone. */
  photos: boolean;
}

type Way = 'byFace' | 'byPhoto' | 'byHand';

const ways: Record<EAttendanceMethod, Way> = {
  [EAttendanceMethod.faceRecognize]: 'byFace',
  [EAttendanceMethod.captureImage]: 'byPhoto',
  [EAttendanceMethod.noUseImage]: 'byHand',
};

const newerButtons: Record<DayState, Record<Way, ChildAction[]>> = {
  unmarked: {
    byFace: ['recordAbsence', 'arriveByHand'],
    byPhoto: ['recordAbsence', 'arriveByPhoto'],
    byHand: ['recordAbsence', 'arrive'],
  },
  requested: {
    byFace: ['arriveByFace', 'openRequest'],
    byPhoto: ['arriveByPhoto', 'openRequest'],
    byHand: ['arrive', 'openRequest'],
  },
  atSchool: { byFace: ['goHome'], byPhoto: ['goHomeByPhoto'], byHand: ['goHome'] },
  goneHome: { byFace: ['viewPhotos'], byPhoto: ['viewPhotos'], byHand: [] },
  absent: { byFace: [], byPhoto: [], byHand: [] },
};

const buttons: Record<Area, Record<DayState, Record<Way, ChildAction[]>>> = {
  classic: {
    unmarked: {
      byFace: ['recordAbsence'],
      byPhoto: ['recordAbsence', 'arriveByPhoto'],
      byHand: ['recordAbsence', 'arrive'],
    },
    requested: { byFace: ['openRequest'], byPhoto: ['openRequest'], byHand: ['openRequest'] },
    // With photos, the empty place of the departure's photo is the way to take it.
    atSchool: { byFace: [], byPhoto: [], byHand: ['goHome'] },
    goneHome: { byFace: [], byPhoto: [], byHand: [] },
    absent: { byFace: [], byPhoto: [], byHand: [] },
  },
  newer: newerButtons,
  branch: {
    ...newerButtons,
    requested: { ...newerButtons.requested, byFace: ['openRequest'] },
    goneHome: { ...newerButtons.goneHome, byFace: [] },
  },
};

/** Nobody arrives on a day off, nor on one that is still to come. */
export function arrivesOn({ session }: App, date: Date): boolean {
  return session.dayType(date) === 'normal' && !isToCome(date);
}

/** How one child arrives: a camera that knows them all is for the class. */
export function arrivalOfOne({ session }: App): ChildAction {
  return session.attendanceMethod === EAttendanceMethod.noUseImage ? 'arrive' : 'arriveByPhoto';
}

/** What can be done with a child's day. */
export function controlsOf(row: StudentAttendanceRow, situation: Situation): ChildControls {
  const { area, method, dayType, isToCome } = situation;
  if (dayType !== 'normal') return { buttons: [], options: [], photos: false };
  const state = stateOf(row);
  const way = ways[method];
  const isPossible = (action: ChildAction) => !isToCome || !action.startsWith('arrive');
  const hasPhotos = way !== 'byHand' && (state === 'atSchool' || state === 'goneHome');
  return {
    buttons: buttons[area][state][way].filter(isPossible),
    options: options[area](state, row, hasPhotos).filter(({ action }) => isPossible(action)),
    photos: hasPhotos,
  };
}

type Options = (
  state: DayState,
  row: StudentAttendanceRow,
  hasPhotos: boolean,
) => ChildControls['options'];

const classicOptions: Options = (state, { studentLeaveRequestId }, hasPhotos) => {
  const photos = hasPhotos ? [{ action: 'viewPhotos' } as const] : [];
  const request = studentLeaveRequestId ? [{ action: 'openRequest' } as const] : [];
  switch (state) {
    case 'atSchool':
      return [...photos, { action: 'cancelArrival' }];
    case 'goneHome':
      return [...photos, { action: 'cancelDeparture' }];
    case 'absent':
      return [...request, { action: 'arrive' }];
    default:
      return [];
  }
};

const newerOptions: Options = (state) => {
  switch (state) {
    case 'atSchool':
    case 'goneHome':
      return [
        { action: 'cancelArrival', disabled: state === 'goneHome' },
        { action: 'cancelDeparture', disabled: state === 'atSchool' },
      ];
    case 'absent':
      return [{ action: 'editAbsence' }, { action: 'arrive' }];
    default:
      return [];
  }
};

const options: Record<Area, Options> = {
  classic: classicOptions,
  newer: newerOptions,
  branch: newerOptions,
};
