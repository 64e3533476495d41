import type { Page } from 'playwright-core';

/** Processor time that the page's thread spends on this, ms: other programs don't count, forced layouts do. */
export async function threadTime(page: Page, run: () => Promise<unknown>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const spent = async (): Promise<number> => {
    const { metrics } = await session.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? NaN) * 1000;
  };
  const before = await spent();
  await run();
  return (await spent()) - before;
}

/** The same for each of the frames that are drawn by hand in the page. */
export const frameCost = async (page: Page, run: (frames: number) => void, frames: number): Promise<number> =>
  (await threadTime(page, () => page.evaluate(run, frames))) / frames;
