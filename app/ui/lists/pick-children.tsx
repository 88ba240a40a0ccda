import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { StudentSummary } from '#session/students.ts';
import type { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { Button } from '../basics/button';
import type { IconName } from '../icons/icons';
import type { Layers } from '../layers';
import { openSheet } from '../overlays/sheet';
import { type Children, ChildSearch, readChildren } from './child-search';
import styles from './pick-child.module.css';

interface ChildrenChoice<Child> {
  title: string;
  children: Children<Child>;
  groupOf?: (child: Child) => string;
  withClass?: boolean;
  /** Those that are chosen when it opens. */
  chosen?: readonly Child[];
  /** Chooses every child when it opens with none. */
  allAtFirst?: boolean;
  /** What the button says that ends the choice. */
  confirm: string;
  icon?: IconName;
}

/** Lets the user choose some children, or all; they come in the order of choosing. */
export function pickChildren<Child extends StudentSummary>(
  layers: Layers,
  { title, children, ...choice }: ChildrenChoice<Child>,
): Promise<readonly Child[] | undefined> {
  const from = readChildren(children);
  return openSheet<readonly Child[]>(layers, { title }, (close) => (
    <ChildrenPicker {...choice} from={from} onPick={close} />
  ));
}

interface ChildrenPickerProps<Child> extends Omit<ChildrenChoice<Child>, 'title' | 'children'> {
  from: Loader<string, readonly Child[]>;
  onPick: (children: readonly Child[]) => void;
}

const ChildrenPicker = observer(function ChildrenPicker<Child extends StudentSummary>({
  from,
  chosen: chosenBefore = [],
  allAtFirst,
  confirm,
  icon,
  onPick,
  ...look
}: ChildrenPickerProps<Child>) {
  const all = from.value ?? [];
  const [choice, setChoice] = useState(chosenBefore.length > 0 ? chosenBefore : undefined);
  const chosen = choice ?? (allAtFirst ? all : []);
  const isAll = all.length > 0 && all.every((child) => isAmong(chosen, child));

  const toggle = (child: Child) =>
    setChoice(
      isAmong(chosen, child)
        ? chosen.filter(({ studentId }) => studentId !== child.studentId)
        : [...chosen, child],
    );

  return (
    <div className={styles.picker}>
      <div className={styles.all}>
        <h3>{t('student_list')}</h3>
        <Button look="text" disabled={all.length === 0} onClick={() => setChoice(isAll ? [] : all)}>
          {t(isAll ? 'deselect_all' : 'select_all')}
          {chosen.length > 0 && ` (${chosen.length})`}
        </Button>
      </div>
      <ChildSearch
        {...look}
        from={from}
        rowOf={(child) => ({
          mark: 'checkbox',
          selected: isAmong(chosen, child),
          onClick: () => toggle(child),
        })}
      />
      <div className={styles.confirm}>
        <Button
          size="large"
          block
          {...(icon && { icon })}
          disabled={chosen.length === 0}
          onClick={() => onPick(chosen)}
        >
          {confirm}
        </Button>
      </div>
    </div>
  );
}) as <Child extends StudentSummary>(props: ChildrenPickerProps<Child>) => ReactNode;

function isAmong(children: readonly StudentSummary[], { studentId }: StudentSummary): boolean {
  return children.some((child) => child.studentId === studentId);
}
