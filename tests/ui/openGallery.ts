import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { vi } from 'vitest';
import { buildGallery } from '../../scripts/build/page.mjs';
import { findBrowser } from '../../scripts/browser.mjs';

const ORIGIN = 'http://gallery.test';

export interface Gallery {
  /** A fresh page in a window of its own, with nothing stored. */
  open(options?: { isStill?: boolean; width?: number; height?: number }): Promise<Page>;
  close(): Promise<void>;
}

/** Builds the page of all controls and shows it in a real browser. */
export async function openGallery(): Promise<Gallery> {
  // The page as it ships: tests would otherwise get React's slower one.
  vi.stubEnv('NODE_ENV', 'production');
  const folder = await mkdtemp(join(tmpdir(), 'zanderloop-gallery-'));
  const [browser] = await Promise.all([
    chromium.launch({
      executablePath: findBrowser({ display: false }) ?? undefined,
      args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
    }),
    buildGallery(folder),
  ]);
  vi.unstubAllEnvs();
  return {
    async open({ isStill = true, width = 1440, height = 900 } = {}) {
      const context = await browser.newContext({
        viewport: { width, height },
        reducedMotion: isStill ? 'reduce' : 'no-preference',
      });
      await context.route(`${ORIGIN}/**`, (route) =>
        route.fulfill({ path: join(folder, new URL(route.request().url()).pathname) }),
      );
      const page = await context.newPage();
      await page.goto(`${ORIGIN}/gallery.html`);
      await page.getByRole('heading', { name: 'Every control' }).waitFor();
      await page.evaluate(() => document.fonts.ready);
      return page;
    },
    async close() {
      await browser.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
