import { coinFlip } from '../../../shared/widgets/coinFlip.ts';
import { COIN_COLORS } from '../../../shared/widgets/prizeColors.ts';
import {
  type GiftTriggerHit,
  type ActionStatusDisplay,
  burstPresets,
  createScaledBox,
  ease,
  fadeOut,
  find,
  fireActionAndShowStatus,
  fitText,
  createAnimationLoop,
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
  createAnimationQueue,
  createTimerGroup,
  showWaitingViewers,
  shrinkToFit,
  stage,
  t,
  tInto,
  createElement,
  tween,
  useAudio,
} from '../../kit/kit.ts';
import { createCoin } from './coin.ts';
import { hasPrizeNameOtherThanSide, getPrizeName, createPrizeCards } from './prizeCards.ts';
import {
  type Toss,
  TILT,
  createToss,
  getTossSchedule,
  getCoinPose,
  getRestingPose,
  getTossDurations,
} from './toss.ts';

/**
 * How long the coin rises to show the result, how long it takes to lie down again, and when the prize
 * appears. In ms.
 */
const REVEAL_MS = 420;
const RETURN_MS = 300;
const PLATE_DELAY_MS = 140;
/** The pause between two flips, and before the widget leaves, in ms. */
const PAUSE_MS = 320;
/** How far above the mat the coin shows the result, in design pixels. */
const REVEAL_RISE = 36;

const config = readSettings(coinFlip);
const isMotionReduced = prefersReducedMotion();
const durations = getTossDurations(isMotionReduced);
const sides = [t('coin_flip.heads'), t('coin_flip.tails')] as const;
const sidePrizes = prizes({ n: 2, min: 2, max: 2, demo: sides });
const colors = sidePrizes.map(({ color }, i) => color || (COIN_COLORS[i] ?? COIN_COLORS[0]));

const scene = find('.scene');
const box = createScaledBox(find('.box'), {
  width: coinFlip.width,
  height: coinFlip.height,
  minScale: 0,
  maxWindowShare: 0.985,
});
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const throwStars = createGoldStarBurst(particleField);
const coin = createCoin();
const prizeCards = createPrizeCards(sidePrizes, sides, colors);
const rays = find('.wk-sunburst');
const flipperElement = find('.flipper');
const resultPanel = find('.result');
const plate = find('.plate');
const timers = createTimerGroup();

interface Flip {
  hit: GiftTriggerHit;
  toss: Toss;
  startedAt: number;
  /** The widget has just entered, and its coin drops in first. */
  dropsOntoMat: boolean;
}
let flip: Flip | undefined;
/** The coin's angle between two flips: the last result stays up. */
let restingAngle = 0;
let statusDisplay: ActionStatusDisplay | undefined;
let stopTween = (): void => {};

const loop = createAnimationLoop((_, now) => {
  if (!flip) return false;
  const { toss, startedAt, dropsOntoMat } = flip;
  const ms = now - startedAt;
  coin.setPose(getCoinPose(toss, ms, durations, dropsOntoMat));
  return ms < getTossSchedule(durations, dropsOntoMat).endMs;
});

const clearResult = (): void => {
  statusDisplay?.detachStatusChip();
  statusDisplay = undefined;
  resultPanel.hidden = true;
  resultPanel.classList.remove('out');
  rays.classList.remove('on');
  prizeCards.clear();
  coin.removeGloss();
};

const startFlip = (hit: GiftTriggerHit, dropsOntoMat: boolean): void => {
  timers.clear();
  stopTween();
  clearResult();
  // All copies of the widget get the same side, because the random numbers depend only on the gift.
  const toss = createToss(
    sidePrizes.map(({ weight }) => weight),
    hit.rng,
    restingAngle,
    isMotionReduced,
  );
  restingAngle = toss.to;
  flip = { hit, toss, startedAt: performance.now(), dropsOntoMat };
  scene.classList.remove('held');
  if (dropsOntoMat) {
    prizeCards.enter();
    timers.schedule(720, prizeCards.endEntrance);
  }
  flipperElement.textContent = '';
  if (config.who && hit.who) {
    tInto(flipperElement, 'coin_flip.flips', { who: createElement('bdi', '', `@${hit.who}`) });
    fitText(flipperElement, 0.6);
    flipperElement.classList.add('on');
  }
  // Use timers, and not the animation loop: a hidden page draws no frames, but its prizes count too.
  const { launchMs, landingMs, secondHopMs, endMs } = getTossSchedule(durations, dropsOntoMat);
  timers.schedule(launchMs, showLaunch);
  timers.schedule(landingMs, () => {
    shot(find('.mat'), 'thump', 340);
    showDust(1);
  });
  timers.schedule(secondHopMs, () => showDust(0.5));
  timers.schedule(endMs + 60, showWinningSide);
  loop.wake();
};

/** Plays the sounds and the stars when the coin leaves the mat. */
const showLaunch = (): void => {
  const flipSound = sfx('coin_flip', { vol: 0.85 });
  // This sound ends with a crack. Fade it out before that.
  if (flipSound) timers.schedule(Math.min(durations.flightMs - 250, 760), () => fadeOut(flipSound, 120));
  // This sound's first hit comes after 25 ms. Start it that much earlier, so that the hit is heard when the
  // coin lands.
  timers.schedule(durations.flightMs - 25, () => sfx('coin_land', { vol: 0.9 }));
  const point = box.toScreen(210, 292);
  throwStars(point.x, point.y, {
    count: 6,
    colors: [config.color, '#fff3c4'],
    spread: 2.2,
    speed: [90, 190],
    gravity: 260,
    life: [380, 620],
    size: [10, 18],
  });
};

/** Throws dust to both sides of the coin. */
const showDust = (amount: number): void => {
  const point = box.toScreen(210, 298);
  for (const angle of [0, Math.PI]) {
    particleField.burst(point.x, point.y, {
      ...burstPresets.dust,
      angle,
      count: Math.round(10 * amount),
      spread: 0.9,
      size: [3, 6],
    });
  }
};

/** Lets the coin rise and show the side that has won. */
const showWinningSide = (): void => {
  if (!flip) return;
  const { hit, toss } = flip;
  const prize = sidePrizes[toss.side];
  const color = colors[toss.side] ?? COIN_COLORS[0];
  if (!prize) return;
  stopTween = tween(
    isMotionReduced ? 1 : REVEAL_MS,
    (eased) =>
      coin.setPose({
        ...getRestingPose(toss.to),
        y: -REVEAL_RISE * eased,
        tilt: TILT * (1 - eased),
        scale: 1 + 0.12 * eased,
        shadow: 1 - 0.55 * Math.min(1, eased),
      }),
    { ease: ease.outBack },
  );
  coin.playGloss(toss.side);
  rays.style.setProperty('--c', color);
  rays.classList.add('on');
  prizeCards.showWinner(toss.side);
  flipperElement.classList.remove('on');
  statusDisplay = fireActionAndShowStatus(config.wg, prize.action, {
    key: hit.key,
    sender: hit.who,
    test: hit.test,
  });
  const plateAt = isMotionReduced ? 0 : PLATE_DELAY_MS;
  timers.schedule(plateAt, () => showResult(hit, toss, color));
  timers.schedule(plateAt + config.hold, endAnimation);
};

const showResult = (hit: GiftTriggerHit, { side }: Toss, color: string): void => {
  const prize = sidePrizes[side];
  const name = sides[side];
  if (!prize) return;
  resultPanel.hidden = false;
  resultPanel.style.setProperty('--c', color);
  const viewerElement = find('.who', resultPanel);
  viewerElement.textContent = '';
  if (config.who && hit.who)
    tInto(viewerElement, 'coin_flip.who', { who: createElement('bdi', '', `@${hit.who}`) });
  if (hasPrizeNameOtherThanSide(prize, name))
    viewerElement.append(viewerElement.textContent ? ' ' : '', createElement('b', '', name));
  viewerElement.hidden = viewerElement.textContent === '';
  fitText(viewerElement, 0.7);
  plate.textContent = getPrizeName(prize, name);
  plate.classList.toggle('dark', isDark(color));
  plate.classList.toggle('ink-text', isDark(color));
  shrinkToFit(plate, { start: 40, floor: 20, steps: 24 });
  replay(plate, 'wk-slam');
  statusDisplay?.attachStatusChip(find('.wk-ingame', resultPanel));

  const point = box.toScreen(210, 196);
  const lightColor = mixHex(color, '#ffffff', 0.45, '#ffffff');
  particleField.burst(point.x, point.y, {
    ...burstPresets.confetti,
    count: 52,
    spread: 2.1,
    speed: [260, 560],
    gravity: 560,
    life: [1100, 1700],
    size: [7, 11],
    colors: [color, '#ffffff', config.color, lightColor],
  });
  throwStars(point.x, point.y, {
    count: 10,
    speed: [180, 340],
    gravity: 200,
    life: [600, 900],
    size: [12, 22],
  });
  sfx('prize_win', { vol: 0.85 });
};

/** Ends the animation: hides the result, and lays the coin down again with the same side up. */
const endAnimation = (): void => {
  const toss = flip?.toss;
  if (!toss) return;
  resultPanel.classList.add('out');
  statusDisplay?.detachStatusChip();
  rays.classList.remove('on');
  prizeCards.clear();
  const ms = isMotionReduced ? 1 : RETURN_MS;
  stopTween();
  stopTween = tween(ms, (eased) =>
    coin.setPose({
      ...getRestingPose(toss.to),
      y: -REVEAL_RISE * (1 - eased),
      tilt: TILT * eased,
      scale: 1.12 - 0.12 * eased,
      shadow: 0.45 + 0.55 * eased,
    }),
  );
  timers.schedule(ms, animationQueue.finishAnimation);
};

const updateWaitingViewers = (): void =>
  showWaitingViewers(find('.wk-waiting'), animationQueue.waitingTriggers());

const animationQueue = createAnimationQueue<GiftTriggerHit>({
  canAnimationsWait: config.queue,
  estimatedAnimationMs: getTossSchedule(durations, true).endMs + 60 + REVEAL_MS + config.hold + 400,
  animationIntervalMs:
    getTossSchedule(durations, false).endMs +
    60 +
    config.hold +
    (isMotionReduced ? 0 : PAUSE_MS + PLATE_DELAY_MS + RETURN_MS),
  playAnimation(hit, followsAnotherFlip) {
    if (followsAnotherFlip) {
      updateWaitingViewers();
      timers.schedule(isMotionReduced ? 0 : PAUSE_MS, () => startFlip(hit, false));
      return;
    }
    const dropsOntoMat = !coinStage.isVisible();
    if (dropsOntoMat) {
      // The widget enters without its coin, which then drops in.
      scene.classList.add('held');
      coin.setPose({ ...getRestingPose(restingAngle), scale: 0.01 });
    }
    coinStage.show(() => startFlip(hit, dropsOntoMat));
  },
  onIdle() {
    flip = undefined;
    timers.schedule(PAUSE_MS, () => {
      coinStage.hide();
      timers.schedule(300, particleField.clear);
    });
  },
});

const coinStage = stage(scene, { auto: config.auto, enterMs: 380, busy: animationQueue.isBusy });

coin.setPose(getRestingPose(restingAngle));
useAudio(config.vol > 0 ? ['coin_flip', 'coin_land', 'prize_win'] : []);
giftTrigger(config, (hit) => {
  const hasRoom = animationQueue.add(hit);
  updateWaitingViewers();
  return hasRoom;
});
