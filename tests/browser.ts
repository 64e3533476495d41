import { type Browser, type BrowserContext, chromium } from 'playwright-core';
import { findBrowser } from '../scripts/browser.mjs';

let starting: Promise<Browser> | undefined;
let browser: Browser | undefined;

/** One browser for all files that a worker runs, one after the other: each closes the pages that it opened. */
export const openBrowser = async (): Promise<Browser> => {
  starting ??= chromium.launch({
    executablePath: findBrowser({ display: false }) ?? undefined,
    // The practice world's pictures come over HTTPS, with a certificate that only its launcher knows.
    args: ['--ignore-certificate-errors', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])],
  });
  return (browser = await starting);
};

export const openPages = (): BrowserContext[] => browser?.contexts() ?? [];

export const closePages = async (except: BrowserContext[] = []): Promise<void> => {
  const closing = openPages().filter((pages) => !except.includes(pages));
  await Promise.all(closing.map((pages) => pages.close()));
};
