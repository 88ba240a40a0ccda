/*
 * A button that shows the chosen option and opens a menu to choose another. The value belongs to
 * the caller and changes only through onChange; the state here just tells whether the menu is
 * open.
 */
import { type Key, useState } from 'react';
import { Icon } from '../icons/icon';
import type { Layers } from '../layers';
import { chooseFromMenu } from '../overlays/choose-from-menu';
import type { Option } from '../overlays/option-list';
import styles from './dropdown.module.css';

interface DropdownProps<Value extends Key> {
  layers: Layers;
  label: string;
  options: readonly Option<Value>[];
  value: Value | undefined;
  onChange: (value: Value) => void;
}

export function Dropdown<Value extends Key>({
  layers,
  label,
  options,
  value,
  onChange,
}: DropdownProps<Value>) {
  const [open, setOpen] = useState(false);
  const choose = async (anchor: Element) => {
    setOpen(true);
    // Waits until the menu is done, so aria-expanded stays true for just that long.
    const chosen = await chooseFromMenu(layers, {
      anchor,
      label,
      sameWidth: true,
      options,
      selected: value,
    });
    setOpen(false);
    // Undefined means that nothing was chosen. A plain truth test would also drop a value of 0.
    if (chosen !== undefined) onChange(chosen);
  };
  // A value that matches no option shows as an empty text.
  const current = options.find((option) => option.value === value)?.label ?? '';
  return (
    <button
      type="button"
      className={styles.box}
      aria-label={`${label}: ${current}`}
      aria-haspopup="dialog"
      aria-expanded={open}
      onClick={(event) => choose(event.currentTarget)}
    >
      <span className={styles.current}>{current}</span>
      <Icon name="ic_arrow_down" />
    </button>
  );
}
