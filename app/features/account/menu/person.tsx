import { observer } from 'mobx-react-lite';
import { Icon } from '#ui/icons/icon.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import type { AccountMenu } from './account-menu';
import styles from './person.module.css';

/** Who is signed in. A tap on the picture changes it. */
export const Person = observer(({ menu }: { menu: AccountMenu }) => (
  <div className={styles.person}>
    <button
      type="button"
      className={styles.picture}
      aria-label="Đổi ảnh đại diện"
      onClick={menu.changePicture}
    >
      <Avatar photo={menu.picture} />
      <Icon name="ic_edit_avatar" size={14} className={styles.badge} />
    </button>
    <p>
      <b className={styles.name}>{menu.name}</b>
      {menu.subtitle}
    </p>
  </div>
));
