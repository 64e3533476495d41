import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import tailwind from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { build } from 'vite';
import { cataloguePlugin } from '../../scripts/build/catalogue.mjs';
import { openBrowser } from '../../tests/browser.ts';

const ORIGIN = 'http://keys.test';

type Times = Record<'ours' | 'plain', number[]>;

const middleOf = (times: number[]) => times.toSorted((one, other) => one - other)[times.length >> 1] ?? NaN;

/** Builds the page in the folder, and has it time its own field by the `timeKeys` that it puts on its window. */
export async function measureKeys(root: string) {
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
    await page.route(`${ORIGIN}/**`, (route) => {
      const path = join(outDir, new URL(route.request().url()).pathname);
      // There is no web service.
      return existsSync(path) ? route.fulfill({ path }) : route.abort();
    });
    await page.goto(`${ORIGIN}/index.html`);
    await page.locator('input').waitFor();
    const { ours, plain } = await page.evaluate(() =>
      (window as unknown as { timeKeys: () => Promise<Times> }).timeKeys(),
    );
    await browser.close();
    return { middle: middleOf(ours), slowest: Math.max(...ours), bare: middleOf(plain) };
  } finally {
    rmSync(outDir, { recursive: true, force: true });
  }
}
