/*
 * Shows the text of a message, if it has one, and its photos below. The compact form hands the
 * addresses of the pictures to a strip with three in a row; the other hands a block what `photoOf`
 * picks, which may be a file still on the device.
 */
import type { Layers } from '#ui/layers.ts';
import { PhotoBlock } from '#ui/pictures/photo-block.tsx';
import { PhotoStrip } from '#ui/pictures/photo-strip.tsx';
import { LinkedText } from '#ui/texts/linked-text.tsx';
import { photoOf, type StudentMessageDetail } from '../records';
import styles from './message-body.module.css';

interface MessageBodyProps {
  message: StudentMessageDetail;
  layers: Layers;
  /** The photos take one row, however many they are. */
  compact?: boolean;
}

export function MessageBody({ message, layers, compact }: MessageBodyProps) {
  const { messageContent, attachments } = message;
  return (
    <>
      {messageContent && (
        <div className={styles.text}>
          <LinkedText text={messageContent} />
        </div>
      )}
      {compact ? (
        <PhotoStrip
          layers={layers}
          photos={attachments.map(({ AttachmentUrl }) => AttachmentUrl)}
          perRow={3}
        />
      ) : (
        <PhotoBlock layers={layers} photos={attachments.map(photoOf)} />
      )}
    </>
  );
}
