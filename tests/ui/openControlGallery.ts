import type { Page } from 'playwright-core';
import { limitFrameRateAndBlur } from '../../local/desktop/pageScripts/limitFrameRateAndBlur.ts';
import { releaseBrowserContexts, openBrowser } from '../browser.ts';

export interface ControlGallery {
  /** Opens the gallery in a new browser window without any stored data. */
  open(options?: { hasReducedMotion?: boolean; width?: number; height?: number }): Promise<Page>;
  close(): Promise<void>;
}

/** Opens the gallery, a page that shows every control of the launcher. */
export async function openControlGallery(): Promise<ControlGallery> {
  const browser = await openBrowser();
  return {
    async open({ hasReducedMotion = true, width = 1440, height = 900 } = {}) {
      const context = await browser.newContext({
        viewport: { width, height },
        reducedMotion: hasReducedMotion ? 'reduce' : 'no-preference',
      });
      await context.addInitScript(limitFrameRateAndBlur, 40);
      const page = await context.newPage();
      await page.goto('http://gallery.test/gallery.html');
      await page.getByRole('heading', { name: 'Every control' }).waitFor();
      await page.evaluate(() => document.fonts.ready);
      return page;
    },
    close: () => releaseBrowserContexts(),
  };
}
