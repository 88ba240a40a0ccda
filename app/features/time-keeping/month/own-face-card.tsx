/*
 * Shows how many photos of the own face are there and leads to the set-up on a tap. The count
 * comes from the loaded day, name and picture from the session.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { t } from '#text/translate.ts';
import { Card } from '#ui/basics/card.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import type { OwnTime } from '../own-time';
import styles from './own-face-card.module.css';

interface OwnFaceCardProps {
  app: App;
  own: OwnTime;
  /** Photos that are there. */
  faces: number;
}

/**
 * Both the number from which the set-up counts as complete and the total shown beside the count.
 */
const ALL_FACES = 5;

/** How far the own face is set up. Teachers don't see it any more once it is. */
export const OwnFaceCard = observer(({ app, own, faces }: OwnFaceCardProps) => {
  const isComplete = faces >= ALL_FACES;
  // In the 'newer' area the card also stays away where the clocking does not go by face. In other
  // areas it is shown in every case, complete or not.
  if (app.area === 'newer' && (isComplete || !own.isByFace)) return null;
  const { EmployeeAvatar, FullName } = app.session.teacher;
  const done = t('Đã thiết lập');
  // No photo gives the warning, 3 give "Đã thiết lập 3/5 ảnh", and 5 or more give "Đã thiết lập"
  // without a count.
  return (
    <Card className={styles.card} onClick={() => own.setUpFace()}>
      <b className={styles.title}>{t('Nhận diện khuôn mặt')}</b>
      <Avatar photo={EmployeeAvatar} size={48} />
      <span>
        {FullName}
        <span className={styles.state} data-tone={faces === 0 ? 'waiting' : undefined}>
          <Icon name={faces === 0 ? 'ic_warning_face' : 'ic_tick_circle_new'} size={20} />
          {faces === 0 && t('Cần thiết lập')}
          {faces > 0 && (isComplete ? done : `${done} ${faces}/${ALL_FACES} ${t('ảnh')}`)}
        </span>
      </span>
      <Icon name="ic_next_circle_new" />
    </Card>
  );
});
