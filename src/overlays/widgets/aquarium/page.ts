import type { GiftEvent } from '../../../shared/records/live.ts';
import { aquarium } from '../../../shared/widgets/aquarium.ts';
import {
  createRateLimit,
  compact,
  counter,
  createDesignBox,
  find,
  createFrameLoop,
  persistState,
  on,
  onLayout,
  popText,
  preview,
  prefersReducedMotion,
  replay,
  readSettings,
  sfx,
  t,
  tInto,
  createElement,
  useAudio,
} from '../../kit/kit.ts';
import { DEMO } from './demo.ts';
import { effects } from './effects.ts';
import { type Gain, ledger } from './ledger.ts';
import { clip, nameTags } from './nameTags.ts';
import { type Creature, school } from './school.ts';
import { CHEST, HEIGHT, SURFACE, WIDTH, clamp, sandY } from './tank.ts';
import { tankPicture } from './tankPicture.ts';
import { water } from './water.ts';

/** A single gift of so many coins makes a wave. */
const WAVE_COINS = 999;
const WAVE_GAP = 1.5;
/** The tier from which growing up is a great moment */
const BIG_TIER = 6;
const SPLASH_GAP_MS = 380;
/** Faster screens skip frames, and come to about 60 a second. */
const FRAME_SECONDS = 1 / 61;

const config = readSettings(aquarium);
const isCalm = prefersReducedMotion();
const pops = find('.pops');
const light = { flash: 0, sweep: -1 };
const sea = water(Math.random, isCalm);
const fx = effects(sea, {
  accent: config.color,
  paid: () => sfx('coin_land', { vol: 0.25, rate: 1.1 + 0.1 * Math.random(), gap: 700 }),
});
const fish = school({
  max: config.max,
  hasNames: config.names,
  isCalm,
  surfaceAt: sea.surfaceAt,
  splash(x, width) {
    fx.splash(x, width);
    sfx('splash', { vol: 0.45, rate: 0.95 + 0.12 * Math.random(), gap: SPLASH_GAP_MS });
  },
});
const book = ledger(fish.has);
const tags = config.names ? nameTags(config.color) : undefined;
const box = createDesignBox(find('.box'), { width: WIDTH, height: HEIGHT });
const buildTags = (scale: number): void => {
  for (const creature of fish.all()) tags?.build(creature, scale);
};
const picture = tankPicture(find<HTMLCanvasElement>('canvas'), {
  k: box.scale,
  accent: config.color,
  tags,
  hasChest: config.chest,
  isCalm,
  rebuilt: buildTags,
});

const checkHint = (): void => {
  find('.hint').classList.toggle('off', !fish.isEmpty());
};

const countCoins = counter(find('.cnt'), { format: compact, duration: 520 });
let chestTotal = 0;
let chestShown = 0;

const payChest = ({ x, y, state }: Creature, { coins, test }: Gain): void => {
  const isFalling = state === 'drop';
  fx.pay(x, isFalling ? SURFACE + 20 : y, coins, isFalling ? 0.35 : 0);
  if (test) {
    setTimeout(() => {
      popText(pops, `+${compact(coins)} ${t('common.test')}`, {
        x: CHEST.x,
        y: CHEST.bottom - CHEST.width - 4,
        rise: 30,
        dur: 1200,
        cls: 'tst',
        maxTexts: 6,
      });
    }, 700);
    return;
  }
  chestTotal += coins;
  const total = chestTotal;
  setTimeout(
    () => {
      // Coins of somebody who falls in take longer than those of the next gift.
      chestShown = Math.max(chestShown, total);
      countCoins(chestShown);
      replay(find('.pill'), 'bump');
    },
    isFalling ? 1050 : 720,
  );
};

const evoPops = new WeakMap<Creature, HTMLElement>();

const celebrate = (creature: Creature): void => {
  const { x, y, tier, species, test, name } = creature;
  const isBig = tier >= BIG_TIER;
  fx.sparkle(x, y, species.w, isBig);
  sfx('splash', { vol: isBig ? 0.8 : 0.5, rate: 1.06 - 0.03 * tier, gap: SPLASH_GAP_MS });
  evoPops.get(creature)?.remove();
  const headline = createElement('b', 'ink-text');
  const who = createElement('bdi', '', clip(name, 16));
  if (config.names) tInto(headline, 'aquarium.evolvedName', { name: who });
  else headline.textContent = t('aquarium.evolved');
  const kind = createElement('span', 'ink-text thin', t(species.name), test ? ` · ${t('common.test')}` : '');
  const pop = popText(pops, [headline, kind], {
    rise: 46,
    dur: 1700,
    cls: isBig ? 'evo big' : 'evo',
    maxTexts: 6,
  });
  if (!pop) return;
  evoPops.set(creature, pop);
  const half = 0.64 * pop.offsetWidth + 10;
  const left = 2 * half >= WIDTH ? WIDTH / 2 : clamp(x, half, WIDTH - half);
  pop.style.left = `${Math.round(left)}px`;
  pop.style.top = `${Math.round(Math.max(110, y - species.h / 2 - 22))}px`;
};

let lastWave = -9;

const makeWave = (x: number): void => {
  if (fish.now() - lastWave < WAVE_GAP) return;
  lastWave = fish.now();
  const dir = x > WIDTH / 2 ? 1 : -1;
  sea.startSwell(dir);
  light.sweep = 0;
  light.flash = isCalm ? 0.2 : 0.42;
  replay(find('.quake'), 'q');
  for (let i = 0; i < 26; i++) sea.bubblesAt(50 + 620 * Math.random(), sandY(400) - 10, 1, 7);
  fish.shove(dir);
  sfx('splash');
  sfx('alert_big', { vol: 0.55 });
};

const take = (gift: GiftEvent): void => {
  const gain = book.take(gift);
  if (!gain) return;
  const { creature, has } = fish.take(gain);
  if (has !== 'wiggled') tags?.build(creature, picture.scale());
  if (has === 'grown') celebrate(creature);
  if (has === 'wiggled')
    sea.bubblesAt(creature.x + 0.4 * creature.dir * creature.species.w, creature.y, 3, 4);
  checkHint();
  if (config.chest) payChest(creature, gain);
  if (gain.coins >= WAVE_COINS) makeWave(creature.x);
};

const mayBubble = createRateLimit(220);

const like = (count: number): void => {
  if (!mayBubble()) return;
  const bubbles = Math.min(6, 3 + Math.floor(1.5 * Math.log10(1 + Math.max(1, count || 1))));
  const x = 50 + 620 * Math.random();
  for (let i = 0; i < bubbles; i++) {
    sea.bubblesAt(x + (i - bubbles / 2) * 14, sandY(x) - 8 - 10 * i, 1, 9 + 4 * Math.random());
  }
  sfx('bubble_pop', { vol: 0.12, rate: 0.95 + 0.15 * Math.random(), gap: 3000 });
};

const showDemo = (): void => {
  for (const [i, [who, coins, x, y, dir]] of DEMO.entries()) {
    const key = `demo:${who}`;
    const creature = fish.join({ key, name: `@${who}`, tier: book.add(key, coins), test: false });
    fish.place(creature, { x, y, dir }, 4 + 0.6 * i);
    chestTotal += coins;
  }
  chestShown = chestTotal;
  countCoins(chestTotal);
  for (let i = 0; i < 10; i++) sea.bubblesAt(80 + 60 * i, 126 + 70 * (i % 4), 1, 5);
};

let sinceBubble = 0;

/** The air stone */
const bubble = (dt: number): void => {
  if (!isCalm || Math.random() < 0.5) sinceBubble += dt;
  if (sinceBubble < 0.32) return;
  sinceBubble = 0;
  sea.bubblesAt(261, sandY(260) - 10, 1, 3.4);
};

/** What a frame costs, for who measures the page */
const cost = { avg: 0, max: 0, n: 0, frames: 0 };

const measure = (ms: number): void => {
  if (++cost.frames <= 30) return;
  cost.n++;
  cost.avg += (ms - cost.avg) / Math.min(cost.n, 300);
  cost.max = Math.max(cost.max, ms);
};

let waited = 0;
let due = 0;
const loop = createFrameLoop(
  (seconds) => {
    waited += seconds;
    due += seconds;
    if (due < FRAME_SECONDS) return true;
    due %= FRAME_SECONDS;
    const dt = Math.min(0.05, waited);
    waited = 0;
    const began = performance.now();
    const wasEmpty = fish.isEmpty();
    light.flash = Math.max(0, light.flash - 1.4 * dt);
    if (light.sweep >= 0) light.sweep = light.sweep + dt / 0.9 > 1 ? -1 : light.sweep + dt / 0.9;
    sea.flow(dt);
    fish.swim(dt);
    bubble(dt);
    sea.rise(dt);
    fx.fly(dt);
    if (fish.isEmpty() !== wasEmpty) checkHint();
    picture.draw({ water: sea, school: fish, effects: fx, light }, dt);
    measure(performance.now() - began);
    return true;
  },
  { firstStepSeconds: 1 / 60, continuesAfterError: true },
);

Object.defineProperty(window, '__aqPerf', { get: () => ({ ...cost }) });
find('.plaque').hidden = !config.title.trim();
find('.plaque').textContent = config.title.trim();
find('.counter').hidden = !config.chest;
useAudio(['splash', 'bubble_pop', 'coin_land', 'alert_big']);
if (preview) showDemo();
checkHint();
// Names that were drawn before their face had come
onLayout(() => buildTags(picture.scale()));
on('gift', (gift) => gift && take(gift));
if (config.likes) on('like', (event) => event && like(event.count));
persistState({
  save: () => ({ book: book.tell(), fish: fish.tell(), chestTotal }),
  restore(told) {
    book.goOn(told.book);
    for (const one of fish.largest(told.fish)) fish.place(fish.join(one), one, 2);
    buildTags(picture.scale());
    chestTotal = chestShown = told.chestTotal;
    countCoins(chestTotal, true);
    checkHint();
  },
});
loop.wake();
