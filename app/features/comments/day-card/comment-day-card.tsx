/*
 * Draws the date, the texts and the pictures of one day's comments, taking the texts from the
 * separate criterion lines when they hold any and from the day's single HTML text when they don't.
 */
import { formatDate, readServerTime } from '#text/dates.ts';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layers } from '#ui/layers.ts';
import { PhotoStrip } from '#ui/pictures/photo-strip.tsx';
import { HtmlText } from '#ui/texts/html-text.tsx';
import { LinkedText } from '#ui/texts/linked-text.tsx';
import type { StudentCommentDay } from '../records';
import styles from './comment-day-card.module.css';

/** One day of a child's comments, as profiles show them. */
export function CommentDayCard({ day, layers }: { day: StudentCommentDay; layers: Layers }) {
  // The defaults stand in for fields that are left out, so filtering, counting and mapping below
  // need no checks.
  const { CommentDate, CommentContent = '', StudentComments = [], CommentImages = [] } = day;
  // Lines without text are dropped before the choice below, so a day whose lines are all empty
  // falls back to CommentContent instead of showing bare headings.
  const lines = StudentComments.filter((line) => line.CommentContent);
  return (
    <Card className={styles.card}>
      <h3>
        <Icon name="ic_utilities_comment" />
        {formatDate(readServerTime(CommentDate))}
      </h3>
      {lines.length > 0 ? (
        lines.map((line) => (
          <p key={line.CommentCriteriaId}>
            <b className={styles.criterion}>{line.CommentCriteriaName}</b>
            <LinkedText text={line.CommentContent ?? ''} />
          </p>
        ))
      ) : (
        <HtmlText html={CommentContent} />
      )}
      {CommentImages.length > 0 && (
        <PhotoStrip layers={layers} photos={CommentImages.map(({ ImageUrl }) => ImageUrl)} />
      )}
    </Card>
  );
}
