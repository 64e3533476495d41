import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from 'playwright-core';
import { drawLittle } from '../local/desktop/worlds/drawLittle.ts';
import { drawNothing } from '../local/desktop/worlds/drawNothing.ts';
import { playNothing } from '../local/desktop/worlds/playNothing.ts';
import { standStill } from '../local/desktop/worlds/standStill.ts';
import { findBrowser } from '../scripts/browser.mjs';
import { servePages } from './pageServer.ts';

let starting: Promise<Browser> | undefined;
let browser: Browser | undefined;

/** One browser for all files that a worker runs, one after the other: each closes the pages that it opened. */
export const openBrowser = async (): Promise<Browser> => {
  starting ??= servePages().then((pages) =>
    chromium.launch({
      executablePath: findBrowser({ display: false }),
      // The practice world's pictures come over HTTPS, with a certificate that only its launcher knows.
      args: [pages, '--ignore-certificate-errors', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])],
    }),
  );
  return (browser = await starting);
};

/** A page that no test looks at, as a browser source on the stream. */
export const openUnseen = async (options: BrowserContextOptions): Promise<Page> => {
  const page = await (await openBrowser()).newPage(options);
  await page.addInitScript(drawLittle, 200);
  await page.addInitScript(drawNothing);
  await page.addInitScript(playNothing);
  await page.addInitScript(standStill);
  return page;
};

/** A page that others can have after this test: sent to its next address, it costs half of what a new one does. */
export interface SharedPage {
  page: Page;
  /** Forgets all that it has shown */
  clear(): Promise<void>;
}

const shared = new Map<BrowserContext, { kind: string; page: SharedPage }>();
const resting = new Map<string, SharedPage[]>();

/** One that rests, or a new one where all of its kind are in use. */
export const takePage = async <P extends SharedPage>(kind: string, make: () => Promise<P>): Promise<P> => {
  const found = resting.get(kind)?.pop() as P | undefined;
  const taken = found ?? (await make());
  shared.set(taken.page.context(), { kind, page: taken });
  return taken;
};

/** No test opens more at once often enough to be worth their memory. */
const MOST_RESTING = 8;

export const closePage = async (pages: BrowserContext): Promise<void> => {
  const used = shared.get(pages);
  shared.delete(pages);
  const others = resting.get(used?.kind ?? '') ?? [];
  if (!used || others.length >= MOST_RESTING) return pages.close();
  try {
    await used.page.clear();
    resting.set(used.kind, [...(resting.get(used.kind) ?? []), used.page]);
  } catch {
    await pages.close();
  }
};

/** Those that rest don't count. */
export const openPages = (): BrowserContext[] => {
  const idle = new Set([...resting.values()].flat().map(({ page }) => page.context()));
  return browser?.contexts().filter((pages) => !idle.has(pages)) ?? [];
};

export const closePages = async (except: BrowserContext[] = []): Promise<void> => {
  await Promise.all(
    openPages()
      .filter((pages) => !except.includes(pages))
      .map(closePage),
  );
};
