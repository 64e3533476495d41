import { SLOT_PRIZES, slots as widget } from '../../../shared/widgets/slots.ts';
import {
  type GiftTriggerHit,
  type ActionStatusDisplay,
  createRateLimit,
  createScaledBox,
  fadeOut,
  find,
  fireActionAndShowStatus,
  createAnimationLoop,
  giftTrigger,
  instanceId,
  loadImage,
  loopSfx,
  runNowAndOnResize,
  particles,
  pickWeighted,
  prizes,
  prefersReducedMotion,
  replay,
  seedFrom,
  readSettings,
  sfx,
  createAnimationQueue,
  createTimerGroup,
  shrinkToFit,
  stage,
  str,
  t,
  tick,
  useAudio,
} from '../../kit/kit.ts';
import { createMarqueeLamps } from '../marquee_lamps/lamps.ts';
import { createSlotPrizeTable } from './prizeTable.ts';
import { createLever } from './lever.ts';
import { createWinEffects } from './winEffects.ts';
import { showPrizePicture, createPrizeTray } from './tray.ts';
import { createReel, loadSymbolPictures } from './reel.ts';
import { SETTLE_MS, planReel, pickSpinTiming } from './reelPlan.ts';
import { fillStripForSpin, createInitialStrip } from './strip.ts';

/** The time between the starts of two reels, in ms. */
const REEL_DELAY_MS = 70;
const LEAVE_MS = 340;
/** The lamps blink in two halves. How long each half is lit, in ms. */
const LAMPS_MS = { idle: 500, spin: 230, hot: 130, hotJackpot: 85, won: 260, jackpot: 75 };

const config = readSettings(widget);
const entries = prizes({
  n: config.n,
  min: 2,
  max: SLOT_PRIZES.length,
  demo: SLOT_PRIZES.map((key) => t(key)),
});
const prizeTable = createSlotPrizeTable(
  entries,
  entries.map((_, i) => str(`y${i + 1}`)),
);

const slots = find('.slots');
const cabinet = find('.rig');
const machine = find('.machine');
const bezel = find('.bezel');
const sign = find('.sign');
cabinet.classList.toggle('noLever', !config.lever);
const box = createScaledBox(cabinet, {
  width: config.lever ? widget.width : 536,
  height: widget.height,
  minScale: 0.05,
  maxWindowShare: 0.98,
});
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { scale: box.scale });
const lamps = createMarqueeLamps(find('.wk-bulbs'), 24, 4.4);
const tray = createPrizeTray(prizeTable, config.who);
const winEffects = createWinEffects(machine, particleField, box, machine.offsetLeft);
const lever = config.lever ? createLever(machine) : undefined;
const timers = createTimerGroup();
const exitTimers = createTimerGroup();

const reelElements = [...document.querySelectorAll<HTMLElement>('.reel')];
const symbolPictures = loadSymbolPictures(prizeTable.prizes, () => {
  for (const reel of reels) reel.repaint();
});
// With these random numbers, all copies of the widget show the same symbols before the first spin.
const random = seedFrom(`slots:${instanceId}`);
const reels = reelElements.map((reelElement) =>
  createReel(
    find<HTMLCanvasElement>('canvas', reelElement),
    symbolPictures,
    createInitialStrip(entries.length, prizeTable.featuredPrizeIndex, random),
    box.scale,
  ),
);

const canPlayClick = createRateLimit(60);
let lastClickPosition: number | undefined;
/** While the last reel turns slowly, plays a click for each symbol that passes. */
const clickDuringSlowTurn = (): void => {
  if (lastClickPosition === undefined) return;
  const position = Math.floor(reels.at(-1)?.position() ?? 0);
  if (position === lastClickPosition) return;
  lastClickPosition = position;
  if (canPlayClick()) tick(0.55, { freq: 700 + 140 * Math.random(), vol: 0.7 });
};

// This loop only draws. Everything else happens by timers, because a hidden page draws no frames.
const loop = createAnimationLoop((_, now) => {
  const turningReels = reels.filter((reel) => reel.draw(now));
  clickDuringSlowTurn();
  return turningReels.length > 0;
});

let statusDisplay: ActionStatusDisplay | undefined;

const reset = (isAnimated: boolean): void => {
  exitTimers.clear();
  statusDisplay?.detachStatusChip();
  tray.clearPrize(isAnimated);
  winEffects.end();
  bezel.classList.remove('lit');
  for (const reelElement of reelElements) reelElement.classList.remove('pop', 'hot', 'lock');
};

const showIdle = (isAnimated: boolean): void => {
  reset(isAnimated);
  tray.showPrizeList(true);
};

const pull = (hit: GiftTriggerHit): void => {
  reset(true);
  const winner = pickWeighted(prizeTable.weights, hit.rng);
  const prize = prizeTable.prizes[winner];
  if (!prize) return;
  const isJackpot = winner === prizeTable.jackpotIndex;
  const isMotionReduced = prefersReducedMotion();
  const { reelStopTimes, lastReelSlowTurnMs, durationFactor } = pickSpinTiming(
    config.spin,
    { step: prize.step, isJackpot },
    hit.rng,
    isMotionReduced,
  );
  const plans = reels.map((reel, i) => {
    const isLastReel = i === reels.length - 1;
    const stopsAt = (reelStopTimes[i] ?? 0) - i * REEL_DELAY_MS;
    const plan = planReel({
      startPosition: 0,
      stopsAt,
      maxSlowTurnMs: isLastReel ? lastReelSlowTurnMs : 0,
      durationFactor,
      isMotionReduced,
    });
    fillStripForSpin(reel.strip, 0, plan.stopPosition, winner, entries.length, hit.rng);
    return plan;
  });

  const showPrize = (): void => {
    const { key, test, who: sender } = hit;
    statusDisplay = fireActionAndShowStatus(config.wg, prize.action, { key, test, sender });
    tray.showPrize(prize, isJackpot, statusDisplay);
    bezel.classList.add('lit');
    for (const [i, reelElement] of reelElements.entries())
      timers.schedule(70 + 95 * i, () => replay(reelElement, 'pop'));
    lamps.blink(isJackpot ? LAMPS_MS.jackpot : LAMPS_MS.won);
    if (isJackpot) winEffects.showJackpot();
    else winEffects.showWin(prize.step);
    timers.schedule(config.hold, animationQueue.finishAnimation);
  };

  const startReels = (): void => {
    const now = performance.now();
    const whirr = loopSfx('slot_spin', { vol: 0.5 });
    let drumroll: HTMLAudioElement | null = null;
    lamps.blink(LAMPS_MS.spin);

    for (const [i, plan] of plans.entries()) {
      const reel = reels[i];
      const reelElement = reelElements[i];
      const delay = i * REEL_DELAY_MS;
      const isLastReel = i === plans.length - 1;
      reel?.start(plan, now + delay);
      timers.schedule(delay + plan.stopsAt, () => {
        sfx('slot_stop', { rate: [0.96, 1, 1.05][i] ?? 1, vol: 0.85 });
        reelElement?.classList.remove('hot');
        replay(reelElement, 'lock');
        if (!isLastReel) {
          if (isJackpot) winEffects.sparkle(i, 8);
          return;
        }
        lastClickPosition = undefined;
        fadeOut(drumroll, 60);
        showPrize();
      });
      timers.schedule(delay + plan.stopsAt + SETTLE_MS, () => reel?.finish());
      if (!isLastReel) continue;
      timers.schedule(delay + plan.fadeAt, () => whirr.stop(lastReelSlowTurnMs > 0 ? 420 : 160));
      if (plan.hotAt === undefined || plan.slowTurnStartsAt === undefined) continue;
      timers.schedule(delay + plan.hotAt, () => {
        reelElement?.classList.add('hot');
        lamps.blink(isJackpot ? LAMPS_MS.hotJackpot : LAMPS_MS.hot);
        if (isJackpot) drumroll = sfx('pack:drumroll', { vol: 0.75 });
      });
      timers.schedule(delay + plan.slowTurnStartsAt, () => {
        lastClickPosition = Math.floor(reel?.position() ?? 0);
      });
    }
    loop.wake();
  };

  tray.showViewer(hit);
  if (lever) {
    lever.pull(hit.gift.image, startReels);
    return;
  }
  timers.schedule(isMotionReduced ? 0 : 120, () => {
    replay(machine, 'bump');
    startReels();
  });
};

const animationQueue = createAnimationQueue<GiftTriggerHit>({
  canAnimationsWait: config.queue,
  estimatedAnimationMs: config.spin + config.hold + 1500,
  playAnimation(hit) {
    // If the machine isn't on the screen, remove the last prize at once: the timer that does so may still be
    // running.
    if (!slotsStage.isVisible()) reset(false);
    tray.showPrizeList(false);
    slotsStage.show(() => pull(hit));
  },
  onIdle() {
    slotsStage.hide();
    // The machine leaves the screen with the prize on it. Remove the prize when nobody can see it.
    if (!slotsStage.isVisible()) exitTimers.schedule(LEAVE_MS, () => showIdle(false));
    else {
      showIdle(true);
      lamps.blink(LAMPS_MS.idle);
    }
  },
});

const slotsStage = stage(slots, {
  auto: config.auto,
  busy: animationQueue.isBusy,
  onShow: () => lamps.blink(LAMPS_MS.idle),
  onHide() {
    lamps.stop();
    particleField.clear();
  },
});

const featuredPrize = prizeTable.prizes[prizeTable.featuredPrizeIndex];
sign.textContent = config.title;
sign.hidden = !config.title;
find('.emblem').hidden = Boolean(config.title);
if (featuredPrize) showPrizePicture(find<HTMLImageElement>('.emblem'), featuredPrize);
tray.showPrizeList(true);
if (slotsStage.isVisible()) lamps.blink(LAMPS_MS.idle);
runNowAndOnResize(() => {
  if (config.title) shrinkToFit(sign, { start: 46, floor: 18, factor: 0.92 });
  shrinkToFit(find('.slam > div'), { start: 84, floor: 40, overflows: (text) => text.offsetWidth > 470 });
});

useAudio(['slot_lever', 'slot_spin', 'slot_stop', 'pack:drumroll', 'prize_win', 'slot_jackpot']);
giftTrigger(config, (hit) => {
  // Load the gift's picture now, so that it is ready when the coin falls.
  void loadImage(hit.gift.image ?? '');
  return animationQueue.add(hit);
});
