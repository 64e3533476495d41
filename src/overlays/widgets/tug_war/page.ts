import type { GiftEvent } from '../../../shared/records/live.ts';
import { tugWar } from '../../../shared/widgets/tugWar.ts';
import {
  type ActionStatusDisplay,
  createCountdownDisplay,
  coinsOf,
  combo,
  compact,
  createCountdown,
  eventKey,
  find,
  fireActionAndShowStatus,
  giftIs,
  registerRestorableState,
  on,
  runNowAndOnResize,
  particles,
  preview,
  seedFrom,
  readSettings,
  sfx,
  createTimerGroup,
  shrinkToFit,
  str,
  t,
  createElement,
  tick,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { createGiftContest } from '../gift_sides/giftContest.ts';
import type { Supporter } from '../gift_sides/supporters.ts';
import { createResultBanner } from './resultBanner.ts';
import { createTugScene } from './scene.ts';
import { createGainTexts } from './gainTexts.ts';
import { createTeamPlate } from './teamPlate.ts';
import { type Side, readTeams, getWinText } from './teams.ts';

const SIDES = [0, 1] as const;
const DRAW_COLOR = '#b9b2c9';
/**
 * How long viewers see a round that was already decided at its start, in ms. Gifts that come during a result
 * count in the next round, and may be enough to win it.
 */
const DECIDED_ROUND_MS = 1100;
/**
 * A round for Studio's preview. Its clock runs from `startSeconds` to `endSeconds`, again and again. After a
 * real gift, the demo pauses for `pauseMs`. As multiples of the goal: the points of each side (`scores`), and
 * those of its top supporter (`topSupporterShares`).
 */
const DEMO = {
  startSeconds: 34,
  endSeconds: 11,
  scores: [1.4, 1.03],
  topSupporterShares: [0.62, 0.48],
  pullEveryMs: 1700,
  pauseMs: 12_000,
} as const;
const DEMO_SUPPORTERS = ['comet.watcher', 'topdonor_fan'] as const;

const config = readSettings(tugWar);
const { goal } = config;
const isToGoal = str('mode') === 'goal';
const teams = readTeams(config);

const root = find('.tug');
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 500 });
const contest = createGiftContest(2);
const giftCounter = combo();
const timers = createTimerGroup();
const clockElement = find('.clock > .wk-clock');
const goalElement = find('.target');
const writeTime = createCountdownDisplay(clockElement);
const prompt = find('.prompt');

/**
 * Returns 1 if the first team has pulled the rope all the way, and -1 for the second. In a round without a
 * goal, the result only comes close to these values.
 */
const getBalance = (): number => {
  const [a = 0, b = 0] = contest.getScores();
  const lead = (a - b) / goal;
  return isToGoal ? Math.min(1, Math.max(-1, lead)) : Math.tanh(lead);
};
const scene = createTugScene([teams[0].look, teams[1].look], particleField, () => ({
  phase: contest.getPhase(),
  balance: getBalance(),
  isDraw: getLeader() === undefined,
}));
const teamPlates = [
  createTeamPlate('a', teams[0], find('.prompt .a')),
  createTeamPlate('b', teams[1], find('.prompt .b')),
] as const;
const banner = createResultBanner([teamPlates[0].plate, teamPlates[1].plate]);
const gainTexts = createGainTexts(
  [teams[0].look.color, teams[1].look.color],
  scene.getFigureTop,
  (side) => teamPlates[side].plate,
);

let statusDisplay: ActionStatusDisplay | undefined;
let firedActionCount = 0;
/** Studio's preview plays a demo until the first gift comes. */
let isDemo = false;
let lastGiftAt = -Infinity;

const getLeader = (): Side | undefined => {
  const [a = 0, b = 0] = contest.getScores();
  return a === b ? undefined : a > b ? 0 : 1;
};

const updatePlates = (isAnimated = true): void => {
  const scores = contest.getScores();
  const leader = contest.getPhase() === 'idle' ? undefined : getLeader();
  for (const side of SIDES) {
    teamPlates[side].showScore(
      scores[side] ?? 0,
      leader === undefined ? '' : leader === side ? 'lead' : 'trail',
    );
    teamPlates[side].showTopSupporter(config.who ? contest.getTopSupporter(side) : undefined, isAnimated);
  }
};

const startClock = (seconds = config.secs): void => {
  prompt.classList.add('off');
  for (const element of [clockElement, goalElement]) element.classList.remove('rests');
  if (!isToGoal) clock.start(seconds * 1000);
};

interface TeamGift {
  side: Side;
  points: number;
  viewer: Supporter;
  gift?: GiftEvent;
}

const pull = ({ side, points, viewer, gift }: TeamGift): void => {
  // If the time is up, but the clock hasn't reported it yet, end the round first. This gift then counts in
  // the next round.
  if (contest.getPhase() === 'live' && !isToGoal && !isDemo && clock.remainingMs() === 0) finish();
  const wasIdle = contest.getPhase() === 'idle';
  const countsNow = contest.addContribution({ side, points, viewer, test: gift?.test ?? !gift });
  if (!countsNow) {
    gainTexts.nextRoundGains.add(side, points);
    return;
  }
  if (gift) {
    lastGiftAt = performance.now();
    isDemo = false;
  }
  if (wasIdle) startClock();
  updatePlates();
  teamPlates[side].bump();
  const strength = Math.min(1, points / goal);
  scene.pullRope(side, strength);
  gainTexts.gains.add(side, points);
  sfx('boss_hit', { vol: 0.2 + 0.25 * strength, rate: 0.86 + 0.18 * Math.random(), gap: 110 });
  if (strength >= 0.33) sfx('pack:whoosh', { vol: 0.32, gap: 600 });
  if (isDecided()) finish();
};

const isDecided = (): boolean => isToGoal && Math.abs(getBalance()) === 1;

const showResult = (winner: Side | undefined, isAnimated = true): void => {
  if (winner === undefined) {
    scene.showDraw();
    banner.show(t('tug_war.draw'), DRAW_COLOR);
    return;
  }
  const { name, look } = teams[winner];
  scene.showWin(winner, isAnimated);
  banner.show(getWinText(name), look.color);
};

const finish = (): void => {
  if (!contest.endRound()) return;
  clock.stop();
  if (!isToGoal) writeTime(0, false);
  timers.clear();
  const winner = getLeader();
  showResult(winner);
  if (winner === undefined) {
    sfx('timer_end', { vol: 0.7 });
  } else {
    const { action } = teams[winner];
    sfx('tug_win', { vol: 0.85 });
    statusDisplay = fireActionAndShowStatus(config.wg, action, {
      // Don't use the last gift for the key: it may differ between copies of the widget. The number of the
      // round doesn't.
      key: eventKey(null, `round${contest.getEndedRoundCount()}`),
      sender: contest.getTopSupporter(winner)?.name ?? '',
      test: contest.hasTestGift(),
      cool: config.restart,
    });
    if (statusDisplay.isActionRequested) firedActionCount++;
    statusDisplay.attachStatusChip(find('.wk-ingame'));
  }
  resultCountdown.start(config.restart);
};

const showIdle = (): void => {
  prompt.classList.remove('off');
  for (const element of [clockElement, goalElement]) element.classList.add('rests');
  writeTime(config.secs, false);
};

const startNextRound = (): void => {
  statusDisplay?.detachStatusChip();
  banner.hide();
  isDemo = false;
  const isLive = contest.startNextRound();
  scene.reset();
  updatePlates();
  if (!isLive) {
    showIdle();
    return;
  }
  startClock();
  scene.jerkRope(getLeader() ?? 1);
  endRoundIfDecided();
};

/**
 * Gifts that arrive while a result is shown count in the next round, and may already decide it. Then this
 * ends the round after a delay, so that viewers see it. The delay also makes the time between two wins longer
 * than `cool`: otherwise, the launcher would take the second win for a duplicate.
 */
const endRoundIfDecided = (): void => {
  if (!isDecided()) return;
  const round = contest.getEndedRoundCount();
  timers.schedule(DECIDED_ROUND_MS, () => {
    if (contest.getEndedRoundCount() === round && isDecided()) finish();
  });
};

const resultCountdown = createCountdown({ onEnd: startNextRound });
const clock = createCountdown({
  onSecond(seconds) {
    if (isDemo && seconds <= DEMO.endSeconds) {
      clock.start(DEMO.startSeconds * 1000);
      return;
    }
    writeTime(seconds);
    if (seconds <= 10) tick(0.5, { vol: 0.9, type: 'sine', freq: 660, len: 0.08 });
  },
  onEnd: () => (isDemo ? clock.start(DEMO.startSeconds * 1000) : finish()),
});

const createDemoSupporter = (side: Side): Supporter => ({
  who: DEMO_SUPPORTERS[side],
  name: DEMO_SUPPORTERS[side],
  avatar: '',
});

/** Starts in the middle of a round. All gifts of the demo are tests, so the round fires no action. */
const startDemo = (): void => {
  isDemo = true;
  for (const side of SIDES) {
    const topSupporterPoints = Math.round(goal * DEMO.topSupporterShares[side]);
    const otherPoints = Math.round(goal * DEMO.scores[side]) - topSupporterPoints;
    contest.addContribution({
      side,
      points: topSupporterPoints,
      viewer: createDemoSupporter(side),
      test: true,
    });
    contest.addContribution({ side, points: otherPoints, test: true });
  }
  startClock(DEMO.startSeconds);
  updatePlates(false);
  scene.moveInstantly();
};

const playDemo = (): void => {
  const random = seedFrom('tug-demo');
  startDemo();
  repeatUnlessPaused(DEMO.pullEveryMs, () => {
    if (performance.now() - lastGiftAt < DEMO.pauseMs) return;
    if (contest.getPhase() === 'idle') startDemo();
    else if (isDemo && contest.getPhase() === 'live') {
      const side = random() < (getBalance() > 0.4 ? 0.62 : 0.45) ? 1 : 0;
      const points = Math.round(goal * (0.04 + 0.08 * random()));
      pull({ side, points, viewer: createDemoSupporter(side) });
    }
  });
};

/** The state of the round, for tests and for the browser's console. */
const snapshot = () => {
  const phase = contest.getPhase();
  const [a, b] = contest.getScores();
  return {
    state: phase === 'over' ? 'end' : phase,
    round: contest.getEndedRoundCount(),
    a,
    b,
    winner: phase === 'over' ? (getLeader() ?? -1) : -1,
    tainted: contest.hasTestGift(),
    fires: firedActionCount,
    bank: contest.getNextRoundScores(),
    looping: scene.isMoving(),
  };
};
Object.assign(window, { __tug: snapshot });

useAudio(
  config.sound && config.vol > 0 ? ['boss_hit', 'tug_win', 'timer_end', 'pack:whoosh', 'pack:thud'] : [],
);
find('.clock').before(...teamPlates.map(({ element }) => element));
for (const [i, { look }] of teams.entries()) {
  const letter = i === 0 ? 'a' : 'b';
  root.style.setProperty(`--c${letter}`, look.color);
  find(`.goal.${letter}`).style.setProperty('--c', look.color);
}
root.classList.toggle('to-goal', isToGoal);
clockElement.hidden = isToGoal;
goalElement.hidden = !isToGoal;
find('.target .wk-num').append(`+${compact(goal)}`, createElement('i', 'wk-gem'));
showIdle();
updatePlates();

runNowAndOnResize(() => {
  scene.layOut();
  const width = root.clientWidth;
  const height = root.clientHeight;
  const freeWidth = (width - find('.clock').offsetWidth) / 2 - Math.max(4, 0.02 * width) - 0.02 * width;
  const fontSize = Math.min(0.082 * height, 0.052 * width);
  root.style.setProperty('--plate', `${Math.max(3 * fontSize, freeWidth / 1.08).toFixed(1)}px`);
  shrinkToFit(prompt, {
    start: Math.min(0.07 * height, 0.04 * width),
    floor: 8,
    factor: 0.92,
    steps: 20,
  });
});
if (preview) playDemo();

registerRestorableState({
  resetOnChangeOf: teams.map(({ gift }) => gift),
  endsSoon: () => true,
  keptWhileHiddenMs: 60_000,
  save: () => ({ sides: contest.save(), endsAt: clock.endsAt(), restsUntil: resultCountdown.endsAt() }),
  restore(saved) {
    contest.restore(saved.sides);
    updatePlates(false);
    scene.moveInstantly();
    if (contest.getPhase() === 'idle') return;
    startClock();
    if (contest.getPhase() === 'live') {
      // Set the clock to the saved end, unless the round has no time limit.
      if (saved.endsAt > 0 && !isToGoal) clock.runUntil(saved.endsAt);
      endRoundIfDecided();
      return;
    }
    clock.stop();
    if (!isToGoal) writeTime(0, false);
    showResult(getLeader(), false);
    resultCountdown.runUntil(saved.restsUntil || Date.now());
  },
});

on('gift', (gift) => {
  const side = SIDES.find((candidate) => giftIs(gift, teams[candidate].gift));
  const count = side === undefined ? 0 : giftCounter.delta(gift);
  if (side === undefined || count <= 0) return;
  const name = gift.nickname || gift.sender || '?';
  pull({
    side,
    points: coinsOf(gift, count) || count,
    viewer: { who: gift.sender || name, name, avatar: gift.profilePicture },
    gift,
  });
});
