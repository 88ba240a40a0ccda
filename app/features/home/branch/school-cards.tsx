/*
 * Draws the cards of the school's home for attendance, contact with parents, posts and comments.
 * Apart from the parents' card, each is wrapped in Counted, which asks the dashboard whether to
 * show it and passes on its figures, undefined until they are known. The cards keep no state; taps
 * call methods of the home, which log, navigate or open a sheet by class.
 */
import { observer } from 'mobx-react-lite';
import { AttendanceStatus } from '#features/attendance/records.ts';
import { CommentStatus } from '#features/comments/records.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { Counted } from '../cards/counted';
import { InfoRow } from '../cards/info-row';
import { ParentTiles } from '../cards/parent-tiles';
import pairs from '../cards/parts/pairs.module.css';
import { Pending } from '../cards/parts/pending';
import { TitledCard } from '../cards/titled-card';
import { postTexts } from '../figures/summaries';
import type { BranchHome } from './branch-home';
import { CountTile } from './count-tile';
import styles from './school-cards.module.css';

/**
 * These values serve both as React keys of the tiles and as the status handed to the attendance
 * page, so no two tiles may share one.
 */
const { attended, notAttend, absent, absentNoPermission } = AttendanceStatus;

interface SchoolCardProps {
  home: BranchHome;
}

/** Each leads to the children in its state. */
const attendance = [
  {
    label: 'Đi học',
    figure: 'TotalInSchool',
    icon: 'ic_go_school',
    tone: 'present',
    status: attended,
  },
  {
    label: 'Chưa điểm danh',
    figure: 'NotCheckedIn',
    icon: 'ic_no_attendance_user',
    tone: 'waiting',
    status: notAttend,
  },
  {
    label: 'Nghỉ có phép',
    figure: 'LeaveRequest',
    icon: 'ic_absent_has_permission',
    tone: 'leave',
    status: absent,
  },
  {
    label: 'Nghỉ không phép',
    figure: 'LeaveRequestNoPermission',
    icon: 'ic_leave_school',
    tone: 'no-leave',
    status: absentNoPermission,
  },
] as const;

/**
 * The counts keep two cases apart. Before the figures come, stats is undefined and so is the
 * count, which draws a placeholder; once they are there, a field left out counts as 0. The figure
 * names in the table above must be fields of the attendance figures, because they are used to
 * index them.
 */
export function AttendanceCard({ home }: SchoolCardProps) {
  return (
    <Counted of={home.dashboard} figure="attendance">
      {(stats) => (
        <TitledCard title={t('Điểm danh')}>
          <p className={styles.total}>
            Tổng số bé: <Pending value={stats && (stats.TotalStudent ?? 0)} />
          </p>
          <div className={pairs.grid}>
            {attendance.map(({ label, figure, icon, tone, status }) => (
              <CountTile
                key={status}
                label={t(label)}
                count={stats && (stats[figure] ?? 0)}
                icon={icon}
                tone={tone}
                onOpen={() => home.openAttendance(status)}
              />
            ))}
          </div>
          <ByClassButton onClick={() => home.compareAttendance()} />
        </TitledCard>
      )}
    </Counted>
  );
}

/**
 * Has no Counted of its own, because each of the three tiles inside brings one. The title and
 * picture therefore stand whether or not the dashboard shows the tiles.
 */
export function InteractionCard({ home }: SchoolCardProps) {
  return (
    <TitledCard title="Tương tác phụ huynh">
      <Illustration name="bg_interact" className={styles.art} />
      <div className={pairs.grid}>
        <ParentTiles home={home} unanswered="chưa trả lời" />
      </div>
    </TitledCard>
  );
}

export function PostsCard({ home }: SchoolCardProps) {
  return (
    <Counted of={home.dashboard} figure="posts">
      {(stats) => {
        // The four texts are made together from the same figures. Until these come texts is
        // undefined, so each row shows its placeholder but can already be tapped.
        const texts = stats && postTexts(stats);
        return (
          <TitledCard title={t('Bài đăng')}>
            <InfoRow
              icon="ic_today_activity_post_pending"
              label="Chờ duyệt"
              text={texts?.waiting}
              onOpen={() => home.approvePosts()}
            />
            <InfoRow
              icon="ic_image_group"
              label="Nhóm lớp"
              text={texts?.classes}
              onOpen={() => home.comparePosts()}
            />
            <InfoRow
              icon="ic_teacher_post"
              label="Số lượng"
              text={texts?.amount}
              onOpen={() => home.openPosts()}
            />
            <InfoRow
              icon="ic_parent_interact"
              label="Tương tác"
              text={texts?.reactions}
              onOpen={() => home.openPosts()}
            />
          </TitledCard>
        );
      }}
    </Counted>
  );
}

/**
 * The middle tile needs two things: a school where comments are approved first, and at least one
 * comment waiting. With WaitApproval 3 there are three tiles; with 0, or before the figures come,
 * there are two. The outer tiles stay in place and show 0 when their field is left out.
 */
export const CommentsCard = observer(({ home }: SchoolCardProps) => {
  // The same option decides on the legend of the sheet by class, so a change to its meaning
  // touches both places.
  const { IsCommentApprovalRequired } = home.app.session.options;
  return (
    <Counted of={home.dashboard} figure="comments">
      {(stats) => (
        <TitledCard title={t('Nhận xét')}>
          <div className={pairs.grid}>
            <CountTile
              label={t('Đã gửi')}
              count={stats && (stats.Commented ?? 0)}
              icon="ic_sent_comment"
              tone="present"
              onOpen={() => home.openComments(CommentStatus.commented)}
            />
            {IsCommentApprovalRequired && !!stats?.WaitApproval && (
              <CountTile
                label={t('waiting_approval')}
                count={stats.WaitApproval}
                icon="ic_pending"
                tone="waiting"
                onOpen={() => home.openComments(CommentStatus.waitingApproval)}
              />
            )}
            <CountTile
              label={t('no_comment')}
              count={stats && (stats.NoComment ?? 0)}
              icon="ic_leave_school_red"
              tone="no-leave"
              onOpen={() => home.openComments(CommentStatus.noComment)}
            />
          </div>
          <ByClassButton onClick={() => home.compareComments()} />
        </TitledCard>
      )}
    </Counted>
  );
});

/**
 * Shared by the attendance and comments cards; the posts card reaches its sheet through a row
 * instead.
 */
function ByClassButton({ onClick }: { onClick: () => void }) {
  return (
    <Button look="text" icon="ic_data_by_class" block className={styles.byClass} onClick={onClick}>
      Số liệu theo lớp
    </Button>
  );
}
