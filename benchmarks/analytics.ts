// Measures how fast the page Analytics is drawn, at first and while the pointer moves over its chart. The
// baseline is the same HTML without React behind it.
import type { Page } from 'playwright-core';
import { measureInBuiltPage, getMedian } from './measure/measureInBuiltPage.ts';
import { reportResult } from './measure/reportResult.ts';

const FRAMES = 120;
const MAX_RATIO = 1.5;

interface BenchmarkPage {
  measureOverview(): Promise<Record<'measured' | 'baseline', number[]>>;
  showPage(isBaseline: boolean): void;
  measureFrames(count: number): Promise<number[]>;
}
type BenchmarkWindow = Window & BenchmarkPage;

/** Moves the pointer over the chart and back, and measures the frames meanwhile. */
async function measureFramesUnderPointer(page: Page, isBaseline: boolean): Promise<number[]> {
  await page.evaluate((baseline) => (window as unknown as BenchmarkWindow).showPage(baseline), isBaseline);
  const box = await page.getByRole('slider').boundingBox();
  if (!box) throw new Error('The chart is not visible');
  let isFinished = false;
  const frameTimes = page
    .evaluate((count) => (window as unknown as BenchmarkWindow).measureFrames(count), FRAMES)
    .finally(() => (isFinished = true));
  for (let step = 0; !isFinished; step += 7) {
    const offset = step % (2 * box.width);
    await page.mouse.move(box.x + Math.min(offset, 2 * box.width - offset), box.y + box.height / 2);
  }
  return frameTimes;
}

const times = await measureInBuiltPage('benchmarks/analytics', async (page) => {
  await page.waitForFunction(() => 'measureOverview' in window);
  const { measured, baseline } = await page.evaluate(() =>
    (window as unknown as BenchmarkWindow).measureOverview(),
  );
  const frames = { measured: [] as number[], baseline: [] as number[] };
  for (let turn = 0; turn < 3; turn++) {
    frames.measured.push(...(await measureFramesUnderPointer(page, false)));
    frames.baseline.push(...(await measureFramesUnderPointer(page, true)));
  }
  const mean = (durations: number[]) => durations.reduce((sum, length) => sum + length, 0) / durations.length;
  return {
    firstFrame: { measured: getMedian(measured), baseline: getMedian(baseline) },
    frames: { measured: mean(frames.measured), baseline: mean(frames.baseline) },
  };
});

for (const [sentenceStart, { measured, baseline }] of [
  ['the page with 365 days, 120 streams and 67 games is drawn after', times.firstFrame],
  ['while the pointer moves over the chart, a frame takes', times.frames],
] as const) {
  reportResult(`analytics: ${sentenceStart}`, {
    value: measured,
    limit: MAX_RATIO * baseline,
    baseline: { 'the same HTML without React': baseline },
  });
}
