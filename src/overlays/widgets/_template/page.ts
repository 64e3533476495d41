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
  createTimerGroup,
  eventKey,
  find,
  fireActionAndShowStatus,
  fitText,
  on,
  particles,
  popText,
  readSettings,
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
const timers = createTimerGroup();
const giftCounter = combo();
const contest = createContest();
/** The rows of the viewers on the board, by handle. */
const rows = new Map<string, BoardRow>();
let statusDisplay: ActionStatusDisplay | undefined;

/** Updates the board after a bid. Viewers who stay on the board keep their rows, so that these can move. */
const updateBoard = (bid: ContestGift): void => {
  const leaders = contest.leaders();
  animateList(list.querySelectorAll<HTMLElement>('.row'), () => {
    for (const [i, { who, score }] of leaders.entries()) {
      const row = rows.get(who) ?? createBoardRow(who, bid.gift.profilePicture);
      rows.set(who, row);
      if (who === bid.who) row.showScore(score);
      if (list.children[i] !== row.element) list.insertBefore(row.element, list.children[i] ?? null);
    }
    for (const [who, { element }] of rows) {
      if (leaders.some((leader) => leader.who === who)) continue;
      element.remove();
      rows.delete(who);
    }
  });
};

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
  const isFirst = !contest.isOpen();
  if (!contest.add(bid)) return;
  if (isFirst) clock.start(config.secs * 1000);
  find('.idle').hidden = true;
  updateBoard(bid);
  coinPopups.add(bid.who, bid.coins);
  sfx('pack:coin', { vol: 0.4, gap: 140 });
};

const clock = createCountdown({
  onSecond: showSeconds,
  onEnd() {
    showSeconds(0);
    const winner = contest.end();
    const row = winner && rows.get(winner.who);
    if (!row) return;
    const key = eventKey(winner.gift, `win${winner.round}`);
    statusDisplay = fireActionAndShowStatus(config.wg, config.act, {
      key,
      sender: winner.who,
      test: winner.test,
      cool: 4000,
    });
    statusDisplay.attachStatusChip(find('.wk-ingame'));
    row.element.classList.add('hot');
    crown.placeOn(row.element);
    shake(card);
    const { left, top, height } = row.element.getBoundingClientRect();
    throwStars(left + height / 2, top + height / 2, { count: 20 });
    sfx('prize_win');
    timers.schedule(WINNER_MS, startNextRound);
  },
});

const startNextRound = (): void => {
  statusDisplay?.detachStatusChip();
  crown.hide();
  rows.clear();
  list.replaceChildren();
  showSeconds(config.secs, false);
  find('.idle').hidden = false;
  // These bids came while the winner was shown.
  for (const bid of contest.startNext()) handleBid(bid);
};

find('.title').textContent = config.title;
fitText(find('.title'));
showSeconds(config.secs, false);
useAudio(['pack:coin', 'prize_win']);
on('gift', (gift) => {
  const count = giftCounter.delta(gift);
  if (gift.sender && count > 0) handleBid(createContestGift(gift, count));
});
