import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContext, chromium, type Page } from '@playwright/test';
import config from '../../playwright.config';
import { createSampleSchool, type SampleSchool } from '../../sample-school';
import { serveFiles } from '../../server/files';
import type { AppFiles } from '../../server/server';
import { beginSignedIn, serve, settings } from '../serve';

interface Visit {
  page: Page;
  school: SampleSchool;
  /** Compressed bytes of all scripts that have come so far. */
  scriptBytes: () => number;
  /** Another page in the same browser, as on the next morning. */
  startAgain: () => Promise<Page>;
}

interface VisitOptions {
  /** The built files to serve. */
  files?: string;
  /** Who is signed in already. */
  account?: string;
  children?: number;
  /** A slow line; without it only the processor is slow. */
  slowLine?: boolean;
  /** With a browser that keeps what it has fetched and compiled, as a phone's does. */
  keepsFiles?: boolean;
}

const SLOWER = 4;
const LINE = {
  offline: false,
  latency: 150,
  downloadThroughput: 200_000,
  uploadThroughput: 100_000,
};

/**
 * Developer tools, without which no phone can be slowed, want to know each request's place in the
 * code. Without this the browser reads the whole script a second time to tell them.
 */
const READ_ONCE = '--js-flags=--no-enable-lazy-source-positions';

let browser: Browser | undefined;
const served = new Map<string, AppFiles>();

/** The files of a server that has run for a while: each is compressed already. */
function filesOf(folder: string): AppFiles {
  const files = served.get(folder) ?? serveFiles(folder, settings);
  served.set(folder, files);
  return files;
}

/** Opens the app as a cheap phone does, with a server and a school of its own. */
export async function onPhone<Result>(
  { files = 'dist', account, children = 150, slowLine = false, keepsFiles = false }: VisitOptions,
  visit: (visit: Visit) => Promise<Result>,
): Promise<Result> {
  const school = createSampleSchool({ children });
  const { baseURL, close } = await serve(school, filesOf(files));
  const { launchOptions: options, ...use } = config.use ?? {};
  const launchOptions = { ...options, args: [...(options?.args ?? []), READ_ONCE] };
  const profile = keepsFiles ? mkdtempSync(join(tmpdir(), 'phone-')) : undefined;
  browser ??= await chromium.launch(launchOptions);
  const context = profile
    ? await chromium.launchPersistentContext(profile, { ...launchOptions, ...use, baseURL })
    : await browser.newContext({ ...use, baseURL });
  try {
    const page = await openPage(context, slowLine);
    if (account) await beginSignedIn(page, school, account);
    return await visit({
      page,
      school,
      scriptBytes: await countScripts(page),
      startAgain: () => openPage(context, slowLine),
    });
  } finally {
    await context.close();
    if (profile) rmSync(profile, { recursive: true, force: true });
    close();
  }
}

async function openPage(context: BrowserContext, slowLine: boolean): Promise<Page> {
  const page = await context.newPage();
  const phone = await context.newCDPSession(page);
  await phone.send('Network.enable');
  if (slowLine) await phone.send('Network.emulateNetworkConditions', LINE);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  return page;
}

async function countScripts(page: Page): Promise<() => number> {
  const phone = await page.context().newCDPSession(page);
  const scripts = new Set<string>();
  let bytes = 0;
  phone.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script') scripts.add(requestId);
  });
  phone.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) bytes += encodedDataLength;
  });
  await phone.send('Network.enable');
  return () => bytes;
}

/** When the browser has painted the first text, as it tells itself. */
export async function firstPaint(page: Page): Promise<number> {
  const paint = await page.waitForFunction(
    () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
  );
  return (await paint.jsonValue()) ?? Number.NaN;
}

export async function closePhone() {
  await browser?.close();
}
