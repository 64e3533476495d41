/*
 * Builds a folder's page with Vite into a temporary folder, answers the browser's requests from
 * that build, and passes the opened page to a callback whose result it returns. The build folder
 * is deleted once the callback has ended, so everything that needs the page has to happen inside
 * it.
 */
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import tailwind from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import type { Page } from 'playwright-core';
import { build } from 'vite';
import { cataloguePlugin } from '../../scripts/build/catalogue.mjs';
import { openBrowser } from '../../tests/browser.ts';

const ORIGIN = 'http://bench.test';

/** Builds the page in the folder as the launcher's own is built, and measures in it. */
export async function inBuiltPage<Measured>(root: string, measure: (page: Page) => Promise<Measured>) {
  // What runs this file has chosen React's much slower development build.
  process.env.NODE_ENV = 'production';
  const outDir = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
  try {
    await build({
      configFile: false,
      logLevel: 'error',
      root,
      base: './',
      plugins: [react(), tailwind(), cataloguePlugin()],
      build: { outDir, emptyOutDir: true, target: 'chrome140', chunkSizeWarningLimit: 9000 },
    });
    const browser = await openBrowser();
    const page = await browser.newPage({ viewport: { width: 1480, height: 860 } });
    // No server listens at this origin. A path is looked up in the build first, then in the public
    // folder, which is found relative to the working directory.
    await page.route(`${ORIGIN}/**`, (route) => {
      const { pathname } = new URL(route.request().url());
      const path = [outDir, 'src/renderer/public'].map((folder) => join(folder, pathname)).find(existsSync);
      // There is no web service.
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

/**
 * Four times give index 4 >> 1 = 2, the third smallest. An empty list gives `NaN`.
 */
export const middleOf = (times: number[]) =>
  times.toSorted((one, other) => one - other)[times.length >> 1] ?? NaN;
