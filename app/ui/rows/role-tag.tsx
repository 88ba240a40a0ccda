import { Tag } from './tag';

export const PARENT = 'Phụ huynh';
const TEACHER = 'Giáo viên';

/** What somebody is at the school. Parents need none. */
export function RoleTag({ role }: { role: string | undefined }) {
  if (!role || role === PARENT) return null;
  return <Tag tone={role === TEACHER ? 'present' : 'leave'}>{role}</Tag>;
}
