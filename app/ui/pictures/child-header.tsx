import type { ReactNode } from 'react';
import { withChildTitle, withClassTitle } from '#text/names.ts';
import { Details } from '../texts/details';
import { Avatar } from './avatar';
import styles from './child-header.module.css';

interface ChildHeaderProps {
  fullName: string | undefined;
  nickname?: string | undefined;
  photo?: string | undefined;
  className?: string | undefined;
  /** Stands under the texts. */
  children?: ReactNode;
}

/** Who a page or a row is about. The first text that is known stands on the first line. */
export function ChildHeader({ fullName, nickname, photo, className, children }: ChildHeaderProps) {
  const texts = [fullName, withChildTitle(nickname), withClassTitle(className)];
  const [title, ...details] = texts.filter(Boolean);
  return (
    <div className={styles.header}>
      <Avatar photo={photo} size={48} />
      <div className={styles.texts}>
        <p className={styles.title}>{title}</p>
        <p className={styles.details}>
          <Details texts={details} />
        </p>
        {children}
      </div>
    </div>
  );
}
