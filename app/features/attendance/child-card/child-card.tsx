/*
 * Draws one child's row in the attendance list and hands every tap back to its caller; it keeps no
 * state of its own. The status in `child` picks the body: buttons for an unmarked child, the words
 * about the absence for one who is away, the hours with the next step for the others. Areas with
 * low cards put the buttons or a short tag beside the name instead. When the caller passes an
 * `outcome`, the layout still follows the old `child`, and the new state is laid over the place
 * where the buttons or the answer stood.
 */
import type { ReactNode } from 'react';
import type { Area } from '#session/roles.ts';
import { formatNameWithDetail, givenName, honorificFor } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { Ring } from '#ui/basics/spinner.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { Tag } from '#ui/rows/tag.tsx';
import { areas } from '../areas';
import { buttonLook } from '../control-looks';
import type { ChildAction, ChildControls } from '../controls';
import { AttendanceStatus, type Direction } from '../records';
import { isAbsent, type StudentAttendanceRow } from '../rows';
import { AbsenceAnswer, LeaveDays, RequestLines } from './absence-lines';
import styles from './child-card.module.css';
import { Hours } from './hours';

export interface ChildCardProps {
  /**
   * The row as it was before the tap: its status decides the layout, even while `outcome` already
   * shows another.
   */
  child: StudentAttendanceRow;
  /** How the child was marked a moment ago; stands in the place of the buttons. */
  outcome?: StudentAttendanceRow | undefined;
  area: Area;
  /**
   * Must be worked out for this same child and area, since the card offers what it finds here
   * without checking it against the status.
   */
  controls: ChildControls;
  /** The child is being marked; until the service has answered, it takes no taps. */
  busy: boolean;
  showsClass: boolean;
  /**
   * The card then says only that the child came or left, not when.
   */
  hidesHours: boolean;
  /** Says so where parents have asked for leave: among others, that stands out. */
  tagsRequests?: boolean | undefined;
  /**
   * Gets the row as it was before marking, never the `outcome`.
   */
  run: (action: ChildAction, child: StudentAttendanceRow) => void;
  openOptions: (child: StudentAttendanceRow) => void;
  /**
   * The direction tells whether the photo of the arrival or of the departure is meant.
   */
  openPhoto: (direction: Direction, child: StudentAttendanceRow) => void;
}

/** A child's day, with all that can be done about it. */
export function ChildCard(props: ChildCardProps) {
  const { child, outcome, area, controls, busy, showsClass, tagsRequests, openOptions } = props;
  const { lowCards } = areas[area];
  const isUnmarked = child.status === AttendanceStatus.notAttend;
  // A request counts here only until the child is marked. Once the child is away, the parents'
  // words come from the branch for absences; once it is at school, they no longer show.
  const isRequested = isUnmarked && !!child.studentLeaveRequestId;
  const isAway = isAbsent(child.status);
  const buttons = <Buttons {...props} />;
  // Wraps whatever would stand at a place, so that each layout below shows the outcome just where
  // its own buttons or answer were. Without an outcome the content passes through unchanged.
  const orOutcome = (before: ReactNode) =>
    outcome ? (
      <Outcome of={outcome} busy={busy} low={lowCards}>
        {before}
      </Outcome>
    ) : (
      before
    );
  // The menu depends on `controls.options` alone, and is disabled while the child is being marked
  // and as long as an outcome shows, so that no second action starts from the old row.
  return (
    <article aria-label={formatNameWithDetail(child.fullName, child.nickName)}>
      <Card className={styles.card}>
        <div className={styles.head}>
          <ChildHeader
            fullName={child.fullName}
            nickname={child.nickName}
            photo={child.avatarUrl}
            className={showsClass ? child.className : undefined}
          />
          {lowCards && isUnmarked && orOutcome(buttons)}
          {lowCards && isAway && orOutcome(<Tag tone="waiting">{t('Nghỉ')}</Tag>)}
          {/* On a small phone there is no room for both, and the card would grow under the thumb. */}
          {controls.options.length > 0 && !(outcome && isAway && lowCards) && (
            <IconButton
              icon={isAway && !lowCards ? 'ic_edit_filled' : 'ic_more_vertical_gray'}
              label={t('other')}
              disabled={busy || !!outcome}
              onClick={() => openOptions(child)}
            />
          )}
        </div>
        {isRequested && !lowCards && (
          <>
            <LeaveDays of={child} />
            <RequestLines of={child} tagged={tagsRequests} />
          </>
        )}
        {isAway && !lowCards && (
          <>
            <RequestLines of={child} />
            {orOutcome(<AbsenceAnswer of={child} />)}
          </>
        )}
        {!isUnmarked && !isAway && <Hours {...props}>{orOutcome(buttons)}</Hours>}
        {isUnmarked && !lowCards && orOutcome(buttons)}
      </Card>
    </article>
  );
}

interface OutcomeProps {
  of: StudentAttendanceRow;
  busy: boolean;
  /**
   * Taken straight from the area's `lowCards`, which is either true or missing.
   */
  low: boolean | undefined;
  /** What stood there before keeps the place: under a quick thumb the rows below would move. */
  children: ReactNode;
}

/** The new state shows at once, the tick beside it when the service has answered. */
function Outcome({ of: child, busy, low, children }: OutcomeProps) {
  // Looked up by the new status: `of` is the outcome here, not the child as it was before.
  const { text, tone } = outcomes[child.status];
  const { approveBy, approveGender } = child;
  // The old content is still rendered, only hidden from screen readers, because its size holds the
  // row's height. The name of whoever recorded it waits until `busy` ends, together with the tick.
  return (
    <div className={styles.place} data-low={low}>
      <div aria-hidden>{children}</div>
      <p className={styles.outcome} data-tone={tone}>
        {busy ? <Ring /> : <Icon name="ic_circle_check" />}
        <span>
          {t(text)}
          {approveBy && !busy && (
            <small>
              {approveGender !== undefined && honorificFor(approveGender)} {givenName(approveBy)}
            </small>
          )}
        </span>
      </p>
    </div>
  );
}

/**
 * Both kinds of absence share their words, so the tone alone tells them apart. `as const` keeps
 * the texts as literal keys, which `t` can check. A new status needs an entry here, or `Outcome`
 * has nothing to take apart.
 */
const outcomes = {
  [AttendanceStatus.notAttend]: { text: 'not_attend', tone: 'waiting' },
  [AttendanceStatus.attended]: { text: 'in_school', tone: 'present' },
  [AttendanceStatus.goneHome]: { text: 'gone_home', tone: 'present' },
  [AttendanceStatus.absent]: { text: 'absent_2', tone: 'leave' },
  [AttendanceStatus.absentNoPermission]: { text: 'absent_2', tone: 'no-leave' },
} as const;

function Buttons({ child, area, controls, busy, run }: ChildCardProps) {
  const { lowCards } = areas[area];
  // The last action is the next step and the one that stands out, so the order in
  // `controls.buttons` matters. With `recordAbsence` and `arrive`, the first turns grey and the
  // second `primary`.
  const last = controls.buttons.at(-1);
  // No actions, no empty box in the row.
  if (!last) return null;
  return (
    <div className={styles.buttons} data-low={lowCards}>
      {controls.buttons.map((action) => {
        const look = buttonLook(area, action);
        // An action for which the area has no look is left out without a word.
        if (!look) return null;
        const onClick = () => run(action, child);
        // On a low card only actions with an icon shrink to it. In the classic area
        // `recordAbsence` does, while `openRequest` and `goHome` have none and keep their words in
        // a full button.
        if (lowCards && look.icon) {
          return (
            <IconButton
              key={action}
              icon={look.icon}
              label={t(look.label)}
              className={styles[action] ?? ''}
              disabled={busy}
              onClick={onClick}
            />
          );
        }
        // A look of its own counts only for the last action: `goHome` alone in the newer area is
        // `tint`, but it would be grey if another action followed it. The icon's key is left out
        // altogether where there is none.
        return (
          <Button
            key={action}
            look={action === last ? (look.look ?? 'primary') : 'grey'}
            {...(look.icon && { icon: look.icon })}
            busy={busy}
            onClick={onClick}
          >
            {t(look.label)}
          </Button>
        );
      })}
    </div>
  );
}
