/*
 * Runs the contest on the page. A gift becomes a bid, the first bid of a round starts the round's
 * countdown, and its end fires the winner's action and starts a second countdown, after which the
 * board is emptied and the waiting bids are played. The contest object decides who leads, and
 * `rows` mirrors its leaders as elements. A page that takes over restores the contest first, then
 * the board, then both countdowns.
 */
import {
  type ActionStatusDisplay,
  combo,
  compact,
  createThrottledSums,
  createCountdownDisplay,
  createCountdown,
  createCrown,
  createScaledBox,
  createGoldStarBurst,
  createListAnimation,
  eventKey,
  find,
  fireActionAndShowStatus,
  fitText,
  on,
  particles,
  popText,
  readSettings,
  registerRestorableState,
  sfx,
  shake,
  useAudio,
} from '../../kit/kit.ts';
import { type BoardRow, createBoardRow } from './boardRow.ts';
import { type ContestGift, createContestGift, createContest } from './contest.ts';
import { template } from './settings.ts';

/** How long the winner is shown before the next round starts, in ms. */
const WINNER_MS = 6000;

const config = readSettings(template);
const card = find('.card');
const list = find('.rows');
const box = createScaledBox(card, { width: template.width, height: template.height, maxWindowShare: 0.94 });
const throwStars = createGoldStarBurst(
  particles(find<HTMLCanvasElement>('.wk-particles'), { scale: box.scale }),
);
const showSeconds = createCountdownDisplay(find('.wk-clock'));
const animateList = createListAnimation();
const crown = createCrown();
const giftCounter = combo();
const contest = createContest();
/** The rows of the viewers on the board, by handle. */
const rows = new Map<string, BoardRow>();
/**
 * Undefined until this page has fired an action itself, so also after it has taken over while a
 * winner was shown.
 */
let statusDisplay: ActionStatusDisplay | undefined;

/**
 * Shows the leaders, after a bid or without one. Viewers who stay on the board keep their rows, so that these
 * can move.
 */
const updateBoard = (bidder?: string): void => {
  const leaders = contest.leaders();
  find('.idle').hidden = leaders.length > 0;
  animateList(list.querySelectorAll<HTMLElement>('.row'), () => {
    for (const [i, { who, score, gift }] of leaders.entries()) {
      const row = rows.get(who) ?? createBoardRow(who, gift?.profilePicture);
      rows.set(who, row);
      // After a bid only the bidder's score can have changed. Without a bidder every score is set
      // at once, with no counting.
      if (!bidder || who === bidder) row.showScore(score, !bidder);
      // Moves a row only if another stands in its place. When lou overtakes mia, lou is inserted
      // before her, and mia is then already second.
      if (list.children[i] !== row.element) list.insertBefore(row.element, list.children[i] ?? null);
    }
    // Viewers who fell out of the top three lose their rows. Deleting from a Map while looping
    // over it is allowed.
    for (const [who, { element }] of rows) {
      if (leaders.some((leader) => leader.who === who)) continue;
      element.remove();
      rows.delete(who);
    }
  });
};

/**
 * Looks the row up when the sum is shown, as the viewer may have entered or left the board since
 * the bid.
 */
const coinPopups = createThrottledSums<string>(650, (who, coins) => {
  popText(rows.get(who)?.element, `+${compact(coins)}`, {
    x: 84,
    y: 30,
    unit: '%',
    size: 24,
    rise: 30,
    maxTexts: 3,
  });
});

const handleBid = (bid: ContestGift): void => {
  // Must be read before `add`, which opens the round.
  const isFirst = !contest.isOpen();
  // While the winner is shown, the contest keeps the bid for the next round and nothing on the
  // page changes.
  if (!contest.add(bid)) return;
  if (isFirst) roundCountdown.start(config.secs * 1000);
  updateBoard(bid.who);
  coinPopups.add(bid.who, bid.coins);
  sfx('pack:coin', { vol: 0.4, gap: 140 });
};

/** Marks the first row as the winner's. */
const showWinner = (skipsFall = false): void => {
  showSeconds(0);
  const row = find('.row');
  row.classList.add('hot');
  crown.placeOn(row, { skipsFall });
};

const roundCountdown = createCountdown({
  onSecond: showSeconds,
  onEnd() {
    const winner = contest.end();
    if (!winner) return;
    // The round's number tells apart two wins by the same viewer, for example `win1` and `win2`.
    const key = eventKey(winner.gift, `win${winner.round}`);
    statusDisplay = fireActionAndShowStatus(config.wg, config.act, {
      key,
      sender: winner.who,
      test: winner.test,
      cool: 4000,
    });
    statusDisplay.attachStatusChip(find('.wk-ingame'));
    showWinner();
    shake(card);
    // Half the height from the left edge is the middle of a square at the row's start, where the
    // picture is. With left 100, top 50 and height 40, the stars start at 120, 70.
    const { left, top, height } = find('.row').getBoundingClientRect();
    throwStars(left + height / 2, top + height / 2, { count: 20 });
    sfx('prize_win');
    winnerCountdown.start(WINNER_MS);
  },
});

const winnerCountdown = createCountdown({
  onEnd() {
    statusDisplay?.detachStatusChip();
    crown.hide();
    showSeconds(config.secs, false);
    const waitingBids = contest.startNext();
    // The ranking is empty now, so this removes all rows, the winner's with its `hot` class too.
    // It has to come before the waiting bids, which build new rows; the first of them starts the
    // countdown again.
    updateBoard();
    // These bids came while the winner was shown.
    for (const bid of waitingBids) handleBid(bid);
  },
});

// When the streamer changes a setting, another page replaces this one, and continues the round.
registerRestorableState({
  endsSoon: () => true,
  keptWhileHiddenMs: 60_000,
  // The countdowns are saved as end times, so the time spent changing pages counts as well.
  save: () => ({
    contest: contest.save(),
    roundEndsAt: roundCountdown.endsAt(),
    winnerEndsAt: winnerCountdown.endsAt(),
  }),
  restore(saved) {
    contest.restore(saved.contest);
    // Needs the restored contest, and `showWinner` in turn needs the first row that this creates.
    updateBoard();
    if (saved.winnerEndsAt) showWinner(true);
    roundCountdown.runUntil(saved.roundEndsAt);
    winnerCountdown.runUntil(saved.winnerEndsAt);
  },
});

find('.title').textContent = config.title;
fitText(find('.title'));
showSeconds(config.secs, false);
useAudio(['pack:coin', 'prize_win']);
on('gift', (gift) => {
  // An event that adds no gifts, or has no sender, makes no bid.
  const count = giftCounter.delta(gift);
  if (gift.sender && count > 0) handleBid(createContestGift(gift, count));
});
