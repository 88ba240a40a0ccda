import { Icon } from '../icons/icon';
import styles from './title-button.module.css';

interface TitleButtonProps {
  onClick: () => void;
  children: string;
}

/** The title of a page that can turn to something else of the same kind. */
export function TitleButton({ onClick, children }: TitleButtonProps) {
  return (
    <button type="button" className={styles.title} onClick={onClick}>
      <span>{children}</span>
      <Icon name="ic_arrow_down_ground_gray_24" />
    </button>
  );
}
