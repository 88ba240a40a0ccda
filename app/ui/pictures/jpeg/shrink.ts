import type { Photo } from '../photo-address';
import { makeJpeg } from './jpeg';

const SMALL_UPLOAD = 600 * 1024;

export function uploadQuality(bytes: number): number {
  if (bytes <= 1_000_000) return 100;
  if (bytes <= 5_000_000) return 85;
  return bytes <= 15_000_000 ? 70 : 55;
}

/** Makes a photo fit for the service. Fails when the browser can't read it. */
export function shrinkPhoto(photo: File): Promise<File> {
  return makeJpeg(photo, {
    quality: uploadQuality(photo.size),
    // At full quality a small photo would grow to several times its size.
    limit: Math.max(photo.size, SMALL_UPLOAD),
    shrinkTo: { width: 1440, height: 1440 },
  });
}

/** For photos that go up by the dozen. One that can't be made smaller goes as it is. */
async function shrinkToLimit(photo: File): Promise<File> {
  if (photo.size <= SMALL_UPLOAD) return photo;
  const options = { quality: 95, limit: SMALL_UPLOAD, shrinkTo: { width: 1920, height: 1080 } };
  return makeJpeg(photo, options).catch(() => photo);
}

/** The photos of a form that the service doesn't have yet, ready to go up together. */
export async function shrinkNewPhotos(photos: readonly Photo[]): Promise<File[]> {
  const shrunk: File[] = [];
  for (const photo of photos) {
    if (photo instanceof File) shrunk.push(await shrinkToLimit(photo));
  }
  return shrunk;
}
