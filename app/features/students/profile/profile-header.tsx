/*
 * Draws the top of a child's profile from the ChildRecord it is given. Name, picture and family
 * come from `child`, which falls back on the list's summary, while the facts wait for the profile
 * itself. The settings of the app's area decide whether the picture can be changed and whether the
 * relatives stand here.
 */
import { observer } from 'mobx-react-lite';
import { withChildTitle } from '#text/names.ts';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { Illustration } from '#ui/icons/illustration.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { AvatarButton } from '#ui/pictures/avatar-button.tsx';
import { areas } from '../areas';
import { Fact } from '../fact';
import { GenderIcon, isBoy } from '../gender';
import { RelativeCard } from '../relative-card';
import type { ChildRecord } from './child-record';
import styles from './profile-header.module.css';

/** Who the child is. */
export const ProfileHeader = observer(({ record }: { record: ChildRecord }) => {
  const { app, child, profile } = record;
  const { changesPicture, facts, familyOnTop } = areas[app.area].profile;
  // Before the profile arrives `child` is built from the summary, where `family` can be missing;
  // the empty list keeps the mapping below from failing.
  const { fullName, nickName, avatarUrl, family = [] } = child;
  // `familyOnTop` goes before the child's gender when the band is chosen, and also hides the
  // gender icon. `changePicture` can be handed over bare because ChildRecord binds its methods.
  return (
    <header className={styles.header}>
      <Illustration
        name={familyOnTop ? 'bg_detail_student' : isBoy(child) ? 'bg_profile_male' : 'bg_profile'}
        className={styles.band}
      />
      <div className={styles.picture}>
        {changesPicture ? (
          <AvatarButton photo={avatarUrl} size={80} onClick={record.changePicture} />
        ) : (
          <Avatar photo={avatarUrl} size={80} />
        )}
      </div>
      <div className={styles.facts}>
        <h2 className={styles.name}>
          {fullName} {nickName && <small>({withChildTitle(nickName)})</small>}
          {!familyOnTop && <GenderIcon of={child} />}
        </h2>
        {profile.failed && <LoadFailureLine onRetry={profile.refresh} />}
        {profile.value &&
          facts(profile.value).map(({ icon, text }) => (
            <Fact key={icon} icon={icon}>
              {text}
            </Fact>
          ))}
      </div>
      {familyOnTop &&
        family.map((relative, index) => (
          <RelativeCard
            key={index}
            relative={relative}
            onOpen={() => app.navigator.open('/detailContact', { child, relative })}
          />
        ))}
    </header>
  );
});
