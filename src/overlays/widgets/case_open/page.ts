/*
 * Runs the case opening: a gift that meets the trigger enters a queue, the stage appears, the
 * chest may open, the strip of cards spins, and the banner names the prize. The prize is drawn
 * before anything moves, and the strip is then steered to the card at WINNER_INDEX. Timers decide
 * when each phase ends, while the animation loop just draws the strip from the shared `spin` and
 * `stripOffset`. When the hold time is over, finishAnimation gives the queue its turn again.
 */
import { RARITIES } from '../../../shared/widgets/prizeColors.ts';
import { CASE_PRIZES, caseOpen as widget } from '../../../shared/widgets/caseOpen.ts';
import {
  type GiftTriggerHit,
  type ActionStatusDisplay,
  createRateLimit,
  confetti,
  find,
  fireActionAndShowStatus,
  fitText,
  createAnimationLoop,
  giftTrigger,
  isDark,
  loadImage,
  runNowAndOnResize,
  particles,
  prizes as readPrizes,
  replay,
  seedFrom,
  readSettings,
  sfx,
  createAnimationQueue,
  createTimerGroup,
  shrinkToFit,
  stage,
  t,
  tInto,
  createElement,
  tick,
  useAudio,
} from '../../kit/kit.ts';
import { createCardStrip, createCasePrizes } from './cards.ts';
import { getPrizeCaseSizes } from './layout.ts';
import {
  SETTLE_MS,
  WINNER_INDEX,
  type CardStripMovement,
  pickCaseSpinResult,
  getCardStripOffset,
} from './spin.ts';

/** How long the chest is shown before the reel starts, in ms. */
const CHEST_MS = 1000;
/** The speed of the strip at which the clicks of the cards are loudest, in px per second. */
const FULL_CLICK_SPEED = 2600;
/** The effects are designed for a reel of this height, in px, and scaled for others. */
const DESIGN_REEL_HEIGHT = 130;
/** The sound for each rarity. */
const REVEAL_SOUNDS = ['common', 'common', 'rare', 'rare', 'legendary', 'legendary'] as const;

const config = readSettings(widget);
const prizes = createCasePrizes(readPrizes({ n: config.n, demo: CASE_PRIZES.map((key) => t(key)) }));
/**
 * Taken from the finished prizes, where odds that are all 0 have become 1. The order must stay
 * that of `prizes`, because the winner's index is used for both.
 */
const weights = prizes.map((prize) => prize.weight);

const root = find('.case');
const title = find('.title');
const reelFrame = find('.stand');
const reel = find('.reel');
const strip = find('.strip');
const chest = find('.chest');
const chestRays = find('.chestRays');
const banner = find('.banner');
const plate = find('.plate');
const prizeText = find('.prize');
const winRays = find('.win');
root.style.setProperty('--c', config.accent);
root.classList.add('wk-scope');
const { cards, setPrize: setCardPrize, fitNames: fitCardNames } = createCardStrip(strip, prizes);
const timers = createTimerGroup();

let sizes = getPrizeCaseSizes(window.innerWidth, window.innerHeight, config.title !== '');
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), {
  // A function rather than a number, so that effects follow `sizes` after a resize.
  scale: () => sizes.reel / DESIGN_REEL_HEIGHT,
});

let stripOffset = 0;
/**
 * Undefined while the strip stands still, which also ends the drawing loop.
 */
let spin: { path: CardStripMovement; startedAt: number } | undefined;
let statusDisplay: ActionStatusDisplay | undefined;

const applyOffset = (): void => {
  strip.style.transform = `translateX(${stripOffset.toFixed(2)}px)`;
};

/** Returns the distance from one card to the next, in px. */
const getCardPitch = (): number =>
  (cards[1]?.offsetLeft ?? 0) - (cards[0]?.offsetLeft ?? 0) || 1.07 * sizes.card;

/**
 * At high speed cards pass faster than this, and the clicks in between are dropped.
 */
const canClick = createRateLimit(42);
/** Plays the sound of a card that passes the marker. `strength` is from 0 to 1. */
const playClick = (strength: number): void => {
  if (config.tick) tick(strength, { type: 'square', freq: 1500 + 900 * strength, len: 0.032, vol: 0.55 });
};

/** Returns the index of the card under the marker. */
const cardUnder = (): number =>
  Math.round((reel.clientWidth / 2 - stripOffset - sizes.card / 2) / getCardPitch());

let lastMarkedCard: number | undefined;
// This loop only draws. The result comes from a timer, because a hidden page draws no frames.
const loop = createAnimationLoop((seconds, now) => {
  if (!spin) return false;
  const previousOffset = stripOffset;
  stripOffset = getCardStripOffset(spin.path, now - spin.startedAt, config.spin);
  applyOffset();
  // The card whose center is nearest to the marker. With a reel of 600 px, cards of 94 px, a pitch
  // of 100 px and an offset of -1000, that is (300 + 1000 - 47) / 100 = 12.53, so card 13.
  const markedCard = cardUnder();
  // The first frame of a spin has no previous card and stays silent. The limiter comes last, so it
  // is asked only when the card has changed.
  if (lastMarkedCard !== undefined && markedCard !== lastMarkedCard && canClick()) {
    const speed = Math.abs(stripOffset - previousOffset) / Math.max(0.001, seconds);
    // At 1300 px per second the strength is 0.5. The floor of 0.15 keeps the last slow clicks
    // audible.
    playClick(Math.min(1, Math.max(0.15, speed / FULL_CLICK_SPEED)));
  }
  lastMarkedCard = markedCard;
  return now - spin.startedAt < config.spin + SETTLE_MS;
});

/** Returns a point of an element in px of the page. `x` and `y` are from 0 to 1. */
const getPoint = (element: Element, x: number, y: number): [number, number] => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return [left + x * width, top + y * height];
};

const openChest = (): void => {
  // Lifted again after CHEST_MS, the moment at which startSpin sets the strip in motion.
  reel.classList.add('hushed');
  chest.classList.remove('wiggle', 'open', 'out');
  replay(chest, 'in');
  timers.schedule(330, () => chest.classList.add('wiggle'));
  timers.schedule(700, () => {
    chest.classList.add('open');
    chestRays.classList.add('on');
    sfx('chest_open');
    particleField.burst(...getPoint(chest, 0.5, 0.32), {
      kind: 'star',
      count: 14,
      spread: 1.2 * Math.PI,
      speed: [200, 440],
      size: [7, 13],
      life: [550, 950],
      gravity: 420,
      colors: ['#ffd75e', '#fff3c4', '#ffffff'],
    });
    particleField.burst(...getPoint(chest, 0.5, 0.4), {
      kind: 'coin',
      count: 9,
      spread: 0.9 * Math.PI,
      speed: [180, 360],
      size: [11, 17],
      life: [700, 1100],
      gravity: 900,
    });
  });
  timers.schedule(CHEST_MS, () => {
    chest.classList.add('out');
    chestRays.classList.remove('on');
    reel.classList.remove('hushed');
  });
  // The classes stay on for another 300 ms after `out` is added, so the chest can leave before it
  // is reset.
  timers.schedule(CHEST_MS + 300, () => chest.classList.remove('in', 'wiggle', 'open', 'out'));
};

const fitPrize = (): void => {
  // Before the first result there is no text to fit, but the resize handler already calls this.
  if (!prizeText.textContent) return;
  const size = 0.52 * sizes.banner;
  shrinkToFit(prizeText, { start: size, floor: size / 2 });
};

const clearResult = (): void => {
  statusDisplay?.detachStatusChip();
  banner.classList.remove('up');
  winRays.classList.remove('on');
  reelFrame.classList.remove('won');
  cards[WINNER_INDEX]?.classList.remove('winner');
};

const showResult = (hit: GiftTriggerHit, winnerIndex: number): void => {
  // Scheduled before the early return below, so that the queue goes on even if there is no prize
  // to show.
  timers.schedule(config.hold, () => {
    clearResult();
    animationQueue.finishAnimation();
  });
  const prize = prizes[winnerIndex];
  const card = cards[WINNER_INDEX];
  if (!prize || !card) return;
  const { key, test, who: sender } = hit;
  // The prize's action is requested when the result appears, not when the spin starts.
  statusDisplay = fireActionAndShowStatus(config.wg, prize.action, { key, test, sender });

  const { name } = RARITIES[prize.rarity] ?? RARITIES[0];
  plate.style.setProperty('--c', prize.color);
  const isDarkColor = isDark(prize.color);
  plate.classList.toggle('dark', isDarkColor);
  prizeText.classList.toggle('ink-text', isDarkColor);
  prizeText.textContent = prize.text;
  find('.tier').textContent = t(name);
  const viewerElement = find('.who');
  viewerElement.hidden = !config.who || !hit.who;
  viewerElement.textContent = '';
  tInto(viewerElement, 'case_open.who', { who: createElement('bdi', '', `@${hit.who}`) });
  const actionChip = find('.wk-ingame');
  actionChip.classList.toggle('awaited', statusDisplay.isActionRequested);
  statusDisplay.attachStatusChip(actionChip);
  fitText(viewerElement, 0.5);
  banner.classList.add('up');
  fitPrize();

  reelFrame.classList.add('won');
  card.classList.add('winner');
  // Called without the limiter, so the final click sounds even right after another one.
  playClick(1);
  sfx(`reveal_${REVEAL_SOUNDS[prize.rarity] ?? 'common'}`);
  // The celebration grows with the rarity: from 2 there are rays and stars, from 3 also confetti,
  // and from 4 there are 26 stars instead of 14.
  if (prize.rarity < 2) return;
  winRays.style.setProperty('--c-lit', prize.color);
  winRays.classList.add('on');
  particleField.burst(...getPoint(card, 0.5, 0.42), {
    kind: 'star',
    count: prize.rarity >= 4 ? 26 : 14,
    speed: [220, 520],
    size: [6, 12],
    life: [600, 1100],
    gravity: 300,
    colors: [prize.color, '#ffffff', '#ffd75e'],
  });
  if (prize.rarity < 3) return;
  const colors = [prize.color, '#fff', '#ffc45e'];
  confetti(find('.wk-confetti'), { count: 44, spread: (320 * sizes.reel) / DESIGN_REEL_HEIGHT, colors });
};

const startSpin = (hit: GiftTriggerHit): void => {
  clearResult();
  const { msgId, giftId, sender } = hit.gift;
  // The part of the key after its last `#`, such as `2` in `abc#2`. It gives several triggers by
  // one gift different seeds.
  const triggerNumber = hit.key.slice(hit.key.lastIndexOf('#') + 1);
  // All copies of the widget must show the same prize. So the seed only depends on the gift.
  const { winnerIndex, stopPositionOnCard } = pickCaseSpinResult(
    weights,
    seedFrom([msgId || '', giftId, sender || '', triggerNumber].join(':')),
  );
  const prize = prizes[winnerIndex];
  const card = cards[WINNER_INDEX];
  if (!prize || !card) return;
  // The winner's card normally shows whatever prize the repeating order put there, so it is
  // replaced before the strip moves.
  setCardPrize(WINNER_INDEX, prize);

  // Move the strip back to its start. Viewers don't notice it, because the same prizes are repeated along the
  // strip.
  stripOffset = 0;
  lastMarkedCard = undefined;
  applyOffset();
  // Brings the chosen point of the winner's card under the marker in the middle. With a reel of
  // 600 px, a card of 100 px at 4000 and a stop at 0.4, that is 300 - 4000 - 40 = -3740.
  const negativeEndOffset = reel.clientWidth / 2 - card.offsetLeft - stopPositionOnCard * card.offsetWidth;
  // Small enough to keep the marker on the winner: a stop at 0.68 of the card, the furthest the
  // tests allow, swings to about 0.9.
  const overshootPx = Math.min(0.22 * card.offsetWidth, 0.2 * getCardPitch());
  const chestMs = config.chest ? CHEST_MS : 0;
  if (config.chest) openChest();
  timers.schedule(chestMs, () => {
    spin = { path: { negativeEndOffset, overshootPx }, startedAt: performance.now() };
    loop.wake();
  });
  timers.schedule(chestMs + config.spin + SETTLE_MS, () => {
    spin = undefined;
    // Sets the exact end, since a hidden page may not have drawn the last frames. This comes
    // before showResult, which measures the card to place the stars.
    stripOffset = negativeEndOffset;
    applyOffset();
    showResult(hit, winnerIndex);
  });
};

/**
 * The interval adds up the timers from startSpin to finishAnimation, so a phase that gets longer
 * there must be changed here too. `caseStage` is defined further down, which works because the
 * callbacks read it when they run.
 */
const animationQueue = createAnimationQueue<GiftTriggerHit>({
  canAnimationsWait: config.queue,
  estimatedAnimationMs: config.spin + config.hold,
  animationIntervalMs: (config.chest ? CHEST_MS : 0) + config.spin + SETTLE_MS + config.hold,
  playAnimation: (hit) => caseStage.show(() => startSpin(hit)),
  onIdle: () => caseStage.hide(),
});
const caseStage = stage(root, {
  auto: config.auto,
  enterMs: 340,
  busy: animationQueue.isBusy,
  // Removes confetti and particles still in flight, so they don't show up again at the next
  // entrance.
  onHide() {
    find('.wk-confetti').replaceChildren();
    particleField.clear();
  },
});

title.textContent = config.title;
title.hidden = !config.title;
runNowAndOnResize(() => {
  // The new sizes must be set first: the custom properties and the text fitting below depend on
  // them.
  sizes = getPrizeCaseSizes(window.innerWidth, window.innerHeight, config.title !== '');
  for (const [name, px] of Object.entries(sizes)) root.style.setProperty(`--${name}`, `${px.toFixed(2)}px`);
  root.style.setProperty('--chest', `${Math.min(1.4 * sizes.reel, 0.4 * window.innerWidth).toFixed(1)}px`);
  if (config.title) shrinkToFit(title, { start: 0.78 * sizes.title, floor: 8 });
  fitCardNames(sizes.card, sizes.reel);
  fitPrize();
});
applyOffset();
if (config.chest) void loadImage('art/props/chest_open.png');
// Has to cover each name in REVEAL_SOUNDS, with `reveal_` in front.
useAudio(['chest_open', 'reveal_common', 'reveal_rare', 'reveal_legendary']);
giftTrigger(config, animationQueue.add);
