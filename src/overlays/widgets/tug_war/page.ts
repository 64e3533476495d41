import type { GiftEvent } from '../../../shared/records/live.ts';
import { tugWar } from '../../../shared/widgets/tugWar.ts';
import {
  type Outcome,
  createClockDisplay,
  coinsOf,
  combo,
  compact,
  createCountdown,
  eventKey,
  find,
  fireOutcome,
  giftIs,
  persistState,
  on,
  onLayout,
  particles,
  preview,
  seedFrom,
  readSettings,
  sfx,
  createShowTimers,
  shrinkToFit,
  str,
  t,
  createElement,
  tick,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { createSides } from '../gift_sides/sides.ts';
import type { Supporter } from '../gift_sides/supporters.ts';
import { resultBanner } from './resultBanner.ts';
import { tugScene } from './scene.ts';
import { scorePops } from './scorePops.ts';
import { teamPlate } from './teamPlate.ts';
import { type Side, teamsOf, winnersWords } from './teams.ts';

const SIDES = [0, 1] as const;
const DRAW_COLOR = '#b9b2c9';
/** A round that late gifts have already decided still shows for so long, ms */
const DECIDED_MS = 1100;
/** The round on Studio's canvas: its clock in s, what both have as shares of the goal, and its gifts in ms */
const DEMO = {
  from: 34,
  to: 11,
  scores: [1.4, 1.03],
  given: [0.62, 0.48],
  every: 1700,
  rest: 12_000,
} as const;
const DEMO_FANS = ['comet.watcher', 'topdonor_fan'] as const;

const config = readSettings(tugWar);
const { goal } = config;
const isToGoal = str('mode') === 'goal';
const teams = teamsOf(config);

const root = find('.tug');
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 500 });
const sides = createSides(2);
const gifts = combo();
const steps = createShowTimers();
const clockTag = find('.clock > .wk-clock');
const target = find('.target');
const writeTime = createClockDisplay(clockTag);
const prompt = find('.prompt');

/** From 1, all the way to the first team, to -1. Without a goal to reach, no lead gets quite there. */
const standing = (): number => {
  const [a = 0, b = 0] = sides.scores();
  const lead = (a - b) / goal;
  return isToGoal ? Math.min(1, Math.max(-1, lead)) : Math.tanh(lead);
};
const scene = tugScene([teams[0].look, teams[1].look], field, () => ({
  phase: sides.phase(),
  standing: standing(),
  isDraw: winnerOf() === undefined,
}));
const plates = [
  teamPlate('a', teams[0], find('.prompt .a')),
  teamPlate('b', teams[1], find('.prompt .b')),
] as const;
const banner = resultBanner([plates[0].plate, plates[1].plate]);
const pops = scorePops([teams[0].look.color, teams[1].look.color], scene.over, (side) => plates[side].plate);

let outcome: Outcome | undefined;
let fires = 0;
/** The canvas plays its own round until somebody gives. */
let isDemo = false;
let givenAt = -Infinity;

const winnerOf = (): Side | undefined => {
  const [a = 0, b = 0] = sides.scores();
  return a === b ? undefined : a > b ? 0 : 1;
};

const paint = (isNew = true): void => {
  const scores = sides.scores();
  const leader = sides.phase() === 'idle' ? undefined : winnerOf();
  for (const side of SIDES) {
    plates[side].score(scores[side] ?? 0, leader === undefined ? '' : leader === side ? 'lead' : 'trail');
    plates[side].thank(config.who ? sides.getTopSupporter(side) : undefined, isNew);
  }
};

const startClock = (seconds = config.secs): void => {
  prompt.classList.add('off');
  for (const each of [clockTag, target]) each.classList.remove('rests');
  if (!isToGoal) clock.start(seconds * 1000);
};

interface Pull {
  side: Side;
  points: number;
  viewer: Supporter;
  gift?: GiftEvent;
}

const pull = ({ side, points, viewer, gift }: Pull): void => {
  // At the buzzer the round is over, even if its last tick is still to come.
  if (sides.phase() === 'live' && !isToGoal && !isDemo && clock.remainingMs() === 0) finish();
  const wasIdle = sides.phase() === 'idle';
  const counts = sides.add({ side, points, viewer, test: gift?.test ?? !gift });
  if (!counts) {
    pops.waiting.add(side, points);
    return;
  }
  if (gift) {
    givenAt = performance.now();
    isDemo = false;
  }
  if (wasIdle) startClock();
  paint();
  plates[side].bump();
  const strength = Math.min(1, points / goal);
  scene.heave(side, strength);
  pops.gains.add(side, points);
  sfx('boss_hit', { vol: 0.2 + 0.25 * strength, rate: 0.86 + 0.18 * Math.random(), gap: 110 });
  if (strength >= 0.33) sfx('pack:whoosh', { vol: 0.32, gap: 600 });
  if (isDecided()) finish();
};

const isDecided = (): boolean => isToGoal && Math.abs(standing()) === 1;

const showResult = (winner: Side | undefined, isNew = true): void => {
  if (winner === undefined) {
    scene.letGo();
    banner.show(t('tug_war.draw'), DRAW_COLOR);
    return;
  }
  const { name, look } = teams[winner];
  scene.win(winner, isNew);
  banner.show(winnersWords(name), look.color);
};

const finish = (): void => {
  if (!sides.end()) return;
  clock.stop();
  if (!isToGoal) writeTime(0, false);
  steps.clear();
  const winner = winnerOf();
  showResult(winner);
  if (winner === undefined) {
    sfx('timer_end', { vol: 0.7 });
  } else {
    const { action } = teams[winner];
    sfx('tug_win', { vol: 0.85 });
    outcome = fireOutcome(config.wg, action, {
      // By its number: the last gift before the buzzer can differ between two surfaces.
      key: eventKey(null, `round${sides.count()}`),
      sender: sides.getTopSupporter(winner)?.name ?? '',
      test: sides.isTest(),
      cool: config.restart,
    });
    if (outcome.isRequested) fires++;
    outcome.attachChip(find('.wk-ingame'));
  }
  pause.start(config.restart);
};

const rest = (): void => {
  prompt.classList.remove('off');
  for (const each of [clockTag, target]) each.classList.add('rests');
  writeTime(config.secs, false);
};

const startAnew = (): void => {
  outcome?.detachChip();
  banner.hide();
  isDemo = false;
  const isLive = sides.startNext();
  scene.reset();
  paint();
  if (!isLive) {
    rest();
    return;
  }
  startClock();
  scene.kick(winnerOf() ?? 1);
  endSoonIfDecided();
};

/** Later than its `cool`, and long enough to be seen */
const endSoonIfDecided = (): void => {
  if (!isDecided()) return;
  const round = sides.count();
  steps.schedule(DECIDED_MS, () => {
    if (sides.count() === round && isDecided()) finish();
  });
};

const pause = createCountdown({ onEnd: startAnew });
const clock = createCountdown({
  onSecond(seconds) {
    if (isDemo && seconds <= DEMO.to) {
      clock.start(DEMO.from * 1000);
      return;
    }
    writeTime(seconds);
    if (seconds <= 10) tick(0.5, { vol: 0.9, type: 'sine', freq: 660, len: 0.08 });
  },
  onEnd: () => (isDemo ? clock.start(DEMO.from * 1000) : finish()),
});

const fanOf = (side: Side): Supporter => ({ who: DEMO_FANS[side], name: DEMO_FANS[side], avatar: '' });

/** A round half way through, that fires nothing. */
const startDemo = (): void => {
  isDemo = true;
  for (const side of SIDES) {
    const given = Math.round(goal * DEMO.given[side]);
    const others = Math.round(goal * DEMO.scores[side]) - given;
    sides.add({ side, points: given, viewer: fanOf(side), test: true });
    sides.add({ side, points: others, test: true });
  }
  startClock(DEMO.from);
  paint(false);
  scene.place();
};

const playDemo = (): void => {
  const chance = seedFrom('tug-demo');
  startDemo();
  repeatUnlessPaused(DEMO.every, () => {
    if (performance.now() - givenAt < DEMO.rest) return;
    if (sides.phase() === 'idle') startDemo();
    else if (isDemo && sides.phase() === 'live') {
      const side = chance() < (standing() > 0.4 ? 0.62 : 0.45) ? 1 : 0;
      const points = Math.round(goal * (0.04 + 0.08 * chance()));
      pull({ side, points, viewer: fanOf(side) });
    }
  });
};

/** What the round stands at, for whoever looks into a running page */
const snapshot = () => {
  const phase = sides.phase();
  const [a, b] = sides.scores();
  return {
    state: phase === 'over' ? 'end' : phase,
    round: sides.count(),
    a,
    b,
    winner: phase === 'over' ? (winnerOf() ?? -1) : -1,
    tainted: sides.isTest(),
    fires,
    bank: sides.waiting(),
    looping: scene.isMoving(),
  };
};
Object.assign(window, { __tug: snapshot });

useAudio(
  config.sound && config.vol > 0 ? ['boss_hit', 'tug_win', 'timer_end', 'pack:whoosh', 'pack:thud'] : [],
);
find('.clock').before(...plates.map(({ element }) => element));
for (const [i, { look }] of teams.entries()) {
  const letter = i === 0 ? 'a' : 'b';
  root.style.setProperty(`--c${letter}`, look.color);
  find(`.goal.${letter}`).style.setProperty('--c', look.color);
}
root.classList.toggle('to-goal', isToGoal);
clockTag.hidden = isToGoal;
target.hidden = !isToGoal;
find('.target .wk-num').append(`+${compact(goal)}`, createElement('i', 'wk-gem'));
rest();
paint();

onLayout(() => {
  scene.lay();
  const width = root.clientWidth;
  const height = root.clientHeight;
  const free = (width - find('.clock').offsetWidth) / 2 - Math.max(4, 0.02 * width) - 0.02 * width;
  const letter = Math.min(0.082 * height, 0.052 * width);
  root.style.setProperty('--plate', `${Math.max(3 * letter, free / 1.08).toFixed(1)}px`);
  shrinkToFit(prompt, {
    start: Math.min(0.07 * height, 0.04 * width),
    floor: 8,
    factor: 0.92,
    steps: 20,
  });
});
if (preview) playDemo();

persistState({
  dependsOn: teams.map(({ gift }) => gift),
  isTransient: () => true,
  maxHiddenMs: 60_000,
  save: () => ({ sides: sides.save(), endsAt: clock.endsAt(), restsUntil: pause.endsAt() }),
  restore(told) {
    sides.restore(told.sides);
    paint(false);
    scene.place();
    if (sides.phase() === 'idle') return;
    startClock();
    if (sides.phase() === 'live') {
      // Unless the lead decided, or decides by now
      if (told.endsAt > 0 && !isToGoal) clock.runUntil(told.endsAt);
      endSoonIfDecided();
      return;
    }
    clock.stop();
    if (!isToGoal) writeTime(0, false);
    showResult(winnerOf(), false);
    pause.runUntil(told.restsUntil || Date.now());
  },
});

on('gift', (gift) => {
  const side = SIDES.find((one) => giftIs(gift, teams[one].gift));
  const count = side === undefined ? 0 : gifts.delta(gift);
  if (side === undefined || count <= 0) return;
  const name = gift.nickname || gift.sender || '?';
  pull({
    side,
    points: coinsOf(gift, count) || count,
    viewer: { who: gift.sender || name, name, avatar: gift.profilePicture },
    gift,
  });
});
