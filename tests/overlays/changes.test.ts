/*
 * Films the overlay page in a real browser while its scene changes, and checks that no recorded
 * picture is nearly empty. All tests share one server and one page, and each test loads the page
 * again before it shows its own items. The old widget must be drawn before the film starts, and
 * the new one before it stops, so that the first and the last picture are fair measures for those
 * between them.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { SceneItem } from '../../src/shared/records/studio.ts';
import { closeContexts, openBrowser } from '../browser.ts';
import { openLinkServer } from './openLinkServer.ts';

let server: Awaited<ReturnType<typeof openLinkServer>>;
let source: Page;
beforeAll(async () => {
  server = await openLinkServer('out/renderer/overlays');
  source = await (await openBrowser()).newPage({ viewport: { width: 400, height: 300 } });
});
afterAll(async () => {
  await closeContexts();
  server.close();
});

const item = (id: string, src: string): SceneItem => {
  const [width, height] = [400, 150];
  return { id, name: id, src, x: 200, y: 200, width, height, nativeWidth: width, nativeHeight: height };
};
/**
 * `%23` is an encoded `#`. A bare `#` would begin the URL's fragment, and the color and `t` would
 * no longer be part of the query.
 */
const goal = (color: string) => item('goal', `/w/goal.html?color=%23${color}&t=abc`);
const label = (text: string) => item('label', `/w/text_label.html?text=${text}&t=abc`);

/** Every picture that the page makes, until the stop: how much of each isn't the white ground. */
async function film(page: Page) {
  const pictures: string[] = [];
  const line = await page.context().newCDPSession(page);
  // The listener is added before the screencast starts, so the first picture isn't missed. Chrome
  // holds back further pictures until earlier ones are acknowledged.
  line.on('Page.screencastFrame', ({ data, sessionId }) => {
    pictures.push(data);
    // The last one may come when the page has closed.
    line.send('Page.screencastFrameAck', { sessionId }).catch(() => {});
  });
  // Something moves all the time, or a page that rests would make no pictures.
  await page.evaluate(() => {
    const dot = document.createElement('i');
    dot.style.cssText = 'position:fixed;left:0;top:0;width:1px;height:1px;background:#000';
    dot.animate([{ opacity: 0 }, { opacity: 1 }], { duration: 1000, iterations: Infinity });
    document.body.append(dot);
  });
  await line.send('Page.startScreencast', { format: 'png', everyNthFrame: 1 });
  // More than ten further pictures must arrive before the film stops, so that it also covers the
  // time just after the change.
  return async () => {
    const last = pictures.length;
    await expect.poll(() => pictures.length).toBeGreaterThan(last + 10);
    await line.send('Page.stopScreencast');
    return page.evaluate(async (all) => {
      const canvas = new OffscreenCanvas(innerWidth, innerHeight);
      const pen = canvas.getContext('2d', { willReadFrequently: true }) as OffscreenCanvasRenderingContext2D;
      const shares: number[] = [];
      for (const data of all) {
        const bytes = Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0));
        pen.drawImage(await createImageBitmap(new Blob([bytes])), 0, 0);
        const { data: points } = pen.getImageData(0, 0, canvas.width, canvas.height);
        let drawn = 0;
        // `i + 1` is the green value. White has 255 there and doesn't count as drawn, while pure
        // red and pure blue have 0 and do.
        for (let i = 0; i < points.length; i += 4) if ((points[i + 1] ?? 0) < 200) drawn++;
        shares.push(drawn / (points.length / 4));
      }
      return shares;
    }, pictures);
  };
}

test.each([
  ['a widget changes', goal('ff0000'), goal('0000ff'), '.count'],
  ['another scene follows', goal('0000ff'), label('Next'), '.count'],
])('viewers always see something while %s', async (_, before, after, part) => {
  await source.goto(`${server.url}/overlay?t=abc`);
  server.show([before]);
  // Matches a frame only when its element isn't `.unseen`, so waiting for it means waiting until
  // viewers see it, not just until it is in the page.
  const frame = (src: string) => source.locator(`.el:not(.unseen) iframe[src="${src}"]`);
  await frame(before.src).waitFor();
  await source.frameLocator(`iframe[src="${before.src}"]`).locator(part).waitFor();
  const stop = await film(source);
  server.show([after]);
  await frame(after.src).waitFor();
  const shares = await stop();
  // One at a time draws about as much as the other.
  expect(Math.min(...shares)).toBeGreaterThan(0.5 * Math.min(shares[0] ?? 0, shares.at(-1) ?? 0));
  // The replaced element must be gone by now, not just hidden.
  expect(await source.locator('.el').count()).toBe(1);
});

test('viewers always see something while another evening begins', async () => {
  const board = goal('00ff00');
  await source.goto(`${server.url}/overlay?t=abc`);
  server.show([board]);
  const count = source.frameLocator('.el:not(.unseen) iframe').locator('.count');
  await count.waitFor();
  server.forward('tiktok:like', { sender: 'lou', count: 900, totalLikeCount: 0 });
  const isAt = (total: string) => expect.poll(() => count.textContent()).toBe(`${total} / 1,000`);
  await isAt('900');
  const stop = await film(source);
  // The item is the same as before, so only the count's return to 0 shows that the new evening has
  // arrived.
  server.show([board], 'tuesday');
  await isAt('0');
  const shares = await stop();
  // If the first picture is 20% drawn and the last 16%, each picture must be more than 8% drawn.
  expect(Math.min(...shares)).toBeGreaterThan(0.5 * Math.min(shares[0] ?? 0, shares.at(-1) ?? 0));
  expect(await source.locator('.el').count()).toBe(1);
});
