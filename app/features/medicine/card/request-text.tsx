/*
 * Renders what a request says, for both the detail page and the cards of a day. RequestText shows
 * the medicine types, the text, the photos and the signature, each left out when there is nothing
 * to show or the caller doesn't ask for it. ReplyButton stands apart, as it is needed in the foot
 * of a card only.
 */
import type { ReactNode } from 'react';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layers } from '#ui/layers.ts';
import { PhotoStrip } from '#ui/pictures/photo-strip.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { EMedicineType, type MedicineRequest } from '../records';
import styles from './card.module.css';

/**
 * Typed as a full Record, so a new member of EMedicineType doesn't compile until it has a label
 * here.
 */
export const typeLabels: Record<EMedicineType, string> = {
  [EMedicineType.treatment]: 'Thuốc điều trị',
  [EMedicineType.supplement]: 'Thuốc bổ/Vitamin',
  [EMedicineType.antibiotic]: 'Thuốc kháng sinh',
  [EMedicineType.other]: 'Thuốc khác',
};

interface RequestTextProps {
  of: MedicineRequest;
  layers: Layers;
  /** Stands before the kinds of medicine: what became of it. */
  tag?: ReactNode;
  /** Says who has sent it, and when. */
  signed?: boolean;
}

/** What the parents have written. */
export function RequestText({ of: request, layers, tag, signed }: RequestTextProps) {
  const { types, content, photos, relationshipName, created } = request;
  // A tag of false counts as none, so without types the whole line of tags is left out.
  return (
    <div className={styles.text}>
      {(tag || types.length > 0) && (
        <p className={styles.tags}>
          {tag}
          {types.map((type, index) => (
            <Tag key={index} tone="faint">
              {typeLabels[type]}
            </Tag>
          ))}
        </p>
      )}
      {content && <p className={styles.content}>{content}</p>}
      {photos.length > 0 && <PhotoStrip layers={layers} photos={photos} perRow={3} />}
      {signed && (
        <p className={styles.sender}>
          {relationshipName || t('parent')}
          {t(' bé gửi lúc ')}
          {formatDate(created, 'HH:mm, dd/MM/yyyy')}
        </p>
      )}
    </div>
  );
}

export function ReplyButton({ count, onClick }: { count: number; onClick: () => void }) {
  return (
    <button type="button" className={styles.replies} onClick={onClick}>
      <Icon name="ic_medicine_chat" />
      {count} phản hồi
    </button>
  );
}
