import { observer } from 'mobx-react-lite';
import { AvatarButton } from '#ui/pictures/avatar-button.tsx';
import type { AccountMenu } from './account-menu';
import styles from './person.module.css';

/** Who is signed in. A tap on the picture changes it. */
export const Person = observer(({ menu }: { menu: AccountMenu }) => (
  <div className={styles.person}>
    <AvatarButton photo={menu.picture} onClick={menu.changePicture} />
    <p>
      <b className={styles.name}>{menu.name}</b>
      {menu.subtitle}
    </p>
  </div>
));
