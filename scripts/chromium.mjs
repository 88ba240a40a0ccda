import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The browser for tests and measurements: the one that CHROMIUM names, else the first on PATH. */
export function findChromium() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM) return existsSync(CHROMIUM) ? CHROMIUM : undefined;
  const find = (name) => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim();
  return NAMES.map(find).find(Boolean);
}
