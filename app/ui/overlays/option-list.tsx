/*
 * Draws options as buttons in blocks and hands the value of the tapped one to `onPick`. It keeps
 * no state: the tick follows `selected`, so it moves only when the caller passes another value.
 * `inBlocks` first cuts the flat list into the blocks that are drawn.
 */
import { observer } from 'mobx-react-lite';
import type { Key, ReactNode } from 'react';
import { Icon } from '../icons/icon';
import type { IconName } from '../icons/icons';
import styles from './option-list.module.css';

/**
 * Values must be unique within a list: they serve as React keys, also for the blocks, and decide
 * which option has the tick.
 */
export interface Option<Value extends Key> {
  value: Value;
  label: string;
  description?: string;
  icon?: IconName;
  /** Options in a row that name the same group stand in one block under its name. */
  group?: string;
  /** As a getter it follows what it reads while the options show. */
  disabled?: boolean;
  /** It can't be undone. */
  final?: true;
  /** Its text is red. */
  danger?: true;
}

interface OptionListProps<Value extends Key> {
  options: readonly Option<Value>[];
  selected?: Value | undefined;
  onPick: (value: Value) => void;
}

/**
 * `observer` makes a `disabled` getter work, as reading it while drawing subscribes the list to
 * what it depends on. The cast at the end brings back the type parameter that `observer` loses, so
 * `onPick` takes the same `Value` as the options.
 */
export const OptionList = observer(function OptionList<Value extends Key>({
  options,
  selected,
  onPick,
}: OptionListProps<Value>) {
  return (
    <div className={styles.list}>
      {inBlocks(options).map((block) => (
        <section key={block[0]?.value} aria-label={block[0]?.group}>
          {block[0]?.group && <h3 className={styles.group}>{block[0].group}</h3>}
          <ul className={styles.block}>
            {block.map(({ value, label, description, icon, disabled, final, danger }) => (
              <li key={value}>
                <button
                  type="button"
                  className={styles.option}
                  disabled={disabled}
                  aria-current={value === selected}
                  data-final={final}
                  data-danger={danger}
                  onClick={() => onPick(value)}
                >
                  {icon && <Icon name={icon} />}
                  <span className={styles.texts}>
                    {label}
                    {description && <span className={styles.description}>{description}</span>}
                  </span>
                  {value === selected && <Icon name="ic_checkbox_circle" />}
                </button>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  );
}) as <Value extends Key>(props: OptionListProps<Value>) => ReactNode;

/**
 * Keeps the order and joins only neighbours: groups A, A, B, A give three blocks, [A, A], [B] and
 * [A]. An empty list gives none.
 */
function inBlocks<Value extends Key>(options: readonly Option<Value>[]): Option<Value>[][] {
  const blocks: Option<Value>[][] = [];
  for (const option of options) {
    const last = blocks.at(-1);
    // Options without a group match each other here, as both sides are undefined. The test of
    // `last` lets the very first option start a block.
    if (last && last[0]?.group === option.group) last.push(option);
    else blocks.push([option]);
  }
  return blocks;
}
