import { Avatar } from '../pictures/avatar';
import styles from './reaction-row.module.css';
import { PARENT, RoleTag } from './role-tag';

interface ReactionRowProps {
  fullName: string | undefined;
  nickname: string | undefined;
  photo: string | undefined;
  roleName: string | undefined;
}

/** Who reacted to a message: a parent with the child's nickname, anyone else with their role. */
export function ReactionRow({ fullName, nickname, photo, roleName }: ReactionRowProps) {
  return (
    <div className={styles.row}>
      <Avatar photo={photo} size={40} />
      <div>
        <span className={styles.name}>{fullName}</span>
        {roleName === PARENT && nickname && <span className={styles.nickname}> ({nickname})</span>}
        <p className={styles.role}>
          <RoleTag role={roleName} />
        </p>
      </div>
    </div>
  );
}
