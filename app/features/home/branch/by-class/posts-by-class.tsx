/*
 * Opens a sheet that lists the classes by whether they have posted, with chips to switch between
 * the two groups. One request brings both lists and both counts, so switching only changes local
 * state and loads nothing.
 */
import { useState } from 'react';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { Avatar } from '#ui/pictures/avatar.tsx';
import { smallPhoto } from '#ui/pictures/photo-address.ts';
import type { ClassPostStats } from '../../figures/records';
import { fetchPostsByClass } from '../../figures/requests';
import styles from './posts-by-class.module.css';

/** Shows which classes have posted today, and which have not. */
export function showPostsByClass({ service, session, layers }: App): Promise<void> {
  const classes = new Loader(() => fetchPostsByClass(service, session.tenantId));
  void classes.load(undefined);
  return openSheet(layers, { title: t('Thống kê đăng bài'), tall: true }, () => (
    <LoadState of={classes}>{(stats) => <PostsByClass stats={stats} />}</LoadState>
  ));
}

function PostsByClass({ stats }: { stats: ClassPostStats }) {
  // Must stay above the early return below, as React needs its hooks called in the same order at
  // each render.
  const [group, setGroup] = useState<'posted' | 'not posted'>('posted');
  const { ClassPosted = 0, ClassNotPosted = 0 } = stats;
  // Without a single post the chips and the other list are left out too: 0 posted and 12 not
  // posted gives just the message. A missing count is taken as 0 and ends here as well.
  if (ClassPosted === 0) {
    return (
      <EmptyState picture="ic_classroom_posted_empty" message={t('Hôm nay chưa có bài đăng nào')} />
    );
  }
  // Either list may be missing from the answer; the chips are then drawn above an empty list.
  const classes = group === 'posted' ? stats.ClassPostedList : stats.ClassNotPostedList;
  return (
    <>
      <FilterChips
        label={t('Thống kê đăng bài')}
        chips={[
          { value: 'posted', label: t('Đã đăng bài'), count: ClassPosted },
          { value: 'not posted', label: t('Chưa đăng bài'), count: ClassNotPosted },
        ]}
        value={group}
        onChange={setGroup}
        showZeros
      />
      <ul className={styles.classes}>
        {classes?.map(({ ClassName, AvatarUrl, NumPost = 0 }, index) => (
          <li key={index}>
            <Avatar photo={smallPhoto(AvatarUrl, 180)} size={48} instead="ic_class_default" />
            <b>{withClassTitle(ClassName)}</b>
            {NumPost > 0 && `${NumPost}${t(' bài đăng')}`}
          </li>
        ))}
      </ul>
    </>
  );
}
