import { makeAutoObservable } from 'mobx';
import type { FacePose } from './poses';
import type { FaceSettingRecord } from './records';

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
  ) {
    makeAutoObservable(this, {}, { deep: false });
  }

  settingIdFor(pose: FacePose): string | undefined {
    return this.settings.find(({ FaceType }) => FaceType === pose)?.AttendanceFaceConfigId;
  }

  keep(pose: FacePose, saved: FaceSettingRecord) {
    const others = this.settings.filter(({ FaceType }) => FaceType !== pose);
    this.settings = [...others, { ...saved, FaceType: pose }];
  }
}
