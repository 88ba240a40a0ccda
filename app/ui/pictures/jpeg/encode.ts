export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface JpegOptions {
  /** From 1 to 100. */
  quality: number;
  /** Lowers the quality step by step until the result has no more bytes than this. */
  limit?: number;
  /** Makes the picture smaller, but neither side shorter than these. */
  shrinkTo?: { width: number; height: number };
  /** Keeps only this part of it. */
  area?: Area;
  /** Turns it clockwise by so many degrees, a multiple of 90. */
  turn?: number;
}

/** A file, or a picture that was read already and is given away. */
export type Source = Blob | ImageBitmap | VideoFrame;

const QUALITY_STEP = 5;

/** Draws a picture anew as a JPEG, upright. Fails when the browser can't read it. */
export async function encodeJpeg(photo: Source, options: JpegOptions): Promise<Blob> {
  // Upright is its own choice; older browsers don't know the name for it.
  const picture = photo instanceof Blob ? await createImageBitmap(photo) : photo;
  const canvas = draw(picture, options);
  picture.close();
  return withinLimit(options, (quality) => toJpeg(canvas, quality / 100));
}

export function shrunkSize(
  { width, height }: { width: number; height: number },
  smallest: { width: number; height: number } = { width, height },
) {
  const scale = Math.max(1, Math.min(width / smallest.width, height / smallest.height));
  return { width: Math.round(width / scale), height: Math.round(height / scale) };
}

/** The first result within the limit, or the smallest when none is. */
export async function withinLimit(
  { quality, limit = Number.POSITIVE_INFINITY }: Pick<JpegOptions, 'quality' | 'limit'>,
  encode: (quality: number) => Promise<Blob>,
): Promise<Blob> {
  let smallest = await encode(quality);
  for (let next = quality - QUALITY_STEP; smallest.size > limit && next > 0; next -= QUALITY_STEP) {
    const result = await encode(next);
    if (result.size < smallest.size) smallest = result;
  }
  return smallest;
}

type Canvas = OffscreenCanvas | HTMLCanvasElement;

function draw(
  picture: ImageBitmap | VideoFrame,
  { area, shrinkTo, turn = 0 }: JpegOptions,
): Canvas {
  const whole =
    'displayWidth' in picture
      ? { width: picture.displayWidth, height: picture.displayHeight }
      : { width: picture.width, height: picture.height };
  const { x, y, ...part } = area ?? { x: 0, y: 0, ...whole };
  const { width, height } = shrunkSize(part, shrinkTo);
  const canvas = turn % 180 === 0 ? newCanvas(width, height) : newCanvas(height, width);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D | null;
  if (!context) throw new Error('No memory left to draw a picture');
  context.imageSmoothingQuality = 'high';
  // What is transparent would turn black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.translate(canvas.width / 2, canvas.height / 2);
  context.rotate((turn * Math.PI) / 180);
  context.drawImage(
    picture,
    ...[x, y, part.width, part.height],
    ...[-width / 2, -height / 2, width, height],
  );
  return canvas;
}

function newCanvas(width: number, height: number): Canvas {
  if (hasOffscreenCanvas()) return new OffscreenCanvas(width, height);
  return Object.assign(document.createElement('canvas'), { width, height });
}

export function hasOffscreenCanvas() {
  return typeof OffscreenCanvas !== 'undefined';
}

async function toJpeg(canvas: Canvas, quality: number): Promise<Blob> {
  const type = 'image/jpeg';
  if ('convertToBlob' in canvas) return canvas.convertToBlob({ type, quality });
  const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, type, quality));
  if (!blob) throw new Error('No memory left to write a picture');
  return blob;
}
