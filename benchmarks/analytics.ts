import type { Page } from 'playwright-core';
import { inBuiltPage, middleOf } from './measure/builtPage.ts';

const FRAMES = 120;
const MOST = 1.5;

interface Bench {
  timeOverview(): Promise<Record<'ours' | 'bare', number[]>>;
  show(isBare: boolean): void;
  frames(count: number): Promise<number[]>;
}
type BenchWindow = Window & Bench;

/** Over the chart and back, for as long as the frames are counted. */
async function framesUnderPointer(page: Page, isBare: boolean): Promise<number[]> {
  await page.evaluate((bare) => (window as unknown as BenchWindow).show(bare), isBare);
  const box = await page.getByRole('slider').boundingBox();
  if (!box) throw new Error('The chart is not there');
  let isOver = false;
  const counted = page
    .evaluate((count) => (window as unknown as BenchWindow).frames(count), FRAMES)
    .finally(() => (isOver = true));
  for (let step = 0; !isOver; step += 7) {
    const way = step % (2 * box.width);
    await page.mouse.move(box.x + Math.min(way, 2 * box.width - way), box.y + box.height / 2);
  }
  return counted;
}

const times = await inBuiltPage('benchmarks/analytics', async (page) => {
  await page.waitForFunction(() => 'timeOverview' in window);
  const { ours, bare } = await page.evaluate(() => (window as unknown as BenchWindow).timeOverview());
  const frames = { ours: [] as number[], bare: [] as number[] };
  for (let turn = 0; turn < 3; turn++) {
    frames.ours.push(...(await framesUnderPointer(page, false)));
    frames.bare.push(...(await framesUnderPointer(page, true)));
  }
  const mean = (lengths: number[]) => lengths.reduce((sum, length) => sum + length, 0) / lengths.length;
  return {
    painted: { ours: middleOf(ours), bare: middleOf(bare) },
    frames: { ours: mean(frames.ours), bare: mean(frames.bare) },
  };
});

const told = ({ ours, bare }: Record<'ours' | 'bare', number>) =>
  `${ours.toFixed(1)} ms, its bare elements ${bare.toFixed(1)} ms: ${(ours / bare).toFixed(2)} times (target ${MOST})`;
console.log(`Overview of 365 days, 120 streams and 67 games painted after ${told(times.painted)}`);
console.log(`A frame while the pointer moves over its chart takes ${told(times.frames)}`);
if (Object.values(times).some(({ ours, bare }) => ours > MOST * bare)) process.exitCode = 1;
