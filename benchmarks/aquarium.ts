import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';
import { openOverlays } from '../tests/overlays/openOverlays.ts';
import { handFrames } from './measure/handFrames.ts';

const SWIMMERS = 60;
const PRICES = [1, 10, 30, 99, 199, 499, 999, 4999];

const overlays = await openOverlays('aquarium');
try {
  const { page, say, pass } = await overlays.open('aquarium', {
    isSeen: true,
    width: 720,
    height: 520,
    query: { max: SWIMMERS },
  });
  const frames = await handFrames(page);
  // The frame that was asked for before
  await pass(20);
  for (let i = 0; i < SWIMMERS; i++) {
    await say('onTiktokGift', gift({ sender: `viewer${i}`, coins: PRICES[i % PRICES.length] ?? 1 }));
  }
  await frames.run(120);
  const cost = await frames.cost(300);
  console.log(`aquarium: ${SWIMMERS} swimmers: ${cost.toFixed(2)} ms of script a frame`);
  if (!(cost < 6)) process.exitCode = 1;
} finally {
  await (await openBrowser()).close();
}
