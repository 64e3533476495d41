import { coinFlip } from '../../../shared/widgets/coinFlip.ts';
import { COIN_COLORS } from '../../../shared/widgets/prizeColors.ts';
import {
  type GiftTriggerHit,
  type Outcome,
  burstPresets,
  createDesignBox,
  ease,
  fadeOut,
  find,
  fireOutcome,
  fitText,
  createFrameLoop,
  giftTrigger,
  createGoldStarBurst,
  isDark,
  mixHex,
  particles,
  prizes,
  prefersReducedMotion,
  replay,
  readSettings,
  sfx,
  shot,
  createShowQueue,
  createShowTimers,
  showWaitingViewers,
  shrinkToFit,
  stage,
  t,
  tInto,
  createElement,
  tween,
  useAudio,
} from '../../kit/kit.ts';
import { coin } from './coin.ts';
import { isNamed, labelOf, stakeCards } from './stakes.ts';
import { type Toss, TILT, drawToss, momentsOf, poseAt, resting, times } from './toss.ts';

/** ms */
const REVEAL = 420;
const RETURN = 300;
const PLATE = 140;
/** Between two flips, and before the scene leaves */
const BREATH = 320;
/** The coin's rise above the mat when it shows its face, design px */
const RISE = 36;

const config = readSettings(coinFlip);
const isStill = prefersReducedMotion();
const length = times(isStill);
const sides = [t('coin_flip.heads'), t('coin_flip.tails')] as const;
const stakes = prizes({ n: 2, min: 2, max: 2, demo: sides });
const colors = stakes.map(({ color }, i) => color || (COIN_COLORS[i] ?? COIN_COLORS[0]));

const scene = find('.scene');
const box = createDesignBox(find('.box'), {
  width: coinFlip.width,
  height: coinFlip.height,
  minScale: 0,
  frameShare: 0.985,
});
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const stars = createGoldStarBurst(field);
const body = coin();
const cards = stakeCards(stakes, sides, colors);
const rays = find('.wk-sunburst');
const flipper = find('.flipper');
const result = find('.result');
const plate = find('.plate');
const steps = createShowTimers();

interface Flip {
  hit: GiftTriggerHit;
  toss: Toss;
  startedAt: number;
  dropsIn: boolean;
}
let flip: Flip | undefined;
/** How the coin lies between flips: it keeps its face */
let spin = 0;
let outcome: Outcome | undefined;
let endTween = (): void => {};

const loop = createFrameLoop((_, now) => {
  if (!flip) return false;
  const { toss, startedAt, dropsIn } = flip;
  const ms = now - startedAt;
  body.put(poseAt(toss, ms, length, dropsIn));
  return ms < momentsOf(length, dropsIn).rest;
});

const clearResult = (): void => {
  outcome?.detachChip();
  outcome = undefined;
  result.hidden = true;
  result.classList.remove('out');
  rays.classList.remove('on');
  cards.clear();
  body.dull();
};

const begin = (hit: GiftTriggerHit, dropsIn: boolean): void => {
  steps.clear();
  endTween();
  clearResult();
  // Every surface draws the same, however long this flip has waited there.
  const toss = drawToss(
    stakes.map(({ weight }) => weight),
    hit.rng,
    spin,
    isStill,
  );
  spin = toss.to;
  flip = { hit, toss, startedAt: performance.now(), dropsIn };
  scene.classList.remove('held');
  if (dropsIn) {
    cards.enter();
    steps.schedule(720, cards.settle);
  }
  flipper.textContent = '';
  if (config.who && hit.who) {
    tInto(flipper, 'coin_flip.flips', { who: createElement('bdi', '', `@${hit.who}`) });
    fitText(flipper, 0.6);
    flipper.classList.add('on');
  }
  // By the clock and not by the last frame: a surface that nobody looks at draws none, and its prize counts too.
  const { launch, land, hop, rest } = momentsOf(length, dropsIn);
  steps.schedule(launch, launched);
  steps.schedule(land, () => {
    shot(find('.mat'), 'thump', 340);
    dust(1);
  });
  steps.schedule(hop, () => dust(0.5));
  steps.schedule(rest + 60, reveal);
  loop.wake();
};

const launched = (): void => {
  const whirr = sfx('coin_flip', { vol: 0.85 });
  // It ends in a crack of its own.
  if (whirr) steps.schedule(Math.min(length.flight - 250, 760), () => fadeOut(whirr, 120));
  // Its first hit falls on the touchdown.
  steps.schedule(length.flight - 25, () => sfx('coin_land', { vol: 0.9 }));
  const at = box.toScreen(210, 292);
  stars(at.x, at.y, {
    count: 6,
    colors: [config.color, '#fff3c4'],
    spread: 2.2,
    speed: [90, 190],
    gravity: 260,
    life: [380, 620],
    size: [10, 18],
  });
};

const dust = (share: number): void => {
  const at = box.toScreen(210, 298);
  for (const angle of [0, Math.PI]) {
    field.burst(at.x, at.y, {
      ...burstPresets.dust,
      angle,
      count: Math.round(10 * share),
      spread: 0.9,
      size: [3, 6],
    });
  }
};

const reveal = (): void => {
  if (!flip) return;
  const { hit, toss } = flip;
  const prize = stakes[toss.side];
  const color = colors[toss.side] ?? COIN_COLORS[0];
  if (!prize) return;
  endTween = tween(
    isStill ? 1 : REVEAL,
    (eased) =>
      body.put({
        ...resting(toss.to),
        y: -RISE * eased,
        tilt: TILT * (1 - eased),
        scale: 1 + 0.12 * eased,
        shadow: 1 - 0.55 * Math.min(1, eased),
      }),
    { ease: ease.outBack },
  );
  body.shine(toss.side);
  rays.style.setProperty('--c', color);
  rays.classList.add('on');
  cards.decide(toss.side);
  flipper.classList.remove('on');
  outcome = fireOutcome(config.wg, prize.action, { key: hit.key, sender: hit.who, test: hit.test });
  const plateAt = isStill ? 0 : PLATE;
  steps.schedule(plateAt, () => showResult(hit, toss, color));
  steps.schedule(plateAt + config.hold, finish);
};

const showResult = (hit: GiftTriggerHit, { side }: Toss, color: string): void => {
  const prize = stakes[side];
  const name = sides[side];
  if (!prize) return;
  result.hidden = false;
  result.style.setProperty('--c', color);
  const who = find('.who', result);
  who.textContent = '';
  if (config.who && hit.who) tInto(who, 'coin_flip.who', { who: createElement('bdi', '', `@${hit.who}`) });
  if (isNamed(prize, name)) who.append(who.textContent ? ' ' : '', createElement('b', '', name));
  who.hidden = who.textContent === '';
  fitText(who, 0.7);
  plate.textContent = labelOf(prize, name);
  plate.classList.toggle('dark', isDark(color));
  plate.classList.toggle('ink-text', isDark(color));
  shrinkToFit(plate, { start: 40, floor: 20, steps: 24 });
  replay(plate, 'wk-slam');
  outcome?.attachChip(find('.wk-ingame', result));

  const at = box.toScreen(210, 196);
  const light = mixHex(color, '#ffffff', 0.45, '#ffffff');
  field.burst(at.x, at.y, {
    ...burstPresets.confetti,
    count: 52,
    spread: 2.1,
    speed: [260, 560],
    gravity: 560,
    life: [1100, 1700],
    size: [7, 11],
    colors: [color, '#ffffff', config.color, light],
  });
  stars(at.x, at.y, { count: 10, speed: [180, 340], gravity: 200, life: [600, 900], size: [12, 22] });
  sfx('prize_win', { vol: 0.85 });
};

/** The coin lies down again, showing its face. */
const finish = (): void => {
  const toss = flip?.toss;
  if (!toss) return;
  result.classList.add('out');
  outcome?.detachChip();
  rays.classList.remove('on');
  cards.clear();
  const ms = isStill ? 1 : RETURN;
  endTween();
  endTween = tween(ms, (eased) =>
    body.put({
      ...resting(toss.to),
      y: -RISE * (1 - eased),
      tilt: TILT * eased,
      scale: 1.12 - 0.12 * eased,
      shadow: 0.45 + 0.55 * eased,
    }),
  );
  steps.schedule(ms, shows.finishShow);
};

const showQueued = (): void => showWaitingViewers(find('.wk-waiting'), shows.waitingTriggers());

const shows = createShowQueue<GiftTriggerHit>({
  canWait: config.queue,
  cycleMs: momentsOf(length, true).rest + 60 + REVEAL + config.hold + 400,
  exactCycleMs: momentsOf(length, false).rest + 60 + config.hold + (isStill ? 0 : BREATH + PLATE + RETURN),
  play(hit, follows) {
    if (follows) {
      showQueued();
      steps.schedule(isStill ? 0 : BREATH, () => begin(hit, false));
      return;
    }
    const dropsIn = !place.isVisible();
    if (dropsIn) {
      // The scene arrives empty.
      scene.classList.add('held');
      body.put({ ...resting(spin), scale: 0.01 });
    }
    place.show(() => begin(hit, dropsIn));
  },
  onIdle() {
    flip = undefined;
    steps.schedule(BREATH, () => {
      place.hide();
      steps.schedule(300, field.clear);
    });
  },
});

const place = stage(scene, { auto: config.auto, enterMs: 380, busy: shows.isBusy });

body.put(resting(spin));
useAudio(config.vol > 0 ? ['coin_flip', 'coin_land', 'prize_win'] : []);
giftTrigger(config, (hit) => {
  const hasRoom = shows.add(hit);
  showQueued();
  return hasRoom;
});
