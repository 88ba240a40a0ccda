/*
 * Greets the teacher by name and shows the day and the class. It observes the session and the
 * dashboard, so another teacher, class or day is drawn without being passed in. Choosing a class
 * is left to the controller, which also says whether there is a choice.
 */
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import type { Employee } from '#session/records.ts';
import { formatDate } from '#text/dates.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import type { ClassicHome } from './classic-home';
import styles from './greeting-header.module.css';

export const GreetingHeader = observer(({ home }: { home: ClassicHome }) => {
  const { teacher, classes, classroom } = home.app.session;
  // The address contains the current time, so without the memo every render would make a new one
  // and the picture would load again. It is renewed when the session holds another teacher object.
  const photo = useMemo(() => fresh(teacher), [teacher]);
  // Only 1 selects the first greeting; another number or a missing gender gets the second.
  const greeting = teacher.Gender === 1 ? 'hi_mr' : 'hi_miss';
  return (
    <header className={styles.header}>
      <Avatar photo={photo} size={48} />
      <div className={styles.texts}>
        <h1 className={styles.greeting}>{t(greeting, { name: teacher.FullName ?? '' })}</h1>
        <div className={styles.where}>
          {formatDate(home.dashboard.day)}
          {classes.length > 0 && (
            <>
              <span className={styles.dot} />
              <button
                type="button"
                className={styles.class}
                disabled={!home.mayChooseClass}
                onClick={() => home.chooseClass()}
              >
                <span>{withClassTitle(classroom.ClassName)}</span>
                {home.mayChooseClass && <Icon name="ChevronDown" size={20} />}
              </button>
            </>
          )}
        </div>
      </div>
    </header>
  );
});

/** A new picture of the same teacher may stand at the old address. */
function fresh({ EmployeeAvatar }: Employee): string | undefined {
  // An address that has a query is extended: "a.png?v=2" becomes "a.png?v=2&temp=…", while "a.png"
  // becomes "a.png?temp=…". A missing or empty address is returned unchanged, so that no bare
  // query is taken for a picture.
  const sign = EmployeeAvatar?.includes('?') ? '&' : '?';
  return EmployeeAvatar && `${EmployeeAvatar}${sign}temp=${Date.now()}`;
}
