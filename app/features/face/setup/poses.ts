import type { IllustrationName } from '#ui/icons/illustration-names.ts';

interface PoseLook {
  label: string;
  child: IllustrationName;
  staff: IllustrationName;
}

/** Without these a face isn't recognised well. They go by their names at both services. */
export const mainPoses = {
  Frontal: { label: 'Chính diện', child: 'ic_face_frontal', staff: 'ic_face_teacher_frontal' },
  Left: { label: 'Quay trái', child: 'ic_face_left', staff: 'ic_face_teacher_left' },
  Right: { label: 'Quay phải', child: 'ic_face_right', staff: 'ic_face_teacher_right' },
  Up: { label: 'Nhìn lên', child: 'ic_face_up', staff: 'ic_face_teacher_up' },
  Down: { label: 'Nhìn xuống', child: 'ic_face_down', staff: 'ic_face_teacher_down' },
} as const satisfies Record<string, PoseLook>;
export type MainPose = keyof typeof mainPoses;

/** A smile, glasses, a hat: they make a child easier to recognise. */
export const extraPoses = ['Other_1', 'Other_2', 'Other_3', 'Other_4', 'Other_5'] as const;

export type FacePose = MainPose | (typeof extraPoses)[number];

export const ALL_POSES = Object.keys(mainPoses).length;

const facePoses = [...(Object.keys(mainPoses) as MainPose[]), ...extraPoses];

export function isMainPose(pose: FacePose): pose is MainPose {
  return pose in mainPoses;
}

export function poseLabel(pose: FacePose): string {
  return isMainPose(pose) ? mainPoses[pose].label : '';
}

/** The addresses of somebody's photos. */
export type FacePhotos = Partial<Record<FacePose, string>>;

/** The face service writes the poses in lower case, or as it was told them. */
export function photosByPose(images: readonly { type: string; imageUrl: string }[]): FacePhotos {
  const photos: FacePhotos = {};
  for (const { type, imageUrl } of images) {
    const pose = facePoses.find((one) => one.toLowerCase() === type.toLowerCase());
    if (pose) photos[pose] = imageUrl;
  }
  return photos;
}
