import { inBuiltPage, middleOf } from './builtPage.ts';

type Times = Record<'ours' | 'plain', number[]>;

/** Has the page in the folder time its own field by the `timeKeys` that it puts on its window. */
export const measureKeys = (root: string) =>
  inBuiltPage(root, async (page) => {
    await page.locator('input').waitFor();
    const { ours, plain } = await page.evaluate(() =>
      (window as unknown as { timeKeys: () => Promise<Times> }).timeKeys(),
    );
    return { middle: middleOf(ours), slowest: Math.max(...ours), bare: middleOf(plain) };
  });
