import type { Area } from '#session/roles.ts';
import type { RouteName } from '#shell/routes.ts';
import type { FaceOwner } from './face-owner';
import type { FacePose } from './poses';
import type { ChildFaces } from './records';

/** The pages that each area has for the same thing. */
export const faceRoutes = {
  classic: {
    child: '/face-recognizer-settings-detail',
    camera: '/face-recognizer-settings-camera',
  },
  newer: {
    child: '/teacher-new/faceRecognizerSettingDetail',
    camera: '/teacher-new/faceRecognizerSettingsCamera',
  },
  branch: {
    child: '/face-recognizer-settings-detail',
    camera: '/facility-management/faceRecognizerSettingsCamera',
  },
} as const satisfies Record<Area, Record<'child' | 'camera', RouteName>>;

export interface ChildFacesArgs {
  faces: ChildFaces;
}

/** Closes with true when a photo was saved. */
export interface FaceCaptureArgs {
  owner: FaceOwner;
  pose: FacePose;
}
