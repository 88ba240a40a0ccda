/*
 * Builds the page for one day's comments and defines it as two screens, one for a teacher's class
 * and one for the whole school. Each screen creates a `DayComments`, which the page and its tabs
 * observe and whose bound methods serve as tap handlers. Choosing a tab, class or day changes the
 * controller, and the page redraws from it.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { weekdayDateLabel } from '#text/dates.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { LoadFailureLine } from '#ui/basics/load-failure.tsx';
import { FilterChips } from '#ui/fields/filter-chips.tsx';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { lookOf } from '../criteria';
import { CommentCriterionKind, CommentStatus } from '../records';
import type { DayArgs } from '../routes';
import { CommentRows, WriteSeveral } from './comment-rows';
import { DayComments } from './day-comments';
import styles from './overview-page.module.css';

interface PageProps {
  controller: DayComments;
}

const OverviewPage = observer(({ controller: comments }: PageProps) => {
  const { app, kind, date, totals, list, notice } = comments;
  // The general kind adds nothing to the title; another adds a space and its label in lower case.
  const about =
    kind === CommentCriterionKind.general ? '' : ` ${t(lookOf(kind).label).toLowerCase()}`;
  return (
    <>
      <AppBar
        title={t('comment_title') + about}
        subtitle={weekdayDateLabel(date)}
        onBack={app.layers.back}
        action={
          <>
            <IconButton
              icon="ic_calendar_round"
              label={t('Chọn ngày')}
              onClick={comments.chooseDay}
            />
            <IconButton icon="ic_search" label={t('search_hint')} onClick={comments.openSearch} />
          </>
        }
      />
      {comments.options.forSchool && (
        <ClassField of={comments.classroom} onPick={comments.chooseClass} />
      )}
      <Tabs controller={comments} />
      {/* Where the children are missing too, that comes first. */}
      {totals.failed && !list.children.failed && !notice && (
        <LoadFailureLine onRetry={totals.refresh} />
      )}
      <CommentRows comments={comments} />
    </>
  );
});

const Tabs = observer(({ controller: comments }: PageProps) => {
  const { tabs, tab, list, notice } = comments;
  const [group, ...others] = tab.groups;
  // True only for a tab with a single group. Such a tab has no heads, so the button stands here;
  // under 'all' it stands below the group's head.
  const isWithout = others.length === 0 && group?.statuses.includes(CommentStatus.noComment);
  // Until the totals arrive each count is 0, so zeros show only once there is a value and they are
  // real figures.
  return (
    <div className={styles.tabs}>
      <FilterChips
        label={t('comment_title')}
        chips={tabs.map(({ tab: { label, tone }, count }) => ({
          value: label,
          label: t(label),
          tone,
          count,
        }))}
        value={tab.label}
        onChange={(label) => {
          // Chips carry the label as their value, so no two tabs of a screen may share one.
          const chosen = tabs.find((one) => one.tab.label === label);
          if (chosen) void comments.showTab(chosen.tab);
        }}
        showZeros={comments.totals.value !== undefined}
      />
      {isWithout && !notice && list.lines.length > 0 && <WriteSeveral comments={comments} />}
    </div>
  );
});

/**
 * `searches` stays unset, so both screens start with a tab of their own and load at once.
 */
const screenOf = (forSchool: boolean) =>
  defineScreen((app, args: DayArgs) => new DayComments(app, args, { forSchool }), OverviewPage, {
    shows: ['comments', 'attendance'],
    staleAfter: 300,
  });

export const teacherScreen = screenOf(false);
/**
 * Starts with the whole school even if the arguments name a class; the teacher's screen would take
 * that class.
 */
export const branchScreen = screenOf(true);
