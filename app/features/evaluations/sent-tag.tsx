import { Tag } from '#ui/rows/tag.tsx';
import type { EvaluationLook } from './looks';

/** Whether results have gone to whom they are for. */
export function SentTag({ isSent, look }: { isSent: boolean; look: EvaluationLook }) {
  const { sent, notSent } = look.sentTags();
  return <Tag tone={isSent ? 'present' : 'faint'}>{isSent ? sent : notSent}</Tag>;
}
