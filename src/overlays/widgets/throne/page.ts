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
import { type HillRecord, type Contribution, createHill, createShowBacklog } from './hill.ts';
import { type ShownReign, createReadouts } from './readouts.ts';
import { createThroneShows } from './throneShows.ts';

const TICK_MS = 250;
const MAX_POPS = 10;
/** Two surfaces may crown on different gifts of one streak, ms */
const REPEAT_PROTECTION_MS = 1500;

const config = readSettings(throne);
const box = createDesignBox(find('.box'), throne);
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const pops = find('.pops');
const title = find('.title');
const hill = createHill(config, Date.now(), preview);
const shownReign: ShownReign = { king: hill.king(), since: Date.now() - (preview ? 134_000 : 0), isBusy: false };
const readouts = createReadouts(hill, config);
const backlog = createShowBacklog();
const outcomes = new WeakMap<HillRecord, Outcome>();
const canBump = createRateLimit(300);

const endWonReign = (now: number): void => {
  const reignWin = hill.endWonReign(now);
  if (reignWin) handleRecord(reignWin);
};
const update = (): void => {
  const now = Date.now();
  endWonReign(now);
  readouts.update(shownReign, now);
};

const playNextShow = (): void => {
  const nextShow = shownReign.isBusy ? undefined : backlog.takeNext();
  if (!nextShow) return;
  const { record, pace } = nextShow;
  shownReign.isBusy = true;
  if (record.type === 'takeover') shows.showTakeover(record, pace, outcomes.get(record));
  else shows.showReignWin(record, pace, outcomes.get(record));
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

/** The game hears of it at once, however long its show has to wait. */
const handleRecord = (record: HillRecord): void => {
  const { type, king } = record;
  const options = { sender: king.who, test: king.isTest };
  outcomes.set(
    record,
    type === 'takeover'
      ? fireOutcome(config.wg, config.ta, { ...options, key: eventKey(king.gift, 'take'), cool: REPEAT_PROTECTION_MS })
      : fireOutcome(config.wg, config.ka, { ...options, key: eventKey(king.gift, 'reign') }),
  );
  backlog.add(record);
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
/** The latest gift of each, whose face and place the sum takes */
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
/** Who reigns, without a show */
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
  // Whoever has reigned long enough has won, also when this gift comes before the next look at the clock.
  endWonReign(now);
  const result = hill.addGift(gift, count, now);
  if (!result) return;
  if (result.type === 'takeover') {
    handleRecord(result);
    return;
  }
  lastContributions.set(result.who, result);
  coinBatches.add(result.who, result.coins);
  if (result.type === 'tribute') return;
  sfx('coin_land', { vol: 0.32, rate: 0.95 + 0.15 * Math.random(), gap: 320 });
  update();
  if (canBump()) readouts.bumpChallenger();
});

/** What the throne holds, for whoever looks into a running page */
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
