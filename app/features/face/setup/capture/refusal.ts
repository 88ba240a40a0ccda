/*
 * Builds the text shown when a photo of a face is refused: first the reason, chosen by the
 * service's error code, then on a line of its own the advice to take or pick another.
 */
import { type FacePose, isMainPose, mainPoses } from '../poses';

const NO_FACE = 11;
const WRONG_ANGLE = 12;
const TURNED_TOO_FAR = 13;

/** Why the face service can't use a photo, as far as it says. */
function reasonOf(code: number, pose: FacePose): string | undefined {
  switch (code) {
    case NO_FACE:
      return 'Không tìm thấy khuôn mặt trong ảnh.';
    case WRONG_ANGLE:
      return isMainPose(pose)
        ? `Ảnh khuôn mặt không đúng góc ${mainPoses[pose].label.toLowerCase()}.`
        : 'Ảnh khuôn mặt không đúng loại.';
    case TURNED_TOO_FAR:
      return 'Ảnh khuôn mặt quay quá 30 độ.';
    default:
      return undefined;
  }
}

interface Refusal {
  code: number;
  pose: FacePose;
  isChild: boolean;
  fromLibrary: boolean;
  /** How the user is addressed. */
  honorific: string;
}

export function refusalText({ code, pose, isChild, fromLibrary, honorific }: Refusal): string {
  const way = fromLibrary ? 'chọn ảnh khác để tải lên hoặc chụp ảnh mới' : 'chụp lại ảnh';
  const advice = `${honorific} vui lòng ${way}${isChild ? ' cho con' : ''} nhé.`;
  // A code that reasonOf doesn't know gives undefined, which filter drops, so that the advice then
  // stands alone with no blank line above it.
  return [reasonOf(code, pose), advice].filter(Boolean).join('\n');
}
