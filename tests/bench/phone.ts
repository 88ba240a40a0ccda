import { type Browser, chromium, type Page } from '@playwright/test';
import config from '../../playwright.config';
import { createSampleSchool } from '../../sample-school';
import { serveFiles } from '../../server/files';
import type { AppFiles } from '../../server/server';
import { beginSignedIn, serve, settings } from '../serve';

interface Visit {
  page: Page;
  /** Compressed bytes of all scripts that have come so far. */
  scriptBytes: () => number;
}

interface VisitOptions {
  /** The built files to serve. */
  files?: string;
  /** Who is signed in already. */
  account?: string;
  children?: number;
  /** A slow line; without it only the processor is slow. */
  slowLine?: boolean;
}

const SLOWER = 4;
const LINE = {
  offline: false,
  latency: 150,
  downloadThroughput: 200_000,
  uploadThroughput: 100_000,
};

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
  { files = 'dist', account, children = 150, slowLine = false }: VisitOptions,
  visit: (visit: Visit) => Promise<Result>,
): Promise<Result> {
  const school = createSampleSchool({ children });
  const { baseURL, close } = await serve(school, filesOf(files));
  const { launchOptions, ...use } = config.use ?? {};
  browser ??= await chromium.launch(launchOptions);
  const context = await browser.newContext({ ...use, baseURL });
  try {
    const page = await context.newPage();
    const phone = await context.newCDPSession(page);
    const scripts = new Set<string>();
    let bytes = 0;
    phone.on('Network.responseReceived', ({ requestId, type }) => {
      if (type === 'Script') scripts.add(requestId);
    });
    phone.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
      if (scripts.has(requestId)) bytes += encodedDataLength;
    });
    await phone.send('Network.enable');
    if (account) await beginSignedIn(page, school, account);
    if (slowLine) await phone.send('Network.emulateNetworkConditions', LINE);
    await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
    return await visit({ page, scriptBytes: () => bytes });
  } finally {
    await context.close();
    close();
  }
}

export async function closePhone() {
  await browser?.close();
}
