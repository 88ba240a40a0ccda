import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['{app,server,sample-school,scripts}/**/*.test.{ts,tsx}'],
    environment: 'node',
    restoreMocks: true,
    setupFiles: 'vitest.setup.ts',
    testTimeout: 90_000,
    env: { TZ: 'Asia/Ho_Chi_Minh' },
  },
});
