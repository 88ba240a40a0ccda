/*
 * Shows the child's main class, its last recorded change of class and its extra classes, once the
 * record's class history has loaded. LoadState hands the loaded value to the function below, so
 * nothing in there has to deal with loading.
 */
import { observer } from 'mobx-react-lite';
import { formatDate, readServerTime } from '#text/dates.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { areas } from '../../areas';
import styles from './section.module.css';
import type { SectionProps } from './sections';

/**
 * Without a recorded change its headings are left out. The card for extra classes also stands when
 * there are none, if the area keeps a place for it: then it has the heading over an empty list.
 * The default for `ExtraClassrooms` covers a missing field, so `length` can be read.
 */
export const Classes = observer(({ page, record }: SectionProps) => (
  <div className={styles.section}>
    <LoadState of={record.classes}>
      {({ ClassName, ClassStudentHistory: change, ExtraClassrooms = [] }) => (
        <>
          <Card className={styles.card}>
            <h3>{t('main_class')}</h3>
            <p>{withClassTitle(ClassName)}</p>
            {change && (
              <>
                <h3>{t('change_class_history')}</h3>
                <p>
                  {withClassTitle(change.OldClassName)} → {withClassTitle(change.NewClassName)}
                </p>
                <p className={styles.detail}>
                  Ngày chuyển: {formatDate(readServerTime(change.TransferDate))}
                </p>
              </>
            )}
          </Card>
          {(ExtraClassrooms.length > 0 || areas[page.app.area].profile.placeForExtraClasses) && (
            <Card className={styles.card}>
              <h3>{t('gifted_class')}</h3>
              <ul className={styles.bullets}>
                {ExtraClassrooms.map((classroom) => (
                  <li key={classroom.ClassroomId}>{classroom.ClassName}</li>
                ))}
              </ul>
            </Card>
          )}
        </>
      )}
    </LoadState>
  </div>
));
