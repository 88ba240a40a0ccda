/*
 * Shows the notes on a child as cards, or a line saying that there are none. The notes come from
 * the record's own loader, so they can fail and be retried without touching the other tabs.
 */
import { observer } from 'mobx-react-lite';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { HtmlText } from '#ui/texts/html-text.tsx';
import type { StudentNote } from '../../records';
import styles from './section.module.css';
import type { SectionProps } from './sections';

/**
 * The empty line appears after a successful load with no notes, not while loading. A note without
 * an id is keyed by its position.
 */
export const Notes = observer(({ page, record }: SectionProps) => (
  <div className={styles.section}>
    {page.app.area === 'classic' && <h2>{t('Danh sách ghi chú')}</h2>}
    <LoadState of={record.notes}>
      {(notes) =>
        notes.length > 0 ? (
          notes.map((note, index) => <NoteCard key={note.id ?? index} note={note} />)
        ) : (
          <EmptyState message="Chưa có ghi chú nào về bé" />
        )
      }
    </LoadState>
  </div>
));

/**
 * The tag tells by word and colour whether teacher or parent wrote the note. The content is HTML,
 * hence HtmlText and not a plain paragraph.
 */
function NoteCard({ note: { date, isByTeacher, content } }: { note: StudentNote }) {
  return (
    <Card className={styles.card}>
      <header className={styles.head}>
        <Icon name="ic_note" />
        <h3>{formatDate(date)}</h3>
        <Tag tone={isByTeacher ? 'accent' : 'leave'}>{t(isByTeacher ? 'teacher' : 'parent')}</Tag>
      </header>
      <HtmlText html={content} />
    </Card>
  );
}
