import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from 'playwright-core';
import { limitFrameRateAndBlur } from '../local/desktop/pageScripts/limitFrameRateAndBlur.ts';
import { disableDrawing } from '../local/desktop/pageScripts/disableDrawing.ts';
import { disableAudio } from '../local/desktop/pageScripts/disableAudio.ts';
import { pauseEndlessAnimations } from '../local/desktop/pageScripts/pauseEndlessAnimations.ts';
import { findBrowser } from '../scripts/browser.mjs';
import { startPageServerAndGetBrowserSwitch } from './pageServer.ts';

let browserStart: Promise<Browser> | undefined;
let browser: Browser | undefined;

/**
 * Returns the browser that all test files of a worker share. Each file closes the pages that it has opened.
 */
export const openBrowser = async (): Promise<Browser> => {
  browserStart ??= startPageServerAndGetBrowserSwitch().then((hostRulesSwitch) =>
    chromium.launch({
      executablePath: findBrowser({ display: false }),
      // Ignore certificate errors: pages load pictures from the local services over HTTPS, and only launchers
      // trust the certificate of these services.
      args: [
        hostRulesSwitch,
        '--ignore-certificate-errors',
        ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
      ],
    }),
  );
  return (browser = await browserStart);
};

/** Opens a page that draws and plays nothing, such as a web source in the streaming software. */
export const openPageWithoutDrawingAndSound = async (options: BrowserContextOptions): Promise<Page> => {
  const page = await (await openBrowser()).newPage(options);
  await page.addInitScript(limitFrameRateAndBlur, 200);
  await page.addInitScript(disableDrawing);
  await page.addInitScript(disableAudio);
  await page.addInitScript(pauseEndlessAnimations);
  return page;
};

/**
 * A page that later tests can use again. Navigating an existing page takes half as long as opening a new one.
 */
export interface ReusablePage {
  page: Page;
  /** Resets the page, so that the next test finds nothing of this one. */
  reset(): Promise<void>;
}

const reusablePageByContext = new Map<BrowserContext, { kind: string; page: ReusablePage }>();
const idlePagesByKind = new Map<string, ReusablePage[]>();

/** Returns an idle page of this kind, or creates one. */
export const getReusablePage = async <P extends ReusablePage>(
  kind: string,
  createPage: () => Promise<P>,
): Promise<P> => {
  const idlePage = idlePagesByKind.get(kind)?.pop() as P | undefined;
  const reusablePage = idlePage ?? (await createPage());
  reusablePageByContext.set(reusablePage.page.context(), { kind, page: reusablePage });
  return reusablePage;
};

/** The most idle pages of a kind that stay open. Tests rarely need more at once, and each takes memory. */
const MAX_IDLE_PAGES_PER_KIND = 8;

export const releaseBrowserContext = async (context: BrowserContext): Promise<void> => {
  const reusablePage = reusablePageByContext.get(context);
  reusablePageByContext.delete(context);
  const idlePagesOfKind = idlePagesByKind.get(reusablePage?.kind ?? '') ?? [];
  if (!reusablePage || idlePagesOfKind.length >= MAX_IDLE_PAGES_PER_KIND) return context.close();
  try {
    await reusablePage.page.reset();
    idlePagesByKind.set(reusablePage.kind, [
      ...(idlePagesByKind.get(reusablePage.kind) ?? []),
      reusablePage.page,
    ]);
  } catch {
    await context.close();
  }
};

/** Returns the browser contexts that are in use, without those of idle pages. */
export const getContextsInUse = (): BrowserContext[] => {
  const idleContexts = new Set([...idlePagesByKind.values()].flat().map(({ page }) => page.context()));
  return browser?.contexts().filter((context) => !idleContexts.has(context)) ?? [];
};

export const releaseBrowserContexts = async (contextsToKeep: BrowserContext[] = []): Promise<void> => {
  await Promise.all(
    getContextsInUse()
      .filter((context) => !contextsToKeep.includes(context))
      .map(releaseBrowserContext),
  );
};
