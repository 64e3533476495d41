// Measures how long the scripts of the widget "gift jar" need for each frame while all its tokens move.
import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';
import { openWidgetBrowser } from '../tests/overlays/openWidgetBrowser.ts';
import { takeOverAnimationFrames } from './measure/takeOverAnimationFrames.ts';
import { reportResult } from './measure/reportResult.ts';

const TOKENS = 140;
/** How many frames are measured. After these, the tokens no longer move. */
const FRAMES = 60;

const widgetBrowser = await openWidgetBrowser('gift_jar');
try {
  const { page, sendEvent, advanceTime } = await widgetBrowser.open('gift_jar', {
    needsPictureAndSound: true,
    width: 420,
    height: 580,
    query: { cap: TOKENS, max: 40, empty: 'off' },
  });
  const frameControl = await takeOverAnimationFrames(page);
  // Send all gifts at once. This is the hardest case, because every token moves.
  for (let i = 0; i < TOKENS; i++) await sendEvent('onTiktokGift', gift({ sender: `viewer${i}` }));
  await advanceTime(100);
  reportResult(`giftJar: with ${TOKENS} moving tokens, the scripts of each frame take`, {
    value: await frameControl.measureFrameTime(FRAMES),
    limit: 2,
  });
} finally {
  await (await openBrowser()).close();
}
