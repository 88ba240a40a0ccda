import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { StudentSummary } from '#session/students.ts';
import type { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { Button } from '../basics/button';
import type { IconName } from '../icons/icons';
import type { Layers } from '../layers';
import { openSheet } from '../overlays/sheet';
import { type Children, ChildSearch, isCalled, readChildren } from './child-search';
import styles from './pick-child.module.css';

interface ChildrenChoice<Child> {
  title: string;
  subtitle?: string;
  children: Children<Child>;
  withClass?: boolean;
  /** Those that are chosen when it opens. */
  chosen?: readonly Child[];
  /** A button chooses all; with `atFirst` they are chosen when it opens with none. */
  all?: 'offered' | 'atFirst';
  /** Only one: a tap on another changes the choice. */
  one?: true;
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
  const options = { title, tall: true, mayClose: () => !saving };
  return openSheet<readonly Child[]>(layers, options, (close) => (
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
  subtitle,
  chosen: chosenBefore = [],
  all: offer,
  one,
  confirm,
  icon,
  onPick,
  ...look
}: ChildrenPickerProps<Child>) {
  const all = from.value ?? [];
  const [choice, setChoice] = useState(chosenBefore.length > 0 ? chosenBefore : undefined);
  const [busy, setBusy] = useState(false);
  const wanted = choice ?? (offer === 'atFirst' ? all : []);
  // Who was chosen before may not be there any more.
  const chosen = wanted.filter((child) => isAmong(all, child));

  const drop = (some: readonly Child[]) =>
    setChoice(chosen.filter((child) => !isAmong(some, child)));
  const add = (some: readonly Child[]) =>
    setChoice([...chosen, ...some.filter((child) => !isAmong(chosen, child))]);

  /** Those whom a search has put out of sight stay as they are. */
  const choiceOfAll = (found: readonly Child[]) => {
    const count = found.filter((child) => isAmong(chosen, child)).length;
    const isAll = count > 0 && count === found.length;
    return (
      <div className={styles.all}>
        <h3>{t('student_list')}</h3>
        <Button
          look="text"
          disabled={busy || found.length === 0}
          onClick={() => (isAll ? drop(found) : add(found))}
        >
          {t(isAll ? 'deselect_all' : 'select_all')}
          {numberOf(count)}
        </Button>
      </div>
    );
  };

  const end = async () => {
    setBusy(true);
    await onPick(chosen);
    setBusy(false);
  };

  return (
    <div className={styles.picker}>
      {subtitle && <p className={styles.subtitle}>{subtitle}</p>}
      <ChildSearch
        {...look}
        from={from}
        head={offer && choiceOfAll}
        onSearch={(text) => {
          // Else she could confirm a child whom the search has put out of sight.
          if (one) setChoice(chosen.filter((child) => isCalled(child, text)));
        }}
        rowOf={(child) => {
          const selected = isAmong(chosen, child);
          const toggle = () => (selected ? drop([child]) : add([child]));
          const choose = one ? () => setChoice([child]) : toggle;
          return { mark: one ? 'radio' : 'checkbox', selected, onClick: () => busy || choose() };
        }}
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
          {!one && numberOf(chosen.length)}
        </Button>
      </div>
    </div>
  );
}) as <Child extends StudentSummary>(props: ChildrenPickerProps<Child>) => ReactNode;

function isAmong(children: readonly StudentSummary[], { studentId }: StudentSummary): boolean {
  return children.some((child) => child.studentId === studentId);
}

function numberOf(count: number): string {
  return count > 0 ? ` (${count})` : '';
}
