import { measureInBuiltPage, getMedian } from './measureInBuiltPage.ts';

type Times = Record<'keyPressTimes' | 'baselineTimes', number[]>;

/**
 * Builds and opens the page in the folder, and calls the page's global function `measureTypingResponseTimes`, which
 * measures its search field.
 */
export const measureTyping = (pageFolder: string) =>
  measureInBuiltPage(pageFolder, async (page) => {
    await page.locator('input').waitFor();
    const { keyPressTimes, baselineTimes } = await page.evaluate(() =>
      (
        window as unknown as { measureTypingResponseTimes: () => Promise<Times> }
      ).measureTypingResponseTimes(),
    );
    return {
      median: getMedian(keyPressTimes),
      slowest: Math.max(...keyPressTimes),
      baseline: getMedian(baselineTimes),
    };
  });
