/*
 * Offers two ways to give many criteria one level. The switch and the panel work through the
 * shared QuickEvaluation: the switch begins the choice, ticks made elsewhere collect criteria, and
 * the panel picks the level that goes to the ticked ones. The sheet needs no ticks: it gives back
 * a number of stars, which `rate` enters for all criteria. Either way the levels are unsaved
 * entries at first.
 */
import { observer } from 'mobx-react-lite';
import { t } from '#text/translate.ts';
import { ActionLine } from '#ui/basics/action-line.tsx';
import { Button } from '#ui/basics/button.tsx';
import { PageFoot } from '#ui/basics/page-foot.tsx';
import { CheckBox, Switch } from '#ui/fields/check-box.tsx';
import { StarRating } from '#ui/fields/star-rating.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { Layers } from '#ui/layers.ts';
import { openSheet } from '#ui/overlays/sheet.ts';
import type { ChildEvaluation } from './child-evaluation';
import styles from './quick-controls.module.css';
import type { QuickEvaluation } from './quick-evaluation';

/**
 * A function, so `t` is called at each render and not once when the module loads.
 */
const title = () => t('Đánh giá nhanh');
const text = () => t('Đánh giá hàng loạt các tiêu chí');

/** Begins and ends the choice of criteria. */
export const QuickSwitch = observer(({ quick }: { quick: QuickEvaluation }) => (
  <div className={styles.switch}>
    <Icon name="ic_label_star" />
    <Switch checked={quick.isOn} onChange={quick.toggle}>
      <strong>{title()}</strong>
      <small>{text()}</small>
    </Switch>
  </div>
));

interface QuickPanelProps {
  current: ChildEvaluation;
  quick: QuickEvaluation;
  onSave: () => void;
}

/** The level for all ticked criteria. */
export const QuickPanel = observer(({ current, quick, onSave }: QuickPanelProps) => {
  const { levels } = current;
  // `quick.stars` is undefined until a level is chosen. With 0 the index below is -1, which finds
  // no name, so the line under the stars is left out; 3 stars take the name of `levels[2]`.
  const { all, stars = 0 } = quick;
  const name = levels[stars - 1]?.EvaluationLevelName;
  return (
    <PageFoot>
      <div className={styles.choice}>
        <CheckBox checked={quick.isTicked(all)} onChange={quick.tickAll}>
          {t('all')}
        </CheckBox>
        <StarRating value={stars} count={levels.length} onChange={quick.choose} />
      </div>
      {name && <p>{name}</p>}
      <Button block onClick={onSave}>
        {t('evaluate_1')}
      </Button>
    </PageFoot>
  );
});

interface LevelForAllProps {
  layers: Layers;
  current: ChildEvaluation;
}

/** Gives every criterion the same level, as a start. */
export function LevelForAll({ layers, current }: LevelForAllProps) {
  const choose = async () => {
    // No choice leaves the levels as they are. `current.criteria` also contains the group rows,
    // unlike `quick.all`, so the groups get the level too.
    const stars = await chooseLevel(layers, current.levels.length);
    if (stars) current.rate(current.criteria, stars);
  };
  return (
    <div className={styles.forAll}>
      <ActionLine icon="ic_student_quikly_accessment" title={title()} text={text()}>
        <Button onClick={choose}>{t('Sử dụng')}</Button>
      </ActionLine>
    </div>
  );
}

/** From the highest level down. */
function chooseLevel(layers: Layers, count: number): Promise<number | undefined> {
  // For 4 levels the indexes 0 to 3 give 4, 3, 2, 1. There is no 0, so levels can't be taken away
  // here.
  const levels = Array.from({ length: count }, (_, index) => count - index);
  return openSheet<number>(layers, { title: t('Chọn thang điểm áp dụng hàng loạt') }, (close) => (
    <ul className={styles.levels}>
      {levels.map((stars) => (
        <li key={stars}>
          <button type="button" aria-label={`${stars}/${count}`} onClick={() => close(stars)}>
            {Array.from({ length: stars }, (_, star) => (
              <Icon key={star} name="ic_star_fill" />
            ))}
          </button>
        </li>
      ))}
    </ul>
  ));
}
