import type { Page } from 'playwright-core';
import { THEMES } from '../../src/shared/cosmetics.ts';
import { measureTextContrasts } from './measureTextContrasts.ts';
import { findTextLayoutFaults } from './findTextLayoutFaults.ts';

/** Sizes of the launcher's window. The last one is the second one at a zoom of 200 %. */
const WINDOW_SIZES = [
  { width: 1480, height: 860 },
  { width: 1100, height: 700 },
  { width: 550, height: 350 },
];

const SURFACES = ['stage', 'rail', 'panel', 'inset'] as const;

const getBrightness = (colour: string): number =>
  colour
    .split(' ')
    .reduce(
      (sum, value, channel) => sum + Number(value) ** 2.2 * ([0.2126, 0.7152, 0.0722][channel] ?? 0),
      0,
    );
/**
 * Returns the lightest colour that any theme has for this surface. The launcher's texts are light, so they
 * are hardest to read on it.
 */
const getLightestColor = (surface: (typeof SURFACES)[number]): string =>
  [...THEMES.values()]
    .map((theme) => theme[surface])
    .reduce((first, second) => (getBrightness(second) > getBrightness(first) ? second : first));
const LIGHTEST_SURFACES = SURFACES.map((surface) => [`--zl-${surface}`, getLightestColor(surface)] as const);

/** Waits until the page has updated its layout and all transitions have ended. */
const waitForLayout = (page: Page) =>
  page.evaluate(async () => {
    do await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    while (document.getAnimations().some((motion) => motion instanceof CSSTransition));
  });

/** High enough to show whole pages: the contrast can only be measured for visible texts. */
const WHOLE_PAGE_SIZE = { width: 1480, height: 2400 };

/** Finds texts that are hard to read with one of the themes. If a dialog is open, only its texts count. */
export async function findDimTexts(page: Page): Promise<string[]> {
  await page.setViewportSize(WHOLE_PAGE_SIZE);
  await page.evaluate((colours) => {
    for (const [name, value] of colours) document.documentElement.style.setProperty(name, value);
  }, LIGHTEST_SURFACES);
  await waitForLayout(page);
  const measureDimTexts = async () => (await measureTextContrasts(page)).filter(({ ratio }) => ratio < 4.5);
  let dimTexts = await measureDimTexts();
  // Measure again: a notification that closes during the first measurement would change the colours behind
  // the text.
  if (dimTexts.length > 0) dimTexts = await measureDimTexts();
  await page.setViewportSize(WINDOW_SIZES[0]!);
  return dimTexts.map(({ text, ratio }) => `${ratio.toFixed(1)}: ${text}`);
}

/**
 * Finds texts that don't fit at one of the window sizes, and texts that are hard to read with one of the
 * themes.
 */
export async function findPageFaults(page: Page) {
  const faults: Record<string, string[]> = {};
  for (const size of WINDOW_SIZES) {
    await page.setViewportSize(size);
    await waitForLayout(page);
    faults[`${size.width} wide`] = await findTextLayoutFaults(page);
  }
  faults['too dim'] = await findDimTexts(page);
  return Object.fromEntries(Object.entries(faults).filter(([, messages]) => messages.length > 0));
}
