import { type InferOutput, looseObject, minLength, pipe } from 'valibot';
import { ServiceError, wasLost } from './error';
import { at } from './groups';
import { int, list, number, record, type Schema, text } from './reply';
import type { Service } from './service';

/** What the file service is to keep a picture for. */
export const uploadKind = {
  person: 12,
  message: 13,
  meal: 14,
  attendance: 17,
  evaluation: 17,
  comment: 25,
};

/** What is to become of a file that goes with a record: its `State`. */
export const AttachmentState = { kept: 0, added: 1, removed: 3 } as const;

interface StoredFile {
  FileId?: string | undefined;
  State?: number | undefined;
}

/** Whether a record has its files as they were to be. */
export function hasFiles(held: readonly StoredFile[], wanted: readonly StoredFile[]): boolean {
  const ids = new Set(held.map(({ FileId }) => FileId));
  return wanted.every(
    ({ FileId, State }) => ids.has(FileId) === (State !== AttachmentState.removed),
  );
}

/** What the file service says of a file; to be part of the records of features. */
export const fileFields = {
  FileName: text,
  FileId: text,
  FileSize: number,
  Extension: text,
  StorageFileType: int,
  State: int,
};

/** A file at the file service, as it goes into the record that it belongs to. */
export const UploadedFile = record(fileFields);

/** The attendance is given the file service's words as they are: they may hold more than we know. */
const AttendancePhoto = looseObject({});
export type AttendancePhoto = InferOutput<typeof AttendancePhoto>;

/** Long enough for a slow line, so that a dead one doesn't hold the teacher for ever. */
const PATIENCE_PER_PHOTO = 60_000;

export function uploadPhoto<Row>(service: Service, kind: number, photo: File, row: Schema<Row>) {
  return upload(service, 'file/Files', kind, [photo], row);
}

/** Sends all in one request; the reply has them in the same order. */
export function uploadPhotos<Row>(
  service: Service,
  kind: number,
  photos: readonly File[],
  row: Schema<Row>,
): Promise<Row[]> {
  return upload(service, 'file/files/multi', kind, photos, list(row));
}

export async function uploadAttendancePhoto(
  service: Service,
  photo: File,
  kind = uploadKind.attendance,
): Promise<AttendancePhoto> {
  if (globalThis.navigator?.onLine === false)
    throw new ServiceError('unreachable', 'Không có kết nối mạng');
  return uploadPhoto(service, kind, photo, AttendancePhoto);
}

/** Makes a photo the picture of a child or of the signed-in teacher; gives its address. */
export async function setPicture(
  service: Service,
  owner: 'Students' | 'Employees',
  ownerId: string | undefined,
  photo: File,
): Promise<string> {
  const path = at`file/Files/avatar/${ownerId}`;
  const { FileId } = await upload(service, path, uploadKind.person, [photo], UploadedFile);
  if (!FileId) throw new ServiceError('unreadable');
  return service.post('business', `teacher-mobile/${owner}/Picture`, {
    body: FileId,
    reply: pipe(text, minLength(1)),
  });
}

async function upload<Reply>(
  service: Service,
  path: string,
  kind: number,
  photos: readonly File[],
  reply: Schema<Reply>,
): Promise<Reply> {
  const body = new FormData();
  for (const photo of photos) body.append('file', withImageType(photo));
  body.append('type', String(kind));
  const options = { body, reply, patience: PATIENCE_PER_PHOTO * photos.length };
  return service.post('platform', path, options).catch((error) => {
    // A file alone is nothing yet: what it belongs to hasn't been sent.
    throw wasLost(error) ? new ServiceError('unreachable') : error;
  });
}

/** The service goes by the media type, which it expects to repeat the end of the file's name. */
function withImageType(photo: File): File {
  const extension = photo.name.split('.').at(-1)?.toLowerCase();
  return new File([photo], photo.name, { type: `image/${extension}` });
}
