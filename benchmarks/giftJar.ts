import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';
import { openOverlays } from '../tests/overlays/openOverlays.ts';
import { frameCost } from './measure/frameCost.ts';

const TOKENS = 140;
/** They lie still soon after. */
const FRAMES = 60;

interface Bench {
  heard: Record<string, (event: unknown) => void>;
  runFrame(): void;
}

/** From here on display frames run by hand, 60 a second. */
const begin = (): void => {
  const bench = window as unknown as Bench;
  let steps: FrameRequestCallback[] = [];
  let now = performance.now();
  window.requestAnimationFrame = (step) => steps.push(step);
  bench.runFrame = () => {
    const due = steps;
    steps = [];
    now += 1000 / 60;
    for (const step of due) step(now);
  };
};

const drawFrames = (frames: number): void => {
  const { runFrame } = window as unknown as Bench;
  for (let frame = 0; frame < frames; frame++) runFrame();
};

const overlays = await openOverlays('gift_jar');
try {
  const { page, say, pass } = await overlays.open('gift_jar', {
    width: 420,
    height: 580,
    query: { cap: TOKENS, max: 40, empty: 'off' },
  });
  await page.evaluate(begin);
  // All at once: the worst heap there is, and every token moves.
  for (let i = 0; i < TOKENS; i++) await say('onTiktokGift', gift({ sender: `viewer${i}` }));
  await pass(100);
  const cost = await frameCost(page, drawFrames, FRAMES);
  console.log(`giftJar: ${TOKENS} tokens that all move: ${cost.toFixed(2)} ms of script a frame`);
  if (!(cost < 2)) process.exitCode = 1;
} finally {
  await (await openBrowser()).close();
}
