import { likeMeter } from '../../../shared/widgets/likeMeter.ts';
import {
  createRateLimit,
  counter,
  find,
  registerRestorableState,
  on,
  particles,
  replay,
  createLikeTotalAcrossStreams,
  readSettings,
  sfx,
  shot,
  t,
  useAudio,
} from '../../kit/kit.ts';
import {
  type BarMoveType,
  createCountPulseAnimation,
  createGoalBar,
  createLabelFitter,
} from '../goal_rounds/goalBar.ts';
import { celebrateGoal } from '../goal_rounds/celebrateGoal.ts';
import { createGoalRoundController } from '../goal_rounds/goalRoundController.ts';
import { createGoalProgress } from '../goal_rounds/goalProgress.ts';
import { createFloatingHearts } from './floatingHearts.ts';

/**
 * How long the mascot hops after a static goal was reached, in ms. The goal stays reached, but the mascot
 * shouldn't hop for hours.
 */
const HOP_MS = 2600;
/** The shortest and longest time until the mascot blinks again, in ms. */
const BLINK_MS = [3200, 7000] as const;
/**
 * How long a widget may be closed without missing many likes, in ms. After a longer time, the likes that it
 * has missed are added without a celebration.
 */
const MAX_GAP_MS = 5000;

const config = readSettings(likeMeter);
const widget = find('.goal');
const mascot = document.querySelector('.mascot') as SVGElement;
const label = find('.label');
const round = find('.round');
const target = find('.target');
const bar = find('.goal-bar');

const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 240 });
const progress = createGoalProgress(config);
const { move: moveBar, squash: squashBar } = createGoalBar(bar);
const floatHearts = createFloatingHearts(find('.hearts'), mascot);
const showCount = counter(find('.count > b'), { duration: 420 });
const pulseCount = createCountPulseAnimation(find('.count'), {
  minPauseMs: 120,
  minPauseAfterSmallGainMs: 500,
});
const canBeat = createRateLimit(240);

const fitLabel = createLabelFitter(label);

const showProgress = (moveType: BarMoveType, gainedAmount: number): void => {
  moveBar(progress.getFilledShare(), moveType, gainedAmount / progress.getTarget());
  showCount(progress.getShownAmount(), gainedAmount === 0);
  target.textContent = `/ ${progress.getTarget().toLocaleString()}`;
  round.textContent = t('common.round', { n: progress.getRoundNumber() });
  round.hidden = progress.getRoundNumber() === 1;
  if (moveType === 'drain') replay(round, 'wk-jelly');
  fitLabel(moveType, progress.getShownAmount());
};

const celebrate = (): void => {
  mascot.classList.remove('beat');
  widget.classList.add('done');
  if (config.mode === 'static') setTimeout(() => widget.classList.add('held'), HOP_MS);
  floatHearts(9, true);
  if (config.sound) sfx('goal_hit', { vol: 0.9 });
  const heart = mascot.getBoundingClientRect();
  const { right, top, height } = bar.getBoundingClientRect();
  celebrateGoal(particleField, config.color, {
    ring: { x: heart.left + heart.width / 2, y: heart.top + heart.height / 2, size: heart.width * 0.9 },
    barEnd: new DOMPoint(right - 4, top + height / 2),
    barHeight: height,
  });
};

const endCelebration = (): void => widget.classList.remove('done');

const goalRounds = createGoalRoundController({
  ...config,
  progress,
  actionStatusChip: find('.wk-ingame'),
  showProgress,
  celebrate,
  endCelebration,
});

/**
 * Adds the likes of an event to the goal, and returns how many were added. If the room's total is known, it
 * is used: it also contains likes whose events were lost.
 */
const addLikes = (likes: number, roomTotal: number): number => {
  if (roomTotal > 0) return progress.raiseTotalTo(roomTotal);
  progress.add(likes);
  return likes;
};

/** Shows a static goal that was already reached when the page was opened. */
const showReachedGoal = (wasReachedBefore: boolean): void => {
  if (wasReachedBefore) widget.classList.add('done', 'held');
};

/** Whether this page, or the page that it has replaced, has received the room's total. */
let hasReceivedTotal = false;
on('like', ({ count, totalLikeCount }) => {
  const likes = Math.max(1, count || 1);
  const roomTotal = getRoomTotal(totalLikeCount);
  if (roomTotal > 0 && !hasReceivedTotal) {
    hasReceivedTotal = true;
    showReachedGoal(goalRounds.addMissedTotal(roomTotal - likes));
  }
  const gainedLikes = addLikes(likes, roomTotal);
  const share = gainedLikes / progress.getTarget();
  if (gainedLikes > 0) {
    goalRounds.handleGain(gainedLikes);
    pulseCount(share);
    squashBar(share);
  }
  // Let the heart beat even if the event has added nothing. That happens if an earlier total of the room
  // already contained its likes.
  if (canBeat() && !widget.classList.contains('done')) shot(mascot, 'beat', 500);
  floatHearts(likes >= 30 ? 3 : likes >= 10 ? 2 : 1);
});

const scheduleBlink = (): void => {
  const [minDelay, maxDelay] = BLINK_MS;
  setTimeout(
    () => {
      shot(mascot, 'blink', 200);
      scheduleBlink();
    },
    minDelay + Math.random() * (maxDelay - minDelay),
  );
};

label.textContent = config.label;
if (config.sound) useAudio(['goal_hit']);
goalRounds.start();
registerRestorableState({
  save: () => ({ counted: goalRounds.save(), hasHeardTotal: hasReceivedTotal, at: Date.now() }),
  restore(saved) {
    // After a longer time, treat the room's next total like the first one that a page receives: it adds the
    // missed likes without a celebration.
    hasReceivedTotal = saved.hasHeardTotal && Date.now() - saved.at < MAX_GAP_MS;
    showReachedGoal(goalRounds.restore(saved.counted));
  },
});
const getRoomTotal = createLikeTotalAcrossStreams();
scheduleBlink();
