/*
 * Turns the replies of the service into what tiles and cards show: totals, shares, photos and
 * Vietnamese sentences. The functions are pure and count a missing number as 0, so a sparse reply
 * still gives a complete result. The tiles for leave and messages share their arithmetic in
 * `answered`, while attendance and medicine have sums of their own. For a status, `counted` speaks
 * only while something is open, and `??` then falls through to the text for "finished" or "nothing
 * there".
 */
import type { AttendanceDashboard } from '#features/attendance/records.ts';
import { t } from '#text/translate.ts';
import type {
  FaceSetupStats,
  FeedStats,
  LeaveRequestStats,
  MedicineStats,
  ParentMessageStats,
} from './records';

/** What a tile tells of something that is to be done for several people today. */
export interface TileFigures {
  total: number;
  /** How much of it is done, from 0 to 1. */
  share: number;
  /**
   * False when there is nothing to do at all: a total of 0 doesn't count as finished.
   */
  done: boolean;
  status: string;
  photos: string[];
  /** How many people it concerns; only the first of them have photos. */
  people: number;
}

/**
 * Children on leave aren't expected, so they leave the total. With 30 children, 2 on leave, 4 not
 * checked in and 24 in school, the total is 28, the share 24/28 and the status names the 4.
 */
export function attendanceTile(stats: AttendanceDashboard): TileFigures {
  const { TotalStudent = 0, LeaveRequest = 0, NotCheckedIn = 0, TotalInSchool = 0 } = stats;
  const total = TotalStudent - LeaveRequest;
  return {
    total,
    share: shareOf(TotalInSchool, total),
    done: total !== 0 && NotCheckedIn === 0,
    status:
      counted(NotCheckedIn, 'chưa điểm danh') ?? t(total ? 'Đã hoàn thành' : 'Chưa có dữ liệu'),
    photos: stats.ImageAttends ?? [],
    people: TotalInSchool,
  };
}

export function leaveTile(stats: LeaveRequestStats): TileFigures {
  const { RequestTotal: total = 0, RequestNotConfirm: open = 0 } = stats;
  return {
    ...answered(total, open),
    status: counted(open, 'chưa xác nhận') ?? t(total ? 'Đã xác nhận' : 'Không có đơn'),
    photos: stats.StudentRequestAvatar ?? [],
  };
}

/**
 * The caller chooses the words for open messages; 10 messages with 3 open give a share of 0.7 and
 * 7 people.
 */
export function messagesTile(stats: ParentMessageStats, unanswered: string): TileFigures {
  const { TotalMessage: total = 0, TotalNoReply: open = 0 } = stats;
  return {
    ...answered(total, open),
    status: counted(open, unanswered) ?? t(total ? 'Đã xác nhận' : 'Không có tin nhắn'),
    photos: stats.StudentMessageAvatar ?? [],
  };
}

const PHOTOS_SENT = 3;

export function medicineTile(stats: MedicineStats): TileFigures {
  const { Total: total = 0, TotalNotApprove: open = 0, TotalHaveNotTakeMedicine: due = 0 } = stats;
  const people = stats.Students?.length ?? 0;
  // Adds a blank entry for each child beyond the first three, so 8 children give 5. The lower
  // bound matters because Array throws on a negative length; the upper one keeps the list short.
  const withoutPhoto = Math.min(Math.max(people - PHOTOS_SENT, 0), 99);
  return {
    total,
    share: shareOf(total - open - due, total),
    done: total !== 0 && open === 0 && due === 0,
    status: total
      ? (counted(open, 'chưa tiếp nhận') ?? counted(due, 'chưa dùng thuốc') ?? 'Đã dùng thuốc')
      : 'Không có đơn',
    photos: [...(stats.MedicineMessageAvatars ?? []), ...Array(withoutPhoto).fill('')],
    people,
  };
}

function answered(total: number, open: number) {
  return {
    total,
    share: shareOf(total - open, total),
    done: total !== 0 && open === 0,
    people: total - open,
  };
}

/**
 * Gives undefined and not a blank text, because the callers chain it with `??`.
 */
function counted(open: number, state: string): string | undefined {
  return open > 0 ? `${open} ${state}` : undefined;
}

/**
 * Gives 0 when the part is 0, negative or larger than the total. This also rules out a division by
 * zero, since a positive part within the total needs a positive total.
 */
function shareOf(part: number, total: number): number {
  return part > 0 && part <= total ? part / total : 0;
}

/** What a class or the school has posted, and what the parents made of it. */
export function postTexts({ TeachersPostPhotos = {}, ParentsInteract = {}, ...stats }: FeedStats) {
  const { TotalPost = 0, TotalImage = 0, TotalVideo = 0 } = TeachersPostPhotos;
  const { TotalLike = 0, TotalComment = 0 } = ParentsInteract;
  const { ClassPosted = 0, TotalGroup = 0 } = stats.ClassGroup ?? {};
  return {
    posts: TotalPost,
    amount: `${TotalPost} bài đăng, ${TotalImage + TotalVideo} ảnh/video`,
    reactions: `${TotalLike} lượt thích, ${TotalComment} phản hồi`,
    classes: `${ClassPosted}/${TotalGroup} lớp đã đăng bài`,
    waiting: `${stats.StatusPost?.CountPendingPost ?? 0} bài đăng chờ phê duyệt`,
  };
}

/** How far a task for each child or meal has come, as a sentence. */
export function taskSentence(done: number, total: number, action: string, object: string): string {
  const words = { action: action.toLowerCase(), object };
  // Until all is done, the progress names what is left: 3 of 10 gives "7/10", and 10 of 10 gives
  // "10/10". A total of 0 takes the second branch with "0/0".
  return total > 0 && done === total
    ? t('RaiseDashboardItemDesc_done', { ...words, progress: `${total}/${total}` })
    : t('RaiseDashboardItemDesc_progress', { ...words, progress: `${total - done}/${total}` });
}

/** How many of the children cannot be recognised yet, when there are any. */
export function missingFaces(stats: FaceSetupStats | undefined) {
  const { TotalStudentNotSetupFace: missing = 0, TotalStudent: all = 0 } = stats ?? {};
  // Undefined as well while the figures haven't arrived or the number of children is unknown.
  return missing && all ? { missing, all } : undefined;
}
