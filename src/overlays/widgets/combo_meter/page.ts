import { comboMeter } from '../../../shared/widgets/comboMeter.ts';
import {
  type ActionStatusDisplay,
  createRateLimit,
  createScaledBox,
  eventKey,
  find,
  fireActionAndShowStatus,
  registerRestorableState,
  on,
  particles,
  preview,
  replay,
  readSettings,
  sfx,
  shake,
  createTimerGroup,
  stage,
  t,
  tick,
  tn,
  useAudio,
} from '../../kit/kit.ts';
import { type ShownCombo, createComboCard, getViewerName } from './comboCard.ts';
import { createComboEffects } from './comboEffects.ts';
import { type Combo, createComboDetector } from './comboDetector.ts';
import { levelOf, readTierNames, readTierThresholds } from './tiers.ts';

const SILENCE_CHECK_MS = 250;
/** How long the card takes to leave, in ms. It shows no other combo during this time. */
const EXIT_MS = 340;
/**
 * If all gifts came at once, the stamp waits for this time, in ms, so that viewers can read the card first.
 */
const MIN_READ_MS = 650;

const config = readSettings(comboMeter);
const tierThresholds = readTierThresholds(config.tiers);
const typedLabels = readTierNames(config.labels);
const tierNames = typedLabels.length > 0 ? typedLabels : readTierNames(t('combo_meter.labels'));
const stampText = config.stamp.trim();

const boxElement = find('.box');
const box = createScaledBox(boxElement, comboMeter);
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const effects = createComboEffects(particleField, box, { tiers: tierThresholds, accent: config.color });
const comboCard = createComboCard(tierThresholds, tierNames);
const cardElement = find('.show');
const stampElement = find('.stamp');
const actionChip = find('.wk-ingame');
const recordElement = find('.best');
const otherCombosElement = find('.more');
const timers = createTimerGroup();
const canTick = createRateLimit(160);

/**
 * `live`: the card shows a running combo. `stamp`: the combo is over, and the stamp shows its result.
 * `leaving`: the card is leaving. `idle`: there is no combo. In Studio's preview, the card then shows an
 * example.
 */
type Phase =
  | { is: 'idle' | 'leaving' }
  | { is: 'live' | 'stamp'; combo: Combo; level: number; since: number };
let phase: Phase = { is: 'idle' };
/** Whether the game has run the action of each combo that has reached the highest tier. */
const statusDisplays = new WeakMap<Combo, ActionStatusDisplay>();

const DEMO_COMBO: ShownCombo = {
  count: 37,
  avatar: '',
  image: 'art/gifts/rose.png',
  first: { sender: 'comet.watcher', nickname: '', rawName: 'Rose', name: 'rose', coins: 1 },
};
const DEMO_RECORD: ShownCombo = {
  ...DEMO_COMBO,
  count: 143,
  first: { ...DEMO_COMBO.first, sender: 'nightowl99' },
};
let isDemo = false;

const getShownCombo = (): Combo | undefined => ('combo' in phase ? phase.combo : undefined);

const handleChange = (combo: Combo, previousCount: number): void => {
  const isActive = comboDetector.isActive(combo);
  const hasNewCount = combo.count !== previousCount;
  if ('combo' in phase && phase.combo === combo) {
    if (phase.is === 'stamp' && isActive) resumeCombo();
    if (phase.is === 'live' && hasNewCount) showCount(phase);
    if (phase.is === 'stamp' && hasNewCount) writeStamp(combo);
    if (phase.is === 'live' && !isActive) stampSoon();
  } else if (phase.is === 'idle') {
    if (isActive) showCombo(combo, true);
    else if (combo.isBatch && combo.count >= config.min) {
      showCombo(combo, true);
      stampSoon();
    }
    // Another combo only takes the card if its count is clearly higher. Otherwise two equal streaks would
    // replace each other with every gift.
  } else if (phase.is === 'live' && isActive && combo.count > 1.15 * phase.combo.count + 3) {
    showCombo(combo, false);
  }
  updateFooter();
};

/** Puts a combo on the card, without an animation or a sound. */
const setCombo = (combo: Combo, is: 'live' | 'stamp'): void => {
  const previousCombo = getShownCombo();
  if (previousCombo) statusDisplays.get(previousCombo)?.detachStatusChip();
  timers.clear();
  isDemo = false;
  phase = { is, combo, level: levelOf(tierThresholds, combo.count), since: performance.now() };
  clearStamp();
  comboCard.fill(combo);
  statusDisplays.get(combo)?.attachStatusChip(actionChip);
  cardStage.show();
  startEmbers();
};

/** Shows a combo with its entrance. `isFirst`: no other combo was on the card. */
const showCombo = (combo: Combo, isFirst: boolean): void => {
  setCombo(combo, 'live');
  comboCard.enter(isFirst);
  if (isFirst)
    timers.schedule(220, () => effects.showTierBurst(0.6, levelOf(tierThresholds, combo.count), combo.count));
  sfx('alert_pop', { vol: 0.4 });
};

const showCount = (livePhase: Extract<Phase, { combo: Combo }>): void => {
  const { combo } = livePhase;
  comboCard.showCount(combo);
  const level = levelOf(tierThresholds, combo.count);
  if (level > livePhase.level) {
    livePhase.level = level;
    comboCard.levelUp(level);
    shake(boxElement, 0.8 + 0.35 * level);
    sfx('combo_up', { vol: 0.8, rate: Math.min(1.3, 0.94 + 0.07 * level), gap: 350 });
    effects.showTierBurst(1, level, combo.count);
    return;
  }
  comboCard.bump();
  if (canTick()) tick(0.35, { vol: 0.5, freq: 520 + 70 * level, len: 0.04 });
};

const clearStamp = (): void => {
  cardElement.classList.remove('over');
  stampElement.hidden = true;
};

/** Removes the stamp, because the combo continues after all. */
const resumeCombo = (): void => {
  if (!('combo' in phase)) return;
  timers.clear();
  phase = { ...phase, is: 'live' };
  clearStamp();
};

const writeStamp = ({ first, count }: Combo): void => {
  const value = first.coins * count;
  find('b', stampElement).textContent = `${stampText && `${stampText} `}x${count.toLocaleString()}!`;
  find('span', stampElement).hidden = value === 0;
  find('span span', stampElement).textContent = value.toLocaleString();
};

const showStamp = (combo: Combo): void => {
  cardElement.classList.add('over');
  stampElement.hidden = false;
  writeStamp(combo);
  timers.schedule(config.hold, showNextComboOrLeave);
};

/** Marks the combo on the card as over, and soon stamps its result on it. */
const stampSoon = (): void => {
  if (phase.is !== 'live') return;
  phase = { ...phase, is: 'stamp' };
  const { combo, level, since } = phase;
  timers.schedule(MIN_READ_MS - (performance.now() - since), () => {
    showStamp(combo);
    replay(find('b', stampElement), 'wk-slam');
    sfx('combo_end', { vol: 0.85 });
    shake(boxElement);
    effects.throwConfetti(level);
  });
};

const findStrongestCombo = (): Combo | undefined =>
  comboDetector
    .getActiveCombos()
    .filter((combo) => combo !== getShownCombo())
    .reduce<Combo | undefined>((top, combo) => (top && top.count >= combo.count ? top : combo), undefined);

/** Shows the next combo. If there is none, the card leaves. */
const showNextComboOrLeave = (): void => {
  const nextCombo = findStrongestCombo();
  if (nextCombo) {
    showCombo(nextCombo, false);
    updateFooter();
    return;
  }
  const endedCombo = getShownCombo();
  if (endedCombo) statusDisplays.get(endedCombo)?.detachStatusChip();
  if (cardStage.isFraming()) {
    showDemo();
    return;
  }
  phase = { is: 'leaving' };
  cardStage.hide();
  timers.schedule(EXIT_MS, () => {
    phase = { is: 'idle' };
    clearStamp();
    effects.stopEmbers();
    const nextCombo = findStrongestCombo();
    if (nextCombo) showCombo(nextCombo, true);
    updateFooter();
  });
};

/** Shows an example while the streamer arranges the widget. */
const showDemo = (): void => {
  phase = { is: 'idle' };
  isDemo = true;
  clearStamp();
  comboCard.fill(DEMO_COMBO);
  updateFooter();
  startEmbers();
};

const startEmbers = (): void =>
  effects.startEmbers(() => {
    if (phase.is === 'live') return { count: phase.combo.count, level: phase.level };
    return isDemo && cardStage.isVisible()
      ? { count: DEMO_COMBO.count, level: levelOf(tierThresholds, DEMO_COMBO.count) }
      : undefined;
  });

let recordHolder = '';
const celebratedRecords = new WeakSet<ShownCombo>();
const updateFooter = (): void => {
  const waitingCount = isDemo
    ? 1
    : comboDetector.getActiveCombos().filter((combo) => combo !== getShownCombo()).length;
  otherCombosElement.hidden = waitingCount === 0;
  otherCombosElement.textContent = tn('combo_meter.more', waitingCount);

  const record: ShownCombo | undefined = isDemo ? DEMO_RECORD : comboDetector.bestCombo();
  recordElement.hidden = !config.best || !record || record.count < config.min;
  if (!record || recordElement.hidden) return;
  const name = getViewerName(record.first);
  find('b', recordElement).textContent = `x${record.count.toLocaleString()}`;
  find('bdi', recordElement).textContent = name;
  // Only animate the record when another viewer takes it, and not with every gift of a combo that raises its
  // own record.
  if (recordHolder && recordHolder !== name && record === getShownCombo() && !celebratedRecords.has(record)) {
    celebratedRecords.add(record);
    replay(recordElement, 'wk-jelly');
  }
  recordHolder = isDemo ? '' : name;
};

const comboDetector = createComboDetector({
  minCount: config.min,
  topTierCount: tierThresholds.at(-1) ?? Infinity,
  onChange: handleChange,
  onTopTierReached: (combo) => {
    const { first } = combo;
    const statusDisplay = fireActionAndShowStatus(config.wg, config.ka, {
      key: eventKey(first, 'combo'),
      sender: first.sender,
      test: first.test ?? false,
    });
    statusDisplays.set(combo, statusDisplay);
    if (combo === getShownCombo()) statusDisplay.attachStatusChip(actionChip);
  },
});

const cardStage = stage(find('.card'), {
  auto: true,
  enterMs: 300,
  busy: () => getShownCombo() !== undefined,
  onShow: () => {
    if (!getShownCombo()) showDemo();
  },
  onHide: effects.stopEmbers,
});

let silenceTimer = 0;
const checkSilence = (): void => {
  if (comboDetector.markQuietCombos(Date.now())) return;
  clearInterval(silenceTimer);
  silenceTimer = 0;
};

if (config.sound && config.vol > 0) useAudio(['combo_up', 'combo_end', 'alert_pop']);
registerRestorableState({
  skipsOldEvents: true,
  save: comboDetector.save,
  restore(saved) {
    comboDetector.restore(saved);
    silenceTimer ||= window.setInterval(checkSilence, SILENCE_CHECK_MS);
    updateFooter();
  },
});
registerRestorableState({
  // Only restore the card if the page is reloaded at once. Later, the card would have left anyway.
  endsSoon: () => true,
  save: () => ({ combo: getShownCombo(), isOver: phase.is === 'stamp' }),
  restore({ combo, isOver }) {
    if (!combo) return;
    const knownCombo = comboDetector.findCombo(combo);
    setCombo(knownCombo, isOver ? 'stamp' : 'live');
    if (isOver) showStamp(knownCombo);
    updateFooter();
  },
});
on('gift', (gift) => {
  comboDetector.addGift(gift, Date.now());
  silenceTimer ||= window.setInterval(checkSilence, SILENCE_CHECK_MS);
});
if (preview) showDemo();
