import { giftFireworks } from '../../../shared/widgets/giftFireworks.ts';
import {
  coinsOf,
  combo,
  find,
  loadImage,
  on,
  particles,
  setPreviewPauseCondition,
  preview,
  readSettings,
  sfx,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { createExplosion } from './explosion.ts';
import { createBurstLabels } from './burstLabels.ts';
import { createRocketLaunchQueue } from './rocketLaunchQueue.ts';
import { type Rocket, createRocketLayer } from './rocketLayer.ts';
import { JUMP, distributeGiftsAmongRockets } from './rocketGifts.ts';

const DEMO_GAP_MS = 3400;

/** Pictures and their worth in diamonds, for the demo while the streamer arranges the widget. */
const DEMO = [
  ['art/slots/gem.png', 30],
  ['art/hearts/pink.png', 5],
  ['art/slots/star.png', 199],
  ['art/slots/crown.png', 1500],
  ['art/hearts/winged.png', 60],
] as const;

const config = readSettings(giftFireworks);
const scale = config.scale / 100;
const particleField = particles(find<HTMLCanvasElement>('.sparks'), { max: 1100 });
const showExplosion = createExplosion(particleField, find('.rays'));
const showLabel = createBurstLabels(find('.labels'), { minWorth: config.label, scale });
const giftCounter = combo();

let lastBurstAt = -Infinity;
const handleBurst = (rocket: Rocket): void => {
  lastBurstAt = performance.now();
  const { tier, gift } = rocket;
  showExplosion(rocket);
  if (!gift.isSilent) {
    sfx('firework_burst', {
      vol: 0.32 + 0.68 * tier,
      rate: 1.08 - 0.2 * tier + 0.06 * (Math.random() - 0.5),
      gap: gift.worth >= JUMP ? 140 : 350,
    });
  }
  showLabel(rocket);
  rocketLaunchQueue.scheduleNextLaunch();
};

const rocketLayer = createRocketLayer(find<HTMLCanvasElement>('.rockets'), {
  particleField,
  scale,
  onBurst: handleBurst,
});

const rocketLaunchQueue = createRocketLaunchQueue({
  maxFlying: config.max,
  getFlyingCount: rocketLayer.getFlyingCount,
  launch(gift) {
    const { tier } = rocketLayer.launch(gift);
    if (gift.isSilent) return;
    sfx('firework_launch', { vol: 0.26 + 0.14 * tier, rate: 0.92 + 0.18 * Math.random(), gap: 240 });
  },
});

useAudio(['firework_launch', 'firework_burst']);
on('gift', (gift) => {
  const newGiftCount = giftCounter.delta(gift);
  const coins = coinsOf(gift);
  if (coins === 0 || coins < config.min || newGiftCount <= 0) return;
  void loadImage(gift.image);
  for (const rocketGift of distributeGiftsAmongRockets(gift, newGiftCount)) rocketLaunchQueue.add(rocketGift);
});

let demoCount = 0;
let demoTimer: number | undefined;
const launchDemo = (): void => {
  const [picture, worth] = DEMO[demoCount % DEMO.length] ?? DEMO[0];
  const senderAndGiftKey = `demo${++demoCount}`;
  rocketLaunchQueue.add({
    senderAndGiftKey,
    who: '',
    giftName: '',
    picture,
    worth,
    count: 1,
    hasLabel: false,
    isSilent: true,
  });
};
const playDemo = (): void => {
  launchDemo();
  demoTimer = window.setTimeout(playDemo, DEMO_GAP_MS);
};

if (preview) {
  setPreviewPauseCondition(() => {
    const age = performance.now() - lastBurstAt;
    return age > 200 && age < 500;
  });
  setTimeout(launchDemo, 500);
  repeatUnlessPaused(DEMO_GAP_MS, launchDemo);
} else {
  on('framing', ({ on: isFraming }) => {
    if (isFraming) demoTimer ??= window.setTimeout(playDemo, 300);
    else {
      clearTimeout(demoTimer);
      demoTimer = undefined;
    }
  });
}
