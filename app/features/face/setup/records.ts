import { subMonths } from 'date-fns';
import { int, list, type Read, record, text } from '#service/reply.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';
import { readServerTime } from '#text/dates.ts';
import { mainPoses } from './poses';

/** What the school service notes of one photo of a face. */
export const FaceSettingRecord = record({
  AttendanceFaceConfigId: text,
  StudentId: text,
  FaceType: text,
  Modified: text,
});
export type FaceSettingRecord = Read<typeof FaceSettingRecord>;

export const StudentFaceConfig = record({
  ...studentFields,
  FaceConfigCount: int,
  FaceConfigDetails: list(FaceSettingRecord),
});

/** A child with the photos of its face that are set up. */
export interface ChildFaces {
  child: StudentSummary;
  /** In whose list it stands: a class or the whole school. */
  classroomId: string | undefined;
  count: number;
  settings: readonly FaceSettingRecord[];
}

export function childFaces(
  config: Read<typeof StudentFaceConfig>,
  classroomId: string | undefined,
): ChildFaces {
  const { FaceConfigCount: count = 0, FaceConfigDetails: settings = [] } = config;
  return { child: studentSummary(config), classroomId, count, settings };
}

const MONTHS_OF_USE = 6;

/** Faces change. The extra photos don't count: a hat needn't be put on again. */
export function needRenewal(settings: readonly FaceSettingRecord[]): boolean {
  const limit = subMonths(new Date(), MONTHS_OF_USE);
  return settings.some(({ FaceType = '', Modified }) => {
    const taken = readServerTime(Modified);
    return FaceType in mainPoses && taken !== undefined && taken <= limit;
  });
}
