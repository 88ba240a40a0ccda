/*
 * Opens a sheet with one bar per class that splits its children into commented, waiting for
 * approval and without a comment. The request starts before the sheet opens, and LoadState draws
 * the bars from the rows once they are there. It takes the app instead of the home because neither
 * the home's day nor its kind of class plays a part.
 */
import type { App } from '#app.ts';
import { fetchCommentTotalsByClass } from '#features/comments/requests.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { ClassBars } from '#ui/figures/class-bars.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { Tone } from '#ui/tone.ts';

/** Shows how far each class is with today's comments. */
export function showCommentsByClass({ service, session, layers }: App): Promise<void> {
  const classes = new Loader(() => fetchCommentTotalsByClass(service));
  void classes.load(undefined);
  const legend: { label: string; tone: Tone }[] = [
    { label: t('Đã gửi'), tone: 'present' },
    { label: t('waiting_approval'), tone: 'waiting' },
    { label: t('no_comment'), tone: 'no-leave' },
  ];
  // Taken once per opening. Where comments need no approval, the legend shrinks from three entries
  // to two by leaving out the waiting tone.
  const needsApproval = session.options.IsCommentApprovalRequired;
  // Whatever day the home shows, the service tells only this one.
  const title = `${t('Nhận xét')} ${t('Hôm nay').toLowerCase()}`;
  return openSheet(layers, { title, tall: true }, () => (
    <LoadState of={classes}>
      {(rows) => (
        <ClassBars
          legend={needsApproval ? legend : legend.filter(({ tone }) => tone !== 'waiting')}
          empty={t('no_data')}
          classes={rows.map((row) => ({
            id: row.ClassroomId,
            name: row.ClassName,
            photo: row.CoverClassroomImage,
            total: row.TotalStudent,
            segments: [
              { count: row.Commented, tone: 'present' },
              { count: row.WaitApproval, tone: 'waiting' },
              { count: row.NoComment, tone: 'no-leave' },
            ],
          }))}
        />
      )}
    </LoadState>
  ));
}
