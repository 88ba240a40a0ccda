import type { App } from '#app.ts';
import type { Entry } from '#service/attempt.ts';
import { honorificFor } from '#text/names.ts';
import { makeJpeg } from '#ui/pictures/jpeg/jpeg.ts';
import { uploadQuality } from '#ui/pictures/jpeg/shrink.ts';
import { rejectPhoto } from '#ui/pictures/reject-photo.tsx';
import type { FaceOwner } from '../face-owner';
import type { FacePose } from '../poses';
import { addFacePhoto, fetchFaceSettings, saveFaceSetting } from '../requests';
import { refusalText } from './refusal';

/**
 * Sets up one pose of a face with a photo. Gives what the user wants to do next when the photo is
 * refused; "failed" when it could not be sent, which she has been told then.
 */
export async function enrol(
  app: App,
  owner: FaceOwner,
  pose: FacePose,
  photo: File,
  source: 'camera' | 'library',
): Promise<'saved' | 'failed' | 'camera' | 'library' | undefined> {
  const write = async () => {
    const code = await addFacePhoto(app, owner, pose, await prepare(app, photo));
    if (code === 0) await note(app, owner, pose);
    return code;
  };
  // The next photo of the pose waits: it has to replace this one.
  const changes =
    owner.kind === 'staff' ? (['faces', 'timeKeeping'] as const) : (['faces'] as const);
  const code = await app.task(write, { key: keyOf(owner), changes });
  if (code === undefined) return 'failed';
  if (code === 0) return 'saved';
  const fromLibrary = source === 'library';
  const honorific = honorificFor(app.session.teacher.Gender);
  const isChild = owner.kind === 'child';
  const message = refusalText({ code, pose, isChild, fromLibrary, honorific });
  return rejectPhoto(app.layers, { message, fromLibrary });
}

/** Noted twice, a photo would count as two: what a colleague has set up meanwhile is replaced. */
async function note(app: App, owner: FaceOwner, pose: FacePose) {
  const { attempt } = app.drafts.at(`face of ${owner.id}, ${pose}`);
  let before = owner.settingFor(pose);
  const read = async () => {
    owner.settings = await fetchFaceSettings(app.service, owner);
    return owner.settingFor(pose);
  };
  const save = async ({ name }: Entry) => {
    before = await read();
    return saveFaceSetting(app.service, owner, pose, name);
  };
  const find = async () => {
    const setting = await read();
    return setting?.Modified === before?.Modified ? undefined : setting;
  };
  owner.keep(pose, await attempt.add([], save, owner.kind === 'child' ? find : undefined));
}

export function isEnrolling(app: App, owner: FaceOwner): boolean {
  return app.isWriting(keyOf(owner));
}

function keyOf({ id }: FaceOwner) {
  return `face of ${id}`;
}

const CLASSIC_SIDE = 720;

/** Photos come upright and small enough. The classic area sends the square in their middle. */
async function prepare({ area }: App, photo: File): Promise<Blob> {
  if (area !== 'classic') return photo;
  const picture = await createImageBitmap(photo);
  const side = Math.min(picture.width, picture.height);
  const middle = {
    x: (picture.width - side) / 2,
    y: (picture.height - side) / 2,
    width: side,
    height: side,
  };
  return makeJpeg(picture, {
    area: middle,
    quality: Math.min(uploadQuality(photo.size), 95),
    shrinkTo: { width: CLASSIC_SIDE, height: CLASSIC_SIDE },
  });
}
