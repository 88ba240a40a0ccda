import { randomId } from '#service/random-id.ts';
import { encodeJpeg, hasOffscreenCanvas, type JpegOptions, type Source } from './encode';

/**
 * Makes a JPEG file of a picture. Fails when the browser can't read it. A camera's photo takes a
 * cheap phone a second, so a worker does it and the page stays alive.
 */
export async function makeJpeg(photo: Source, options: JpegOptions): Promise<File> {
  const jpeg = hasOffscreenCanvas()
    ? await encodeInWorker(photo, options)
    : await encodeJpeg(photo, options);
  return new File([jpeg], `${randomId()}.jpg`, { type: 'image/jpeg' });
}

let ready: Worker | undefined;

/** For the next picture, when it must come quickly. */
export function prepareJpeg() {
  if (ready || !hasOffscreenCanvas()) return;
  ready = startWorker();
  // One that could not be loaded would never answer.
  ready.onerror = () => {
    ready = undefined;
  };
}

function startWorker() {
  return new Worker(new URL('./worker.ts', import.meta.url), { type: 'module' });
}

function encodeInWorker(photo: Source, options: JpegOptions): Promise<Blob> {
  // A worker of its own for each, since only its end gives all of the memory back.
  const worker = ready ?? startWorker();
  ready = undefined;
  return new Promise<Blob>((done, failed) => {
    worker.onmessage = ({ data }) => (data ? done(data) : failed(new Error('Unreadable picture')));
    // It could not be loaded, which is no fault of the photo.
    worker.onerror = (error) =>
      photo instanceof Blob ? done(encodeJpeg(photo, options)) : failed(error);
    worker.postMessage({ photo, options }, photo instanceof Blob ? [] : [photo]);
  }).finally(() => worker.terminate());
}
