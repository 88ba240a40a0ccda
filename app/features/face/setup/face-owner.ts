import { makeAutoObservable } from 'mobx';
import type { FacePose } from './poses';
import type { ChildFaces, FaceSettingRecord } from './records';

/**
 * Whose face is set up: a child's, or that of the signed-in member of staff. All pages that set it up
 * share one, so that a late answer finds its person whichever page is open by then.
 */
export class FaceOwner {
  constructor(
    readonly kind: 'child' | 'staff',
    readonly id: string,
    readonly name: string | undefined,
    /** What the school service has noted of each photo. */
    public settings: readonly FaceSettingRecord[] = [],
    /** Of a child: in whose list it is found. */
    readonly classroomId?: string,
  ) {
    makeAutoObservable(this, {}, { deep: false });
  }

  settingFor(pose: FacePose): FaceSettingRecord | undefined {
    return this.settings.find(({ FaceType }) => FaceType === pose);
  }

  keep(pose: FacePose, saved: FaceSettingRecord) {
    const others = this.settings.filter(({ FaceType }) => FaceType !== pose);
    const AttendanceFaceConfigId =
      saved.AttendanceFaceConfigId ?? this.settingFor(pose)?.AttendanceFaceConfigId;
    this.settings = [...others, { ...saved, AttendanceFaceConfigId, FaceType: pose }];
  }
}

const owners = new WeakMap<ChildFaces, FaceOwner>();

/**
 * The child of a list's row. It stays the same as long as the row does: while the list is read again
 * the row is out of date, and lacks the photos saved since.
 */
export function ownerOf(faces: ChildFaces): FaceOwner {
  const { child, settings, classroomId } = faces;
  const owner =
    owners.get(faces) ??
    new FaceOwner('child', child.studentId, child.fullName, settings, classroomId);
  owners.set(faces, owner);
  return owner;
}
