import type { Layers } from '#ui/layers.ts';
import { PhotoBlock } from '#ui/pictures/photo-block.tsx';
import { LinkedText } from '#ui/texts/linked-text.tsx';
import { photoOf, type StudentMessageDetail } from '../records';
import styles from './message-body.module.css';

interface MessageBodyProps {
  message: StudentMessageDetail;
  layers: Layers;
}

export function MessageBody({
  message: { messageContent, attachments },
  layers,
}: MessageBodyProps) {
  return (
    <>
      {messageContent && (
        <div className={styles.text}>
          <LinkedText text={messageContent} />
        </div>
      )}
      <PhotoBlock layers={layers} photos={attachments.map(photoOf)} />
    </>
  );
}
