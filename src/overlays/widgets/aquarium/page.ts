/*
 * Connects live events to the aquarium picture. A gift first becomes a coin total for its viewer,
 * then a creature that joins, grows or wiggles, and then coins that fly to the chest; a large one
 * also starts a wave. Event handlers change the shared state, and the animation loop moves that
 * state forward and draws it. The parts are built in order of need: effects use the water, the
 * school uses both, and the coin totals ask the school who is present.
 */
import type { GiftEvent } from '../../../shared/records/live.ts';
import { aquarium } from '../../../shared/widgets/aquarium.ts';
import {
  createRateLimit,
  compact,
  counter,
  createScaledBox,
  find,
  createAnimationLoop,
  registerRestorableState,
  on,
  runNowAndOnResize,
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
import { DEMO_CREATURES } from './demoCreatures.ts';
import { createEffects } from './effects.ts';
import { type CoinContribution, createViewerCoinTotals } from './coinTotals.ts';
import { clip, createNameTags } from './nameTags.ts';
import { type Creature, createFishSchool } from './fishSchool.ts';
import { CHEST, DESIGN_HEIGHT, SURFACE_Y, DESIGN_WIDTH, clamp, sandY } from './tank.ts';
import { createTankPicture } from './tankPicture.ts';
import { createWater } from './water.ts';

/** A gift event that adds at least this many coins makes a big wave. */
const MIN_WAVE_COINS = 999;
const WAVE_GAP_SECONDS = 1.5;
/** From this tier on, a creature's growth is celebrated with larger effects. */
const BIG_TIER = 6;
const SPLASH_SOUND_GAP_MS = 380;
/** Screens with more than 60 frames a second skip some of them. */
const MIN_FRAME_SECONDS = 1 / 61;

const config = readSettings(aquarium);
const isMotionReduced = prefersReducedMotion();
const popupLayer = find('.pops');
/**
 * The loop hands this to the picture with each frame. A sweep of -1 means that none is running;
 * otherwise it is the progress from 0 to 1.
 */
const waveLight = { flashStrength: 0, sweep: -1 };
const water = createWater(Math.random, isMotionReduced);
const effects = createEffects(water, {
  accent: config.color,
  onCoinsLanded: () => sfx('coin_land', { vol: 0.25, rate: 1.1 + 0.1 * Math.random(), gap: 700 }),
});
const school = createFishSchool({
  maxCreatures: config.max,
  hasNames: config.names,
  isMotionReduced,
  surfaceAt: water.surfaceAt,
  onSplash(x, width) {
    effects.splash(x, width);
    sfx('splash', { vol: 0.45, rate: 0.95 + 0.12 * Math.random(), gap: SPLASH_SOUND_GAP_MS });
  },
});
const coinTotals = createViewerCoinTotals(school.has);
const nameTags = config.names ? createNameTags(config.color) : undefined;
const box = createScaledBox(find('.box'), { width: DESIGN_WIDTH, height: DESIGN_HEIGHT });
/**
 * With names turned off there are no name tags, and the optional call then does nothing.
 */
const redrawNameTags = (scale: number): void => {
  for (const creature of school.creatures()) nameTags?.redraw(creature, scale);
};
const tankPicture = createTankPicture(find<HTMLCanvasElement>('canvas'), {
  scale: box.scale,
  accent: config.color,
  nameTags,
  hasChest: config.chest,
  isMotionReduced,
  onRescale: redrawNameTags,
});

/**
 * The hint shows while the school is empty, so this must run after a change to the school, not
 * before it.
 */
const updateHint = (): void => {
  find('.hint').classList.toggle('off', !school.isEmpty());
};

const showChestCoins = counter(find('.cnt'), { format: compact, duration: 520 });
/**
 * Counts a gift at once. The shown total follows when the coins have landed, so the two differ
 * during a flight.
 */
let chestTotal = 0;
let shownChestTotal = 0;

/**
 * Test coins fly too, but return before the sum, so they never reach the chest total. For a
 * creature that is still falling, the coins start just below the surface and later, because its
 * own y may still be in the air.
 */
const payChest = ({ x, y, state }: Creature, { coins, test }: CoinContribution): void => {
  const isFalling = state === 'drop';
  effects.flyCoins(x, isFalling ? SURFACE_Y + 20 : y, coins, isFalling ? 0.35 : 0);
  if (test) {
    setTimeout(() => {
      popText(popupLayer, `+${compact(coins)} ${t('common.test')}`, {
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
  // Keeps the sum as it is at this gift. Say 100 coins come from a falling creature, and 200 ms
  // later 50 from a swimming one: the second timer shows 150 at 920 ms, and the first, at 1050 ms
  // with its 100, must leave that standing.
  const total = chestTotal;
  setTimeout(
    () => {
      // A gift's coins take longer to reach the chest while the creature is still falling in. So the next
      // gift's coins may have arrived first: never show a lower total again.
      shownChestTotal = Math.max(shownChestTotal, total);
      showChestCoins(shownChestTotal);
      replay(find('.pill'), 'bump');
    },
    isFalling ? 1050 : 720,
  );
};

/** The text above a creature that has just grown (evolved). */
const evoPops = new WeakMap<Creature, HTMLElement>();

const celebrateGrowth = (creature: Creature): void => {
  const { x, y, tier, species, test, name } = creature;
  const isBig = tier >= BIG_TIER;
  effects.sparkle(x, y, species.w, isBig);
  // The rate drops with the tier: 1.06 at tier 0, but 0.88 at tier 6.
  sfx('splash', { vol: isBig ? 0.8 : 0.5, rate: 1.06 - 0.03 * tier, gap: SPLASH_SOUND_GAP_MS });
  // A creature that grows twice in a short time would otherwise have two texts on top of each
  // other.
  evoPops.get(creature)?.remove();
  const headline = createElement('b', 'ink-text');
  // A `bdi` element isolates the direction of the name, so a right-to-left name can't reorder the
  // sentence around it.
  const nameElement = createElement('bdi', '', clip(name, 16));
  if (config.names) tInto(headline, 'aquarium.evolvedName', { name: nameElement });
  else headline.textContent = t('aquarium.evolved');
  const speciesElement = createElement(
    'span',
    'ink-text thin',
    t(species.name),
    test ? ` · ${t('common.test')}` : '',
  );
  const popup = popText(popupLayer, [headline, speciesElement], {
    rise: 46,
    dur: 1700,
    cls: isBig ? 'evo big' : 'evo',
    maxTexts: 6,
  });
  if (!popup) return;
  evoPops.set(creature, popup);
  // The width can be measured only now that the popup is on the page. The factor is above one half
  // to leave a margin: a popup 200 wide gives 138, so a creature at x = 50 gets its text at 138. A
  // text too wide for the tank goes to the middle, since the limits of the clamp would cross.
  const halfWidth = 0.64 * popup.offsetWidth + 10;
  const left =
    2 * halfWidth >= DESIGN_WIDTH ? DESIGN_WIDTH / 2 : clamp(x, halfWidth, DESIGN_WIDTH - halfWidth);
  popup.style.left = `${Math.round(left)}px`;
  // Near the surface the text stops at 110: y = 120 and a height of 80 would give 58.
  popup.style.top = `${Math.round(Math.max(110, y - species.h / 2 - 22))}px`;
};

/** When the last wave started, in seconds of the animation. */
let lastWave = -9;

const startWave = (x: number): void => {
  // Only the wave is left out during the gap; the caller has already counted the coins and updated
  // the creature.
  if (school.now() - lastWave < WAVE_GAP_SECONDS) return;
  lastWave = school.now();
  // The wave runs towards the side of the tank in which the creature is.
  const dir = x > DESIGN_WIDTH / 2 ? 1 : -1;
  water.startSwell(dir);
  waveLight.sweep = 0;
  waveLight.flashStrength = isMotionReduced ? 0.2 : 0.42;
  replay(find('.quake'), 'q');
  for (let i = 0; i < 26; i++) water.bubblesAt(50 + 620 * Math.random(), sandY(400) - 10, 1, 7);
  school.pushAll(dir);
  sfx('splash');
  sfx('alert_big', { vol: 0.55 });
};

/**
 * The school must take the contribution first, because the name tag, the celebration and the
 * flying coins all read the creature that it returns. A gift without a contribution changes
 * nothing.
 */
const handleGift = (gift: GiftEvent): void => {
  const contribution = coinTotals.addGift(gift);
  if (!contribution) return;
  const { creature, change } = school.handleGift(contribution);
  if (change !== 'wiggled') nameTags?.redraw(creature, tankPicture.scale());
  if (change === 'grown') celebrateGrowth(creature);
  if (change === 'wiggled')
    water.bubblesAt(creature.x + 0.4 * creature.dir * creature.species.w, creature.y, 3, 4);
  updateHint();
  if (config.chest) payChest(creature, contribution);
  if (contribution.coins >= MIN_WAVE_COINS) startWave(creature.x);
};

const canAddLikeBubbles = createRateLimit(220);

const handleLike = (count: number): void => {
  // Likes over the limit are dropped, not saved up for later.
  if (!canAddLikeBubbles()) return;
  // Grows with the logarithm of the count: 1 like gives 3 bubbles, 9 give 4, and 99 or more give
  // 6. A missing or zero count is treated as 1.
  const bubbles = Math.min(6, 3 + Math.floor(1.5 * Math.log10(1 + Math.max(1, count || 1))));
  const x = 50 + 620 * Math.random();
  for (let i = 0; i < bubbles; i++) {
    water.bubblesAt(x + (i - bubbles / 2) * 14, sandY(x) - 8 - 10 * i, 1, 9 + 4 * Math.random());
  }
  sfx('bubble_pop', { vol: 0.12, rate: 0.95 + 0.15 * Math.random(), gap: 3000 });
};

/**
 * Puts the creatures straight into the water and adds their coins itself, as no gift and so no
 * flight of coins takes place.
 */
const showDemo = (): void => {
  for (const [i, [who, coins, x, y, dir]] of DEMO_CREATURES.entries()) {
    const key = `demo:${who}`;
    const creature = school.add({
      key,
      name: `@${who}`,
      tier: coinTotals.addCoinsAndGetCreatureTier(key, coins),
      test: false,
    });
    school.placeSwimming(creature, { x, y, dir }, 4 + 0.6 * i);
    chestTotal += coins;
  }
  shownChestTotal = chestTotal;
  showChestCoins(chestTotal);
  for (let i = 0; i < 10; i++) water.bubblesAt(80 + 60 * i, 126 + 70 * (i % 4), 1, 5);
};

let secondsSinceBubble = 0;

/** Adds the bubbles of the air stone on the ground. */
const addAirStoneBubbles = (dt: number): void => {
  // With reduced motion about half of the frames count, so the mean gap between bubbles roughly
  // doubles.
  if (!isMotionReduced || Math.random() < 0.5) secondsSinceBubble += dt;
  if (secondsSinceBubble < 0.32) return;
  secondsSinceBubble = 0;
  water.bubblesAt(261, sandY(260) - 10, 1, 3.4);
};

/** How long it takes to draw a frame, in ms. Tests read it. */
const frameCost = { avg: 0, max: 0, n: 0, frames: 0 };

/**
 * The first 30 frames are left out. The average is exact for 300 samples and then follows newer
 * ones with a weight of 1/300: after 4 ms and 8 ms it is 4 + 4 / 2 = 6.
 */
const recordFrameCost = (ms: number): void => {
  if (++frameCost.frames <= 30) return;
  frameCost.n++;
  frameCost.avg += (ms - frameCost.avg) / Math.min(frameCost.n, 300);
  frameCost.max = Math.max(frameCost.max, ms);
};

/**
 * Two clocks: this one holds the full time since the last drawn frame, the next one only decides
 * when a frame is due.
 */
let secondsSinceFrame = 0;
let accumulatedSeconds = 0;
const loop = createAnimationLoop(
  (seconds) => {
    secondsSinceFrame += seconds;
    accumulatedSeconds += seconds;
    // At 120 calls a second, one call brings 0.0083 s, less than the 0.0164 s needed, so every
    // second call draws. At 60 each call is enough.
    if (accumulatedSeconds < MIN_FRAME_SECONDS) return true;
    // Keeping the remainder holds the pace on average, while the modulo prevents a burst of frames
    // after a long pause.
    accumulatedSeconds %= MIN_FRAME_SECONDS;
    // After a pause of two seconds the tank moves on by 0.05 s; the rest is dropped, so nothing
    // jumps.
    const dt = Math.min(0.05, secondsSinceFrame);
    secondsSinceFrame = 0;
    const startedAt = performance.now();
    const wasEmpty = school.isEmpty();
    // A full flash of 0.42 fades in 0.3 s, and the sweep below takes 0.9 s before it returns to
    // -1.
    waveLight.flashStrength = Math.max(0, waveLight.flashStrength - 1.4 * dt);
    if (waveLight.sweep >= 0)
      waveLight.sweep = waveLight.sweep + dt / 0.9 > 1 ? -1 : waveLight.sweep + dt / 0.9;
    // The surface moves first because the school looks up its height. Bubbles and effects come
    // after the school, whose splashes can add to them, and drawing comes last.
    water.updateSurface(dt);
    school.update(dt);
    addAirStoneBubbles(dt);
    water.updateBubbles(dt);
    effects.update(dt);
    // A creature can also leave without any event, so the loop has to notice it. The comparison
    // avoids touching the page in each frame.
    if (school.isEmpty() !== wasEmpty) updateHint();
    tankPicture.draw({ water, school, effects, light: waveLight }, dt);
    recordFrameCost(performance.now() - startedAt);
    return true;
  },
  { firstStepSeconds: 1 / 60, continuesAfterError: true },
);

// Hands out a copy, so a reader can't change the running figures.
Object.defineProperty(window, '__aqPerf', { get: () => ({ ...frameCost }) });
find('.plaque').hidden = !config.title.trim();
find('.plaque').textContent = config.title.trim();
find('.counter').hidden = !config.chest;
useAudio(['splash', 'bubble_pop', 'coin_land', 'alert_big']);
if (preview) showDemo();
updateHint();
// Draw the names again when their font has loaded.
runNowAndOnResize(() => redrawNameTags(tankPicture.scale()));
on('gift', (gift) => gift && handleGift(gift));
if (config.likes) on('like', (event) => event && handleLike(event.count));
registerRestorableState({
  // Saves the full total, so coins still in flight are not lost.
  save: () => ({ book: coinTotals.save(), fish: school.save(), chestTotal }),
  restore(saved) {
    coinTotals.restore(saved.book);
    for (const savedCreature of school.pickLargest(saved.fish))
      school.placeSwimming(school.add(savedCreature), savedCreature, 2);
    redrawNameTags(tankPicture.scale());
    // Both are set together, or an older, higher shown total would win over the restored one.
    chestTotal = shownChestTotal = saved.chestTotal;
    showChestCoins(chestTotal, true);
    updateHint();
  },
});
loop.wake();
