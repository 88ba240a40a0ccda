/*
 * Encodes each picture sent to it; a failure is answered with undefined.
 */
import { encodeJpeg, type JpegOptions, type Source } from './encode';

self.onmessage = async ({ data }: MessageEvent<{ photo: Source; options: JpegOptions }>) => {
  postMessage(await encodeJpeg(data.photo, data.options).catch(() => undefined));
};
