import type { Key } from 'react';
import { t } from '#text/translate.ts';
import { Button } from '../basics/button';
import type { Layers } from '../layers';
import styles from './choose-option.module.css';
import { type Option, OptionList } from './option-list';
import { openSheet } from './sheet';

interface Choice<Value extends Key> {
  /** Stands above them. Without it, a button below them leads back. */
  title?: string;
  /** Says what they are to those who don't see them, where no title does. */
  label?: string;
  options: readonly Option<Value>[];
  /** The current one, which has a tick. */
  selected?: Value | undefined;
}

/** Shows options or actions in a sheet; resolves with the value of the one that is tapped. */
export function chooseOption<Value extends Key>(
  layers: Layers,
  { title, label = 'Lựa chọn', options, selected }: Choice<Value>,
): Promise<Value | undefined> {
  const name = title ? { title } : { label };
  return openSheet<Value>(layers, { ...name, ground: 'grey' }, (close) => (
    <>
      <div className={styles.options}>
        <OptionList options={options} selected={selected} onPick={close} />
      </div>
      {!title && (
        <Button look="danger" size="large" className={styles.close ?? ''} onClick={() => close()}>
          {t('close')}
        </Button>
      )}
    </>
  ));
}
