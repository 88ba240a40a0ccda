// Runs before every command, also where nothing is installed yet: it needs Node alone, installs what
// is missing, and is done at once where nothing is. With --browser it sees to Chromium too.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { findChromium } from './chromium.mjs';

/**
 * Keeps the lock file's text as of the last successful install. It lies in node_modules, so
 * deleting that folder brings on a new install.
 */
const MARK = 'node_modules/.installed';

const [major, minor] = process.versions.node.split('.').map(Number);
// Lets through 20.19, 22.12 and 23.0, but not 20.18, 22.11 or any 21.
if (major < 20 || major === 21 || (major === 20 && minor < 19) || (major === 22 && minor < 12)) {
  console.error(`Node 20.19, 22.12 or later is needed; this is ${process.versions.node}.`);
  process.exit(1);
}

const wanted = readFileSync('package-lock.json', 'utf8');
const installed = existsSync(MARK) ? readFileSync(MARK, 'utf8') : '';
if (wanted !== installed) {
  console.log('Installing the packages …');
  const { status } = spawnSync('npm', ['ci', '--ignore-scripts', '--no-audit', '--no-fund'], {
    stdio: 'inherit',
  });
  // The status is null when npm can't start or is killed, which counts as a failure too. Leaving
  // before the mark is written makes the next run try again.
  if (status !== 0) process.exit(status ?? 1);
  writeFileSync(MARK, wanted);
}

if (process.argv.includes('--browser') && !findChromium()) {
  if (!process.env.CHROMIUM) installChromium();
  if (!findChromium()) {
    console.error('Chromium is missing: install it, or set CHROMIUM to the path of its program.');
    process.exit(1);
  }
}

function installChromium() {
  console.log('Installing Chromium …');
  const aptGet = (...args) =>
    spawnSync('apt-get', ['-q', '-y', ...args], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    });
  // Only root may install system packages. Windows has no getuid, so the optional call gives
  // undefined there.
  if (process.getuid?.() === 0) {
    aptGet('update');
    aptGet('install', '--no-install-recommends', 'chromium');
  }
  // What apt-get returned doesn't matter, only whether a browser is found now.
  if (findChromium()) return;
  spawnSync('npx', ['playwright', 'install', '--no-shell', 'chromium'], { stdio: 'inherit' });
}
