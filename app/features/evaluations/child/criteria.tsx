/*
 * Draws one child's criteria under their groups and turns taps into levels or ticks. With quick
 * mode off, the stars of a criterion call `rate` on the ChildEvaluation; with it on, they can't be
 * changed and the names become check boxes, whose state is in QuickEvaluation. Nothing is stored
 * here: the rows come from `current.groups`, which already has the unsaved levels in it.
 */
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { CheckBox } from '#ui/fields/check-box.tsx';
import { SavedValue } from '#ui/fields/saved-value.tsx';
import { StarRating, Stars } from '#ui/fields/star-rating.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { EvaluationLook } from '../looks';
import type { EvaluationCriterionResult } from '../records';
import { byOrder, type ChildEvaluation } from './child-evaluation';
import styles from './criteria.module.css';
import type { QuickEvaluation } from './quick-evaluation';

interface CriteriaProps {
  /**
   * Without `sortsCriteria` the criteria stay in the order of the service; the groups are sorted
   * either way.
   */
  look: EvaluationLook;
  /**
   * Stars are places in `levels`, not SortOrder values: with SortOrders 10, 20 and 30, a criterion
   * at 20 has 2 stars.
   */
  current: ChildEvaluation;
  quick: QuickEvaluation;
}

/** The criteria in their groups, each with its level. */
export const Criteria = observer(({ look, current, quick }: CriteriaProps) =>
  current.groups.map(({ group, criteria }) => (
    <section key={group.EvaluationCriteriaId} className={styles.group}>
      <h2 className={styles.title}>
        <Tickable quick={quick} criteria={criteria}>
          <Icon name="ic_title_evaluate" />
          <span>{group.EvaluationCriteriaName}</span>
        </Tickable>
      </h2>
      <ul>
        {(look.sortsCriteria ? criteria.toSorted(byOrder) : criteria).map((criterion) => (
          <li key={criterion.EvaluationCriteriaId} className={styles.criterion}>
            <Tickable quick={quick} criteria={[criterion]}>
              <span>{criterion.EvaluationCriteriaName}</span>
            </Tickable>
            {!quick.isOn && (
              <StarRating
                value={current.starsOf(criterion)}
                count={current.levels.length}
                onChange={(stars) => current.rate([criterion], stars)}
              />
            )}
            {criterion.EvaluationLevelName && (
              <p className={styles.level}>
                {quick.isOn && (
                  <Stars value={current.starsOf(criterion)} count={current.levels.length} />
                )}
                {criterion.EvaluationLevelName}
              </p>
            )}
            <SavedValue value={current.othersLevelOf(criterion)} />
          </li>
        ))}
      </ul>
    </section>
  )),
);

interface TickableProps {
  quick: QuickEvaluation;
  /**
   * A heading passes all criteria of its group, a row just its own. The box is checked when all of
   * them are ticked: with 2 of 3 it is empty, and ticking it adds the third. An empty group shows
   * as checked, since `every` is true for an empty list.
   */
  criteria: readonly EvaluationCriterionResult[];
  children: ReactNode;
}

/** The name of criteria, with a box to tick while they are evaluated together. */
const Tickable = observer(({ quick, criteria, children }: TickableProps) =>
  quick.isOn ? (
    <CheckBox
      checked={quick.isTicked(criteria)}
      onChange={(isTicked) => quick.tick(criteria, isTicked)}
    >
      {children}
    </CheckBox>
  ) : (
    <div className={styles.name}>{children}</div>
  ),
);
