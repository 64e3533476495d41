/*
 * Opens the like_hearts widget in a browser shared by the cases and drives it with likes and gifts
 * on a clock that the test moves forward. The canvas is read 700 ms after the events, while
 * pictures should be in flight, and at the end once they should be gone. Frame counts over 60
 * seconds before the first event and after the last picture check that an idle page requests
 * nothing.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { gift, streak } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('like_hearts');
});
afterAll(() => widgetBrowser.close());

const frameSize = { width: 360, height: 720 };

/** Runs in the page. Returns whether the canvas is empty. */
const isEmpty = (): boolean => {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
  const { data } = (canvas.getContext('2d') as CanvasRenderingContext2D).getImageData(
    0,
    0,
    canvas.width,
    canvas.height,
  );
  // A cleared pixel is 0 in all four channels, so one other byte means that something is drawn.
  return data.every((value) => value === 0);
};

test.each([
  ['with animations', {}, false],
  ['with reduced motion', { hasReducedMotion: true }, false],
  ['without pictures', { areMediaFilesMissing: true }, true],
])(
  'every like counts, hearts fly up, and then the page requests no more frames, %s',
  async (_, options, isCanvasEmpty) => {
    // The tags must come back as visible text: a label parsed as HTML would fail the match below.
    const query = { count: 'on', gifts: 'on', label: '<b>__proto__</b>' };
    const { page, sendEvent, advanceTime, countFramesAndAnimations, errors } = await widgetBrowser.open(
      'like_hearts',
      {
        needsPictureAndSound: true,
        ...frameSize,
        ...options,
        query,
      },
    );
    expect((await countFramesAndAnimations(60_000)).frames).toBe(0);
    await sendEvent('onTiktokLike', { sender: 'mia', count: 5000, totalLikeCount: 0 });
    // The pill must then read 5,000, neither 5,015 nor 4,000.
    await sendEvent('onTiktokLike', { sender: 'lou', count: 15, totalLikeCount: 4000 });
    await advanceTime(700);
    expect(await page.locator('.pill').innerText()).toMatch(/^<B>__PROTO__<\/B>\s*5,000$/);
    expect(await page.evaluate(isEmpty)).toBe(isCanvasEmpty);
    await advanceTime(9000);
    for (const step of streak(3)) await sendEvent('onTiktokGift', step);
    await sendEvent('onTiktokGift', gift({ image: 'art/gifts/rose.png' }));
    await advanceTime(700);
    expect(await page.evaluate(isEmpty)).toBe(isCanvasEmpty);
    await advanceTime(9000);
    expect(await page.evaluate(isEmpty)).toBe(true);
    expect(await countFramesAndAnimations(60_000)).toEqual({ frames: 0, endlessAnimations: 0 });
    expect(errors).toEqual([]);
  },
);
