// Measures how long the scripts of the widget "aquarium" need for each frame when it is full.
import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';
import { openWidgetBrowser } from '../tests/overlays/openWidgetBrowser.ts';
import { takeOverAnimationFrames } from './measure/takeOverAnimationFrames.ts';
import { reportResult } from './measure/reportResult.ts';

const FISH_COUNT = 60;
const PRICES = [1, 10, 30, 99, 199, 499, 999, 4999];

const widgetBrowser = await openWidgetBrowser('aquarium');
try {
  const { page, sendEvent, advanceTime } = await widgetBrowser.open('aquarium', {
    needsPictureAndSound: true,
    width: 720,
    height: 520,
    query: { max: FISH_COUNT },
  });
  const frameControl = await takeOverAnimationFrames(page);
  // The page has already requested a frame from the browser. Let this frame run before measuring.
  await advanceTime(20);
  for (let i = 0; i < FISH_COUNT; i++) {
    await sendEvent('onTiktokGift', gift({ sender: `viewer${i}`, coins: PRICES[i % PRICES.length] ?? 1 }));
  }
  await frameControl.runFrames(120);
  reportResult(`aquarium: with ${FISH_COUNT} fish, the scripts of each frame take`, {
    value: await frameControl.measureFrameTime(300),
    limit: 6,
  });
} finally {
  await (await openBrowser()).close();
}
