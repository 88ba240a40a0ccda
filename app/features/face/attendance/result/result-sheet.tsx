/*
 * Draws one row for each card in `faces`, under the time and the photo, and leaves the decisions
 * to its caller. Ticks go straight to `faces.toggle`, whereas another child, a new photo and the
 * confirmation go out through the callbacks. As an observer the sheet draws itself again when the
 * cards are replaced or when recording starts or ends. While `isRecording` holds, retaking is
 * disabled and the confirm button is busy.
 */
import { observer } from 'mobx-react-lite';
import type { App } from '#app.ts';
import { AttendanceStatus } from '#features/attendance/records.ts';
import type { FaceArgs } from '#features/attendance/routes.ts';
import { isAbsent } from '#features/attendance/rows.ts';
import { formatDate } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { SheetForm } from '#ui/overlays/sheet-form.tsx';
import { usePhotoAddress } from '#ui/pictures/photo-address.ts';
import { ChildRow } from '#ui/rows/child-row.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { isRecording } from '../record-together';
import type { ChosenFaces, FaceCard } from './chosen-faces';
import styles from './result-sheet.module.css';

interface ResultSheetProps {
  app: App;
  args: FaceArgs;
  faces: ChosenFaces;
  /**
   * Without a photo the sheet leaves the picture out and still lists the cards.
   */
  photo: File | undefined;
  /** The face is another child's. */
  onChange: (card: FaceCard) => void;
  onRetake: () => void;
  onConfirm: () => void;
}

/** Shows whom the face service has found, before anybody is marked. */
export const ResultSheet = observer(
  ({ app, args, faces, photo, onChange, onRetake, onConfirm }: ResultSheetProps) => {
    const { argumentAttendanceFor, argumentClassroom } = args;
    // Whatever isn't `attended` counts as going home, the same split that `recordTogether` makes.
    const isArrival = argumentAttendanceFor === AttendanceStatus.attended;
    return (
      <SheetForm
        answers={
          <>
            <Button look="secondary" size="large" disabled={isRecording(app)} onClick={onRetake}>
              {t('take_photo_again')}
            </Button>
            <Button size="large" busy={isRecording(app)} onClick={onConfirm}>
              {t('Xác nhận')}
            </Button>
          </>
        }
      >
        <p className={styles.time}>
          {t(isArrival ? 'time_in_school_2' : 'time_come_home_2')}:{' '}
          {formatDate(new Date(), 'HH:mm')}
        </p>
        {photo && <Photo photo={photo} />}
        {faces.cards.map((card) => {
          // Read from `card.student`, not from `card.match`, so the row shows the child whom the
          // user has put in place of the one found. The key below stays that of the candidate: it
          // survives such a change, and it differs even when two cards stand for the same child.
          const { fullName, nickName, avatarUrl, classroomId, className, status } = card.student;
          // Who may mark the whole school sees that a child on the photo is of another class.
          const isOfClass = classroomId === argumentClassroom.ClassroomId;
          // Tells apart the two tags for an absent child: `absent` is leave that was granted,
          // another status that `isAbsent` accepts is absence without leave.
          const isExcused = status === AttendanceStatus.absent;
          return (
            <div key={card.match.candidate.id} className={styles.face}>
              <ChildRow
                fullName={fullName}
                nickname={nickName}
                photo={avatarUrl}
                className={isOfClass ? undefined : className}
                {...(faces.hasTicks && {
                  mark: 'checkbox',
                  selected: card.ticked,
                  // With a single card `hasTicks` is false and the spread adds nothing, so the row
                  // has neither a checkbox nor a click.
                  onClick: () => faces.toggle(card),
                })}
              >
                {isAbsent(status) && (
                  <Tag tone={isExcused ? 'leave' : 'no-leave'}>
                    {t(isExcused ? 'Nghỉ có phép' : 'Nghỉ không phép')}
                  </Tag>
                )}
              </ChildRow>
              <Button look="text" size="small" icon="ic_scan" onClick={() => onChange(card)}>
                {t('change_student_face')}
              </Button>
            </div>
          );
        })}
      </SheetForm>
    );
  },
);

/**
 * A component of its own because `usePhotoAddress` is a hook and may not be called conditionally,
 * while the photo can be missing.
 */
function Photo({ photo }: { photo: File }) {
  return <img src={usePhotoAddress(photo)} alt="Ảnh vừa chụp" className={styles.photo} />;
}
