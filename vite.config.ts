import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

export default defineConfig({
  root: 'app',
  plugins: [react()],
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
