import type { Key } from 'react';
import type { Layers } from '../layers';
import { type Option, OptionList } from './option-list';
import { type OverlayOptions, overlay } from './overlay';

export interface MenuOptions extends OverlayOptions {
  /** What the menu belongs to. */
  anchor: Element;
  label: string;
  /** As wide as the anchor. */
  sameWidth?: boolean;
}

const openMenu = overlay<MenuOptions>(async () => (await import('./menu-view')).MenuView);

interface MenuChoice<Value extends Key> extends MenuOptions {
  options: readonly Option<Value>[];
  selected?: Value | undefined;
}

/** Shows options right beside what was tapped; resolves with the value of the one that is tapped. */
export async function chooseFromMenu<Value extends Key>(
  layers: Layers,
  { options, selected, ...menu }: MenuChoice<Value>,
): Promise<Value | undefined> {
  if (!menu.anchor.isConnected) return undefined;
  return openMenu<Value>(layers, menu, (close) => (
    <OptionList options={options} selected={selected} onPick={close} />
  ));
}
