import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftVote } from '../../../shared/widgets/giftVote.ts';
import {
  type Outcome,
  createRateLimit,
  burstPresets,
  createClockDisplay,
  coinsOf,
  combo,
  createCountdown,
  createDesignBox,
  eventKey,
  find,
  fireOutcome,
  fmtN,
  giftIs,
  createGoldStarBurst,
  int,
  isDark,
  persistState,
  on,
  onLayout,
  particles,
  popText,
  preview,
  replay,
  seedFrom,
  readSettings,
  sfx,
  shrinkToFit,
  t,
  createElement,
  tn,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { giftSides } from '../gift_sides/sides.ts';
import { PITCH, optionRow } from './optionRow.ts';

const COLORS = ['#1cb0f6', '#ff4b4b', '#58cc02', '#ffc800'] as const;
/** From here on the clock is red, and each second can be heard */
const URGENT_SECONDS = 5;
/** The poll on Studio's canvas: its clock never runs out. Seconds, votes, and ms from one vote to the next */
const DEMO = { from: 42, to: 30, scores: [46, 31, 18, 9], every: 1900 } as const;

const config = readSettings(giftVote);
const countsCoins = config.mode === 'coins';
const options = ([1, 2, 3, 4] as const).slice(0, int('n', 2, 2, 4)).map((n, i) => ({
  text: config[`o${n}` as const],
  gift: config[`g${n}` as const],
  action: config[`a${n}` as const],
  color: COLORS[i] ?? COLORS[0],
  hasGem: countsCoins,
}));

const box = createDesignBox(find('.poll'), { width: giftVote.width, height: 124 + PITCH * options.length });
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const stars = createGoldStarBurst(field);
const rowsHost = find('.rows');
const question = find('.question');
const clockTag = find('.wk-clock');
const writeTime = createClockDisplay(clockTag, URGENT_SECONDS);
const foot = find('.foot');
const rows = options.map((option, i) => optionRow(i + 1, option));
const poll = giftSides(options.length);
const gifts = combo();
const mayPop = createRateLimit(90);

let leader = -1;
let outcome: Outcome | undefined;

/** One line below the rows: a call to vote, or what the poll stands at. */
const say = (words: string, style: 'call' | 'dim', hasGem = false): void => {
  const line = createElement('span', 'line ink-text thin', ...(hasGem ? [createElement('i', 'wk-gem')] : []), words);
  foot.replaceChildren(line);
  if (foot.classList.contains(style)) return;
  foot.className = `foot ${style}`;
  replay(foot, 'wk-in');
};

const sayTotal = (total: number): void => {
  if (poll.phase() === 'idle') say(t('gift_vote.send'), 'call');
  else if (countsCoins) say(t('gift_vote.total', { n: fmtN(total) }), 'dim', true);
  else say(tn('gift_vote.votes', total, { count: fmtN(total) }), 'dim');
};

const paint = (): void => {
  const scores = poll.scores();
  const total = scores.reduce((sum, score) => sum + score, 0);
  const isLive = poll.phase() === 'live';
  const [first = 0, ...others] = poll.order();
  for (const [rank, i] of [first, ...others].entries()) {
    const score = scores[i] ?? 0;
    rows[i]?.place(rank);
    rows[i]?.score(score, total > 0 ? score / total : 0);
    rows[i]?.become(isLive && total > 0 && rank === 0 ? 'lead' : '');
  }
  sayTotal(total);
  if (!isLive || first === leader) return;
  if (leader >= 0) sfx('card_flip', { vol: 0.35, gap: 1400 });
  leader = first;
  rows[first]?.bump();
};

const popPoints = (i: number, points: number, isWaiting: boolean): void => {
  if (!mayPop(points >= 100 && !isWaiting ? 0 : undefined)) return;
  const middle = poll.order().indexOf(i) * PITCH + 31;
  const words = `+${fmtN(points)}`;
  popText(
    rowsHost,
    isWaiting ? t('gift_vote.nextPoll', { n: fmtN(points) }) : words,
    isWaiting
      ? { x: 470, y: middle - 4, color: options[i]?.color ?? '', size: 18, rise: 34, maxTexts: 8 }
      : {
          x: 500,
          y: middle - 6,
          size: Math.min(36, 20 + 4 * Math.log10(1 + points)),
          rise: 40,
          drift: 28 * Math.random() - 14,
          maxTexts: 12,
        },
  );
};

const startClock = (seconds = config.secs): void => {
  clockTag.classList.remove('rests', 'gone');
  if (seconds > 0) clock.start(seconds * 1000);
};

/** Answers who has won. */
const showWinner = (): number => {
  clockTag.classList.add('gone');
  const order = poll.order();
  const [winner = 0] = order;
  for (const i of order) rows[i]?.become(i === winner ? 'won' : 'lost');
  if (config.gap === 0) say(t('gift_vote.startNew'), 'call');
  return winner;
};

const vote = (i: number, points: number, gift?: GiftEvent): void => {
  if (poll.phase() === 'over' && config.gap === 0) startAnew();
  const wasIdle = poll.phase() === 'idle';
  const who = gift?.sender || gift?.nickname;
  const counts = poll.push({
    side: i,
    points,
    test: gift?.test ?? !gift,
    ...(gift && { gift }),
    // Only a poll that ends thanks anybody, and only for gifts of its own time.
    ...(who &&
      config.secs > 0 &&
      poll.phase() !== 'over' && { viewer: { who, name: gift?.nickname || who, avatar: '' } }),
  });
  if (counts) {
    if (wasIdle) startClock();
    paint();
  }
  popPoints(i, points, !counts);
};

const decide = (): void => {
  if (!poll.decide()) return;
  writeTime(0);
  const winner = showWinner();

  const color = options[winner]?.color ?? COLORS[0];
  const top = box.toScreen(304, 115);
  field.burst(top.x, top.y, {
    ...burstPresets.confetti,
    count: 70,
    colors: [color, color, '#ffffff', '#ffd84a', config.color],
  });
  const badge = box.toScreen(36, 115);
  stars(badge.x, badge.y, { count: 12, speed: [200, 460], size: [16, 30], gravity: 700, life: [700, 1200] });
  sfx('prize_win', { vol: 0.9 });

  outcome = fireOutcome(config.wg, options[winner]?.action ?? '', {
    key: eventKey(poll.gift(), `vote${poll.count()}`),
    sender: poll.topOf(winner)?.name ?? '',
    test: poll.isTest(),
    cool: 4000,
  });
  if (outcome.isRequested) fires++;
  const chip = rows[winner]?.chip;
  if (chip) outcome.attachChip(chip);
  if (config.gap > 0) rest.start(config.gap * 1000);
};

const startAnew = (): void => {
  rest.stop();
  outcome?.detachChip();
  leader = -1;
  if (poll.clear()) startClock();
  else {
    clockTag.classList.remove('gone');
    clockTag.classList.add('rests');
    writeTime(config.secs, false);
  }
  paint();
};

const clock = createCountdown({
  onSecond(seconds) {
    if (preview && seconds <= DEMO.to) {
      startClock(DEMO.from);
      return;
    }
    writeTime(seconds);
    if (seconds <= URGENT_SECONDS) sfx('vote_tick', { vol: 0.32 + 0.08 * (URGENT_SECONDS - seconds) });
  },
  // A canvas that nobody has looked at for a while wakes after its time.
  onEnd: () => (preview ? startClock(DEMO.from) : decide()),
});
const rest = createCountdown({
  onSecond: (seconds) => say(t('gift_vote.newIn', { n: seconds }), 'dim'),
  onEnd: startAnew,
});

/** A poll half way through, that fires nothing. */
const playDemo = (): void => {
  const chance = seedFrom('vote-demo');
  for (const [i, score] of DEMO.scores.slice(0, options.length).entries())
    poll.push({ side: i, points: countsCoins ? 3 * score : score, test: true });
  startClock(config.secs && DEMO.from);
  repeatUnlessPaused(DEMO.every, () => {
    const i = Math.floor(chance() * options.length);
    vote(i, countsCoins ? 1 + Math.floor(chance() * 5) : 1);
  });
};

let fires = 0;
/** What the poll stands at, for whoever looks into a running page */
const snapshot = () => {
  const phase = poll.phase();
  const waiting = poll.waiting();
  return {
    state: phase === 'over' ? 'end' : phase,
    round: poll.count(),
    scores: poll.scores(),
    order: poll.order(),
    winner: phase === 'over' ? poll.order()[0] : -1,
    tainted: poll.isTest(),
    fires,
    bank: waiting.some((points) => points > 0) ? waiting : null,
  };
};
Object.assign(window, { __vote: snapshot });

useAudio(['vote_tick', 'prize_win', 'card_flip']);
rowsHost.append(...rows.map(({ element }) => element));
question.textContent = config.q;
clockTag.hidden = config.secs === 0;
clockTag.classList.toggle('pale', !isDark(config.color, 0.5));
find('.head').classList.toggle('alone', config.secs === 0);
writeTime(config.secs, false);
if (preview) playDemo();
paint();
onLayout(() => shrinkToFit(question, { start: 40, floor: 17, factor: 0.94 }));

persistState({
  dependsOn: [config.mode, ...options.map((option) => option.gift)],
  isTransient: () => config.secs > 0,
  maxHiddenMs: 60_000,
  save: (isCopy) => ({ poll: poll.tell(isCopy), endsAt: clock.endsAt(), restsUntil: rest.endsAt() }),
  restore(told) {
    poll.goOn(told.poll);
    [leader = -1] = poll.order();
    paint();
    if (poll.phase() === 'live') {
      startClock();
      // Unless it had none, or has none any more
      if (told.endsAt > 0 && config.secs > 0) clock.runUntil(told.endsAt);
    }
    if (poll.phase() === 'over') {
      showWinner();
      if (config.gap > 0) rest.runUntil(told.restsUntil || Date.now());
    }
  },
});

on('gift', (gift) => {
  const i = options.findIndex((option) => giftIs(gift, option.gift));
  const count = i < 0 ? 0 : gifts.delta(gift);
  if (count > 0) vote(i, (countsCoins && coinsOf(gift, count)) || count, gift);
});
