/*
 * Gallery entries that draw every icon in the `icons` map and every SVG file in the illustrations
 * folder.
 */
import type { Examples } from '#gallery/main.tsx';
import { Icon } from './icon';
import { type IconName, icons } from './icons';
import { Illustration } from './illustration';
import type { IllustrationName } from './illustration-names';

/**
 * Only the keys of the glob are used, so no drawing is loaded here: './illustrations/x.svg'
 * becomes 'x'.
 */
const illustrations = Object.keys(import.meta.glob('./illustrations/*.svg')).map(
  (path) => path.slice('./illustrations/'.length, -'.svg'.length) as IllustrationName,
);

export const examples: Examples['examples'] = {
  Icons: () => (Object.keys(icons) as IconName[]).map((name) => <Icon key={name} name={name} />),
  Illustrations: () => illustrations.map((name) => <Illustration key={name} name={name} />),
};
