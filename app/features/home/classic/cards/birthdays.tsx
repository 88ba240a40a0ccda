/*
 * Draws the two birthday cards of the classic home, one for children and one for their parents.
 * Both name a figure of the dashboard to Counted and pass it a function that turns the list into a
 * card. That function must cope with undefined as well as with an empty list, and draws no card
 * for either. The records differ, so each card maps its own fields to the plain props of one
 * shared row.
 */
import type { ReactNode } from 'react';
import { withChildTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { Counted } from '../../cards/counted';
import type { ClassicHome } from '../classic-home';
import styles from './birthdays.module.css';
import { ListCard } from './list-card';

/**
 * The double negation keeps a length of 0 from reaching React, which would draw it as the text
 * "0"; false draws nothing.
 */
export function BirthdaysCard({ home }: { home: ClassicHome }) {
  return (
    <Counted of={home.dashboard} figure="birthdays">
      {(children) =>
        !!children?.length && (
          <ListCard title={t('home_birthday')}>
            {children.map((child) => (
              <Birthday
                key={child.StudentId}
                photo={child.StudentAvatar}
                name={child.FullName}
                nickname={child.NickName}
                age={child.Age}
              />
            ))}
          </ListCard>
        )
      }
    </Counted>
  );
}

/**
 * The record of a parent has no id, so the place in the list serves as key. Photo and age are the
 * parent's, but the nickname is the child's. A missing or empty relationship falls back to the
 * general word for a parent.
 */
export function ParentBirthdaysCard({ home }: { home: ClassicHome }) {
  return (
    <Counted of={home.dashboard} figure="parentBirthdays">
      {(parents) =>
        !!parents?.length && (
          <ListCard title={t('home_birthday_parent')}>
            {parents.map((parent, index) => (
              <Birthday
                key={index}
                photo={parent.ParentAvatarUrl}
                name={
                  <>
                    {t('relationship_of', { relationship: parent.RelationshipName || t('parent') })}{' '}
                    {parent.StudentFullName}
                  </>
                }
                nickname={parent.StudentNickName}
                age={parent.ParentAge}
              />
            ))}
          </ListCard>
        )
      }
    </Counted>
  );
}

interface BirthdayProps {
  photo: string | undefined;
  /**
   * A node rather than a string, since the parents' card passes a fragment with relationship and
   * child's name.
   */
  name: ReactNode;
  nickname: string | undefined;
  age: number | undefined;
}

/**
 * An empty nickname leaves out the brackets too. The age is compared with undefined, so that a
 * child of 0 years still gets the line.
 */
function Birthday({ photo, name, nickname, age }: BirthdayProps) {
  return (
    <li className={styles.row}>
      <span className={styles.photo}>
        <Avatar photo={photo} size={40} />
        <Icon name="ic_home_page_birthday" size={16} className={styles.cake} />
      </span>
      <div className={styles.texts}>
        <p>
          {name}
          {nickname && <small> ({withChildTitle(nickname)})</small>}
        </p>
        {age !== undefined && <small>{t('at_age', { age })}</small>}
      </div>
    </li>
  );
}
