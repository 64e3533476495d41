import type { Page } from 'playwright-core';
import type { WidgetPage } from './openWidgetBrowser.ts';

/** Backgrounds behind a widget. `game` is a pattern of bright colors, like a busy game. */
export const BACKDROPS = {
  white: '#fff',
  black: '#000',
  game: 'repeating-conic-gradient(from 20deg at 30% 120%, #5fc96b 0 7deg, #3f9fd8 7deg 15deg, #f3d27a 15deg 19deg, #7a4fc0 19deg 27deg)',
} as const;

export interface Screenshot {
  label: string;
  picture: Buffer;
}

/** Takes a screenshot of a widget at each of these times, in ms from now. */
export const takeScreenshots = async (
  { page, advanceTime }: WidgetPage,
  screenshotTimesMs: readonly number[],
  backdrop: string = BACKDROPS.game,
): Promise<Screenshot[]> => {
  await page.evaluate((background) => {
    document.documentElement.style.background = background;
  }, backdrop);
  const screenshots: Screenshot[] = [];
  let elapsedMs = 0;
  for (const timeMs of screenshotTimesMs) {
    await advanceTime(timeMs - elapsedMs);
    elapsedMs = timeMs;
    screenshots.push({ label: `${timeMs} ms`, picture: await page.screenshot() });
  }
  return screenshots;
};

/** Saves screenshots as a single picture, with their labels. Each inner array is a row. */
export const saveContactSheet = async (
  emptyPage: Page,
  rows: readonly (readonly Screenshot[])[],
  file: string,
): Promise<void> => {
  await emptyPage.setContent(`<!doctype html><style>
    body { margin: 0; padding: 8px; background: #555; color: #fff; font: 12px sans-serif; width: max-content }
    div { display: flex; gap: 8px; margin-bottom: 8px }
    figure { margin: 0; width: min-content } img { display: block }
  </style>`);
  await emptyPage.evaluate(
    (screenshotRows) => {
      for (const row of screenshotRows) {
        const rowElement = document.createElement('div');
        for (const { label, picture } of row) {
          const figure = document.createElement('figure');
          const image = new Image();
          image.src = `data:image/png;base64,${picture}`;
          figure.append(image, label);
          rowElement.append(figure);
        }
        document.body.append(rowElement);
      }
    },
    rows.map((row) => row.map(({ label, picture }) => ({ label, picture: picture.toString('base64') }))),
  );
  await emptyPage.locator('body').screenshot({ path: file });
};
