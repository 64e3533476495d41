import { comboMeter } from '../../../shared/widgets/comboMeter.ts';
import {
  type Outcome,
  createRateLimit,
  createDesignBox,
  eventKey,
  find,
  fireOutcome,
  persistState,
  on,
  particles,
  preview,
  replay,
  readSettings,
  sfx,
  shake,
  createShowTimers,
  stage,
  t,
  tick,
  tn,
  useAudio,
} from '../../kit/kit.ts';
import { type Shown, comboCard, nameOf } from './comboCard.ts';
import { comboEffects } from './comboEffects.ts';
import { type Combo, comboTally } from './comboTally.ts';
import { levelOf, readLabels, readTiers } from './heat.ts';

const SWEEP_MS = 250;
/** The card leaves: nobody gets it meanwhile */
const EXIT_MS = 340;
/** A batch slams in before its stamp does */
const READ_MS = 650;

const config = readSettings(comboMeter);
const tiers = readTiers(config.tiers);
const typed = readLabels(config.labels);
const labels = typed.length > 0 ? typed : readLabels(t('combo_meter.labels'));
const stampWord = config.stamp.trim();

const element = find('.box');
const box = createDesignBox(element, comboMeter);
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const effects = comboEffects(field, box, { tiers, accent: config.color });
const card = comboCard(tiers, labels);
const show = find('.show');
const stamp = find('.stamp');
const chip = find('.wk-ingame');
const best = find('.best');
const more = find('.more');
const steps = createShowTimers();
const mayTick = createRateLimit(160);

/** On screen: a combo that runs, one that has ended, or nobody (then the demo, where a streamer arranges the widget) */
type Phase =
  | { is: 'idle' | 'leaving' }
  | { is: 'live' | 'stamp'; combo: Combo; level: number; since: number };
let phase: Phase = { is: 'idle' };
/** What each combo has asked of the game */
const outcomes = new WeakMap<Combo, Outcome>();

const DEMO: Shown = {
  count: 37,
  avatar: '',
  image: 'art/gifts/rose.png',
  first: { sender: 'comet.watcher', nickname: '', rawName: 'Rose', name: 'rose', coins: 1 },
};
const DEMO_BEST: Shown = { ...DEMO, count: 143, first: { ...DEMO.first, sender: 'nightowl99' } };
let isDemo = false;

const shownCombo = (): Combo | undefined => ('combo' in phase ? phase.combo : undefined);

const changed = (combo: Combo, before: number): void => {
  const isActive = tally.isActive(combo);
  const isNews = combo.count !== before;
  if ('combo' in phase && phase.combo === combo) {
    if (phase.is === 'stamp' && isActive) resume();
    if (phase.is === 'live' && isNews) showCount(phase);
    if (phase.is === 'stamp' && isNews) writeStamp(combo);
    if (phase.is === 'live' && !isActive) stampSoon();
  } else if (phase.is === 'idle') {
    if (isActive) present(combo, true);
    else if (combo.isBatch && combo.count >= config.min) {
      present(combo, true);
      stampSoon();
    }
    // By a margin: two streaks side by side would turn the card with every gift.
  } else if (phase.is === 'live' && isActive && combo.count > 1.15 * phase.combo.count + 3) {
    present(combo, false);
  }
  updateFoot();
};

/** Puts a combo on the card, without a word about it. */
const put = (combo: Combo, is: 'live' | 'stamp'): void => {
  const old = shownCombo();
  if (old) outcomes.get(old)?.detachChip();
  steps.clear();
  isDemo = false;
  phase = { is, combo, level: levelOf(tiers, combo.count), since: performance.now() };
  clearStamp();
  card.fill(combo);
  outcomes.get(combo)?.attachChip(chip);
  place.show();
  burn();
};

const present = (combo: Combo, isFresh: boolean): void => {
  put(combo, 'live');
  card.enter(isFresh);
  if (isFresh) steps.schedule(220, () => effects.blast(0.6, levelOf(tiers, combo.count), combo.count));
  sfx('alert_pop', { vol: 0.4 });
};

const showCount = (live: Extract<Phase, { combo: Combo }>): void => {
  const { combo } = live;
  card.write(combo);
  const level = levelOf(tiers, combo.count);
  if (level > live.level) {
    live.level = level;
    card.levelUp(level);
    shake(element, 0.8 + 0.35 * level);
    sfx('combo_up', { vol: 0.8, rate: Math.min(1.3, 0.94 + 0.07 * level), gap: 350 });
    effects.blast(1, level, combo.count);
    return;
  }
  card.punch();
  if (mayTick()) tick(0.35, { vol: 0.5, freq: 520 + 70 * level, len: 0.04 });
};

const clearStamp = (): void => {
  show.classList.remove('over');
  stamp.hidden = true;
};

/** More of it came after all */
const resume = (): void => {
  if (!('combo' in phase)) return;
  steps.clear();
  phase = { ...phase, is: 'live' };
  clearStamp();
};

const writeStamp = ({ first, count }: Combo): void => {
  const worth = first.coins * count;
  find('b', stamp).textContent = `${stampWord && `${stampWord} `}x${count.toLocaleString()}!`;
  find('span', stamp).hidden = worth === 0;
  find('span span', stamp).textContent = worth.toLocaleString();
};

const showStamp = (combo: Combo): void => {
  show.classList.add('over');
  stamp.hidden = false;
  writeStamp(combo);
  steps.schedule(config.hold, leave);
};

const stampSoon = (): void => {
  if (phase.is !== 'live') return;
  phase = { ...phase, is: 'stamp' };
  const { combo, level, since } = phase;
  steps.schedule(READ_MS - (performance.now() - since), () => {
    showStamp(combo);
    replay(find('b', stamp), 'wk-slam');
    sfx('combo_end', { vol: 0.85 });
    shake(element);
    effects.party(level);
  });
};

const strongest = (): Combo | undefined =>
  tally
    .active()
    .filter((combo) => combo !== shownCombo())
    .reduce<Combo | undefined>((top, combo) => (top && top.count >= combo.count ? top : combo), undefined);

const leave = (): void => {
  const next = strongest();
  if (next) {
    present(next, false);
    updateFoot();
    return;
  }
  const old = shownCombo();
  if (old) outcomes.get(old)?.detachChip();
  if (place.isFraming()) {
    demo();
    return;
  }
  phase = { is: 'leaving' };
  place.hide();
  steps.schedule(EXIT_MS, () => {
    phase = { is: 'idle' };
    clearStamp();
    effects.stopEmbers();
    const waiting = strongest();
    if (waiting) present(waiting, true);
    updateFoot();
  });
};

/** Where a streamer arranges the widget, it shows a combo in full swing. */
const demo = (): void => {
  phase = { is: 'idle' };
  isDemo = true;
  clearStamp();
  card.fill(DEMO);
  updateFoot();
  burn();
};

const burn = (): void =>
  effects.startEmbers(() => {
    if (phase.is === 'live') return { count: phase.combo.count, level: phase.level };
    return isDemo && place.isVisible() ? { count: DEMO.count, level: levelOf(tiers, DEMO.count) } : undefined;
  });

let holder = '';
const jellied = new WeakSet<Shown>();
const updateFoot = (): void => {
  const waiting = isDemo ? 1 : tally.active().filter((combo) => combo !== shownCombo()).length;
  more.hidden = waiting === 0;
  more.textContent = tn('combo_meter.more', waiting);

  const record: Shown | undefined = isDemo ? DEMO_BEST : tally.best();
  best.hidden = !config.best || !record || record.count < config.min;
  if (!record || best.hidden) return;
  const name = nameOf(record.first);
  find('b', best).textContent = `x${record.count.toLocaleString()}`;
  find('bdi', best).textContent = name;
  // Once for each new holder, not with every gift of a combo that goes on breaking its own record.
  if (holder && holder !== name && record === shownCombo() && !jellied.has(record)) {
    jellied.add(record);
    replay(best, 'wk-jelly');
  }
  holder = isDemo ? '' : name;
};

const tally = comboTally({
  min: config.min,
  top: tiers.at(-1) ?? Infinity,
  changed,
  crossed: (combo) => {
    const { first } = combo;
    const outcome = fireOutcome(config.wg, config.ka, {
      key: eventKey(first, 'combo'),
      sender: first.sender,
      test: first.test ?? false,
    });
    outcomes.set(combo, outcome);
    if (combo === shownCombo()) outcome.attachChip(chip);
  },
});

const place = stage(find('.card'), {
  auto: true,
  enterMs: 300,
  busy: () => shownCombo() !== undefined,
  onShow: () => {
    if (!shownCombo()) demo();
  },
  onHide: effects.stopEmbers,
});

let sweeping = 0;
const sweep = (): void => {
  if (tally.sweep(Date.now())) return;
  clearInterval(sweeping);
  sweeping = 0;
};

if (config.sound && config.vol > 0) useAudio(['combo_up', 'combo_end', 'alert_pop']);
persistState({
  skipsOldEvents: true,
  save: tally.tell,
  restore(told) {
    tally.goOn(told);
    sweeping ||= window.setInterval(sweep, SWEEP_MS);
    updateFoot();
  },
});
persistState({
  // Its card leaves by itself.
  isTransient: () => true,
  save: () => ({ combo: shownCombo(), isOver: phase.is === 'stamp' }),
  restore({ combo, isOver }) {
    if (!combo) return;
    const known = tally.known(combo);
    put(known, isOver ? 'stamp' : 'live');
    if (isOver) showStamp(known);
    updateFoot();
  },
});
on('gift', (gift) => {
  tally.take(gift, Date.now());
  sweeping ||= window.setInterval(sweep, SWEEP_MS);
});
if (preview) demo();
