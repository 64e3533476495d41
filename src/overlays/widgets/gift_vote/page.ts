import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftVote } from '../../../shared/widgets/giftVote.ts';
import {
  type ActionStatusDisplay,
  createRateLimit,
  burstPresets,
  createCountdownDisplay,
  coinsOf,
  combo,
  createCountdown,
  createScaledBox,
  eventKey,
  find,
  fireActionAndShowStatus,
  fmtN,
  giftIs,
  createGoldStarBurst,
  int,
  isDark,
  registerRestorableState,
  on,
  runNowAndOnResize,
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
import { createGiftContest } from '../gift_sides/giftContest.ts';
import { ROW_DISTANCE, createOptionRow } from './optionRow.ts';

const OPTION_COLORS = ['#1cb0f6', '#ff4b4b', '#58cc02', '#ffc800'] as const;
/** In these last seconds, the clock is red and ticks. */
const URGENT_SECONDS = 5;
/**
 * The poll in previews. Its clock counts down from `from` to `to` seconds, and then jumps back to `from`, so
 * the poll never ends. `every`: the time between two votes, in ms.
 */
const DEMO = { from: 42, to: 30, scores: [46, 31, 18, 9], every: 1900 } as const;

const config = readSettings(giftVote);
const countsCoins = config.mode === 'coins';
const options = ([1, 2, 3, 4] as const).slice(0, int('n', 2, 2, 4)).map((n, i) => ({
  text: config[`o${n}` as const],
  gift: config[`g${n}` as const],
  action: config[`a${n}` as const],
  color: OPTION_COLORS[i] ?? OPTION_COLORS[0],
  countsDiamonds: countsCoins,
}));

const box = createScaledBox(find('.poll'), {
  width: giftVote.width,
  height: 124 + ROW_DISTANCE * options.length,
});
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const throwStars = createGoldStarBurst(particleField);
const rowContainer = find('.rows');
const questionElement = find('.question');
const clockElement = find('.wk-clock');
const showSeconds = createCountdownDisplay(clockElement, URGENT_SECONDS);
const footer = find('.foot');
const rows = options.map((option, i) => createOptionRow(i + 1, option));
const poll = createGiftContest(options.length);
const giftCounter = combo();
const canShowPoints = createRateLimit(90);

/** The option in the lead, by its position in `options`; -1 for none. */
let leader = -1;
let statusDisplay: ActionStatusDisplay | undefined;

/** Shows a line below the rows: a request to vote, or the number of votes. */
const showFooterText = (text: string, style: 'call' | 'dim', hasGem = false): void => {
  const textElement = createElement(
    'span',
    'line ink-text thin',
    ...(hasGem ? [createElement('i', 'wk-gem')] : []),
    text,
  );
  footer.replaceChildren(textElement);
  if (footer.classList.contains(style)) return;
  footer.className = `foot ${style}`;
  replay(footer, 'wk-in');
};

const showTotal = (total: number): void => {
  if (poll.getPhase() === 'idle') showFooterText(t('gift_vote.send'), 'call');
  else if (countsCoins) showFooterText(t('gift_vote.total', { n: fmtN(total) }), 'dim', true);
  else showFooterText(tn('gift_vote.votes', total, { count: fmtN(total) }), 'dim');
};

const updateRows = (): void => {
  const scores = poll.getScores();
  const total = scores.reduce((sum, score) => sum + score, 0);
  const isLive = poll.getPhase() === 'live';
  const [firstOption = 0, ...otherOptions] = poll.getSidesByRank();
  for (const [rank, i] of [firstOption, ...otherOptions].entries()) {
    const score = scores[i] ?? 0;
    rows[i]?.moveTo(rank);
    rows[i]?.showScore(score, total > 0 ? score / total : 0);
    rows[i]?.setState(isLive && total > 0 && rank === 0 ? 'lead' : '');
  }
  showTotal(total);
  if (!isLive || firstOption === leader) return;
  if (leader >= 0) sfx('card_flip', { vol: 0.35, gap: 1400 });
  leader = firstOption;
  rows[firstOption]?.bump();
};

/** Shows a text such as +5 beside an option. `isWaiting`: the points count in the next poll. */
const showPoints = (i: number, points: number, isWaiting: boolean): void => {
  if (!canShowPoints(points >= 100 && !isWaiting ? 0 : undefined)) return;
  const rowMiddle = poll.getSidesByRank().indexOf(i) * ROW_DISTANCE + 31;
  const text = `+${fmtN(points)}`;
  popText(
    rowContainer,
    isWaiting ? t('gift_vote.nextPoll', { n: fmtN(points) }) : text,
    isWaiting
      ? { x: 470, y: rowMiddle - 4, color: options[i]?.color ?? '', size: 18, rise: 34, maxTexts: 8 }
      : {
          x: 500,
          y: rowMiddle - 6,
          size: Math.min(36, 20 + 4 * Math.log10(1 + points)),
          rise: 40,
          drift: 28 * Math.random() - 14,
          maxTexts: 12,
        },
  );
};

const startPollTimer = (seconds = config.secs): void => {
  clockElement.classList.remove('rests', 'gone');
  if (seconds > 0) pollTimer.start(seconds * 1000);
};

/** Returns the winner's position in `options`. */
const showWinner = (): number => {
  clockElement.classList.add('gone');
  const order = poll.getSidesByRank();
  const [winner = 0] = order;
  for (const i of order) rows[i]?.setState(i === winner ? 'won' : 'lost');
  if (config.gap === 0) showFooterText(t('gift_vote.startNew'), 'call');
  return winner;
};

/** Adds votes for the option at this position in `options`. In a demo, there is no `gift`. */
const vote = (i: number, points: number, gift?: GiftEvent): void => {
  if (poll.getPhase() === 'over' && config.gap === 0) startNextPoll();
  const wasIdle = poll.getPhase() === 'idle';
  const sender = gift?.sender || gift?.nickname;
  const countsNow = poll.addContribution({
    side: i,
    points,
    test: gift?.test ?? !gift,
    ...(gift && { gift }),
    // Only pass on the viewer if this gift can make them the winner's top supporter, whose name the action
    // gets. Polls without a time limit run no action, and gifts that come while a result is shown belong to
    // the next poll.
    ...(sender &&
      config.secs > 0 &&
      poll.getPhase() !== 'over' && { viewer: { who: sender, name: gift?.nickname || sender, avatar: '' } }),
  });
  if (countsNow) {
    if (wasIdle) startPollTimer();
    updateRows();
  }
  showPoints(i, points, !countsNow);
};

/** Shows the winner and runs its action. */
const endPoll = (): void => {
  if (!poll.endRound()) return;
  showSeconds(0);
  const winner = showWinner();

  const color = options[winner]?.color ?? OPTION_COLORS[0];
  const rowCenter = box.toScreen(304, 115);
  particleField.burst(rowCenter.x, rowCenter.y, {
    ...burstPresets.confetti,
    count: 70,
    colors: [color, color, '#ffffff', '#ffd84a', config.color],
  });
  const badgeCenter = box.toScreen(36, 115);
  throwStars(badgeCenter.x, badgeCenter.y, {
    count: 12,
    speed: [200, 460],
    size: [16, 30],
    gravity: 700,
    life: [700, 1200],
  });
  sfx('prize_win', { vol: 0.9 });

  statusDisplay = fireActionAndShowStatus(config.wg, options[winner]?.action ?? '', {
    key: eventKey(poll.getFirstGiftOfRound(), `vote${poll.getEndedRoundCount()}`),
    sender: poll.getTopSupporter(winner)?.name ?? '',
    test: poll.hasTestGift(),
    cool: 4000,
  });
  if (statusDisplay.isActionRequested) fires++;
  const chip = rows[winner]?.chip;
  if (chip) statusDisplay.attachStatusChip(chip);
  if (config.gap > 0) resultTimer.start(config.gap * 1000);
};

const startNextPoll = (): void => {
  resultTimer.stop();
  statusDisplay?.detachStatusChip();
  leader = -1;
  if (poll.startNextRound()) startPollTimer();
  else {
    clockElement.classList.remove('gone');
    clockElement.classList.add('rests');
    showSeconds(config.secs, false);
  }
  updateRows();
};

const pollTimer = createCountdown({
  onSecond(seconds) {
    if (preview && seconds <= DEMO.to) {
      startPollTimer(DEMO.from);
      return;
    }
    showSeconds(seconds);
    if (seconds <= URGENT_SECONDS) sfx('vote_tick', { vol: 0.32 + 0.08 * (URGENT_SECONDS - seconds) });
  },
  // The time of a preview can run out while its page is paused. Then start the demo's clock again instead of
  // showing a result.
  onEnd: () => (preview ? startPollTimer(DEMO.from) : endPoll()),
});
const resultTimer = createCountdown({
  onSecond: (seconds) => showFooterText(t('gift_vote.newIn', { n: seconds }), 'dim'),
  onEnd: startNextPoll,
});

/** Shows a poll that is half over. It runs no actions. */
const playDemo = (): void => {
  const random = seedFrom('vote-demo');
  for (const [i, score] of DEMO.scores.slice(0, options.length).entries())
    poll.addContribution({ side: i, points: countsCoins ? 3 * score : score, test: true });
  startPollTimer(config.secs && DEMO.from);
  repeatUnlessPaused(DEMO.every, () => {
    const i = Math.floor(random() * options.length);
    vote(i, countsCoins ? 1 + Math.floor(random() * 5) : 1);
  });
};

let fires = 0;
/** For tests: describes the poll. They call it as `__vote()`. */
const getSnapshot = () => {
  const phase = poll.getPhase();
  const waiting = poll.getNextRoundScores();
  return {
    state: phase === 'over' ? 'end' : phase,
    round: poll.getEndedRoundCount(),
    scores: poll.getScores(),
    order: poll.getSidesByRank(),
    winner: phase === 'over' ? poll.getSidesByRank()[0] : -1,
    tainted: poll.hasTestGift(),
    fires,
    bank: waiting.some((points) => points > 0) ? waiting : null,
  };
};
Object.assign(window, { __vote: getSnapshot });

useAudio(['vote_tick', 'prize_win', 'card_flip']);
rowContainer.append(...rows.map(({ element }) => element));
questionElement.textContent = config.q;
clockElement.hidden = config.secs === 0;
clockElement.classList.toggle('pale', !isDark(config.color, 0.5));
find('.head').classList.toggle('alone', config.secs === 0);
showSeconds(config.secs, false);
if (preview) playDemo();
updateRows();
runNowAndOnResize(() => shrinkToFit(questionElement, { start: 40, floor: 17, factor: 0.94 }));

registerRestorableState({
  resetOnChangeOf: [config.mode, ...options.map((option) => option.gift)],
  endsSoon: () => config.secs > 0,
  keptWhileHiddenMs: 60_000,
  save: (isBackup) => ({
    poll: poll.save(isBackup),
    endsAt: pollTimer.endsAt(),
    restsUntil: resultTimer.endsAt(),
  }),
  restore(saved) {
    poll.restore(saved.poll);
    [leader = -1] = poll.getSidesByRank();
    updateRows();
    if (poll.getPhase() === 'live') {
      startPollTimer();
      // Only continue the clock if the poll had a time limit when it was saved, and still has one in the
      // settings.
      if (saved.endsAt > 0 && config.secs > 0) pollTimer.runUntil(saved.endsAt);
    }
    if (poll.getPhase() === 'over') {
      showWinner();
      if (config.gap > 0) resultTimer.runUntil(saved.restsUntil || Date.now());
    }
  },
});

on('gift', (gift) => {
  const i = options.findIndex((option) => giftIs(gift, option.gift));
  const count = i < 0 ? 0 : giftCounter.delta(gift);
  if (count > 0) vote(i, (countsCoins && coinsOf(gift, count)) || count, gift);
});
