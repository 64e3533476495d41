import { giftFireworks } from '../../../shared/widgets/giftFireworks.ts';
import {
  coinsOf,
  combo,
  find,
  loadImage,
  on,
  particles,
  pausePreviewOnlyWhen,
  preview,
  readSettings,
  sfx,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { explosion } from './explosion.ts';
import { burstLabels } from './label.ts';
import { launchPad } from './launchPad.ts';
import { type Rocket, rocketSky } from './rockets.ts';
import { JUMP, volley } from './shells.ts';

const DEMO_GAP_MS = 3400;

/** While somebody arranges the widget: stickers of the house, each with its worth */
const DEMO = [
  ['art/slots/gem.png', 30],
  ['art/hearts/pink.png', 5],
  ['art/slots/star.png', 199],
  ['art/slots/crown.png', 1500],
  ['art/hearts/winged.png', 60],
] as const;

const config = readSettings(giftFireworks);
const scale = config.scale / 100;
const field = particles(find<HTMLCanvasElement>('.sparks'), { max: 1100 });
const explode = explosion(field, find('.rays'));
const label = burstLabels(find('.labels'), { least: config.label, scale });
const gifts = combo();

let burstAt = -Infinity;
const burst = (rocket: Rocket): void => {
  burstAt = performance.now();
  const { tier, shell } = rocket;
  explode(rocket);
  if (!shell.isSilent) {
    sfx('firework_burst', {
      vol: 0.32 + 0.68 * tier,
      rate: 1.08 - 0.2 * tier + 0.06 * (Math.random() - 0.5),
      gap: shell.worth >= JUMP ? 140 : 350,
    });
  }
  label(rocket);
  pad.next();
};

const sky = rocketSky(find<HTMLCanvasElement>('.rockets'), { field, scale, burst });

const pad = launchPad({
  most: config.max,
  inTheAir: sky.inTheAir,
  launch(shell) {
    const { tier } = sky.launch(shell);
    if (shell.isSilent) return;
    sfx('firework_launch', { vol: 0.26 + 0.14 * tier, rate: 0.92 + 0.18 * Math.random(), gap: 240 });
  },
});

useAudio(['firework_launch', 'firework_burst']);
on('gift', (gift) => {
  const fresh = gifts.delta(gift);
  const coins = coinsOf(gift);
  if (coins === 0 || coins < config.min || fresh <= 0) return;
  void loadImage(gift.image);
  for (const shell of volley(gift, fresh)) pad.add(shell);
});

let shown = 0;
let demo: number | undefined;
const launchDemo = (): void => {
  const [picture, worth] = DEMO[shown % DEMO.length] ?? DEMO[0];
  const key = `demo${++shown}`;
  pad.add({ key, who: '', gift: '', picture, worth, count: 1, hasLabel: false, isSilent: true });
};
const playDemo = (): void => {
  launchDemo();
  demo = window.setTimeout(playDemo, DEMO_GAP_MS);
};

if (preview) {
  pausePreviewOnlyWhen(() => {
    const age = performance.now() - burstAt;
    return age > 200 && age < 500;
  });
  setTimeout(launchDemo, 500);
  repeatUnlessPaused(DEMO_GAP_MS, launchDemo);
} else {
  on('framing', ({ on: isFraming }) => {
    if (isFraming) demo ??= window.setTimeout(playDemo, 300);
    else {
      clearTimeout(demo);
      demo = undefined;
    }
  });
}
