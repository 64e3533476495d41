// Measures how soon the launcher page draws its first frame. The baseline is a blank page.
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium } from 'playwright-core';
import { findBrowser } from '../scripts/browser.mjs';
import { reportResult } from './measure/reportResult.ts';

const ROUNDS = 25;

const folder = mkdtempSync(join(tmpdir(), 'zanderloop-bench-'));
const blankPage = join(folder, 'blank.html');
writeFileSync(
  blankPage,
  '<!doctype html><meta charset="utf-8"><body style="background:#0c0c10;color:#fff">Zanderloop',
);

const browser = await chromium.launch({
  executablePath: findBrowser({ display: false }),
  args: ['--allow-file-access-from-files', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])],
});

/**
 * The time from the start of loading to the first frame, in ms. Each page is opened in a new browser context,
 * so that nothing is cached.
 */
async function measureFirstFrame(file: string): Promise<number> {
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

const getMedian = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

try {
  const times = { launcher: [] as number[], blank: [] as number[] };
  // Measure both in turns, because the computer's load changes.
  for (let round = 0; round < ROUNDS; round++) {
    times.blank.push(await measureFirstFrame(blankPage));
    times.launcher.push(await measureFirstFrame(resolve('out/renderer/index.html')));
  }
  const [launcherMs, blankMs] = [getMedian(times.launcher), getMedian(times.blank)];
  reportResult('firstFrame: the launcher page draws its first frame after', {
    value: launcherMs,
    // Nobody notices 50 ms, the time of three frames.
    limit: blankMs + 50,
    baseline: { 'a blank page': blankMs },
  });
} finally {
  await browser.close();
  rmSync(folder, { recursive: true, force: true });
}
