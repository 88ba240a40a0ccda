import type { App } from '#app.ts';
import type { Person } from './protocol/vizor_pb';

/** Who was found on a photo, and the request that found them. */
export interface Recognition {
  persons: readonly Person[];
  requestId: string;
}

/** Below it, out of 100, a candidate is a guess. */
export const LOWEST_SCORE = 40;

const ATTEMPTS = 3;
/** Nobody waits three times for a service that never answers. */
const PATIENCE = 30_000;

/**
 * Asks the face service who is on a photo, up to three times. Gives nobody when it finds none or
 * can't be asked. `recognizeTopK` names three candidates for each face.
 */
export async function recognise(
  app: App,
  operation: 'recognize' | 'recognizeTopK',
  photo: Blob,
  {
    signal,
    onFailure = () => {},
  }: { signal?: AbortSignal; onFailure?: (requestId: string, reason: string) => void } = {},
): Promise<Recognition | undefined> {
  const [{ faceClient, requestHead }, { messageText }, { RecognizeResponseSchema }] =
    await loadClient();
  const client = faceClient(app);
  const media = new Uint8Array(await photo.arrayBuffer());
  const start = Date.now();
  for (let attempt = 1; attempt <= ATTEMPTS && Date.now() - start < PATIENCE; attempt++) {
    const request = { ...requestHead(app), clientId: app.deviceId, media };
    const { requestId } = request;
    try {
      const reply = await client[operation](request, { signal });
      if (reply.errorCode === 0 && reply.person.length > 0) {
        return { persons: reply.person, requestId };
      }
      onFailure(requestId, messageText(RecognizeResponseSchema, reply));
    } catch (error) {
      signal?.throwIfAborted();
      onFailure(requestId, error instanceof Error ? error.message : String(error));
    }
    app.analytics.log('Nuôi dạy trẻ', 'Điểm danh', 'Lỗi AI chọn lại');
  }
  return undefined;
}

/** It is large, and needed only once a photo is taken; a page with a camera asks for it before. */
export function loadClient() {
  return Promise.all([
    import('./face-client'),
    import('./protocol/message-text'),
    import('./protocol/vizor_pb'),
  ]);
}
