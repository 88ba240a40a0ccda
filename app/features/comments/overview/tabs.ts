import type { TextKey } from '#text/translate.ts';
import type { Tone } from '#ui/tone.ts';
import { type CommentStats, CommentStatus } from '../records';

/** Children who stand together. */
export interface CommentGroup {
  label: TextKey;
  tone: Tone;
  statuses: readonly CommentStatus[];
}

/** What shows at a time: one group, or several under their heads. */
export interface CommentTab {
  label: TextKey;
  tone: Tone;
  groups: readonly CommentGroup[];
  /** The figures that count its children. */
  counts: readonly (keyof CommentStats)[];
  /** Shows only where managers approve comments. */
  onlyWithApproval?: true;
}

const { noComment, waitingApproval, commented, absent } = CommentStatus;

const without: CommentGroup = { label: 'no_comment', tone: 'no-leave', statuses: [noComment] };
const waiting: CommentGroup = {
  label: 'waiting_approval',
  tone: 'waiting',
  statuses: [waitingApproval],
};
const sent: CommentGroup = { label: 'commented', tone: 'present', statuses: [commented] };
const away: CommentGroup = { label: 'absent', tone: 'faint', statuses: [absent] };

export const searchGroups: readonly CommentGroup[] = [without, waiting, sent, away];

/** For managers, who approve. */
export const branchTabs: readonly CommentTab[] = [
  tabOf(without, 'NoComment'),
  { ...tabOf(waiting, 'WaitApproval'), onlyWithApproval: true },
  tabOf(sent, 'Commented'),
  tabOf(away, 'Absent'),
];

const open: CommentGroup = { ...without, tone: 'waiting' };
const written: CommentGroup = {
  label: 'Đã nhận xét',
  tone: 'present',
  statuses: [waitingApproval, commented],
};

/** For teachers, to whom a comment is written once it is sent. */
export const teacherTabs: readonly CommentTab[] = [
  { label: 'all', tone: 'waiting', groups: [open, written, away], counts: ['TotalStudent'] },
  tabOf(open, 'NoComment'),
  tabOf(written, 'WaitApproval', 'Commented'),
  tabOf(away, 'Absent'),
];

function tabOf(group: CommentGroup, ...counts: (keyof CommentStats)[]): CommentTab {
  return { label: group.label, tone: group.tone, groups: [group], counts };
}
