import { mkdtempSync, renameSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, dirname, join, resolve } from 'node:path';
import { build } from 'vite';

/** Builds another page in the way in which the app is built; gives the folder to serve. */
export async function buildPage(html: string): Promise<string> {
  const outDir = mkdtempSync(join(tmpdir(), 'page-'));
  await build({
    configFile: 'vite.config.ts',
    root: dirname(html),
    logLevel: 'warn',
    build: {
      outDir,
      emptyOutDir: true,
      rolldownOptions: { input: resolve(html) },
      // All components on one page are more than any page of the app.
      chunkSizeWarningLimit: 1000,
    },
  });
  renameSync(join(outDir, basename(html)), join(outDir, 'index.html'));
  return outDir;
}
