import type { Locator, Page } from 'playwright-core';

/**
 * Returns how much of the visible element is blue, from 0 to 1. Puddle is blue, so this shows whether the 3D
 * model is drawn.
 */
export const measureBlueShare = async (page: Page, element: Locator): Promise<number> => {
  const screenshotBase64 = (await element.screenshot()).toString('base64');
  return page.evaluate(async (imageBase64) => {
    const picture = new Image();
    picture.src = `data:image/png;base64,${imageBase64}`;
    await picture.decode();
    const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
    context.drawImage(picture, 0, 0);
    const { data } = context.getImageData(0, 0, picture.width, picture.height);
    let bluePixelCount = 0;
    for (let i = 0; i < data.length; i += 4) if (data[i + 2]! > data[i]! + 60) bluePixelCount++;
    return bluePixelCount / (data.length / 4);
  }, screenshotBase64);
};
