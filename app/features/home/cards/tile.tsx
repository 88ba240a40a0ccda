import { AvatarStack } from '#ui/figures/avatar-stack.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { TileFigures } from '../figures/summaries';
import { Pending } from './parts/pending';
import styles from './tile.module.css';

interface TileProps {
  about: 'attendance' | 'leave' | 'medicine' | 'messages';
  title: string;
  figures: TileFigures | undefined;
  /** In full colour with a ring; else pale with a large number. */
  solid?: boolean | undefined;
  onOpen: () => void;
}

/** Something that is done for several people a day: how many there are, and how far it is. */
export function Tile({ about, title, figures, solid, onOpen }: TileProps) {
  const { total, share = 0, photos = [], people = 0, done, status } = figures ?? {};
  return (
    <button
      type="button"
      className={styles.tile}
      data-about={about}
      data-solid={solid || undefined}
      onClick={onOpen}
    >
      <span className={styles.head}>
        {/* Beside the ring the first word has a line of its own. */}
        <span className={styles.title}>{solid ? title.replace(' ', ' \n') : title}</span>
        {solid ? (
          <Ring total={total} share={total ? share : 1} />
        ) : (
          <span className={styles.total}>
            <Pending value={total} />
          </span>
        )}
      </span>
      <span className={styles.people}>
        {photos.length > 0 && <AvatarStack photos={photos} people={solid ? people : undefined} />}
      </span>
      <span className={styles.status}>
        {done && <Icon name={solid ? 'ic_dasboard_mark_done_white' : 'ic_message_confirmed'} />}
        <Pending value={status} like="0 chưa xác nhận" />
      </span>
    </button>
  );
}

function Ring({ total, share }: { total: number | undefined; share: number }) {
  return (
    <span className={styles.ring}>
      <svg viewBox="0 0 48 48" aria-hidden>
        <circle cx="24" cy="24" r="21" />
        <circle cx="24" cy="24" r="21" pathLength="1" strokeDasharray={`${share} 1`} />
      </svg>
      {total}
    </span>
  );
}
