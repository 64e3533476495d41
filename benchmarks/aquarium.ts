// Measures how long the scripts of the widget "aquarium" need for each frame when it is full.
import { openBrowser } from '../tests/browser.ts';
import { gift } from '../tests/overlays/gifts.ts';
import { openOverlays } from '../tests/overlays/openOverlays.ts';
import { controlFrames } from './measure/handFrames.ts';

const FISH_COUNT = 60;
const PRICES = [1, 10, 30, 99, 199, 499, 999, 4999];

const overlays = await openOverlays('aquarium');
try {
  const { page, say, pass } = await overlays.open('aquarium', {
    isSeen: true,
    width: 720,
    height: 520,
    query: { max: FISH_COUNT },
  });
  const frameControl = await controlFrames(page);
  // Let the frame pass that the page had requested before.
  await pass(20);
  for (let i = 0; i < FISH_COUNT; i++) {
    await say('onTiktokGift', gift({ sender: `viewer${i}`, coins: PRICES[i % PRICES.length] ?? 1 }));
  }
  await frameControl.run(120);
  const frameMs = await frameControl.measure(300);
  console.log(`aquarium: ${FISH_COUNT} swimmers: ${frameMs.toFixed(2)} ms of script a frame`);
  if (!(frameMs < 6)) process.exitCode = 1;
} finally {
  await (await openBrowser()).close();
}
