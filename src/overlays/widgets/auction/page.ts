import { auction } from '../../../shared/widgets/auction.ts';
import {
  type ActionStatusDisplay,
  burstPresets,
  createCountdownDisplay,
  combo,
  getPluralKey,
  createCountdown,
  createScaledBox,
  eventKey,
  find,
  fireActionAndShowStatus,
  fitText,
  fmtN,
  createGoldStarBurst,
  isDark,
  registerRestorableState,
  createViewerNameElement,
  on,
  runNowAndOnResize,
  particles,
  popText,
  preview,
  replay,
  seedFrom,
  readSettings,
  sfx,
  shot,
  createTimerGroup,
  shrinkToFit,
  t,
  createThrottledSums,
  tInto,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { createLeaderCard } from './leaderCard.ts';
import { createRunnerUpRow } from './runnerUpRow.ts';
import { type Bid, type Contender, type AuctionResult, createAuction, createBid } from './auction.ts';

const GOING_ONCE_MS = 3000;
const GOING_TWICE_MS = 1500;
/**
 * Within this time, in ms, the launcher runs the auction's action only once. The action's key isn't enough to
 * recognise a second request, because two copies of the widget may number the same auction differently.
 */
const ACTION_COOLDOWN_MS = 4000;
/**
 * In Studio's preview, the countdown starts here. At `DEMO_MIN_SECONDS` it starts again, long before the end.
 */
const DEMO_MS = 23_000;
const DEMO_MIN_SECONDS = 15;
const DEMO_BID_GAP_MS = 2600;

const config = readSettings(auction);
const boxElement = find('.box');
const box = createScaledBox(boxElement, auction);
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const throwStars = createGoldStarBurst(particleField);
const titleElement = find('.title');
const itemElement = find('.item');
const popupLayer = find('.pops');
const callElement = find('.call');
const soldPanel = find('.sold');
const actionChip = find('.wk-ingame');
const leaderCard = createLeaderCard();
const runnerUpRows = [...document.querySelectorAll<HTMLElement>('.place')].map(createRunnerUpRow);
const showSeconds = createCountdownDisplay(find('.wk-clock'));
const callTimers = createTimerGroup();

const auctionState = createAuction(config);
let statusDisplay: ActionStatusDisplay | undefined;
/** The buyer, while the result is shown. */
let winner: Contender | undefined;
/** How many actions this page has requested. */
let requestedActionCount = 0;
let isOvertime = false;
let shownCall = 0;
let isDemo = false;

/**
 * Shows one of four states: nobody has bid yet, a viewer leads, the auctioneer calls "going once", or the
 * item is sold.
 */
const setPhase = (phase: 'idling' | 'bidding' | 'calling' | 'selling'): void => {
  boxElement.classList.remove('idling', 'bidding', 'calling', 'selling');
  boxElement.classList.add(phase);
  callElement.hidden = phase !== 'calling';
  soldPanel.hidden = phase !== 'selling';
};

const setOvertime = (isOn: boolean): void => {
  isOvertime = isOn;
  boxElement.classList.toggle('overtime', isOn);
  fitText(titleElement, 0.7);
};

/** Shows "GOING ONCE…" for 1, "GOING TWICE…" for 2, and nothing for 0. */
const showCall = (callNumber: number): void => {
  if (callNumber === shownCall) return;
  shownCall = callNumber;
  if (callNumber === 0) {
    setPhase('bidding');
    return;
  }
  setPhase('calling');
  callElement.textContent = t(callNumber === 1 ? 'auction.once' : 'auction.twice');
  callElement.classList.toggle('twice', callNumber === 2);
  shrinkToFit(callElement, { start: 66, floor: 24 });
  replay(callElement, 'wk-slam');
  leaderCard.tapGavel();
  sfx('auction_bid', { vol: callNumber === 1 ? 0.5 : 0.65, rate: callNumber === 1 ? 0.94 : 1 });
};

const updateCall = (): void => {
  const remainingMs = clock.remainingMs();
  showCall(remainingMs <= GOING_TWICE_MS ? 2 : remainingMs <= GOING_ONCE_MS ? 1 : 0);
};

const clock = createCountdown({
  onSecond(seconds) {
    if (isDemo && seconds <= DEMO_MIN_SECONDS) {
      clock.start(DEMO_MS);
      return;
    }
    showSeconds(seconds);
    updateCall();
    // "GOING TWICE" is due between two whole seconds, when `onSecond` isn't called. So it needs its own
    // timer.
    if (seconds === 2) callTimers.schedule(clock.remainingMs() - GOING_TWICE_MS + 1, updateCall);
  },
  onEnd() {
    // The countdown of the preview only ends if the preview was hidden meanwhile. Start it again.
    if (isDemo) {
      clock.start(DEMO_MS);
      return;
    }
    endAuction();
  },
});

const endAuction = (): void => {
  clock.stop();
  const result = auctionState.endAuction();
  if (result) celebrateAuctionResult(result);
};

const showSoldPanel = (buyer: Contender): void => {
  winner = buyer;
  showSeconds(0);
  setPhase('selling');
  leaderCard.celebrateSale();
  const buyerElement = find('.to');
  buyerElement.textContent = '';
  tInto(buyerElement, getPluralKey('auction.soldTo', buyer.coins), {
    who: createViewerNameElement(buyer.name),
    n: fmtN(buyer.coins),
  });
  fitText(buyerElement, 0.6);
};

const celebrateAuctionResult = ({
  winner: buyer,
  firstBidGift: gift,
  auctionNumber: number,
  test,
}: AuctionResult): void => {
  callTimers.clear();
  showSoldPanel(buyer);
  replay(find('.plate'), 'wk-slam');
  sfx('gavel_slam');

  const confetti = box.toScreen(280, 360);
  particleField.burst(confetti.x, confetti.y, {
    ...burstPresets.confetti,
    count: 80,
    speed: [360, 780],
    colors: [config.color, config.color, '#ffffff', '#ff5a8a', '#1cb0f6', '#58cc02'],
  });
  const gavelPoint = box.toScreen(456, 262);
  throwStars(gavelPoint.x, gavelPoint.y, {
    count: 14,
    speed: [220, 520],
    size: [18, 36],
    gravity: 700,
    life: [700, 1200],
  });
  particleField.burst(gavelPoint.x, gavelPoint.y, burstPresets.ring);

  statusDisplay = fireActionAndShowStatus(config.wg, config.ka, {
    key: eventKey(gift, `auction${number}`),
    sender: buyer.who,
    cool: ACTION_COOLDOWN_MS,
    test,
  });
  if (statusDisplay.isActionRequested) requestedActionCount++;
  statusDisplay.attachStatusChip(actionChip);
  if (config.gap > 0) resultCountdown.start(1000 * config.gap);
};

const startNextAuction = (): void => {
  resultCountdown.stop();
  statusDisplay?.detachStatusChip();
  winner = undefined;
  isDemo = false;
  shownCall = 0;
  setOvertime(false);
  leaderCard.clear();
  for (const row of runnerUpRows) row.show(undefined);
  const waitingBids = auctionState.startNext();
  showIdle();
  // These bids came while the result of the last auction was shown.
  for (const bid of waitingBids) handleBid(bid);
};

const resultCountdown = createCountdown({ onEnd: startNextAuction });

/** Shows that the auction waits for its first bid: the full time, and how much the bid must be worth. */
const showIdle = (): void => {
  setPhase('idling');
  showSeconds(config.secs, false);
  const subtitle = find('.sub');
  subtitle.textContent = '';
  if (config.min <= 1) return;
  const [leader] = auctionState.leaders();
  const min = fmtN(config.min);
  if (leader)
    tInto(subtitle, 'auction.bidOpens', {
      who: createViewerNameElement(leader.name),
      n: fmtN(leader.coins),
      min,
    });
  else tInto(subtitle, 'auction.opensAt', { min });
  fitText(subtitle, 0.6);
};

const handleBid = (bid: Bid, isDemoBid = false): void => {
  // The time is over, but the countdown's timer is late. End the auction first. Otherwise this copy of the
  // widget would accept the bid, and sell the item later than the others.
  if (auctionState.phase() === 'live' && !isDemo && clock.remainingMs() === 0) endAuction();
  // Without a pause between auctions, the SOLD card stays until somebody bids again.
  if (auctionState.phase() === 'sold' && config.gap === 0) startNextAuction();
  const remainingMs = clock.remainingMs();
  const result = auctionState.bid(bid, remainingMs);
  if (result === 'keptForNextAuction') {
    const label = t('auction.next', { n: fmtN(bid.coins) });
    popText(popupLayer, label, { x: 280, y: 296, size: 18, rise: 30, maxTexts: 6 });
    return;
  }
  if (result === 'opens') {
    setOvertime(false);
    shownCall = 0;
    setPhase('bidding');
    clock.start(1000 * config.secs);
  }
  if (result === 'extendsTime' && !isDemoBid) startOvertime(remainingMs);
  if (auctionState.phase() === 'idle') showIdle();
  else showBid(bid, isDemoBid);
};

/** Extends the time after a change of the leader, so that the other viewers can still react. */
const startOvertime = (remainingMs: number): void => {
  const addedSeconds = Math.max(1, Math.round(config.snipe - remainingMs / 1000));
  callTimers.clear();
  setOvertime(true);
  popText(popupLayer, t('auction.snipe', { n: addedSeconds }), {
    x: 280,
    y: 104,
    size: 40,
    rise: 46,
    dur: 1500,
    color: '#ffb648',
    cls: 'wk-fun',
    maxTexts: 6,
  });
  shot(itemElement, 'dim', 1400);
  sfx('timer_add', { vol: 0.75 });
  clock.start(1000 * config.snipe);
};

/** Shows the best three. Returns whether the leader has changed, see `leaderCard.show`. */
const showLeaders = (bidder?: string): 'first' | 'new' | undefined => {
  const [leader, ...runnersUp] = auctionState.leaders();
  for (const [i, row] of runnerUpRows.entries()) row.show(runnersUp[i]);
  return leader && leaderCard.show(leader, bidder === leader.who);
};

const showBid = (bid: Bid, isDemoBid: boolean): void => {
  const change = showLeaders(bid.who);
  if (isDemoBid) return;
  if (change) {
    if (leaderCard.tapGavel(500)) sfx('auction_bid', { vol: change === 'first' ? 0.55 : 0.7 });
    const portraitPoint = box.toScreen(80, 190);
    throwStars(portraitPoint.x, portraitPoint.y, {
      count: change === 'first' ? 6 : 10,
      speed: [160, 380],
      size: [14, 28],
      gravity: 600,
      colors: ['#ffd84a', '#fff1a8', config.color],
    });
  }
  coinPopups.add(bid.who, bid.coins);
};

/**
 * Where the coins of a new bid pop up, for the first, second and third place. They are beside the viewer's
 * total, and never cover a name.
 */
const COIN_POPUP_POINTS = [
  { x: 424, y: 240 },
  { x: 392, y: 316 },
  { x: 392, y: 378 },
] as const;
const coinPopups = createThrottledSums<string>(650, (bidder, coins) => {
  if (auctionState.phase() !== 'live') return;
  popText(popupLayer, `+${fmtN(coins)}`, {
    ...(COIN_POPUP_POINTS[auctionState.leaders().findIndex(({ who }) => who === bidder)] ?? {
      x: 392,
      y: 300,
    }),
    size: Math.min(40, 20 + 5 * Math.log10(1 + coins)),
    rise: 40,
    drift: 32 * Math.random() - 16,
    maxTexts: 6,
  });
});

titleElement.textContent = config.title;
itemElement.textContent = config.item;
find('.plate').classList.toggle('dark', isDark(config.color));
fitText(titleElement, 0.7);
fitText(find('.ask'), 0.5);
runNowAndOnResize(() => {
  shrinkToFit(itemElement, { start: 40, floor: 16, factor: 0.94 });
  leaderCard.fitName();
});
useAudio(config.vol > 0 ? ['auction_bid', 'gavel_slam', 'timer_add'] : []);
showIdle();

registerRestorableState({
  endsSoon: () => true,
  keptWhileHiddenMs: 60_000,
  save: () => ({
    sale: auctionState.save(),
    isOvertime,
    endsAt: clock.endsAt(),
    restsUntil: resultCountdown.endsAt(),
  }),
  restore(saved) {
    auctionState.restore(saved.sale);
    const phase = auctionState.phase();
    if (phase === 'idle') {
      showIdle();
      return;
    }
    showLeaders();
    if (phase === 'sold') {
      const [buyer] = auctionState.leaders();
      if (buyer) showSoldPanel(buyer);
      if (config.gap > 0) resultCountdown.runUntil(saved.restsUntil || Date.now());
      return;
    }
    setOvertime(saved.isOvertime);
    setPhase('bidding');
    clock.runUntil(saved.endsAt);
  },
});

const giftCounter = combo();
on('gift', (gift) => {
  const count = giftCounter.delta(gift);
  if (count > 0) handleBid(createBid(gift, count));
});

if (preview) {
  const createDemoBid = (who: string, coins: number): Bid => ({
    who,
    name: who,
    avatar: '',
    coins,
    test: true,
  });
  const bidders = ['topdonor_fan', 'luneee', 'comet.watcher'];
  for (const [i, coins] of [95, 220, 340].entries()) handleBid(createDemoBid(bidders[i] ?? '', coins), true);
  isDemo = true;
  if (auctionState.phase() === 'live') clock.start(DEMO_MS);
  const random = seedFrom('auction-demo');
  repeatUnlessPaused(DEMO_BID_GAP_MS, () => {
    if (!isDemo || auctionState.phase() !== 'live') return;
    const who = bidders[Math.floor(2 * random())] ?? '';
    handleBid(createDemoBid(who, 5 + Math.floor(20 * random())));
  });
}

/** The auction's state, for tests and for developers who inspect a running page. */
const snapshot = () => ({
  state: auctionState.phase(),
  n: auctionState.auctionNumber(),
  tainted: auctionState.isTest(),
  fires: requestedActionCount,
  overtime: isOvertime,
  rem: Math.round(clock.remainingMs()),
  bids: auctionState.leaders().map(({ who, coins }) => `${who}:${coins}`),
  sold: winner ? `${winner.who}:${winner.coins}` : '',
});
Object.assign(window, { __auction: snapshot });
