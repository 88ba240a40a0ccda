/*
 * Draws the page on which the photos of one face are seen and replaced, for a child and for the
 * signed-in member of staff alike. Both screens use the same component and differ only in the
 * owner and title that they give to FaceSetup. The photos come from its loader and the progress
 * from its getters. A tap on a tile goes to its replace method, which sees to the rest. Each photo
 * is saved on its own, so the button at the bottom only leaves the page.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { useMoved } from '#ui/moved.ts';
import { Picture } from '#ui/pictures/picture.tsx';
import { FaceOwner, ownerOf } from '../face-owner';
import {
  ALL_POSES,
  extraPoses,
  type FacePose,
  isMainPose,
  type MainPose,
  mainPoses,
} from '../poses';
import type { ChildFacesArgs } from '../routes';
import { FaceSetup } from './face-setup';
import styles from './face-setup-page.module.css';

const FaceSetupPage = observer(({ controller }: { controller: FaceSetup }) => {
  const { app, title, photos } = controller;
  return (
    <>
      <AppBar
        title={title}
        onBack={app.layers.back}
        action={
          controller.isChild && (
            <IconButton icon="ic_help" label={t('Hỗ trợ')} onClick={controller.openHelp} />
          )
        }
      />
      <PullToRefresh onRefresh={controller.refresh} refreshing={photos.loading}>
        <Poses setup={controller} />
      </PullToRefresh>
      <footer className={styles.footer}>
        <Button size="large" block busy={controller.isSaving} onClick={controller.finish}>
          {t('Hoàn thành')}
        </Button>
      </footer>
    </>
  );
});

/**
 * Tells how far the set has come. A child with 3 of 5 photos, one of them old, gets both the
 * request for new photos and the count; one with a full recent set gets only the tick.
 */
const Progress = observer(({ setup }: { setup: FaceSetup }) => {
  const { count, isComplete, wantsNewPhotos, isChild } = setup;
  if (isComplete && !wantsNewPhotos) {
    return (
      <p className={styles.progress} data-tone="present">
        <Icon name="ic_tick_circle_new" size={20} /> {t('Đã thiết lập')}
      </p>
    );
  }
  // Staff without photos see no 0/5: wantsNewPhotos is already true for them at a count of 0, and
  // that line says enough. A child without photos does get its 0/5.
  return (
    <>
      {wantsNewPhotos && (
        <p className={styles.progress} data-tone="waiting">
          <Icon name="ic_warning_recognize_round" size={20} /> {t('Cần cập nhật ảnh')}
        </p>
      )}
      {!isComplete && (isChild || count > 0) && (
        <p className={styles.progress}>
          {t('Hoàn thành')}{' '}
          <b>
            {count}/{ALL_POSES}
          </b>{' '}
          {t('ảnh')}
        </p>
      )}
    </>
  );
});

const Poses = observer(({ setup }: { setup: FaceSetup }) => {
  const { isKnown, notice, photos } = setup;
  // Until the photos are loaded, or if that fails, the empty object lets all tiles be drawn
  // without a photo, so that they can be tapped all the same.
  const { value: known = {}, failed, refresh } = photos;
  // The lines above the tiles push them down.
  const place = useMoved<HTMLDivElement>([failed, isKnown, notice]);
  return (
    <div ref={place} className={styles.content}>
      {failed && <LoadFailureLine onRetry={refresh} />}
      {isKnown && (
        <>
          <Progress setup={setup} />
          <p className={styles.notice}>{notice}</p>
        </>
      )}
      <div className={styles.poses}>
        {(Object.keys(mainPoses) as MainPose[]).map((pose) => (
          <PoseTile key={pose} pose={pose} setup={setup} photo={known[pose]} />
        ))}
      </div>
      {setup.hasExtras && (
        <>
          <p className={styles.notice}>
            Cô có thể thêm hình ảnh con lúc cười, đeo kính, đội mũ... để tăng độ chính xác khi nhận
            diện.
          </p>
          <div className={styles.extras}>
            {extraPoses.map((pose) => (
              <PoseTile key={pose} pose={pose} setup={setup} photo={known[pose]} />
            ))}
          </div>
        </>
      )}
    </div>
  );
});

interface PoseTileProps {
  pose: FacePose;
  setup: FaceSetup;
  /**
   * Undefined while the photos are still being loaded as well as when the pose has none.
   */
  photo: string | undefined;
}

const PoseTile = observer(({ pose, setup, photo }: PoseTileProps) => {
  // Only the main poses have a label and an illustration. An extra pose shows nothing but the
  // camera until it has a photo, and is named for screen readers by its last character: Other_2
  // becomes "Ảnh thêm 2".
  const look = isMainPose(pose) ? mainPoses[pose] : undefined;
  // Every tile is disabled while a photo of this owner is being saved, so that no second one is
  // started from here meanwhile.
  return (
    <button
      type="button"
      className={styles.pose}
      data-photo={!!photo || undefined}
      disabled={setup.isSaving}
      aria-label={look ? undefined : `Ảnh thêm ${pose.slice(-1)}`}
      onClick={() => setup.replace(pose)}
    >
      {(look || photo) && (
        <Picture photo={photo || undefined} {...(look && { instead: look[setup.owner.kind] })} />
      )}
      <span className={styles.camera}>
        <Icon name="ic_f_camera" size={20} />
      </span>
      {look?.label}
    </button>
  );
});

export const screen = defineScreen(
  (app, { faces }: ChildFacesArgs) => {
    const { fullName, nickName } = faces.child;
    // ownerOf gives the same owner each time the same row is opened, so photos noted since the
    // list was read are still counted.
    return new FaceSetup(app, ownerOf(faces), formatNameWithDetail(fullName, nickName));
  },
  FaceSetupPage,
  { shows: ['faces'] },
);

/** The same for the signed-in member of staff. */
export const ownScreen = defineScreen(
  (app) => {
    const { EmployeeId = '', FullName } = app.session.teacher;
    // Neither settings nor a class are given: for staff, FaceSetup counts the loaded photos
    // instead.
    const owner = new FaceOwner('staff', EmployeeId, FullName);
    return new FaceSetup(app, owner, t('Nhận diện khuôn mặt'));
  },
  FaceSetupPage,
  { shows: ['faces'] },
);
