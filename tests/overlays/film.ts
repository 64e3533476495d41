import type { Page } from 'playwright-core';
import type { WidgetPage } from './openOverlays.ts';

/** What a game may put behind a widget: the brightest, the darkest and a busy picture. */
export const BACKDROPS = {
  white: '#fff',
  black: '#000',
  game: 'repeating-conic-gradient(from 20deg at 30% 120%, #5fc96b 0 7deg, #3f9fd8 7deg 15deg, #f3d27a 15deg 19deg, #7a4fc0 19deg 27deg)',
} as const;

/** Style animations go by the real time. These are taken off it, and moved on together with the page's clock. */
const moveAnimations = (ms: number): void => {
  const known = ((window as unknown as { filmed?: WeakMap<Animation, number> }).filmed ??= new WeakMap());
  for (const animation of document.getAnimations()) {
    if (animation.playState === 'finished') continue;
    const at = (known.get(animation) ?? 0) + ms;
    known.set(animation, at);
    if (at >= Number(animation.effect?.getComputedTiming().endTime)) animation.finish();
    else {
      animation.pause();
      animation.currentTime = at;
    }
  }
};

export interface Frame {
  label: string;
  picture: Buffer;
}

/** Short enough for a bounce; a long hold takes longer ones, because each costs two trips to the browser. */
const stepOf = (ms: number): number => Math.min(100, Math.max(20, ms / 10));

/** Photographs a widget at each of these moments, in ms from now. */
export const film = async (
  { page, pass }: WidgetPage,
  moments: readonly number[],
  backdrop: string = BACKDROPS.game,
): Promise<Frame[]> => {
  await page.evaluate((background) => {
    document.documentElement.style.background = background;
  }, backdrop);
  const frames: Frame[] = [];
  let now = 0;
  await page.evaluate(moveAnimations, 0);
  for (const moment of moments) {
    const usual = stepOf(moment - now);
    while (now < moment) {
      const step = Math.min(usual, moment - now);
      await pass(step);
      await page.evaluate(moveAnimations, step);
      now += step;
    }
    frames.push({ label: `${moment} ms`, picture: await page.screenshot() });
  }
  return frames;
};

/** Lays photographs out on one sheet. */
export const contactSheet = async (
  page: Page,
  rows: readonly (readonly Frame[])[],
  file: string,
): Promise<void> => {
  await page.setContent(`<!doctype html><style>
    body { margin: 0; padding: 8px; background: #555; color: #fff; font: 12px sans-serif; width: max-content }
    div { display: flex; gap: 8px; margin-bottom: 8px }
    figure { margin: 0; width: min-content } img { display: block }
  </style>`);
  await page.evaluate(
    (sheet) => {
      for (const row of sheet) {
        const line = document.createElement('div');
        for (const { label, picture } of row) {
          const figure = document.createElement('figure');
          const image = new Image();
          image.src = `data:image/png;base64,${picture}`;
          figure.append(image, label);
          line.append(figure);
        }
        document.body.append(line);
      }
    },
    rows.map((row) => row.map(({ label, picture }) => ({ label, picture: picture.toString('base64') }))),
  );
  await page.locator('body').screenshot({ path: file });
};
