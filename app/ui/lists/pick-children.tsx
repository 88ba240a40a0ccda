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
  withClass?: boolean;
  /** Those that are chosen when it opens. */
  chosen?: readonly Child[];
  /** A button chooses all; with `atFirst` they are chosen when it opens with none. */
  all?: 'offered' | 'atFirst';
  /** What the button says that ends the choice. */
  confirm: string;
  icon?: IconName;
  /** Does something with the choice while the sheet is open, which stays when that fails. */
  save?: (chosen: readonly Child[]) => Promise<boolean>;
}

/** Lets the user choose some children, or all; they come in the order of choosing. */
export function pickChildren<Child extends StudentSummary>(
  layers: Layers,
  { title, children, save, ...choice }: ChildrenChoice<Child>,
): Promise<readonly Child[] | undefined> {
  const from = readChildren(children);
  let saving = false;
  return openSheet<readonly Child[]>(layers, { title, mayClose: () => !saving }, (close) => (
    <ChildrenPicker
      {...choice}
      from={from}
      onPick={async (chosen) => {
        saving = true;
        const done = !save || (await save(chosen));
        saving = false;
        if (done) close(chosen);
      }}
    />
  ));
}

interface ChildrenPickerProps<Child>
  extends Omit<ChildrenChoice<Child>, 'title' | 'children' | 'save'> {
  from: Loader<string, readonly Child[]>;
  onPick: (children: readonly Child[]) => Promise<void>;
}

const ChildrenPicker = observer(function ChildrenPicker<Child extends StudentSummary>({
  from,
  chosen: chosenBefore = [],
  all: offer,
  confirm,
  icon,
  onPick,
  ...look
}: ChildrenPickerProps<Child>) {
  const all = from.value ?? [];
  const [choice, setChoice] = useState(chosenBefore.length > 0 ? chosenBefore : undefined);
  const [busy, setBusy] = useState(false);
  const chosen = choice ?? (offer === 'atFirst' ? all : []);
  const isAll = all.length > 0 && all.every((child) => isAmong(chosen, child));

  const toggle = (child: Child) =>
    setChoice(
      isAmong(chosen, child)
        ? chosen.filter(({ studentId }) => studentId !== child.studentId)
        : [...chosen, child],
    );

  const end = async () => {
    setBusy(true);
    await onPick(chosen);
    setBusy(false);
  };

  const count = chosen.length > 0 && ` (${chosen.length})`;
  return (
    <div className={styles.picker}>
      {offer && (
        <div className={styles.all}>
          <h3>{t('student_list')}</h3>
          <Button
            look="text"
            disabled={busy || all.length === 0}
            onClick={() => setChoice(isAll ? [] : all)}
          >
            {t(isAll ? 'deselect_all' : 'select_all')}
            {count}
          </Button>
        </div>
      )}
      <ChildSearch
        {...look}
        from={from}
        rowOf={(child) => ({
          mark: 'checkbox',
          selected: isAmong(chosen, child),
          onClick: () => busy || toggle(child),
        })}
      />
      <div className={styles.confirm}>
        <Button
          size="large"
          block
          {...(icon && { icon })}
          disabled={chosen.length === 0}
          busy={busy}
          onClick={end}
        >
          {confirm}
          {!offer && count}
        </Button>
      </div>
    </div>
  );
}) as <Child extends StudentSummary>(props: ChildrenPickerProps<Child>) => ReactNode;

function isAmong(children: readonly StudentSummary[], { studentId }: StudentSummary): boolean {
  return children.some((child) => child.studentId === studentId);
}
