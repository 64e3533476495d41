import { auction } from '../../../shared/widgets/auction.ts';
import {
  type Outcome,
  burstPresets,
  createClockDisplay,
  combo,
  getPluralKey,
  createCountdown,
  createDesignBox,
  eventKey,
  find,
  fireOutcome,
  fitText,
  fmtN,
  createGoldStarBurst,
  isDark,
  persistState,
  createNameElement,
  on,
  onLayout,
  particles,
  popText,
  preview,
  replay,
  seedFrom,
  readSettings,
  sfx,
  shot,
  createShowTimers,
  shrinkToFit,
  t,
  createAmountBatches,
  tInto,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { leaderCard } from './leader.ts';
import { placeRow } from './place.ts';
import { type Bid, type Contender, type Sale, auctionSale, bidOf } from './sale.ts';

const GOING_ONCE_MS = 3000;
const GOING_TWICE_MS = 1500;
/** A late answer of another copy's sale must not run the action again, ms */
const COOL_MS = 4000;
/** The demo on Studio's canvas counts down from here, and starts over long before the hammer falls */
const DEMO_MS = 23_000;
const DEMO_LEAST_S = 15;
const DEMO_BID_MS = 2600;

const config = readSettings(auction);
const element = find('.box');
const box = createDesignBox(element, auction);
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const stars = createGoldStarBurst(field);
const title = find('.title');
const item = find('.item');
const pops = find('.pops');
const call = find('.call');
const sold = find('.sold');
const chip = find('.wk-ingame');
const leader = leaderCard();
const places = [...document.querySelectorAll<HTMLElement>('.place')].map(placeRow);
const writeTime = createClockDisplay(find('.wk-clock'));
const calls = createShowTimers();

const sale = auctionSale(config);
let outcome: Outcome | undefined;
let winner: Contender | undefined;
let fires = 0;
let isOvertime = false;
let going = 0;
let isDemo = false;

/** One look at a time: nobody has bid, somebody leads, the auctioneer calls, it is sold. */
const setPhase = (phase: 'idling' | 'bidding' | 'calling' | 'selling'): void => {
  element.classList.remove('idling', 'bidding', 'calling', 'selling');
  element.classList.add(phase);
  call.hidden = phase !== 'calling';
  sold.hidden = phase !== 'selling';
};

const setOvertime = (is: boolean): void => {
  isOvertime = is;
  element.classList.toggle('overtime', is);
  fitText(title, 0.7);
};

/** "GOING ONCE…", "GOING TWICE…" */
const callOut = (time: number): void => {
  if (time === going) return;
  going = time;
  if (time === 0) {
    setPhase('bidding');
    return;
  }
  setPhase('calling');
  call.textContent = t(time === 1 ? 'auction.once' : 'auction.twice');
  call.classList.toggle('twice', time === 2);
  shrinkToFit(call, { start: 66, floor: 24 });
  replay(call, 'wk-slam');
  leader.tap();
  sfx('auction_bid', { vol: time === 1 ? 0.5 : 0.65, rate: time === 1 ? 0.94 : 1 });
};

const listenToClock = (): void => {
  const left = clock.remainingMs();
  callOut(left <= GOING_TWICE_MS ? 2 : left <= GOING_ONCE_MS ? 1 : 0);
};

const clock = createCountdown({
  onSecond(seconds) {
    if (isDemo && seconds <= DEMO_LEAST_S) {
      clock.start(DEMO_MS);
      return;
    }
    writeTime(seconds);
    listenToClock();
    // The second call comes between two seconds.
    if (seconds === 2) calls.schedule(clock.remainingMs() - GOING_TWICE_MS + 1, listenToClock);
  },
  onEnd() {
    // A canvas that nobody looked at for a while
    if (isDemo) {
      clock.start(DEMO_MS);
      return;
    }
    fall();
  },
});

const fall = (): void => {
  clock.stop();
  const done = sale.sell();
  if (done) sell(done);
};

const showSold = (best: Contender): void => {
  winner = best;
  writeTime(0);
  setPhase('selling');
  leader.sell();
  const to = find('.to');
  to.textContent = '';
  tInto(to, getPluralKey('auction.soldTo', best.coins), { who: createNameElement(best.name), n: fmtN(best.coins) });
  fitText(to, 0.6);
};

const sell = ({ winner: best, gift, number, test }: Sale): void => {
  calls.clear();
  showSold(best);
  replay(find('.plate'), 'wk-slam');
  sfx('gavel_slam');

  const confetti = box.toScreen(280, 360);
  field.burst(confetti.x, confetti.y, {
    ...burstPresets.confetti,
    count: 80,
    speed: [360, 780],
    colors: [config.color, config.color, '#ffffff', '#ff5a8a', '#1cb0f6', '#58cc02'],
  });
  const hit = box.toScreen(456, 262);
  stars(hit.x, hit.y, { count: 14, speed: [220, 520], size: [18, 36], gravity: 700, life: [700, 1200] });
  field.burst(hit.x, hit.y, burstPresets.ring);

  outcome = fireOutcome(config.wg, config.ka, {
    key: eventKey(gift, `auction${number}`),
    sender: best.who,
    cool: COOL_MS,
    test,
  });
  if (outcome.isRequested) fires++;
  outcome.attachChip(chip);
  if (config.gap > 0) pause.start(1000 * config.gap);
};

const startAnew = (): void => {
  pause.stop();
  outcome?.detachChip();
  winner = undefined;
  isDemo = false;
  going = 0;
  setOvertime(false);
  leader.clear();
  for (const place of places) place.show(undefined);
  const next = sale.clear();
  rest();
  // What came while the last one was sold
  for (const bid of next) take(bid);
};

const pause = createCountdown({ onEnd: startAnew });

/** The clock stands at the full time, and says what it waits for. */
const rest = (): void => {
  setPhase('idling');
  writeTime(config.secs, false);
  const sub = find('.sub');
  sub.textContent = '';
  if (config.min <= 1) return;
  const [first] = sale.top();
  const min = fmtN(config.min);
  if (first) tInto(sub, 'auction.bidOpens', { who: createNameElement(first.name), n: fmtN(first.coins), min });
  else tInto(sub, 'auction.opensAt', { min });
  fitText(sub, 0.6);
};

const take = (bid: Bid, isSeed = false): void => {
  // At the hammer it is sold, even if the clock's last tick is still to come: this surface would sell again, and later.
  if (sale.phase() === 'live' && !isDemo && clock.remainingMs() === 0) fall();
  // Without a pause the sold card stays until somebody bids again.
  if (sale.phase() === 'sold' && config.gap === 0) startAnew();
  const leftMs = clock.remainingMs();
  const result = sale.bid(bid, leftMs);
  if (result === 'waits') {
    const words = t('auction.next', { n: fmtN(bid.coins) });
    popText(pops, words, { x: 280, y: 296, size: 18, rise: 30, maxTexts: 6 });
    return;
  }
  if (result === 'opens') {
    setOvertime(false);
    going = 0;
    setPhase('bidding');
    clock.start(1000 * config.secs);
  }
  if (result === 'snipes' && !isSeed) extend(leftMs);
  if (sale.phase() === 'idle') rest();
  else show(bid, isSeed);
};

/** Whoever takes the lead at the last moment gives the others time to answer. */
const extend = (leftMs: number): void => {
  const added = Math.max(1, Math.round(config.snipe - leftMs / 1000));
  calls.clear();
  setOvertime(true);
  popText(pops, t('auction.snipe', { n: added }), {
    x: 280,
    y: 104,
    size: 40,
    rise: 46,
    dur: 1500,
    color: '#ffb648',
    cls: 'wk-fun',
    maxTexts: 6,
  });
  shot(item, 'dim', 1400);
  sfx('timer_add', { vol: 0.75 });
  clock.start(1000 * config.snipe);
};

/** Answers whether somebody new leads */
const showBest = (bidder?: string): 'first' | 'new' | undefined => {
  const [first, ...others] = sale.top();
  for (const [i, place] of places.entries()) place.show(others[i]);
  return first && leader.show(first, bidder === first.who);
};

const show = (bid: Bid, isSeed: boolean): void => {
  const change = showBest(bid.who);
  if (isSeed) return;
  if (change) {
    if (leader.tap(500)) sfx('auction_bid', { vol: change === 'first' ? 0.55 : 0.7 });
    const at = box.toScreen(80, 190);
    stars(at.x, at.y, {
      count: change === 'first' ? 6 : 10,
      speed: [160, 380],
      size: [14, 28],
      gravity: 600,
      colors: ['#ffd84a', '#fff1a8', config.color],
    });
  }
  gains.add(bid.who, bid.coins);
};

/** Beside the number that has changed, never over a name */
const GAINS_AT = [
  { x: 424, y: 240 },
  { x: 392, y: 316 },
  { x: 392, y: 378 },
] as const;
const gains = createAmountBatches<string>(650, (bidder, coins) => {
  if (sale.phase() !== 'live') return;
  popText(pops, `+${fmtN(coins)}`, {
    ...(GAINS_AT[sale.top().findIndex(({ who }) => who === bidder)] ?? { x: 392, y: 300 }),
    size: Math.min(40, 20 + 5 * Math.log10(1 + coins)),
    rise: 40,
    drift: 32 * Math.random() - 16,
    maxTexts: 6,
  });
});

title.textContent = config.title;
item.textContent = config.item;
find('.plate').classList.toggle('dark', isDark(config.color));
fitText(title, 0.7);
fitText(find('.ask'), 0.5);
onLayout(() => {
  shrinkToFit(item, { start: 40, floor: 16, factor: 0.94 });
  leader.fit();
});
useAudio(config.vol > 0 ? ['auction_bid', 'gavel_slam', 'timer_add'] : []);
rest();

persistState({
  isTransient: () => true,
  maxHiddenMs: 60_000,
  save: () => ({ sale: sale.tell(), isOvertime, endsAt: clock.endsAt(), restsUntil: pause.endsAt() }),
  restore(told) {
    sale.goOn(told.sale);
    const phase = sale.phase();
    if (phase === 'idle') {
      rest();
      return;
    }
    showBest();
    if (phase === 'sold') {
      const [best] = sale.top();
      if (best) showSold(best);
      if (config.gap > 0) pause.runUntil(told.restsUntil || Date.now());
      return;
    }
    setOvertime(told.isOvertime);
    setPhase('bidding');
    clock.runUntil(told.endsAt);
  },
});

const gifts = combo();
on('gift', (gift) => {
  const count = gifts.delta(gift);
  if (count > 0) take(bidOf(gift, count));
});

if (preview) {
  const demo = (who: string, coins: number): Bid => ({ who, name: who, avatar: '', coins, test: true });
  const bidders = ['topdonor_fan', 'luneee', 'comet.watcher'];
  for (const [i, coins] of [95, 220, 340].entries()) take(demo(bidders[i] ?? '', coins), true);
  isDemo = true;
  if (sale.phase() === 'live') clock.start(DEMO_MS);
  const chance = seedFrom('auction-demo');
  repeatUnlessPaused(DEMO_BID_MS, () => {
    if (!isDemo || sale.phase() !== 'live') return;
    const who = bidders[Math.floor(2 * chance())] ?? '';
    take(demo(who, 5 + Math.floor(20 * chance())));
  });
}

/** What the auction holds, for whoever looks into a running page */
const snapshot = () => ({
  state: sale.phase(),
  n: sale.number(),
  tainted: sale.isTest(),
  fires,
  overtime: isOvertime,
  rem: Math.round(clock.remainingMs()),
  bids: sale.top().map(({ who, coins }) => `${who}:${coins}`),
  sold: winner ? `${winner.who}:${winner.coins}` : '',
});
Object.assign(window, { __auction: snapshot });
