/*
 * Shows one child's comment with its writer, state, texts and pictures, and the buttons to change
 * or approve it. The screen builds a CommentDetail from the route's arguments, and DetailPage, as
 * an observer, draws itself again whenever what it reads there changes. LoadState covers loading
 * and failure in the middle of the page, while the bar above stays. The buttons below depend on
 * the loaded comment, so they are missing until there is one.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate, weekdayDateLabel } from '#text/dates.ts';
import { honorificFor } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { PhotoStrip } from '#ui/pictures/photo-strip.tsx';
import { Details } from '#ui/texts/details.tsx';
import { LinkedText } from '#ui/texts/linked-text.tsx';
import { childrenDetails, childrenTitle } from '../children-text';
import type { DayComment } from '../records';
import type { DetailArgs } from '../routes';
import { CommentDetail } from './comment-detail';
import styles from './detail-page.module.css';

const DetailPage = observer(({ controller: detail }: { controller: CommentDetail }) => {
  // These are read inside the observer, which is what makes the page follow them; comment and
  // canApprove are computed from found, so one load updates the text and the buttons together.
  const { app, child, comment, date, found, canApprove } = detail;
  // Without a full name the title already falls back to the nickname, and the details would repeat
  // it in brackets.
  const details = child.fullName ? childrenDetails([child]) : [];
  return (
    <>
      <AppBar
        title={
          <span className={styles.child}>
            {childrenTitle([child])}
            {details.length > 0 && (
              <span className={styles.details}>
                {' '}
                (<Details texts={details} />)
              </span>
            )}
          </span>
        }
        subtitle={weekdayDateLabel(date)}
        onBack={app.layers.back}
      />
      <div className={styles.place}>
        <LoadState of={found}>
          {(shown) => (shown ? <Comment comment={shown} detail={detail} /> : <EmptyState />)}
        </LoadState>
      </div>
      {comment && (
        <footer className={styles.actions}>
          <Button look="outline" size="large" icon="ic_comment_edit" onClick={detail.edit}>
            {t('edit_2')}
          </Button>
          {canApprove && (
            <Button size="large" icon="Check" onClick={detail.approve}>
              {t('approve')}
            </Button>
          )}
        </footer>
      )}
    </>
  );
});

/**
 * Gets the comment as a plain value, not as something it observes. An approval shows here because
 * approve() puts a new object in place of the old one; changing "approved" inside it would go
 * unnoticed.
 */
const Comment = ({ comment, detail }: { comment: DayComment; detail: CommentDetail }) => {
  const { approved, creator, created, lines, images } = comment;
  // Only a missing gender gives the neutral word. Comparing with undefined rather than testing for
  // truth lets a gender of 0 still reach honorificFor.
  const title = creator.gender === undefined ? t('teacher') : honorificFor(creator.gender);
  return (
    <article className={styles.comment}>
      <header>
        <Avatar photo={creator.avatarUrl} size={32} />
        <div className={styles.writer}>
          <p>
            {title} {creator.fullName}
          </p>
          <time>{formatDate(created, 'HH:mm, dd/MM/yyyy')}</time>
        </div>
        <span className={styles.state} data-tone={approved ? 'present' : 'waiting'}>
          <Icon name={approved ? 'Check' : 'ic_clock'} size={16} />
          {t(approved ? 'commented' : 'waiting_approval')}
        </span>
      </header>
      {lines
        .filter(({ CommentContent }) => CommentContent)
        .map(({ CommentCriteriaId, CommentCriteriaName, CommentContent = '' }) => (
          <section key={CommentCriteriaId}>
            <h2>{CommentCriteriaName}</h2>
            <LinkedText text={CommentContent} />
          </section>
        ))}
      {images.length > 0 && (
        <PhotoStrip layers={detail.app.layers} photos={images.map(({ ImageUrl }) => ImageUrl)} />
      )}
    </article>
  );
};

/**
 * "comments" is the same word that approve() passes as its changes, so the two have to stay alike.
 */
export const screen = defineScreen(
  (app, args: DetailArgs) => new CommentDetail(app, args),
  DetailPage,
  { shows: ['comments'] },
);
