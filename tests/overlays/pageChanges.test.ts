import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { SceneElementWithUrl } from '../../src/shared/records/studio.ts';
import { releaseBrowserContexts, openBrowser } from '../browser.ts';
import { startTestWidgetServer } from './startTestWidgetServer.ts';

let server: Awaited<ReturnType<typeof startTestWidgetServer>>;
let webSource: Page;
beforeAll(async () => {
  server = await startTestWidgetServer('out/renderer/overlays');
  webSource = await (await openBrowser()).newPage({ viewport: { width: 400, height: 300 } });
});
afterAll(async () => {
  await releaseBrowserContexts();
  server.close();
});

const createItem = (id: string, src: string): SceneElementWithUrl => {
  const [width, height] = [400, 150];
  return { id, name: id, src, x: 200, y: 200, width, height, nativeWidth: width, nativeHeight: height };
};
const createGoal = (color: string) => createItem('goal', `/w/goal.html?color=%23${color}&t=abc`);
const createLabel = (text: string) => createItem('label', `/w/text_label.html?text=${text}&t=abc`);

/**
 * Records every picture that the page draws. Returns a function that ends the recording. That function
 * returns how much of each picture isn't white, from 0 to 1.
 */
async function recordPictures(page: Page) {
  const pictures: string[] = [];
  const devTools = await page.context().newCDPSession(page);
  devTools.on('Page.screencastFrame', ({ data, sessionId }) => {
    pictures.push(data);
    // The reply fails if the page has been closed meanwhile.
    devTools.send('Page.screencastFrameAck', { sessionId }).catch(() => {});
  });
  // The browser only sends a picture when something has changed. So let a dot blink all the time.
  await page.evaluate(() => {
    const dot = document.createElement('i');
    dot.style.cssText = 'position:fixed;left:0;top:0;width:1px;height:1px;background:#000';
    dot.animate([{ opacity: 0 }, { opacity: 1 }], { duration: 1000, iterations: Infinity });
    document.body.append(dot);
  });
  await devTools.send('Page.startScreencast', { format: 'png', everyNthFrame: 1 });
  return async () => {
    const previousCount = pictures.length;
    await expect.poll(() => pictures.length).toBeGreaterThan(previousCount + 10);
    await devTools.send('Page.stopScreencast');
    return page.evaluate(async (images) => {
      const canvas = new OffscreenCanvas(innerWidth, innerHeight);
      const context = canvas.getContext('2d', {
        willReadFrequently: true,
      }) as OffscreenCanvasRenderingContext2D;
      const coveredShares: number[] = [];
      for (const data of images) {
        const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0));
        context.drawImage(await createImageBitmap(new Blob([bytes])), 0, 0);
        const { data: points } = context.getImageData(0, 0, canvas.width, canvas.height);
        let coveredCount = 0;
        for (let i = 0; i < points.length; i += 4) if ((points[i + 1] ?? 0) < 200) coveredCount++;
        coveredShares.push(coveredCount / (points.length / 4));
      }
      return coveredShares;
    }, pictures);
  };
}

test.each([
  ['a setting of a widget changes', createGoal('ff0000'), createGoal('0000ff'), '.count'],
  ['the streamer changes to another scene', createGoal('0000ff'), createLabel('Next'), '.count'],
])('viewers never see an empty page while %s', async (_, itemBefore, itemAfter, selector) => {
  await webSource.goto(`${server.url}/overlay?t=abc`);
  server.showScene([itemBefore]);
  const findFrame = (src: string) => webSource.locator(`.el:not(.unseen) iframe[src="${src}"]`);
  await findFrame(itemBefore.src).waitFor();
  await webSource.frameLocator(`iframe[src="${itemBefore.src}"]`).locator(selector).waitFor();
  const stopRecording = await recordPictures(webSource);
  server.showScene([itemAfter]);
  await findFrame(itemAfter.src).waitFor();
  const coveredShares = await stopRecording();
  // Both widgets cover about the same area. If much less is covered, viewers see a gap between the two.
  expect(Math.min(...coveredShares)).toBeGreaterThan(
    0.5 * Math.min(coveredShares[0] ?? 0, coveredShares.at(-1) ?? 0),
  );
  expect(await webSource.locator('.el').count()).toBe(1);
});

test('viewers never see an empty page while another evening begins', async () => {
  const goal = createGoal('00ff00');
  await webSource.goto(`${server.url}/overlay?t=abc`);
  server.showScene([goal]);
  const count = webSource.frameLocator('.el:not(.unseen) iframe').locator('.count');
  await count.waitFor();
  server.sendMessage('tiktok:like', { sender: 'lou', count: 900, totalLikeCount: 0 });
  const expectTotal = (total: string) => expect.poll(() => count.textContent()).toBe(`${total} / 1,000`);
  await expectTotal('900');
  const stopRecording = await recordPictures(webSource);
  server.showScene([goal], 'tuesday');
  await expectTotal('0');
  const coveredShares = await stopRecording();
  expect(Math.min(...coveredShares)).toBeGreaterThan(
    0.5 * Math.min(coveredShares[0] ?? 0, coveredShares.at(-1) ?? 0),
  );
  expect(await webSource.locator('.el').count()).toBe(1);
});
