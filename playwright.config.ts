import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.mjs';

// The sample school lives in this process: its day must be the browser's.
process.env.TZ = 'Asia/Ho_Chi_Minh';

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  // What passes only then is told as flaky.
  retries: 1,
  reporter: 'line',
  timeout: 180_000,
  expect: { timeout: 30_000 },
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'vi-VN',
    timezoneId: process.env.TZ,
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    },
  },
});
