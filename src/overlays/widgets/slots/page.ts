import { SLOT_PRIZES, slots as widget } from '../../../shared/widgets/slots.ts';
import {
  type GiftTriggerHit,
  type Outcome,
  createRateLimit,
  createDesignBox,
  fadeOut,
  find,
  fireOutcome,
  createFrameLoop,
  giftTrigger,
  instanceId,
  loadImage,
  loopSfx,
  onLayout,
  particles,
  pickWeighted,
  prizes,
  prefersReducedMotion,
  replay,
  seedFrom,
  readSettings,
  sfx,
  createShowQueue,
  createShowTimers,
  shrinkToFit,
  stage,
  str,
  t,
  tick,
  useAudio,
} from '../../kit/kit.ts';
import { createMarqueeLamps } from '../marquee_lamps/lamps.ts';
import { boardOf } from './board.ts';
import { lever } from './lever.ts';
import { party } from './party.ts';
import { showArt, tray } from './payout.ts';
import { drumReel, reelArt } from './reel.ts';
import { SETTLE_MS, planStop, timingOf } from './stops.ts';
import { fillStrip, restingStrip } from './strip.ts';

/** Between the starts of two reels */
const STAGGER_MS = 70;
const LEAVE_MS = 340;
/** How long each of the marquee's two halves is lit */
const LAMPS_MS = { idle: 500, spin: 230, hot: 130, hotJackpot: 85, won: 260, jackpot: 75 };

const config = readSettings(widget);
const entries = prizes({
  n: config.n,
  min: 2,
  max: SLOT_PRIZES.length,
  demo: SLOT_PRIZES.map((key) => t(key)),
});
const board = boardOf(
  entries,
  entries.map((_, i) => str(`y${i + 1}`)),
);

const slots = find('.slots');
const rig = find('.rig');
const machine = find('.machine');
const bezel = find('.bezel');
const sign = find('.sign');
rig.classList.toggle('noLever', !config.lever);
const box = createDesignBox(rig, {
  width: config.lever ? widget.width : 536,
  height: widget.height,
  minScale: 0.05,
  frameShare: 0.98,
});
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { scale: box.scale });
const lamps = createMarqueeLamps(find('.wk-bulbs'), 24, 4.4);
const display = tray(board, config.who);
const fun = party(machine, field, box, machine.offsetLeft);
const arm = config.lever ? lever(machine) : undefined;
const steps = createShowTimers();
const leaving = createShowTimers();

const windows = [...document.querySelectorAll<HTMLElement>('.reel')];
const art = reelArt(board.prizes, () => {
  for (const reel of reels) reel.repaint();
});
// The same face on every surface, before anybody has played.
const facing = seedFrom(`slots:${instanceId}`);
const reels = windows.map((window) =>
  drumReel(
    find<HTMLCanvasElement>('canvas', window),
    art,
    restingStrip(entries.length, board.emblem, facing),
    box.scale,
  ),
);

const mayClick = createRateLimit(60);
let crawling: number | undefined;
/** Each symbol that the last reel crawls past clicks. */
const clickCrawl = (): void => {
  if (crawling === undefined) return;
  const passed = Math.floor(reels.at(-1)?.position() ?? 0);
  if (passed === crawling) return;
  crawling = passed;
  if (mayClick()) tick(0.55, { freq: 700 + 140 * Math.random(), vol: 0.7 });
};

// It only draws: what happens, happens by the clock, because a surface that nobody looks at draws no frame.
const loop = createFrameLoop((_, now) => {
  const turning = reels.filter((reel) => reel.draw(now));
  clickCrawl();
  return turning.length > 0;
});

let outcome: Outcome | undefined;

const clear = (sinks: boolean): void => {
  leaving.clear();
  outcome?.detachChip();
  display.clear(sinks);
  fun.end();
  bezel.classList.remove('lit');
  for (const window of windows) window.classList.remove('pop', 'hot', 'lock');
};

const idle = (sinks: boolean): void => {
  clear(sinks);
  display.advertise(true);
};

const pull = (hit: GiftTriggerHit): void => {
  clear(true);
  const winner = pickWeighted(board.weights, hit.rng);
  const prize = board.prizes[winner];
  if (!prize) return;
  const isJackpot = winner === board.jackpot;
  const isCalm = prefersReducedMotion();
  const { stops, wait, pace } = timingOf(config.spin, { step: prize.step, isJackpot }, hit.rng, isCalm);
  const plans = reels.map((reel, i) => {
    const isLast = i === reels.length - 1;
    const ms = (stops[i] ?? 0) - i * STAGGER_MS;
    const plan = planStop({ from: 0, ms, wait: isLast ? wait : 0, pace, isCalm });
    fillStrip(reel.strip, 0, plan.on, winner, entries.length, hit.rng);
    return plan;
  });

  const pay = (): void => {
    const { key, test, who: sender } = hit;
    outcome = fireOutcome(config.wg, prize.action, { key, test, sender });
    display.pay(prize, isJackpot, outcome);
    bezel.classList.add('lit');
    for (const [i, window] of windows.entries()) steps.schedule(70 + 95 * i, () => replay(window, 'pop'));
    lamps.blink(isJackpot ? LAMPS_MS.jackpot : LAMPS_MS.won);
    if (isJackpot) fun.jackpot();
    else fun.win(prize.step);
    steps.schedule(config.hold, shows.finishShow);
  };

  const launch = (): void => {
    const now = performance.now();
    const whirr = loopSfx('slot_spin', { vol: 0.5 });
    let drumroll: HTMLAudioElement | null = null;
    lamps.blink(LAMPS_MS.spin);

    for (const [i, plan] of plans.entries()) {
      const reel = reels[i];
      const window = windows[i];
      const delay = i * STAGGER_MS;
      const isLast = i === plans.length - 1;
      reel?.start(plan, now + delay);
      steps.schedule(delay + plan.ms, () => {
        sfx('slot_stop', { rate: [0.96, 1, 1.05][i] ?? 1, vol: 0.85 });
        window?.classList.remove('hot');
        replay(window, 'lock');
        if (!isLast) {
          if (isJackpot) fun.sparkle(i, 8);
          return;
        }
        crawling = undefined;
        fadeOut(drumroll, 60);
        pay();
      });
      steps.schedule(delay + plan.ms + SETTLE_MS, () => reel?.rest());
      if (!isLast) continue;
      steps.schedule(delay + plan.fadeAt, () => whirr.stop(wait > 0 ? 420 : 160));
      if (plan.hotAt === undefined || plan.crawlAt === undefined) continue;
      steps.schedule(delay + plan.hotAt, () => {
        window?.classList.add('hot');
        lamps.blink(isJackpot ? LAMPS_MS.hotJackpot : LAMPS_MS.hot);
        if (isJackpot) drumroll = sfx('pack:drumroll', { vol: 0.75 });
      });
      steps.schedule(delay + plan.crawlAt, () => {
        crawling = Math.floor(reel?.position() ?? 0);
      });
    }
    loop.wake();
  };

  display.credit(hit);
  if (arm) {
    arm.pull(hit.gift.image, launch);
    return;
  }
  steps.schedule(isCalm ? 0 : 120, () => {
    replay(machine, 'bump');
    launch();
  });
};

const shows = createShowQueue<GiftTriggerHit>({
  canWait: config.queue,
  cycleMs: config.spin + config.hold + 1500,
  play(hit) {
    // It may have left only just now, and not be tidied yet.
    if (!show.isVisible()) clear(false);
    display.advertise(false);
    show.show(() => pull(hit));
  },
  onIdle() {
    show.hide();
    // It leaves with its prize up, and is tidied out of sight.
    if (!show.isVisible()) leaving.schedule(LEAVE_MS, () => idle(false));
    else {
      idle(true);
      lamps.blink(LAMPS_MS.idle);
    }
  },
});

const show = stage(slots, {
  auto: config.auto,
  busy: shows.isBusy,
  onShow: () => lamps.blink(LAMPS_MS.idle),
  onHide() {
    lamps.stop();
    field.clear();
  },
});

const emblem = board.prizes[board.emblem];
sign.textContent = config.title;
sign.hidden = !config.title;
find('.emblem').hidden = Boolean(config.title);
if (emblem) showArt(find<HTMLImageElement>('.emblem'), emblem);
display.advertise(true);
if (show.isVisible()) lamps.blink(LAMPS_MS.idle);
onLayout(() => {
  if (config.title) shrinkToFit(sign, { start: 46, floor: 18, factor: 0.92 });
  shrinkToFit(find('.slam > div'), { start: 84, floor: 40, overflows: (text) => text.offsetWidth > 470 });
});

useAudio(['slot_lever', 'slot_spin', 'slot_stop', 'pack:drumroll', 'prize_win', 'slot_jackpot']);
giftTrigger(config, (hit) => {
  // Now, so that it is there when its coin falls.
  void loadImage(hit.gift.image ?? '');
  return shows.add(hit);
});
