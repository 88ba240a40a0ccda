import { check, picklist, pipe, transform } from 'valibot';
import { guid, int, list, type Read, record, type Schema, text } from '#service/reply.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';
import { daysBetween, formatDate, isSameDate, isToCome, readServerTime } from '#text/dates.ts';

/** Whether the staff have received a request. */
const EMedicineAcceptStatus = { notAccept: 1, accepted: 2 } as const;

/** What became of one dose. */
export const EMedicineUsedStatus = { waitingForUse: 1, notUse: 2, used: 3 } as const;
export type EMedicineUsedStatus = (typeof EMedicineUsedStatus)[keyof typeof EMedicineUsedStatus];

export const EMedicineType = { treatment: 1, supplement: 2, antibiotic: 3, other: 4 } as const;
export type EMedicineType = (typeof EMedicineType)[keyof typeof EMedicineType];

/** One dose of a request: a day may have several. */
export interface MedicineDose {
  id: string;
  requestId: string;
  day: Date | undefined;
  status: EMedicineUsedStatus;
  /** Who has recorded it. */
  takenBy?: { fullName: string | undefined; gender: number | undefined } | undefined;
}

/** A dose that reads as given days ahead would not be given on its day. */
export function mayBe({ day }: MedicineDose, status: EMedicineUsedStatus): boolean {
  return status !== EMedicineUsedStatus.used || !day || !isToCome(day);
}

/**
 * Such as "lần 2/2" where the request has several doses on that day. The service doesn't tell them
 * apart by their hour, so those that are recorded count first: what is still open is a later one.
 */
export function doseNumber({ doses }: MedicineRequest, { id, day }: MedicineDose) {
  const sameDay = doses.filter((dose) => isSameDate(dose.day, day));
  if (sameDay.length < 2) return undefined;
  const isOpen = ({ status }: MedicineDose) => status === EMedicineUsedStatus.waitingForUse;
  const inOrder = inPlace(sameDay).toSorted((a, b) => Number(isOpen(a)) - Number(isOpen(b)));
  return `lần\u00a0${inOrder.findIndex((dose) => dose.id === id) + 1}/${sameDay.length}`;
}

/** Each keeps its place, whatever becomes of it: a button that moved would be tapped by mistake. */
export function inPlace(doses: readonly MedicineDose[]): MedicineDose[] {
  return doses.toSorted((a, b) => (a.id < b.id ? -1 : 1));
}

export type DoseCounts = Record<keyof typeof EMedicineUsedStatus, number>;

/** What parents ask to be given to their child. */
export interface MedicineRequest {
  id: string;
  child: StudentSummary;
  isReceived: boolean;
  start: Date | undefined;
  end: Date | undefined;
  /** On how many days it is to be given, which leaves out days off. */
  days: number;
  lastsSeveralDays: boolean;
  types: readonly EMedicineType[];
  content: string;
  photos: readonly string[];
  relationshipName: string | undefined;
  created: Date | undefined;
  replyCount: number;
  /** Those that the reply tells of: of one day, of a month or all. */
  doses: readonly MedicineDose[];
  counts: DoseCounts;
}

/** A request as a row shows it: with one of its doses of the day. */
export interface DayRow {
  request: MedicineRequest;
  dose: MedicineDose;
}

/** A child with its doses of a month, all told. */
export interface StudentMedicineStatusItem extends StudentSummary {
  newRequests: number;
  waitsToday: boolean;
  counts: DoseCounts;
}

export interface StudentMedicineMonth {
  counts: DoseCounts;
  doses: readonly MedicineDose[];
  requests: readonly MedicineRequest[];
}

/** Values joined by commas. What isn't known is some other medicine. */
function readMedicineTypes(types = ''): EMedicineType[] {
  if (!types.trim()) return [];
  const known = Object.values(EMedicineType);
  return types.split(',').map((one) => {
    const value = one.trim() === '' ? undefined : Number(one);
    return known.find((type) => type === value) ?? EMedicineType.other;
  });
}

const usedStatus = picklist(Object.values(EMedicineUsedStatus));

const totals = {
  TotalDayHaveNotTakeMedicine: int,
  TotalDayDontTakeMedicine: int,
  TotalDayTakeMedicine: int,
};

export function sumOf({ waitingForUse, notUse, used }: DoseCounts): number {
  return waitingForUse + notUse + used;
}

function countsOf(reply: { [Name in keyof typeof totals]?: number }): DoseCounts {
  return {
    waitingForUse: reply.TotalDayHaveNotTakeMedicine ?? 0,
    notUse: reply.TotalDayDontTakeMedicine ?? 0,
    used: reply.TotalDayTakeMedicine ?? 0,
  };
}

const Dose: Schema<MedicineDose> = pipe(
  record({
    MedicineMessageDetailId: guid,
    MedicineMessageId: guid,
    MedicineDate: text,
    Status: usedStatus,
  }),
  transform((dose) => ({
    id: dose.MedicineMessageDetailId ?? '',
    requestId: dose.MedicineMessageId ?? '',
    day: readServerTime(dose.MedicineDate),
    // Nobody has said that it was given.
    status: dose.Status ?? EMedicineUsedStatus.waitingForUse,
  })),
);

const photos = list(record({ AttachmentUrl: text }));

const requestFields = {
  ...studentFields,
  ...totals,
  MedicineMessageId: guid,
  Status: picklist(Object.values(EMedicineAcceptStatus)),
  StartDate: text,
  EndDate: text,
  MedicineTypeList: text,
  MessageContent: text,
  MedicineMessageAttachments: photos,
  Attachments: photos,
  RelationshipName: text,
  Created: text,
  TotalComment: int,
};
const RequestRecord = record(requestFields);
type RequestRecord = Read<typeof RequestRecord>;

/** In another state than these two it is nothing that the staff have to do with. */
const isRequest = ({ MedicineMessageId, Status }: RequestRecord) => !!MedicineMessageId && !!Status;

function readRequest(reply: RequestRecord, doses: readonly MedicineDose[] = []): MedicineRequest {
  const [start, end] = [readServerTime(reply.StartDate), readServerTime(reply.EndDate)];
  const calendarDays = start && end ? daysBetween(start, end) + 1 : 1;
  const counts = countsOf(reply);
  // Those of a month may not be all: then a day with two doses is counted twice.
  const isWhole = doses.length === sumOf(counts);
  const days = isWhole ? new Set(doses.map(({ day }) => formatDate(day))).size : sumOf(counts);
  return {
    id: reply.MedicineMessageId ?? '',
    child: studentSummary(reply),
    isReceived: reply.Status === EMedicineAcceptStatus.accepted,
    start,
    end,
    days: Math.min(days || calendarDays, calendarDays),
    lastsSeveralDays: calendarDays > 1,
    types: readMedicineTypes(reply.MedicineTypeList),
    content: reply.MessageContent ?? '',
    // Lists call them by the one name, a single request by the other.
    photos: [...(reply.MedicineMessageAttachments ?? []), ...(reply.Attachments ?? [])].flatMap(
      ({ AttachmentUrl }) => AttachmentUrl || [],
    ),
    relationshipName: reply.RelationshipName,
    created: readServerTime(reply.Created),
    replyCount: reply.TotalComment ?? 0,
    doses,
    counts,
  };
}

export const MedicineRequestDetail: Schema<MedicineRequest> = pipe(
  record({ ...requestFields, MedicineMessageDetails: list(Dose) }),
  check((reply) => isRequest(reply)),
  transform(({ MedicineMessageDetails, ...reply }) => readRequest(reply, MedicineMessageDetails)),
);

/** One dose of the day; a request with two of them has two rows. */
export const MedicineDayRow: Schema<MedicineRequest> = pipe(
  record({
    ...requestFields,
    TotalDay: int,
    MedicineMessageDetailId: guid,
    MedicineStatus: usedStatus,
    FullNameTakeMedicine: text,
    GenderTakeMedicine: int,
  }),
  check((reply) => isRequest(reply)),
  transform((reply) => {
    const { Status, MedicineMessageDetailId: id = '', MedicineStatus: status } = reply;
    const dose = {
      id,
      requestId: reply.MedicineMessageId ?? '',
      day: undefined,
      status: status ?? EMedicineUsedStatus.waitingForUse,
      takenBy: { fullName: reply.FullNameTakeMedicine, gender: reply.GenderTakeMedicine },
    };
    // A day off inside its period.
    const hasNone = Status === EMedicineAcceptStatus.accepted && !id && !status;
    const request = readRequest(reply, hasNone ? [] : [dose]);
    return { ...request, days: reply.TotalDay ?? request.days };
  }),
);

export const StudentMedicineMonth: Schema<StudentMedicineMonth> = pipe(
  record({
    ...totals,
    MedicineMessageDetails: list(Dose),
    MedicineMessages: list(
      pipe(
        RequestRecord,
        check((reply) => isRequest(reply)),
      ),
    ),
  }),
  transform(({ MedicineMessageDetails: doses = [], MedicineMessages = [], ...reply }) => ({
    counts: countsOf(reply),
    doses,
    requests: MedicineMessages.map((one) =>
      readRequest(
        one,
        doses.filter(({ requestId }) => requestId === one.MedicineMessageId),
      ),
    ),
  })),
);

export const StudentMedicineStatusItem: Schema<StudentMedicineStatusItem> = pipe(
  record({ ...studentFields, ...totals, TotalNotApprove: int, StatusMedicineToday: int }),
  transform((reply) => ({
    ...studentSummary(reply),
    newRequests: reply.TotalNotApprove ?? 0,
    waitsToday: reply.StatusMedicineToday === EMedicineUsedStatus.waitingForUse,
    counts: countsOf(reply),
  })),
);
