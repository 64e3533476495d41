import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import { cataloguePlugin } from './scripts/build/catalogue.mjs';

/** Rules, tested beside their files. The journeys through the running app have a configuration of their own. */
export default defineConfig({
  plugins: [react(), cataloguePlugin()],
  resolve: { alias: { electron: fileURLToPath(new URL('./local/desktop/electron.ts', import.meta.url)) } },
  test: {
    include: ['{src,local,art,scripts}/**/*.test.{ts,tsx}'],
    setupFiles: ['./tests/setup.ts'],
    // Some rules are tested through real sockets, also on a machine that is busy with other things.
    testTimeout: 20_000,
  },
});
