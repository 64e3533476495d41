/*
 * Counts likes, follows, gifts or coins from live events towards a goal and shows the amount on a
 * bar. The listeners at the end turn events into amounts for addAmount, which updates the shared
 * progress object and then tells the round controller. That controller receives showProgress,
 * celebrate and endCelebration as callbacks for drawing. It is started before saved state is
 * registered and before events are listened to.
 */
import { goal } from '../../../shared/widgets/goal.ts';
import {
  coinsOf,
  combo,
  counter,
  fadeLightAtWindowEdges,
  find,
  createGoldStarBurst,
  registerRestorableState,
  on,
  particles,
  replay,
  readSettings,
  sfx,
  str,
  t,
  text,
  useAudio,
} from '../../kit/kit.ts';
import {
  MIN_GLOW_SHARE,
  type BarMoveType,
  createCountPulseAnimation,
  createGoalBar,
  createLabelFitter,
} from '../goal_rounds/goalBar.ts';
import { celebrateGoal } from '../goal_rounds/celebrateGoal.ts';
import { createGoalRoundController } from '../goal_rounds/goalRoundController.ts';
import { createGoalProgress } from '../goal_rounds/goalProgress.ts';
import { createBarFillEffects } from './barFillEffects.ts';
import { createGainText } from './gainText.ts';

const SUNBURST_MS = 2400;
/** The title and the symbol for each thing that the goal can count. */
const SOURCES = new Map([
  ['likes', { label: 'goal.likes', mark: 'wk-heart' }],
  ['follows', { label: 'goal.follows', mark: 'follows' }],
  ['gifts', { label: 'goal.gifts', mark: 'wk-gift' }],
  ['diamonds', { label: 'goal.diamonds', mark: 'wk-gem' }],
] as const);
type Source = typeof SOURCES extends Map<infer K, unknown> ? K : never;

const config = readSettings(goal);
// Read the URL parameter directly: `config.source` is `likes` for unknown values. For a source that only a
// later release knows, the bar must stand still and not count likes.
const source = str('source', 'likes').toLowerCase() as Source;
/**
 * The cast above does not check the string, so the lookup can fail. The empty class then leaves
 * the symbol untouched, and no listener below matches such a source.
 */
const { label: labelKey, mark: markClass } = SOURCES.get(source) ?? { label: 'goal.label', mark: '' };

const widget = find('.goal');
const mark = find('.mark');
const label = find('.label');
const round = find('.round');
const target = find('.target');
const sunburst = find('.wk-sunburst');
const stamp = find('.wk-stamp');
const bar = find('.goal-bar');
const barArea = find('.lane');

const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 320 });
const throwStars = createGoldStarBurst(particleField);
const progress = createGoalProgress(config);
const { move: moveBar, squash: squashBar } = createGoalBar(bar);
const barFillEffects = createBarFillEffects(particleField, config.color);
const gainText = createGainText();
const showCount = counter(find('.count > b'), { from: progress.getShownAmount() });
const pulseCount = createCountPulseAnimation(find('.count'), {
  minPauseMs: 110,
  minPauseAfterSmallGainMs: 600,
});

const fitLabel = createLabelFitter(label);

const showProgress = (moveType: BarMoveType, gainedAmount: number): void => {
  const shareAddedByEvent = gainedAmount / progress.getTarget();
  // Small gains leave earlier texts in place; only a gain of at least MIN_GLOW_SHARE of the target
  // removes them.
  if (shareAddedByEvent >= MIN_GLOW_SHARE) gainText.clear();
  // Both calls need identical arguments: the effects calculate the edge on their own and would
  // otherwise part from the drawn bar.
  barFillEffects.startMovement(progress.getFilledShare(), moveType, shareAddedByEvent);
  moveBar(progress.getFilledShare(), moveType, shareAddedByEvent);
  showCount(progress.getShownAmount(), gainedAmount === 0 && moveType === 'snap');
  target.textContent = `/ ${progress.getTarget().toLocaleString()}`;
  round.textContent = t('common.round', { n: progress.getRoundNumber() });
  round.hidden = progress.getRoundNumber() === 1;
  if (moveType === 'drain') replay(round, 'wk-jelly');
  fitLabel(moveType, progress.getShownAmount());
};

/**
 * One handle serves two stages: ending the sunburst after 2400 ms, then hiding it 450 ms later.
 * Clearing it therefore cancels whichever stage is pending.
 */
let sunburstTimer = 0;
const endSunburst = (): void => {
  clearTimeout(sunburstTimer);
  sunburst.classList.remove('on');
  // Hide the rays: while they are invisible, their rotation would still cost processor time.
  sunburstTimer = window.setTimeout(() => (sunburst.hidden = true), 450);
};

const celebrate = (): void => {
  widget.classList.add('done');
  stamp.classList.remove('out');
  replay(stamp, 'in');
  if (config.sound) sfx('goal_hit', { vol: 0.9 });
  // Without this, a timer left from an earlier celebration could end or hide the new sunburst too
  // soon.
  clearTimeout(sunburstTimer);
  sunburst.hidden = false;
  fadeLightAtWindowEdges(sunburst);
  replay(sunburst, 'on');
  sunburstTimer = window.setTimeout(endSunburst, SUNBURST_MS);

  // The effects sit at the right end of the whole bar area and scale with its height: a height of
  // 40 gives a ring size of 52 and stars from 8.8 to 15.2.
  const { right, top, height } = barArea.getBoundingClientRect();
  const barEnd = new DOMPoint(right, top + height / 2);
  celebrateGoal(particleField, config.color, {
    ring: { x: barEnd.x, y: barEnd.y, size: height * 1.3 },
    barEnd,
    barHeight: height,
  });
  throwStars(barEnd.x, barEnd.y, {
    count: 12,
    speed: [110, 260],
    gravity: 380,
    size: [height * 0.22, height * 0.38],
    life: [600, 1000],
    spin: [3, 8],
  });
};

const endCelebration = (): void => {
  widget.classList.remove('done');
  // Only a stamp that is showing gets the `out` class, so a call without a celebration does not
  // make it leave.
  if (stamp.classList.contains('in')) stamp.classList.replace('in', 'out');
  endSunburst();
};

const goalRounds = createGoalRoundController({
  ...config,
  progress,
  actionStatusChip: find('.wk-ingame'),
  showProgress,
  celebrate,
  endCelebration,
});

const addAmount = (amount: number, isTest = false): void => {
  // Written this way, the test also rejects NaN, which `amount <= 0` would let through into the
  // total.
  if (!(amount > 0)) return;
  // Taken before the amount is added, so the share refers to the target that applied when the
  // event arrived: 50 of 1000 gives 0.05.
  const share = amount / progress.getTarget();
  progress.add(amount, isTest);
  goalRounds.handleGain(amount);
  if (pulseCount(share)) replay(mark, 'kick');
  squashBar(share);
  // Likes come too often to show a text for each.
  if (source !== 'likes') gainText.add(amount, barFillEffects.getRemainingMs(), progress.getFilledShare);
};

// The check is needed because classList.add throws on an empty string.
if (markClass) {
  mark.classList.add(markClass);
  mark.hidden = false;
}
label.textContent = text('label', labelKey);
if (config.sound) useAudio(['goal_hit']);
goalRounds.start();

registerRestorableState({
  resetOnChangeOf: [source, config.start],
  save: goalRounds.save,
  restore(saved) {
    if (!goalRounds.restore(saved)) return;
    // Sets the finished look directly instead of calling celebrate, which would play the sound and
    // throw the particles for a goal reached earlier.
    widget.classList.add('done');
    stamp.classList.add('in', 'held');
  },
});

/**
 * The source has a single value, so at most one of the two gift listeners is registered and each
 * gift passes through this counter once.
 */
const giftCounter = combo();
// A like event with a missing or zero count still adds 1, while a count of 15 adds 15.
if (source === 'likes') on('like', ({ count }) => addAmount(Math.max(1, count || 1)));
if (source === 'follows') on('follow', () => addAmount(1));
if (source === 'gifts') on('gift', (gift) => addAmount(giftCounter.delta(gift), gift.test));
if (source === 'diamonds') on('gift', (gift) => addAmount(coinsOf(gift, giftCounter.delta(gift)), gift.test));
