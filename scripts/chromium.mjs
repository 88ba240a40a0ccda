import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { createRequire } from 'node:module';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/**
 * The browser for tests and measurements: the one that CHROMIUM names, else the first on PATH, else
 * the one that Playwright has fetched.
 */
export function findChromium() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM) return existsSync(CHROMIUM) ? CHROMIUM : undefined;
  const find = (name) => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim();
  return NAMES.map(find).find(Boolean) ?? fetchedChromium();
}

function fetchedChromium() {
  // Not imported above: before the first installation there is no Playwright.
  const { chromium } = createRequire(import.meta.url)('@playwright/test');
  const path = chromium.executablePath();
  return existsSync(path) ? path : undefined;
}
