import { observer } from 'mobx-react-lite';
import { Icon } from '../../../ui/icons/icon';
import { Avatar } from '../../../ui/pictures/avatar';
import type { AccountMenu } from './account-menu';
import styles from './own-picture.module.css';

/** A tap changes it. */
export const OwnPicture = observer(({ menu }: { menu: AccountMenu }) => (
  <button
    type="button"
    className={styles.picture}
    aria-label="Đổi ảnh đại diện"
    onClick={menu.changePicture}
  >
    <Avatar photo={menu.picture} />
    <Icon name="ic_edit_avatar" size={14} className={styles.badge} />
  </button>
));
