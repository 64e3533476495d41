import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import { cataloguePlugin } from './scripts/build/catalogue.mjs';
import { createLongestFirstSequencer } from './tests/longestFirstSequencer.ts';

/** From eight to thirty seconds each */
const LONGEST = [
  'gifts/reports/evenings',
  'gifts/reports/severalLaunchers',
  'games/gameList',
  'settings/accountMeetings',
  'palette/entries',
  'scene/scene',
  'stores/stores',
];

/** Unit tests, which lie beside the files that they test. The journeys through the running app have a configuration of their own. */
export default defineConfig({
  plugins: [react(), cataloguePlugin()],
  resolve: { alias: { electron: fileURLToPath(new URL('./local/desktop/electron.ts', import.meta.url)) } },
  test: {
    projects: [
      {
        extends: true,
        test: { name: 'pages', pool: 'vmForks', include: ['src/renderer/**/*.test.{ts,tsx}'] },
      },
      {
        extends: true,
        test: {
          name: 'node',
          include: ['{src,local,art,scripts}/**/*.test.ts'],
          exclude: ['src/renderer/**'],
          // Only a page's stores live in their modules: the others read those once a worker, not once a file.
          isolate: false,
          unstubGlobals: true,
        },
      },
    ],
    sequence: { sequencer: createLongestFirstSequencer(LONGEST) },
    setupFiles: ['./tests/setup.ts', './tests/restoreGlobals.ts'],
    // Some code is tested through real sockets, also on a machine that is busy with other things.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
  },
});
