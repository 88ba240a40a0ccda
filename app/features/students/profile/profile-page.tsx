/*
 * Puts together the screen of one child's record: a bar that steps through the children, the
 * header, and the tabs below it. The StudentProfilePage holds the chosen tab and the current
 * child, and its ChildRecord holds that child's data. Frame lives on from one child to the next,
 * while the tabs are built anew for each child. Scrolling is in two stages, with the tabs locked
 * until the header has gone out of sight.
 */
import { observer } from 'mobx-react-lite';
import { type UIEvent, useEffect, useRef, useState } from 'react';
import { defineScreen } from '#shell/screen.ts';
import { type TextKey, t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { StepperBar } from '#ui/dates/stepper-bar.tsx';
import { PullToRefresh } from '#ui/lists/pull-to-refresh.tsx';
import { TabbedPages } from '#ui/tabs/tabbed-pages.tsx';
import { areas, type Section } from '../areas';
import type { ChildRecord } from './child-record';
import { ProfileHeader } from './profile-header';
import styles from './profile-page.module.css';
import { sectionViews } from './sections/sections';
import { type StudentProfileArgs, StudentProfilePage } from './student-profile';

interface PageProps {
  controller: StudentProfilePage;
}

/**
 * Without a current child the title is empty and no frame is drawn. At either end of the list the
 * handler is undefined, so there is nothing to step to.
 */
const ProfilePage = observer(({ controller }: PageProps) => {
  const { app, current, steps } = controller;
  return (
    <>
      <AppBar title={t('Hồ sơ trẻ')} onBack={app.layers.back} />
      <StepperBar
        title={current?.child.fullName ?? ''}
        onPrevious={steps.isFirst ? undefined : steps.previous}
        onNext={steps.isLast ? undefined : steps.next}
      />
      {current && <Frame controller={controller} record={current} />}
    </>
  );
});

/** The header scrolls away before what stands in the tabs does. */
const Frame = observer(({ controller, record }: PageProps & { record: ChildRecord }) => {
  // Frame has no key, so this survives a step to another child: a teacher who reads in the tabs
  // stays there.
  const [headerIsGone, setHeaderIsGone] = useState(false);
  const tabs = useRef<HTMLDivElement>(null);

  // The next child's header may be longer, and must not push down what is being read.
  useEffect(() => {
    // The element just before the tabs is the header, so ProfileHeader must stay their direct
    // neighbour. While the header still shows, nothing is watched and its growth moves the page as
    // usual.
    const header = tabs.current?.previousElementSibling;
    if (!headerIsGone || !header) return;
    const observer = new ResizeObserver(() => tabs.current?.scrollIntoView({ block: 'nearest' }));
    observer.observe(header);
    return () => observer.disconnect();
  }, [headerIsGone]);

  // Scroll events don't bubble, so they are caught on the way down. That brings those of lists
  // inside the tabs too; the frame's direct child is the one that moves the header, and the others
  // are passed over.
  const follow = ({ target, currentTarget }: UIEvent<HTMLElement>) => {
    if (!(target instanceof HTMLElement) || target.parentElement !== currentTarget) return;
    // The one pixel allows for fractional positions: 299.5 scrolled with 600 in view makes 899.5,
    // which counts as the end of a height of 900.
    setHeaderIsGone(target.scrollTop + target.clientHeight >= target.scrollHeight - 1);
  };
  // `|| undefined` takes the attribute away altogether; a plain false would be written out as
  // "false" and still match a selector for `data-locked`. The key on Sections drops the tabs' own
  // state when the child changes.
  return (
    <div className={styles.frame} onScrollCapture={follow}>
      <PullToRefresh onRefresh={record.refresh} refreshing={record.profile.state === 'refreshing'}>
        <ProfileHeader record={record} />
        <div ref={tabs} className={styles.tabs} data-locked={!headerIsGone || undefined}>
          <Sections key={record.child.studentId} controller={controller} record={record} />
        </div>
      </PullToRefresh>
    </div>
  );
});

/**
 * Being a Record over Section, this fails to compile when a section has no label.
 */
const labels: Record<Section, TextKey> = {
  contact: 'contact',
  class: 'class',
  note: 'note',
  attendance: 'attendance',
  medicine: 'Dặn thuốc',
  message: 'message',
  evaluate: 'evaluate',
};

/**
 * The tabs follow `controller.sections`, which can be fewer than there are views: an extra class
 * has three.
 */
const Sections = observer(({ controller, record }: PageProps & { record: ChildRecord }) => (
  <TabbedPages
    label={t('Hồ sơ trẻ')}
    look={areas[controller.app.area].profile.familyOnTop ? 'line' : 'pills'}
    value={controller.section}
    onChange={controller.show}
    onTap={controller.logTap}
    pages={controller.sections.map((section) => {
      const View = sectionViews[section];
      return {
        value: section,
        label: t(labels[section]),
        content: <View page={controller} record={record} />,
      };
    })}
  />
));

/**
 * ChildRecord notes a change of 'children' after a new picture, which is one of the kinds listed
 * here.
 */
export const screen = defineScreen(
  (app, args: StudentProfileArgs) => new StudentProfilePage(app, args),
  ProfilePage,
  { shows: ['children', 'attendance', 'leave', 'medicine', 'messages', 'comments'] },
);
