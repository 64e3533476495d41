import { hypeMeter } from '../../../shared/widgets/hypeMeter.ts';
import {
  type Outcome,
  coinsOf,
  combo,
  eventKey,
  fadeAtFrameEdge,
  find,
  fireOutcome,
  fitText,
  createFrameLoop,
  persistState,
  on,
  onLayout,
  onPreviewScaleChange,
  particles,
  preview,
  replay,
  seedFrom,
  readSettings,
  sfx,
  shot,
  getPreviewScale,
  createShowTimers,
  t,
  createElement,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { MAX_MS, type Max, hypeEnergy, levelFor } from './energy.ts';
import { hypeEffects } from './hypeEffects.ts';
import { meterView } from './meterView.ts';

/** A meter that hovers on a line would play its fanfare with every like. ms */
const FANFARE_GAP_MS = 12_000;
const TITLE_GAP_MS = 900;
/** A meter that only drains is drawn again once it has moved by so much on the screen, px */
const STEP_PX = 0.5;
/** The demo on Studio's canvas: how full, how often it is fed, and how long it leaves the meter to real events, ms */
const DEMO_SHARE = 0.52;
const DEMO_MS = 2300;
const DEMO_REST_MS = 15_000;
/** What a test gift adds there at least, as a share of the goal: a rose would be less than a pixel */
const TEST_SHARE = 0.035;
/** No frame of a page that is awake comes so late */
const LATE_MS = 1000;

const config = readSettings(hypeMeter);
const { goal } = config;
const isVertical = config.orient === 'vertical';

const energy = hypeEnergy(config, preview ? goal * DEMO_SHARE : 0);
const view = meterView(isVertical);
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420 });
const effects = hypeEffects(field, view, { accent: config.color, isVertical });
const sunburst = find('.wk-sunburst');
const banner = find('.slam b');
const chip = find('.wk-ingame');
const label = find('.label');
const steps = createShowTimers();

/** What is drawn: it follows the energy, and never feeds back into it */
let drawn = energy.energy();
let level = 0;
let hasBegun = false;
let fires = 0;
let fanfares = 0;
let titleAt = -Infinity;
const fanfareAt = new Map<number, number>();
let outcome: Outcome | undefined;

const setLevel = (next: number): void => {
  const before = level;
  if (next === before) return;
  level = next;
  view.level(next, energy.isMax());
  if (!hasBegun) return;
  if (next < before) {
    view.strike('down');
    return;
  }
  effects.levelUp(next);
  if (energy.isMax()) return;
  view.strike('pop', 520);
  view.slamChip();
  const now = performance.now();
  if (now - (fanfareAt.get(next) ?? -Infinity) < FANFARE_GAP_MS || now - titleAt < TITLE_GAP_MS) return;
  fanfareAt.set(next, now);
  titleAt = now;
  fanfares++;
  effects.title();
};

const draw = (): void => {
  const ignited = view.fill(drawn / goal);
  if (hasBegun && !energy.isMax()) {
    for (const socket of ignited) {
      shot(socket, 'ignite', 460);
      effects.ignite(socket);
    }
  }
  const isCapped = !energy.isMax() && energy.isCooling(performance.now()) && energy.energy() >= 0.994 * goal;
  view.root.classList.toggle('capped', isCapped);
  setLevel(energy.isMax() ? 5 : levelFor(drawn / goal, level));
};

const celebrate = ({ number, isReal }: Max, sender: string): void => {
  steps.clear();
  view.level(5, true);
  view.slamChip();
  view.strike('jump', 950);
  shot(find('.sockets'), 'flash', 650);
  banner.hidden = false;
  banner.classList.remove('wk-out');
  fitText(banner, 0.5);
  replay(banner, 'wk-slam');
  sunburst.hidden = false;
  fadeAtFrameEdge(sunburst);
  replay(sunburst, 'on');
  effects.max();
  outcome = fireOutcome(config.wg, config.ma, {
    // By its number: surfaces may cross on different events while the meter drains.
    key: eventKey(null, `max${number}`),
    sender,
    cool: Math.max(config.cool, MAX_MS + 400),
    test: !isReal,
  });
  if (outcome.isRequested) fires++;
  outcome.attachChip(chip);
};

const calm = (): void => {
  outcome?.detachChip();
  view.level(level, false);
  banner.classList.replace('wk-slam', 'wk-out');
  sunburst.classList.remove('on');
  steps.schedule(400, () => {
    sunburst.hidden = true;
    banner.hidden = true;
  });
};

/** When the next frame was asked for */
let awaited = Infinity;

const advance = (): number => {
  const now = performance.now();
  if (energy.advance(now)) calm();
  // Studio's canvas has stood still meanwhile: the meter goes on from what it shows there.
  if (preview && now - awaited > LATE_MS && !energy.isMax()) {
    energy.goOn({ ...energy.tell(now), energy: drawn, tested: drawn }, now);
    awaited = Infinity;
  }
  return now;
};

/** As shares of the goal, since the last look at the layout */
let step = 0;
let draining: number | undefined;

const loop = createFrameLoop(
  (seconds) => {
    clearTimeout(draining);
    advance();
    const target = energy.energy();
    const pace = target < drawn ? 4.5 : energy.isMax() ? 16 : 9;
    drawn += (target - drawn) * (1 - Math.exp(-seconds * pace));
    const isThere = Math.abs(target - drawn) <= 1.5 * step * goal;
    if (isThere) drawn = target;
    draw();
    awaited = performance.now();
    if (energy.isMax() || !isThere) return true;
    if (target > 0 && config.decay > 0) {
      // A timer that is set for weeks fires at once.
      const wait = Math.min(60_000, (1000 * step * goal) / config.decay);
      draining = window.setTimeout(loop.wake, wait);
      awaited += wait;
    }
    return false;
  },
  { firstStepSeconds: 0.016 },
);

interface Input {
  kind: 'gift' | 'like' | 'follow';
  sender?: string;
  isTest?: boolean;
  isDemo?: boolean;
}

let heardAt = -Infinity;
const add = (worth: number, { kind, sender = '', isTest = false, isDemo = false }: Input): void => {
  if (!(worth > 0)) return;
  const points = preview && isTest ? Math.max(worth, TEST_SHARE * goal) : worth;
  const now = advance();
  if (!isDemo) heardAt = now;
  const share = points / goal;
  const isBanked = energy.isMax();
  const max = energy.add(points, isTest || isDemo, now);
  loop.wake();
  if (max) {
    celebrate(max, sender);
    return;
  }
  effects.feed(share, kind === 'like');
  if (isBanked) return;
  if (share >= 0.15) sfx('pack:fire_whoosh', { vol: 0.32, rate: 0.92 + 0.16 * Math.random(), gap: 700 });
  // LEVEL UP! says it when the level is about to rise.
  const isRising = levelFor(energy.energy() / goal, level) > level;
  if (!isDemo && !isRising && (kind === 'follow' || (kind === 'gift' && share >= 0.04))) effects.plus(points);
};

useAudio(config.sound && config.vol > 0 ? ['hype_up', 'hype_max', 'pack:fire_whoosh'] : []);
// An element each: an upright meter writes them below one another.
banner.append(createElement('span', '', t('hype_meter.maxA')), createElement('span', '', t('hype_meter.maxB')));
label.textContent = config.label.trim();
label.hidden = label.textContent === '';
fitText(label, 0.5);

const gifts = combo();
on('gift', (gift) => {
  add(coinsOf(gift, gifts.delta(gift)), {
    kind: 'gift',
    sender: gift.nickname || gift.sender,
    isTest: gift.test ?? false,
  });
});
on('like', ({ count, sender }) =>
  add((Math.max(1, count || 1) * config.likes) / 100, { kind: 'like', sender }),
);
on('follow', ({ nickname, sender }) => add(config.follows, { kind: 'follow', sender: nickname || sender }));

if (preview) {
  const chance = seedFrom('hype-demo');
  repeatUnlessPaused(DEMO_MS, () => {
    if (advance() - heardAt < DEMO_REST_MS) return;
    const missing = DEMO_SHARE * goal - energy.energy();
    add(Math.max(0.012 * goal, 0.75 * missing + 0.025 * goal * chance()), { kind: 'gift', isDemo: true });
  });
}

/** What the meter holds, for whoever looks into a running page */
const snapshot = () => ({
  E: Math.round(energy.energy() * 10) / 10,
  Ed: Math.round(drawn * 10) / 10,
  lvl: level,
  phase: energy.isMax() ? 'max' : 'live',
  lit: view.lit(),
  maxes: energy.maxes(),
  fanfares,
  fires,
  looping: loop.isRunning(),
});
Object.assign(window, { __hype: snapshot });

/** As the meter stands, without news */
const begin = (): void => {
  hasBegun = false;
  drawn = energy.energy();
  draw();
  hasBegun = true;
  loop.wake();
};

const measure = (): void => {
  step = STEP_PX / Math.max(1, view.length() * getPreviewScale());
};
onLayout(measure);
onPreviewScaleChange(measure);

advance();
begin();
persistState({
  skipsOldEvents: config.decay > 0,
  save: () => energy.tell(advance()),
  restore(told) {
    energy.goOn(told, advance());
    begin();
  },
});
