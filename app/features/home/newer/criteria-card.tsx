/*
 * Shows how far commenting has come for each entry of a fixed table of criteria. CriteriaCard
 * takes the totals that Counted hands to its render function, matches them to the table by
 * DictionaryKey and gives label, icon, total and tap to Criterion. The table decides where a tile
 * stands, not the order of the totals. A tap passes the key on to home.openComments, which opens
 * the comments for that criterion.
 */
import type { CommentCriterionTotals } from '#features/comments/records.ts';
import { t } from '#text/translate.ts';
import { ProgressBar } from '#ui/basics/progress-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { Counted } from '../cards/counted';
import pairs from '../cards/parts/pairs.module.css';
import { Pending } from '../cards/parts/pending';
import { TitledCard } from '../cards/titled-card';
import styles from './criteria-card.module.css';
import type { NewerHome } from './newer-home';

/** In the order in which they stand. */
const criteria = [
  { key: 2, label: 'Ăn uống', icon: 'ic_comment_db_eat' },
  { key: 4, label: 'Ngủ trưa', icon: 'ic_comment_db_sleep' },
  { key: 5, label: 'Vệ sinh', icon: 'ic_comment_db_personal_hygiene' },
  { key: 3, label: 'Học tập', icon: 'ic_comment_db_learning' },
  { key: 6, label: 'Sức khỏe', icon: 'ic_comment_db_health' },
  { key: 1, label: 'Chung', icon: 'ic_comment_db_general' },
] as const;

/** On how many children there is a comment of each kind. */
export function CriteriaCard({ home }: { home: NewerHome }) {
  return (
    <Counted of={home.dashboard} figure="criteria">
      {(totals) => (
        <TitledCard title={t('Nhận xét')} icon="ic_dashboard_comment_icon">
          <div className={pairs.grid}>
            {criteria.map(({ key, ...criterion }) => {
              const total = totals?.find(({ DictionaryKey }) => DictionaryKey === key);
              // Totals that lack this criterion drop its tile. Without any totals the tile stays,
              // with total undefined, so all six keep their places.
              if (totals && !total) return null;
              return (
                <Criterion
                  key={key}
                  {...criterion}
                  total={total}
                  onOpen={() => home.openComments(key)}
                />
              );
            })}
          </div>
        </TitledCard>
      )}
    </Counted>
  );
}

interface CriterionProps extends Pick<(typeof criteria)[number], 'label' | 'icon'> {
  total: CommentCriterionTotals | undefined;
  onOpen: () => void;
}

function Criterion({ label, icon, total, onOpen }: CriterionProps) {
  // The zeros give the bar numbers even without a total, while the text below tests total itself
  // and stays undefined then. With Commented 3 and TotalStudent 20 it reads 3/20; a total that
  // lacks Commented reads 0/20.
  const { Commented = 0, TotalStudent = 0 } = total ?? {};
  return (
    <button type="button" className={styles.criterion} onClick={onOpen}>
      <span className={styles.head}>
        <Icon name={icon} />
        <Icon name="ChevronRight" />
      </span>
      <b className={styles.label}>{t(label)}</b>
      <ProgressBar done={Commented} total={TotalStudent} />
      <span className={styles.count}>
        <Pending
          value={total && `Nhận xét ${Commented}/${TotalStudent} bé`}
          like="Nhận xét 00 bé"
        />
      </span>
    </button>
  );
}
