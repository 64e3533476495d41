import type { Page } from 'playwright-core';
import { drawLittle } from '../../local/desktop/worlds/drawLittle.ts';
import { closeContexts, openBrowser } from '../browser.ts';

export interface Gallery {
  /** A fresh page in a window of its own, with nothing stored. */
  open(options?: { isStill?: boolean; width?: number; height?: number }): Promise<Page>;
  close(): Promise<void>;
}

/** Shows the page of all controls in a real browser. */
export async function openGallery(): Promise<Gallery> {
  const browser = await openBrowser();
  return {
    async open({ isStill = true, width = 1440, height = 900 } = {}) {
      const context = await browser.newContext({
        viewport: { width, height },
        reducedMotion: isStill ? 'reduce' : 'no-preference',
      });
      await context.addInitScript(drawLittle, 40);
      const page = await context.newPage();
      await page.goto('http://gallery.test/gallery.html');
      await page.getByRole('heading', { name: 'Every control' }).waitFor();
      await page.evaluate(() => document.fonts.ready);
      return page;
    },
    close: () => closeContexts(),
  };
}
