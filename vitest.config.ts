import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['{app,server,sample-school,scripts}/**/*.test.{ts,tsx}'],
    environment: 'node',
    restoreMocks: true,
    setupFiles: 'vitest.setup.ts',
    testTimeout: 90_000,
    reporters: 'dot',
    // Many tests ask for a failure, which the app then logs.
    silent: 'passed-only',
    env: { TZ: 'Asia/Ho_Chi_Minh' },
  },
});
