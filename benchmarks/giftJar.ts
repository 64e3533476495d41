import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';
import { openOverlays } from '../tests/overlays/openOverlays.ts';
import { handFrames } from './measure/handFrames.ts';

const TOKENS = 140;
/** They lie still soon after. */
const FRAMES = 60;

const overlays = await openOverlays('gift_jar');
try {
  const { page, say, pass } = await overlays.open('gift_jar', {
    isSeen: true,
    width: 420,
    height: 580,
    query: { cap: TOKENS, max: 40, empty: 'off' },
  });
  const frames = await handFrames(page);
  // All at once: the worst heap there is, and every token moves.
  for (let i = 0; i < TOKENS; i++) await say('onTiktokGift', gift({ sender: `viewer${i}` }));
  await pass(100);
  const cost = await frames.cost(FRAMES);
  console.log(`giftJar: ${TOKENS} tokens that all move: ${cost.toFixed(2)} ms of script a frame`);
  if (!(cost < 2)) process.exitCode = 1;
} finally {
  await (await openBrowser()).close();
}
