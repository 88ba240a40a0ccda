import { test as base, type Page } from '@playwright/test';
import { createSampleSchool, type SampleSchool } from '../sample-school';
import { serveFiles } from '../server/files';
import type { AppFiles } from '../server/server';
import { beginSignedIn, serve, settings } from './serve';
import { now, setClock } from './today';

export { expect } from '@playwright/test';

interface HostCall {
  method: string;
  values: unknown[];
}

interface Fixtures {
  /** How many children the test's school has. */
  children: number;
  /** The test's own school: what it was sent, and what is to go wrong. */
  school: SampleSchool;
  server: Awaited<ReturnType<typeof serve>>;
  /** Begins where a sign-in has ended. Call it before the app is opened. */
  signIn: (userName: string) => Promise<void>;
  /** The phone of a colleague, who works at the same time. */
  colleague: (userName: string) => Promise<Page>;
  /** Puts a host application around the page; gives what the app has told it so far. */
  host: {
    calls: () => Promise<HostCall[]>;
    call: (method: string, value: string) => Promise<void>;
  };
}

/** Every test has a server and a school of its own, in its own process. */
export const test = base.extend<Fixtures, { appFiles: AppFiles }>({
  appFiles: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads what a fixture needs from it
    async ({}, use) => use(serveFiles('dist', settings)),
    { scope: 'worker' },
  ],

  children: [150, { option: true }],

  school: async ({ children }, use) => use(createSampleSchool({ children, now })),

  server: async ({ school, appFiles }, use) => {
    const server = await serve(school, appFiles);
    await use(server);
    server.close();
  },

  baseURL: async ({ server }, use) => use(server.baseURL),

  context: async ({ context }, use) => {
    await setClock(context);
    await use(context);
  },

  page: async ({ page }, use) => {
    const goBack = page.goBack.bind(page);
    // No thumb goes back so soon after a page has closed that the browser takes both for one step.
    page.goBack = async (options) => {
      await page.waitForTimeout(200);
      return goBack(options);
    };
    await use(page);
  },

  signIn: async ({ page, school }, use) => use((userName) => beginSignedIn(page, school, userName)),

  colleague: async ({ browser, school, baseURL }, use) => {
    const phones: Page[] = [];
    await use(async (userName) => {
      const phone = await browser.newPage({ baseURL });
      phones.push(phone);
      await setClock(phone);
      await beginSignedIn(phone, school, userName);
      return phone;
    });
    for (const phone of phones) await phone.close();
  },

  host: async ({ page }, use) => {
    await page.addInitScript(() => {
      const sent: string[] = [];
      const postMessage = (message: string) => sent.push(message);
      Object.assign(window, { ServiceNative: { sent, postMessage, onmessage: null } });
    });
    type Bridge = { sent: string[]; onmessage: (event: { data: string }) => void };
    const bridge = () => page.evaluateHandle(() => window.ServiceNative as unknown as Bridge);
    await use({
      async calls() {
        const sent = await (await bridge()).evaluate((host) => host.sent);
        return sent.map((message) => {
          const { method, arguments: values } = JSON.parse(message);
          return { method, values: values.map((value: string) => JSON.parse(value)) };
        });
      },
      async call(method, value) {
        const data = JSON.stringify({ method, arguments: JSON.stringify(value) });
        await (await bridge()).evaluate((host, message) => host.onmessage({ data: message }), data);
      },
    });
  },
});
