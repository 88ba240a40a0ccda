import type { App } from '../../../../app';
import { Loader } from '../../../../state/loader';
import { t } from '../../../../text/translate';
import { LoadState } from '../../../../ui/lists/load-state';
import { openSheet } from '../../../../ui/overlays/sheet';
import type { Tone } from '../../../../ui/tone';
import { fetchCommentsByClass } from '../../figures/requests';
import { ClassBars } from './class-bars';

/** Shows how far each class is with today's comments. */
export function showCommentsByClass({ service, session, layers }: App): Promise<void> {
  const classes = new Loader(() => fetchCommentsByClass(service));
  void classes.load(undefined);
  const legend: { label: string; tone: Tone }[] = [
    { label: t('Đã gửi'), tone: 'present' },
    { label: t('waiting_approval'), tone: 'waiting' },
    { label: t('no_comment'), tone: 'no-leave' },
  ];
  const needsApproval = session.options.IsCommentApprovalRequired;
  return openSheet(layers, { title: t('Nhận xét') }, () => (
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
