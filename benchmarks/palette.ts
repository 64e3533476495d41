import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import tailwind from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { build } from 'vite';
import { openBrowser } from '../tests/browser.ts';
import { cataloguePlugin } from '../scripts/build/catalogue.mjs';
import type { timeKeys } from './palette/main.tsx';

const MOST_MS = 4;
const ORIGIN = 'http://palette.test';

// What runs this file has chosen React's much slower development build.
process.env.NODE_ENV = 'production';
const outDir = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
try {
  await build({
    configFile: false,
    logLevel: 'error',
    root: 'benchmarks/palette',
    base: './',
    plugins: [react(), tailwind(), cataloguePlugin()],
    build: { outDir, emptyOutDir: true, target: 'chrome140', chunkSizeWarningLimit: 9000 },
  });
  const browser = await openBrowser();
  const page = await browser.newPage({ viewport: { width: 1480, height: 860 } });
  await page.route(`${ORIGIN}/**`, (route) =>
    route.fulfill({ path: join(outDir, new URL(route.request().url()).pathname) }),
  );
  await page.goto(`${ORIGIN}/index.html`);
  await page.getByRole('combobox').waitFor();
  const { ours, plain } = await page.evaluate(() =>
    (window as unknown as { timeKeys: typeof timeKeys }).timeKeys(12),
  );
  const middleOf = (times: number[]) => times.toSorted((one, other) => one - other)[times.length >> 1] ?? NaN;
  const [middle, slowest, bare] = [middleOf(ours), Math.max(...ours), middleOf(plain)];
  console.log(
    `palette: a keystroke with 90 commands takes ${middle.toFixed(1)} ms, the slowest ${slowest.toFixed(1)} ms; ready-made rows alone ${bare.toFixed(1)} ms: ${(middle / bare).toFixed(1)} times`,
  );
  if (slowest > MOST_MS) process.exitCode = 1;
  await browser.close();
} finally {
  rmSync(outDir, { recursive: true, force: true });
}
