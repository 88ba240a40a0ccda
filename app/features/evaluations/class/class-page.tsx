/*
 * Lays out the page of one class in one period, as folding groups or as tabs depending on the
 * look. Everything shown is read from the ClassEvaluation controller inside observers, so loading,
 * folding and sending redraw the parts concerned, and taps go straight back to its bound methods.
 * Both layouts end in the same foot for sending or recalling, and the two screens differ only in
 * the look they pass on.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatDate } from '#text/dates.ts';
import { withClassTitle } from '#text/names.ts';
import { twoDigitText } from '#text/numbers.ts';
import { type TextKey, t } from '#text/translate.ts';
import { ActionLine } from '#ui/basics/action-line.tsx';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { PageFoot } from '#ui/basics/page-foot.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { SummaryFigures } from '#ui/rows/summary-figures.tsx';
import { TabbedPages } from '#ui/tabs/tabbed-pages.tsx';
import type { Look } from '../looks';
import { ChildCard } from './child-card';
import { type ClassAssessmentArgs, ClassEvaluation } from './class-evaluation';
import type { Progress, Tab } from './progress';

interface PageProps {
  controller: ClassEvaluation;
}

const ClassPage = observer(({ controller }: PageProps) => {
  const { app, args, evaluation, look } = controller;
  return (
    <>
      <AppBar
        title={evaluation.evaluationName}
        subtitle={args.showsClass && withClassTitle(evaluation.className)}
        onBack={app.layers.back}
      />
      {look.inGroups ? <Groups controller={controller} /> : <Tabs controller={controller} />}
    </>
  );
});

/**
 * The Record type makes a new kind of progress fail to compile until it has a title here.
 */
const groupTitles: Record<Progress, TextKey> = {
  new: 'class_academic_assessment_header_new',
  unfinished: 'class_academic_assessment_header_unfinish',
  finished: 'class_academic_assessment_header_finish',
  sent: 'class_academic_assessment_header_sent',
};

const Groups = observer(({ controller }: PageProps) => {
  const { detail, groups, children, isSent } = controller;
  // Groups without children are left out by groupByProgress, so a group that isn't found counts as
  // 0.
  const count = (wanted: Progress) =>
    twoDigitText(groups.find(({ progress }) => progress === wanted)?.children.length ?? 0);
  const notEvaluated = { label: `${t('Chưa đánh giá')}:`, count: count('new') };
  // The figures need not add up to the total: of four children with 5, 0, 2 and 2 of 5 levels, one
  // counts as evaluated and one as not, and the unfinished two show only in the total. The list is
  // flat, each group being a head row followed by its children if it is open, so a folded group of
  // three takes one row. Only heads have a progress field, which is how the key and the drawing
  // tell them from children.
  return (
    <>
      <SummaryFigures
        unread={!detail.value}
        figures={[
          { label: `${t('Tổng số')}:`, count: twoDigitText(children.length) },
          ...(isSent
            ? [notEvaluated, { label: `${t('Đã gửi')}:`, count: count('sent') }]
            : [{ label: `${t('Đã đánh giá')}:`, count: count('finished') }, notEvaluated]),
        ]}
      />
      <RefreshList
        from={detail}
        rows={groups.flatMap((group) => [group, ...(group.isOpen ? group.children : [])])}
        keyOf={(row) => ('progress' in row ? row.progress : row.studentId)}
        isHead={(row) => 'progress' in row}
        empty={
          <EmptyState
            picture="ic_empty_student_assessment"
            message={`${t('Không có học sinh nào trong lớp')}!`}
          />
        }
        cards
      >
        {(row) =>
          'progress' in row ? (
            <GroupHeader
              title={t(groupTitles[row.progress], { quantity: row.children.length })}
              open={row.isOpen}
              onToggle={() => controller.fold(row.progress)}
            />
          ) : (
            <ChildCard child={row} look={controller.look} onOpen={controller.open} />
          )
        }
      </RefreshList>
      {children.length > 0 && <PassOn controller={controller} />}
    </>
  );
});

/**
 * The order of these keys is also the order of the tabs.
 */
const tabs: Record<Tab, TextKey> = {
  all: 'Tổng số',
  evaluated: 'Đã đánh giá',
  notEvaluated: 'Chưa đánh giá',
};

const Tabs = observer(({ controller }: PageProps) => {
  const { detail, look, tab } = controller;
  // The foot follows the selected tab and disappears when that tab has no children, though sending
  // still concerns the whole class.
  return (
    <>
      <TabbedPages
        label={controller.evaluation.evaluationName}
        value={tab}
        onChange={controller.select}
        pages={(Object.keys(tabs) as Tab[]).map((value) => {
          const children = controller.childrenOf(value);
          // A dash stands for the count until the detail is loaded, since a 0 would claim that the
          // class has no such children.
          return {
            value,
            label: `${t(tabs[value])}:\n${detail.value ? children.length : '-'}`,
            content: (
              <RefreshList
                from={detail}
                rows={children}
                keyOf={(child) => child.studentId}
                empty={
                  <EmptyState
                    picture="ic_empty_student_assessment"
                    message={`${t('Không có dữ liệu')}!`}
                  />
                }
                cards
              >
                {(child) => <ChildCard child={child} look={look} onOpen={controller.open} />}
              </RefreshList>
            ),
          };
        })}
      />
      {controller.childrenOf(tab).length > 0 && <PassOn controller={controller} />}
    </>
  );
});

/** Sends the results of the class, or takes them back. */
const PassOn = observer(({ controller }: PageProps) => {
  const { detail, evaluation, isSent, look } = controller;
  // Used only in the offer to recall, so it matters only once the results are sent.
  const sentAt = formatDate(detail.value?.sentAt, 'HH:mm - dd/MM/yyyy');
  // The label goes to the button below, and the rest of the offer (icon, text and any title) to
  // the line around it.
  const { button, ...offer } = isSent
    ? look.offerToRecall(sentAt)
    : look.offerToSend(evaluation.isApprovalRequired);
  // Only sending can be disabled: in the look that waits for results, until one child has a level.
  // Recalling has no such condition.
  return (
    <PageFoot>
      <ActionLine {...offer}>
        {isSent ? (
          <Button look="secondary" onClick={controller.recall}>
            {button}
          </Button>
        ) : (
          <Button disabled={!controller.canSend} onClick={controller.send}>
            {button}
          </Button>
        )}
      </ActionLine>
    </PageFoot>
  );
});

/**
 * The controller receives its own page as a layer so that it can leave it when the period is gone.
 * The topic named here is the one passOn reports as changed.
 */
const screenOf = (look: Look) =>
  defineScreen(
    (app, args: ClassAssessmentArgs, page) => new ClassEvaluation(app, look, args, page),
    ClassPage,
    { shows: ['evaluations'], counts: ['evaluations'] },
  );

export const classicScreen = screenOf('classic');
export const newerScreen = screenOf('newer');
