import { throne } from '../../../shared/widgets/throne.ts';
import {
  type Outcome,
  createRateLimit,
  combo,
  createDesignBox,
  eventKey,
  createFaceElement,
  find,
  fireOutcome,
  fmtN,
  persistState,
  on,
  onLayout,
  particles,
  popText,
  preview,
  readSettings,
  sfx,
  createShowTimers,
  shrinkToFit,
  createAmountBatches,
  useAudio,
} from '../../kit/kit.ts';
import { type HillEvent, type Contribution, createHill, createShowBacklog } from './hill.ts';
import { type ShownReign, createReadouts } from './readouts.ts';
import { createThroneShows } from './throneShows.ts';

const TICK_MS = 250;
const MAX_POPS = 10;
/**
 * Copies of the widget may crown a king at different gifts of the same streak. Within this time,
 * the launcher takes the second request for a duplicate. In ms.
 */
const REPEAT_PROTECTION_MS = 1500;

const config = readSettings(throne);
const box = createDesignBox(find('.box'), throne);
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const pops = find('.pops');
const title = find('.title');
const hill = createHill(config, Date.now(), preview);
const shownReign: ShownReign = {
  king: hill.king(),
  since: Date.now() - (preview ? 134_000 : 0),
  isBusy: false,
};
const readouts = createReadouts(hill, config);
const backlog = createShowBacklog();
const outcomes = new WeakMap<HillEvent, Outcome>();
const canBump = createRateLimit(300);

const endWonReign = (now: number): void => {
  const reignWin = hill.endWonReign(now);
  if (reignWin) handleHillEvent(reignWin);
};
const update = (): void => {
  const now = Date.now();
  endWonReign(now);
  readouts.update(shownReign, now);
};

const playNextShow = (): void => {
  const nextShow = shownReign.isBusy ? undefined : backlog.takeNext();
  if (!nextShow) return;
  const { event, pace } = nextShow;
  shownReign.isBusy = true;
  if (event.type === 'takeover') shows.showTakeover(event, pace, outcomes.get(event));
  else shows.showReignWin(event, pace, outcomes.get(event));
};

const shows = createThroneShows({
  particleField,
  box,
  color: config.color,
  shownReign,
  onKingShown(king, price) {
    readouts.showKing(king, price);
    readouts.update(shownReign, Date.now());
  },
  done() {
    shownReign.isBusy = false;
    playNextShow();
    update();
  },
});

/** Requests the action at once, and adds the show to the queue. */
const handleHillEvent = (event: HillEvent): void => {
  const { type, king } = event;
  const options = { sender: king.who, test: king.isTest };
  outcomes.set(
    event,
    type === 'takeover'
      ? fireOutcome(config.wg, config.ta, {
          ...options,
          key: eventKey(king.gift, 'take'),
          cool: REPEAT_PROTECTION_MS,
        })
      : fireOutcome(config.wg, config.ka, { ...options, key: eventKey(king.gift, 'reign') }),
  );
  backlog.add(event);
  playNextShow();
};

const popGift = ({ type, who, avatar }: Contribution, coins: number): void => {
  const isTribute = type === 'tribute';
  const side = Math.random() < 0.5 ? -1 : 1;
  popText(pops, [createFaceElement(avatar, who), `+${fmtN(coins)}`], {
    x: 230 + (isTribute ? 80 * Math.random() - 40 : side * (172 + 22 * Math.random())),
    y: isTribute ? 140 : 456,
    color: isTribute ? '#ffe08a' : '#ffffff',
    size: 30,
    rise: 70,
    drift: Math.round(60 * Math.random() - 30),
    dur: 1200,
    cls: 'gpop wk-fun',
    maxTexts: MAX_POPS,
  });
};
/** Each viewer's latest gift. Several gifts are shown as one sum, at the position of the latest. */
const lastContributions = new Map<string, Contribution>();
const coinBatches = createAmountBatches<string>(650, (who, coins) => {
  const contribution = lastContributions.get(who);
  lastContributions.delete(who);
  if (contribution) popGift(contribution, coins);
});

title.textContent = config.title;
onLayout(() => {
  shrinkToFit(title, { start: 38, floor: 14 });
});
useAudio(config.vol > 0 ? ['throne_take', 'prize_win', 'coin_land'] : []);
/** Shows the king without an animation. */
const showInstantly = (): void => {
  shows.showInstantly();
  readouts.showKing(shownReign.king, hill.priceAt(Date.now()), false);
  update();
};
showInstantly();
const tickTimers = createShowTimers();
const updateRegularly = (): void => {
  tickTimers.schedule(TICK_MS, updateRegularly);
  update();
};
tickTimers.schedule(TICK_MS, updateRegularly);
persistState({
  skipsOldEvents: true,
  save: hill.save,
  restore(saved) {
    hill.restore(saved, Date.now());
    Object.assign(shownReign, { king: hill.king(), since: hill.since() });
    showInstantly();
  },
});

const streaks = combo();
on('gift', (gift) => {
  const count = streaks.delta(gift);
  if (count === 0) return;
  const now = Date.now();
  // The king may have won before this gift came, although the timer hasn't noticed it yet.
  endWonReign(now);
  const result = hill.addGift(gift, count, now);
  if (!result) return;
  if (result.type === 'takeover') {
    handleHillEvent(result);
    return;
  }
  lastContributions.set(result.who, result);
  coinBatches.add(result.who, result.coins);
  if (result.type === 'tribute') return;
  sfx('coin_land', { vol: 0.32, rate: 0.95 + 0.15 * Math.random(), gap: 320 });
  update();
  if (canBump()) readouts.bumpChallenger();
});

/** The state of the game, for tests and for the browser's console. */
const snapshot = () => ({
  king: hill.king()?.who ?? null,
  price: hill.priceAt(Date.now()),
  setPrice: hill.firstPrice(),
  tot: hill.totals(),
  best: hill.best() ?? null,
  busy: shownReign.isBusy,
  q: backlog.count(),
});
Object.assign(window, { __throne: snapshot });
