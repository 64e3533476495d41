import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium } from 'playwright-core';
import { findBrowser } from '../scripts/browser.mjs';

const ROUNDS = 25;

const folder = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
const blank = join(folder, 'blank.html');
writeFileSync(
  blank,
  '<!doctype html><meta charset="utf-8"><body style="background:#0c0c10;color:#fff">Zanderloop',
);

const browser = await chromium.launch({
  executablePath: findBrowser({ display: false }),
  args: ['--allow-file-access-from-files', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])],
});

/** From the moment at which the window begins to load, in ms. Each start has a fresh context: nothing is cached. */
async function firstFrame(file: string): Promise<number> {
  const context = await browser.newContext({ viewport: { width: 1480, height: 860 } });
  const page = await context.newPage();
  await page.goto(pathToFileURL(file).href);
  const time = await page.evaluate(
    () =>
      new Promise<number>((done) =>
        new PerformanceObserver((list) => {
          const paint = list.getEntriesByName('first-contentful-paint')[0];
          if (paint) done(paint.startTime);
        }).observe({ type: 'paint', buffered: true }),
      ),
  );
  await context.close();
  return time;
}

const median = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

try {
  const times = { launcher: [] as number[], blank: [] as number[] };
  // Taking turns, because the machine's load changes under them.
  for (let round = 0; round < ROUNDS; round++) {
    times.blank.push(await firstFrame(blank));
    times.launcher.push(await firstFrame(resolve('out/renderer/index.html')));
  }
  const [ours, bare] = [median(times.launcher), median(times.blank)];
  console.log(
    `first frame: the launcher's page after ${ours.toFixed(0)} ms, a blank one after ${bare.toFixed(0)} ms: ${(ours / bare).toFixed(2)} times`,
  );
  if (ours > bare * 1.5) process.exitCode = 1;
} finally {
  await browser.close();
  rmSync(folder, { recursive: true, force: true });
}
