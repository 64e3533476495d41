import type { Page } from 'playwright-core';

/**
 * How much processor time the page's main thread uses while `run` runs, in ms. This includes forced layouts,
 * but not other programs.
 */
export async function measureThreadTime(page: Page, run: () => Promise<unknown>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const getSpentTime = async (): Promise<number> => {
    const { metrics } = await session.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? NaN) * 1000;
  };
  const spentBefore = await getSpentTime();
  await run();
  return (await getSpentTime()) - spentBefore;
}

/** Like `measureThreadTime`, but returns the time for each of the frames that `run` draws in the page. */
export const measureFrameTime = async (
  page: Page,
  run: (frames: number) => void,
  frames: number,
): Promise<number> => (await measureThreadTime(page, () => page.evaluate(run, frames))) / frames;
