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
import { type HillRecord, type Step, hill, waitingShows } from './hill.ts';
import { type View, readouts } from './readouts.ts';
import { throneShows } from './shows.ts';

const TICK_MS = 250;
const POPS_MOST = 10;
/** Two surfaces may crown on different gifts of one streak, ms */
const COOL_MS = 1500;

const config = readSettings(throne);
const box = createDesignBox(find('.box'), throne);
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 360, scale: box.scale });
const pops = find('.pops');
const title = find('.title');
const game = hill(config, Date.now(), preview);
const view: View = { king: game.king(), since: Date.now() - (preview ? 134_000 : 0), isBusy: false };
const reads = readouts(game, config);
const waiting = waitingShows();
const outcomes = new WeakMap<HillRecord, Outcome>();
const mayBump = createRateLimit(300);

const advance = (now: number): void => {
  const win = game.advance(now);
  if (win) happened(win);
};
const update = (): void => {
  const now = Date.now();
  advance(now);
  reads.update(view, now);
};

const play = (): void => {
  const next = view.isBusy ? undefined : waiting.take();
  if (!next) return;
  const { record, pace } = next;
  view.isBusy = true;
  if (record.type === 'takeover') shows.takeover(record, pace, outcomes.get(record));
  else shows.win(record, pace, outcomes.get(record));
};

const shows = throneShows({
  field,
  box,
  color: config.color,
  view,
  crowned(king, price) {
    reads.crown(king, price);
    reads.update(view, Date.now());
  },
  done() {
    view.isBusy = false;
    play();
    update();
  },
});

/** The game hears of it at once, however long its show has to wait. */
const happened = (record: HillRecord): void => {
  const { type, king } = record;
  const options = { sender: king.who, test: king.isTest };
  outcomes.set(
    record,
    type === 'takeover'
      ? fireOutcome(config.wg, config.ta, { ...options, key: eventKey(king.gift, 'take'), cool: COOL_MS })
      : fireOutcome(config.wg, config.ka, { ...options, key: eventKey(king.gift, 'reign') }),
  );
  waiting.add(record);
  play();
};

const popGift = ({ type, who, avatar }: Step, coins: number): void => {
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
    maxTexts: POPS_MOST,
  });
};
/** The latest gift of each, whose face and place the sum takes */
const lastSteps = new Map<string, Step>();
const gains = createAmountBatches<string>(650, (who, coins) => {
  const step = lastSteps.get(who);
  lastSteps.delete(who);
  if (step) popGift(step, coins);
});

title.textContent = config.title;
onLayout(() => {
  shrinkToFit(title, { start: 38, floor: 14 });
});
useAudio(config.vol > 0 ? ['throne_take', 'prize_win', 'coin_land'] : []);
/** Who reigns, without a show */
const begin = (): void => {
  shows.begin();
  reads.crown(view.king, game.priceAt(Date.now()), false);
  update();
};
begin();
const ticks = createShowTimers();
const tick = (): void => {
  ticks.schedule(TICK_MS, tick);
  update();
};
ticks.schedule(TICK_MS, tick);
persistState({
  skipsOldEvents: true,
  save: game.tell,
  restore(told) {
    game.goOn(told, Date.now());
    Object.assign(view, { king: game.king(), since: game.since() });
    begin();
  },
});

const gifts = combo();
on('gift', (gift) => {
  const count = gifts.delta(gift);
  if (count === 0) return;
  const now = Date.now();
  // Whoever has reigned long enough has won, also when this gift comes before the next look at the clock.
  advance(now);
  const result = game.gift(gift, count, now);
  if (!result) return;
  if (result.type === 'takeover') {
    happened(result);
    return;
  }
  lastSteps.set(result.who, result);
  gains.add(result.who, result.coins);
  if (result.type === 'tribute') return;
  sfx('coin_land', { vol: 0.32, rate: 0.95 + 0.15 * Math.random(), gap: 320 });
  update();
  if (mayBump()) reads.bump();
});

/** What the throne holds, for whoever looks into a running page */
const snapshot = () => ({
  king: game.king()?.who ?? null,
  price: game.priceAt(Date.now()),
  setPrice: game.firstPrice(),
  tot: game.totals(),
  best: game.best() ?? null,
  busy: view.isBusy,
  q: waiting.count(),
});
Object.assign(window, { __throne: snapshot });
