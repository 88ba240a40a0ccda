/*
 * Draws the day's comments as one refreshable list of group heads and children, or a notice in its
 * place. `CommentRows` takes the lines of the current tab and picks `Group` or `Child` for each.
 * Taps go back to `DayComments`, which holds the state: a head folds its group, a child opens or
 * starts a comment.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ChildRow } from '#ui/rows/child-row.tsx';
import { GroupHeader } from '#ui/rows/group-header.tsx';
import { type CommentListStudent, CommentStatus } from '../records';
import type { GroupLine } from './comment-list';
import styles from './comment-rows.module.css';
import type { DayComments } from './day-comments';

type Line = GroupLine | CommentListStudent;
/**
 * Rests on children having no `group` field; one added to them would turn them into heads.
 */
const isGroup = (line: Line): line is GroupLine => 'group' in line;

/** The children whose comments show, or why there are none. */
export const CommentRows = observer(({ comments }: { comments: DayComments }) => {
  const { list, notice, options, searched } = comments;
  // Comes before the list, so rows already read stay hidden on a day off.
  if (notice) return <EmptyState title={notice} />;
  return (
    <RefreshList
      from={list.children}
      rows={list.lines}
      keyOf={(line) => (isGroup(line) ? line.group.label : line.studentId)}
      about={comments.tab}
      isHead={isGroup}
      empty={options.searches && !searched ? null : undefined}
      cards
    >
      {(line) =>
        isGroup(line) ? (
          <Group line={line} comments={comments} />
        ) : (
          <Child child={line} comments={comments} />
        )
      }
    </RefreshList>
  );
});

const Group = ({ line, comments }: { line: GroupLine; comments: DayComments }) => {
  const { group, count, open } = line;
  // In a search the button is left out: `writeSeveral` offers everyone uncommented in the class,
  // whatever the search text.
  const isWithout = group.statuses.includes(CommentStatus.noComment);
  return (
    <div className={styles.group}>
      <GroupHeader
        title={t(group.label)}
        count={count}
        tone={group.tone}
        open={open}
        onToggle={() => comments.list.fold(group)}
      />
      {isWithout && !comments.options.searches && <WriteSeveral comments={comments} />}
    </div>
  );
};

/**
 * `writeSeveral` is bound by MobX's `autoBind`, so it can be passed bare.
 */
export const WriteSeveral = ({ comments }: { comments: DayComments }) => (
  <Button look="text" iconAfter="ChevronRight" onClick={comments.writeSeveral}>
    {t('comment_multi')}
  </Button>
);

const Child = ({ child, comments }: { child: CommentListStudent; comments: DayComments }) => {
  const { status } = child;
  // Absent children get no tap handler, in step with `open`, which returns at once for them.
  const isAbsent = status === CommentStatus.absent;
  // Comments waiting for approval count as written too; a tap on them leads to the detail page.
  const isWritten = !isAbsent && status !== CommentStatus.noComment;
  return (
    <ChildRow
      fullName={child.fullName}
      nickname={child.nickName}
      photo={child.avatarUrl}
      className={comments.isWholeSchool ? child.className : undefined}
      {...(!isAbsent && { onClick: () => comments.open(child) })}
      {...(isWritten && { mark: 'arrow' })}
    >
      {status === CommentStatus.noComment && <Icon name="ic_comment_edit" />}
    </ChildRow>
  );
};
