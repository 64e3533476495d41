import { hypeMeter } from '../../../shared/widgets/hypeMeter.ts';
import {
  type ActionStatusDisplay,
  coinsOf,
  combo,
  eventKey,
  fadeLightAtWindowEdges,
  find,
  fireActionAndShowStatus,
  fitText,
  createAnimationLoop,
  registerRestorableState,
  on,
  runNowAndOnResize,
  onPreviewZoomChange,
  particles,
  preview,
  replay,
  seedFrom,
  readSettings,
  sfx,
  shot,
  getPreviewZoom,
  createTimerGroup,
  t,
  createElement,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { FULL_MS, type MeterFullEvent, createHypeEnergy, levelFor } from './hypeEnergy.ts';
import { createHypeEffects } from './hypeEffects.ts';
import { createMeterView } from './meterView.ts';

/**
 * The shortest time between two LEVEL UP! texts for the same level, in ms. Otherwise a meter near the start
 * of a level would show one with every like.
 */
const SAME_LEVEL_GAP_MS = 12_000;
/** The shortest time between two LEVEL UP! texts for different levels, in ms. */
const LEVEL_TEXT_GAP_MS = 900;
/**
 * A meter that only drains isn't drawn in every frame, but each time it has moved by this much, in px of the
 * screen.
 */
const MIN_STEP_PX = 0.5;
/**
 * The demo in previews: it keeps the meter filled to `DEMO_SHARE` by adding points every `DEMO_MS`. After a
 * real event, it pauses for `DEMO_PAUSE_MS`.
 */
const DEMO_SHARE = 0.52;
const DEMO_MS = 2300;
const DEMO_PAUSE_MS = 15_000;
/**
 * The smallest amount that a test gift adds in previews, as a share of the goal. Otherwise a rose would move
 * the meter by less than a pixel.
 */
const MIN_TEST_SHARE = 0.035;
/** A delay between two frames that is longer than this means that the preview was paused. In ms. */
const PAUSE_MS = 1000;

const config = readSettings(hypeMeter);
const { goal } = config;
const isVertical = config.orient === 'vertical';

const meter = createHypeEnergy(config, preview ? goal * DEMO_SHARE : 0);
const view = createMeterView(isVertical);
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420 });
const effects = createHypeEffects(particleField, view, { accent: config.color, isVertical });
const sunburst = find('.wk-sunburst');
const banner = find('.slam b');
const chip = find('.wk-ingame');
const label = find('.label');
const timers = createTimerGroup();

/** The energy that is drawn. It moves smoothly towards `energy`. */
let drawnEnergy = meter.getEnergy();
let level = 0;
/**
 * Whether effects are played when the meter changes. False while the page shows the energy with which it
 * starts, because viewers have already seen the meter rise that far.
 */
let canPlayEffects = false;
let requestCount = 0;
let levelTextCount = 0;
let lastLevelTextAt = -Infinity;
/** When LEVEL UP! was shown last, by level. */
const levelTextTimes = new Map<number, number>();
let statusDisplay: ActionStatusDisplay | undefined;

const setLevel = (newLevel: number): void => {
  const previousLevel = level;
  if (newLevel === previousLevel) return;
  level = newLevel;
  view.showLevel(newLevel, meter.isFull());
  if (!canPlayEffects) return;
  if (newLevel < previousLevel) {
    view.playPose('down');
    return;
  }
  effects.showLevelUp(newLevel);
  if (meter.isFull()) return;
  view.playPose('pop', 520);
  view.slamLevelChip();
  const now = performance.now();
  if (
    now - (levelTextTimes.get(newLevel) ?? -Infinity) < SAME_LEVEL_GAP_MS ||
    now - lastLevelTextAt < LEVEL_TEXT_GAP_MS
  )
    return;
  levelTextTimes.set(newLevel, now);
  lastLevelTextAt = now;
  levelTextCount++;
  effects.showLevelText();
};

const drawMeter = (): void => {
  const filledSections = view.showShare(drawnEnergy / goal);
  if (canPlayEffects && !meter.isFull()) {
    for (const section of filledSections) {
      shot(section, 'ignite', 460);
      effects.showFullSection(section);
    }
  }
  const isNearlyFull =
    !meter.isFull() && meter.isCooling(performance.now()) && meter.getEnergy() >= 0.994 * goal;
  view.root.classList.toggle('capped', isNearlyFull);
  setLevel(meter.isFull() ? 5 : levelFor(drawnEnergy / goal, level));
};

const celebrate = ({ timesFull, canRunAction }: MeterFullEvent, sender: string): void => {
  timers.clear();
  view.showLevel(5, true);
  view.slamLevelChip();
  view.playPose('jump', 950);
  shot(find('.sockets'), 'flash', 650);
  banner.hidden = false;
  banner.classList.remove('wk-out');
  fitText(banner, 0.5);
  replay(banner, 'wk-slam');
  sunburst.hidden = false;
  fadeLightAtWindowEdges(sunburst);
  replay(sunburst, 'on');
  effects.showHypeMax();
  statusDisplay = fireActionAndShowStatus(config.wg, config.ma, {
    // Copies of the widget may become full after different events, because the meter drains between them. So
    // the key contains the number and not the event.
    key: eventKey(null, `max${timesFull}`),
    sender,
    cool: Math.max(config.cool, FULL_MS + 400),
    test: !canRunAction,
  });
  if (statusDisplay.isActionRequested) requestCount++;
  statusDisplay.attachStatusChip(chip);
};

const endCelebration = (): void => {
  statusDisplay?.detachStatusChip();
  view.showLevel(level, false);
  banner.classList.replace('wk-slam', 'wk-out');
  sunburst.classList.remove('on');
  timers.schedule(400, () => {
    sunburst.hidden = true;
    banner.hidden = true;
  });
};

/** When the next frame should come, in ms of `performance.now()`. */
let nextFrameAt = Infinity;

/** Updates the energy to the present time, and returns this time. */
const advance = (): number => {
  const now = performance.now();
  if (meter.advance(now)) endCelebration();
  // If the preview was paused, continue from the energy that it shows, as if no time had passed.
  if (preview && now - nextFrameAt > PAUSE_MS && !meter.isFull()) {
    meter.restore({ ...meter.save(now), energy: drawnEnergy, tested: drawnEnergy }, now);
    nextFrameAt = Infinity;
  }
  return now;
};

/**
 * The smallest movement that is drawn, as a share of the goal. Depends on the meter's length on the screen.
 */
let minStep = 0;
let drainTimer: number | undefined;

const loop = createAnimationLoop(
  (seconds) => {
    clearTimeout(drainTimer);
    advance();
    const target = meter.getEnergy();
    const speed = target < drawnEnergy ? 4.5 : meter.isFull() ? 16 : 9;
    drawnEnergy += (target - drawnEnergy) * (1 - Math.exp(-seconds * speed));
    const hasArrived = Math.abs(target - drawnEnergy) <= 1.5 * minStep * goal;
    if (hasArrived) drawnEnergy = target;
    drawMeter();
    nextFrameAt = performance.now();
    if (meter.isFull() || !hasArrived) return true;
    if (target > 0 && config.decay > 0) {
      // Browsers run a timer at once if its delay is longer than 24 days. So limit the delay.
      const delay = Math.min(60_000, (1000 * minStep * goal) / config.decay);
      drainTimer = window.setTimeout(loop.wake, delay);
      nextFrameAt += delay;
    }
    return false;
  },
  { firstStepSeconds: 0.016 },
);

interface EnergySource {
  kind: 'gift' | 'like' | 'follow';
  sender?: string;
  isTest?: boolean;
  isDemo?: boolean;
}

let lastEventAt = -Infinity;
/** Adds the points of an event or of the demo. */
const addPoints = (
  givenPoints: number,
  { kind, sender = '', isTest = false, isDemo = false }: EnergySource,
): void => {
  if (!(givenPoints > 0)) return;
  const points = preview && isTest ? Math.max(givenPoints, MIN_TEST_SHARE * goal) : givenPoints;
  const now = advance();
  if (!isDemo) lastEventAt = now;
  const share = points / goal;
  const wasFull = meter.isFull();
  const fullEvent = meter.add(points, isTest || isDemo, now);
  loop.wake();
  if (fullEvent) {
    celebrate(fullEvent, sender);
    return;
  }
  effects.showGain(share, kind === 'like');
  if (wasFull) return;
  if (share >= 0.15) sfx('pack:fire_whoosh', { vol: 0.32, rate: 0.92 + 0.16 * Math.random(), gap: 700 });
  // Don't show the points if the level is about to rise: LEVEL UP! will be shown in the same place.
  const isRising = levelFor(meter.getEnergy() / goal, level) > level;
  if (!isDemo && !isRising && (kind === 'follow' || (kind === 'gift' && share >= 0.04)))
    effects.showPoints(points);
};

useAudio(config.sound && config.vol > 0 ? ['hype_up', 'hype_max', 'pack:fire_whoosh'] : []);
// Use two elements, because an upright meter shows them below each other.
banner.append(
  createElement('span', '', t('hype_meter.maxA')),
  createElement('span', '', t('hype_meter.maxB')),
);
label.textContent = config.label.trim();
label.hidden = label.textContent === '';
fitText(label, 0.5);

const giftCounter = combo();
on('gift', (gift) => {
  addPoints(coinsOf(gift, giftCounter.delta(gift)), {
    kind: 'gift',
    sender: gift.nickname || gift.sender,
    isTest: gift.test ?? false,
  });
});
on('like', ({ count, sender }) =>
  addPoints((Math.max(1, count || 1) * config.likes) / 100, { kind: 'like', sender }),
);
on('follow', ({ nickname, sender }) =>
  addPoints(config.follows, { kind: 'follow', sender: nickname || sender }),
);

if (preview) {
  const random = seedFrom('hype-demo');
  repeatUnlessPaused(DEMO_MS, () => {
    if (advance() - lastEventAt < DEMO_PAUSE_MS) return;
    const missingPoints = DEMO_SHARE * goal - meter.getEnergy();
    addPoints(Math.max(0.012 * goal, 0.75 * missingPoints + 0.025 * goal * random()), {
      kind: 'gift',
      isDemo: true,
    });
  });
}

/** For tests: describes the meter. They call it as `__hype()`. */
const getSnapshot = () => ({
  E: Math.round(meter.getEnergy() * 10) / 10,
  Ed: Math.round(drawnEnergy * 10) / 10,
  lvl: level,
  phase: meter.isFull() ? 'max' : 'live',
  lit: view.countFullSections(),
  maxes: meter.getTimesFull(),
  fanfares: levelTextCount,
  fires: requestCount,
  looping: loop.isRunning(),
});
Object.assign(window, { __hype: getSnapshot });

/** Shows the present energy at once, without effects. */
const showEnergyAtOnce = (): void => {
  canPlayEffects = false;
  drawnEnergy = meter.getEnergy();
  drawMeter();
  canPlayEffects = true;
  loop.wake();
};

const updateMinStep = (): void => {
  minStep = MIN_STEP_PX / Math.max(1, view.getLength() * getPreviewZoom());
};
runNowAndOnResize(updateMinStep);
onPreviewZoomChange(updateMinStep);

advance();
showEnergyAtOnce();
registerRestorableState({
  skipsOldEvents: config.decay > 0,
  save: () => meter.save(advance()),
  restore(saved) {
    meter.restore(saved, advance());
    showEnergyAtOnce();
  },
});
