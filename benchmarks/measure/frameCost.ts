import type { Page } from 'playwright-core';

/** Processor time of the page's thread for each frame, ms: other programs don't count, forced layouts do. */
export async function frameCost(page: Page, run: (frames: number) => void, frames: number): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const spent = async (): Promise<number> => {
    const { metrics } = await session.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? NaN) * 1000;
  };
  const before = await spent();
  await page.evaluate(run, frames);
  return ((await spent()) - before) / frames;
}
