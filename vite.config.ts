import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';

/**
 * Has Chrome compile the first script while it comes over the line; else each function holds up the
 * first page when it is first called.
 */
const compileOnArrival: Plugin = {
  name: 'compile-on-arrival',
  generateBundle: {
    // Only the very first line counts, and Vite itself adds one.
    order: 'post',
    handler(_options, files) {
      for (const file of Object.values(files)) {
        if (file.type !== 'chunk' || !file.isEntry) continue;
        file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
      }
    },
  },
};

export default defineConfig({
  root: 'app',
  plugins: [react(), compileOnArrival],
  build: {
    outDir: '../dist',
    emptyOutDir: true,
    target: ['ios15.5', 'chrome102'],
    assetsInlineLimit: 0,
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: {
        // On a slow line each file costs a trip: what belongs together comes in one.
        codeSplitting: {
          groups: [
            { name: 'start', tags: ['$initial'], priority: 3 },
            { name: 'home', test: /shell\/tab-shell\.tsx$/, priority: 2 },
            { name: 'pages', minShareCount: 4, priority: 1 },
          ],
        },
      },
    },
  },
});
