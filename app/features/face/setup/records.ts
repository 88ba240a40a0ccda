import { int, list, type Read, record, text } from '#service/reply.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';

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
  count: number;
  settings: readonly FaceSettingRecord[];
}

export function childFaces(config: Read<typeof StudentFaceConfig>): ChildFaces {
  const { FaceConfigCount = 0, FaceConfigDetails = [] } = config;
  return { child: studentSummary(config), count: FaceConfigCount, settings: FaceConfigDetails };
}
