import type { Page } from 'playwright-core';
import { THEMES } from '../../src/renderer/src/styles/launcherThemes.ts';
import { textContrasts } from './textContrasts.ts';
import { textFaults } from './textFaults.ts';

/** The last one is the second at 200 %. */
const SIZES = [
  { width: 1480, height: 860 },
  { width: 1100, height: 700 },
  { width: 550, height: 350 },
];

const SURFACES = ['stage', 'rail', 'panel', 'inset'] as const;

const brightness = (colour: string): number =>
  colour
    .split(' ')
    .reduce(
      (sum, value, channel) => sum + Number(value) ** 2.2 * ([0.2126, 0.7152, 0.0722][channel] ?? 0),
      0,
    );
/** Texts are light: what can be read on the lightest that a theme makes of each surface can be read under all themes. */
const lightest = (surface: (typeof SURFACES)[number]): string =>
  [...THEMES.values()]
    .map((theme) => theme[surface])
    .reduce((one, other) => (brightness(other) > brightness(one) ? other : one));
const HARDEST = SURFACES.map((surface) => [`--zl-${surface}`, lightest(surface)] as const);

/** The page arranges itself with the next frame, and what it moves takes one more, even without motion. */
const settle = (page: Page) =>
  page.evaluate(async () => {
    do await new Promise((frame) => requestAnimationFrame(() => setTimeout(frame)));
    while (document.getAnimations().some((motion) => motion instanceof CSSTransition));
  });

/** Texts without room, in each size of the window, and texts too dim to read under any theme. */
export async function lookAt(page: Page) {
  const faults: Record<string, string[]> = {};
  for (const size of SIZES) {
    await page.setViewportSize(size);
    await settle(page);
    faults[`${size.width} wide`] = await textFaults(page);
  }
  await page.setViewportSize(SIZES[0]!);
  await page.evaluate((colours) => {
    for (const [name, value] of colours) document.documentElement.style.setProperty(name, value);
  }, HARDEST);
  await settle(page);
  const measure = async () => (await textContrasts(page)).filter(({ ratio }) => ratio < 4.5);
  let dim = await measure();
  // A notice that goes while the page is measured leaves its shade on what lay below it.
  if (dim.length > 0) dim = await measure();
  faults['too dim'] = dim.map(({ text, ratio }) => `${ratio.toFixed(1)}: ${text}`);
  return Object.fromEntries(Object.entries(faults).filter(([, found]) => found.length > 0));
}
