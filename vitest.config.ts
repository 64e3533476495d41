import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import { translationsPlugin } from './scripts/build/translationsPlugin.mjs';
import { createLongestFirstSequencer } from './tests/longestFirstSequencer.ts';

/** The slowest test files, which take 5 to 20 s each. They start first, so that the whole run ends sooner. */
const SLOWEST_FILES = [
  'src/main/gifts/reports/evenings.test.ts',
  'src/main/gifts/reports/severalLaunchers.test.ts',
  'src/renderer/src/data/games/gameList.test.ts',
  'src/renderer/src/pages/studio/scene/scene.test.ts',
  'src/renderer/src/data/settings/accountSettingsSync.test.ts',
];

/** Runs the unit tests. They are beside the files that they test. For the journeys, see `vitest.journeys.config.ts`. */
export default defineConfig({
  plugins: [react(), translationsPlugin()],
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
          // Load modules once for each worker, not for each test file. The pages' tests can't do this: a page's
          // stores keep their state in modules.
          isolate: false,
          unstubGlobals: true,
        },
      },
    ],
    // At least two: a single worker would get all test files of a project at once, and the pages' tests would then
    // share their modules.
    maxWorkers: Math.max(2, availableParallelism() - 1),
    sequence: { sequencer: createLongestFirstSequencer(SLOWEST_FILES) },
    // Don't print an error for each script that a simulated page doesn't load.
    environmentOptions: { happyDOM: { settings: { handleDisabledFileLoadingAsSuccess: true } } },
    setupFiles: ['./tests/setup.ts', './tests/restoreGlobals.ts'],
    // Some tests use real sockets, which can be slow on a busy computer.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
  },
});
