import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import tailwind from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import type { Page } from 'playwright-core';
import { build } from 'vite';
import { translationsPlugin } from '../../scripts/build/translationsPlugin.mjs';
import { openBrowser } from '../../tests/browser.ts';

const ORIGIN = 'http://bench.test';

/** Builds a page in the same way as the launcher page, opens it, and passes it to `measure`. */
export async function measureInBuiltPage<Measured>(
  pageFolder: string,
  measure: (page: Page) => Promise<Measured>,
) {
  // Vite runs this file in development mode, in which React is much slower.
  process.env.NODE_ENV = 'production';
  const outDir = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
  try {
    await build({
      configFile: false,
      logLevel: 'error',
      root: pageFolder,
      base: './',
      plugins: [react(), tailwind(), translationsPlugin()],
      build: { outDir, emptyOutDir: true, target: 'chrome140', chunkSizeWarningLimit: 9000 },
    });
    const browser = await openBrowser();
    const page = await browser.newPage({ viewport: { width: 1480, height: 860 } });
    await page.route(`${ORIGIN}/**`, (route) => {
      const { pathname } = new URL(route.request().url());
      const path = [outDir, 'src/renderer/public'].map((folder) => join(folder, pathname)).find(existsSync);
      // Let all other requests fail, such as those to the web service.
      return path ? route.fulfill({ path }) : route.abort();
    });
    await page.goto(`${ORIGIN}/index.html`);
    const measured = await measure(page);
    await browser.close();
    return measured;
  } finally {
    rmSync(outDir, { recursive: true, force: true });
  }
}

export const getMedian = (times: number[]) =>
  times.toSorted((one, other) => one - other)[times.length >> 1] ?? NaN;
