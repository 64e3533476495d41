import { RARITIES } from '../../../shared/widgets/prizeColors.ts';
import { CASE_PRIZES, caseOpen as widget } from '../../../shared/widgets/caseOpen.ts';
import {
  type GiftTriggerHit,
  type Outcome,
  createRateLimit,
  confetti,
  find,
  fireOutcome,
  fitText,
  createFrameLoop,
  giftTrigger,
  isDark,
  loadImage,
  onLayout,
  particles,
  prizes as readPrizes,
  replay,
  seedFrom,
  readSettings,
  sfx,
  createShowQueue,
  createShowTimers,
  shrinkToFit,
  stage,
  t,
  tInto,
  createElement,
  tick,
  useAudio,
} from '../../kit/kit.ts';
import { buildStrip, casePrizes } from './cards.ts';
import { caseSizes } from './layout.ts';
import { SETTLE_MS, WINNER_AT, type Way, drawRun, offsetAt } from './run.ts';

/** How long the chest plays before the reel runs */
const CHEST_MS = 1000;
/** px a second at which a card that passes clicks with full force */
const FULL_SPEED = 2600;
/** The reel's height at which the effects' lengths are right, px */
const USUAL = 130;
const REVEALS = ['common', 'common', 'rare', 'rare', 'legendary', 'legendary'] as const;

const config = readSettings(widget);
const prizes = casePrizes(readPrizes({ n: config.n, demo: CASE_PRIZES.map((key) => t(key)) }));
const weights = prizes.map((prize) => prize.weight);

const root = find('.case');
const title = find('.title');
const stand = find('.stand');
const reel = find('.reel');
const strip = find('.strip');
const chest = find('.chest');
const chestRays = find('.chestRays');
const banner = find('.banner');
const plate = find('.plate');
const prizeText = find('.prize');
const winRays = find('.win');
root.style.setProperty('--c', config.accent);
root.classList.add('wk-scope');
const { cards, show: showCard, fit: fitCards } = buildStrip(strip, prizes);
const steps = createShowTimers();

let sizes = caseSizes(window.innerWidth, window.innerHeight, config.title !== '');
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { scale: () => sizes.reel / USUAL });

let offset = 0;
let run: { way: Way; from: number } | undefined;
let outcome: Outcome | undefined;

const place = (): void => {
  strip.style.transform = `translateX(${offset.toFixed(2)}px)`;
};

const pitch = (): number => (cards[1]?.offsetLeft ?? 0) - (cards[0]?.offsetLeft ?? 0) || 1.07 * sizes.card;

const mayClick = createRateLimit(42);
const click = (strength: number): void => {
  if (config.tick) tick(strength, { type: 'square', freq: 1500 + 900 * strength, len: 0.032, vol: 0.55 });
};

/** Which card is under the marker. */
const cardUnder = (): number => Math.round((reel.clientWidth / 2 - offset - sizes.card / 2) / pitch());

let passed: number | undefined;
// It only draws: the prize is decided by the clock, because a surface that nobody looks at draws no frame.
const loop = createFrameLoop((seconds, now) => {
  if (!run) return false;
  const before = offset;
  offset = offsetAt(run.way, now - run.from, config.spin);
  place();
  const under = cardUnder();
  if (passed !== undefined && under !== passed && mayClick()) {
    const speed = Math.abs(offset - before) / Math.max(0.001, seconds);
    click(Math.min(1, Math.max(0.15, speed / FULL_SPEED)));
  }
  passed = under;
  return now - run.from < config.spin + SETTLE_MS;
});

/** A point of an element in the window, px. */
const pointOf = (element: Element, x: number, y: number): [number, number] => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return [left + x * width, top + y * height];
};

const openChest = (): void => {
  reel.classList.add('hushed');
  chest.classList.remove('wiggle', 'open', 'out');
  replay(chest, 'in');
  steps.schedule(330, () => chest.classList.add('wiggle'));
  steps.schedule(700, () => {
    chest.classList.add('open');
    chestRays.classList.add('on');
    sfx('chest_open');
    field.burst(...pointOf(chest, 0.5, 0.32), {
      kind: 'star',
      count: 14,
      spread: 1.2 * Math.PI,
      speed: [200, 440],
      size: [7, 13],
      life: [550, 950],
      gravity: 420,
      colors: ['#ffd75e', '#fff3c4', '#ffffff'],
    });
    field.burst(...pointOf(chest, 0.5, 0.4), {
      kind: 'coin',
      count: 9,
      spread: 0.9 * Math.PI,
      speed: [180, 360],
      size: [11, 17],
      life: [700, 1100],
      gravity: 900,
    });
  });
  steps.schedule(CHEST_MS, () => {
    chest.classList.add('out');
    chestRays.classList.remove('on');
    reel.classList.remove('hushed');
  });
  steps.schedule(CHEST_MS + 300, () => chest.classList.remove('in', 'wiggle', 'open', 'out'));
};

const fitPrize = (): void => {
  if (!prizeText.textContent) return;
  const size = 0.52 * sizes.banner;
  shrinkToFit(prizeText, { start: size, floor: size / 2 });
};

const clear = (): void => {
  outcome?.detachChip();
  banner.classList.remove('up');
  winRays.classList.remove('on');
  stand.classList.remove('won');
  cards[WINNER_AT]?.classList.remove('winner');
};

const reveal = (hit: GiftTriggerHit, winner: number): void => {
  steps.schedule(config.hold, () => {
    clear();
    shows.finishShow();
  });
  const prize = prizes[winner];
  const card = cards[WINNER_AT];
  if (!prize || !card) return;
  const { key, test, who: sender } = hit;
  outcome = fireOutcome(config.wg, prize.action, { key, test, sender });

  const { name } = RARITIES[prize.step] ?? RARITIES[0];
  plate.style.setProperty('--c', prize.color);
  const isDim = isDark(prize.color);
  plate.classList.toggle('dark', isDim);
  prizeText.classList.toggle('ink-text', isDim);
  prizeText.textContent = prize.text;
  find('.tier').textContent = t(name);
  const who = find('.who');
  who.hidden = !config.who || !hit.who;
  who.textContent = '';
  tInto(who, 'case_open.who', { who: createElement('bdi', '', `@${hit.who}`) });
  const chip = find('.wk-ingame');
  chip.classList.toggle('awaited', outcome.isRequested);
  outcome.attachChip(chip);
  fitText(who, 0.5);
  banner.classList.add('up');
  fitPrize();

  stand.classList.add('won');
  card.classList.add('winner');
  click(1);
  sfx(`reveal_${REVEALS[prize.step] ?? 'common'}`);
  if (prize.step < 2) return;
  winRays.style.setProperty('--c-lit', prize.color);
  winRays.classList.add('on');
  field.burst(...pointOf(card, 0.5, 0.42), {
    kind: 'star',
    count: prize.step >= 4 ? 26 : 14,
    speed: [220, 520],
    size: [6, 12],
    life: [600, 1100],
    gravity: 300,
    colors: [prize.color, '#ffffff', '#ffd75e'],
  });
  if (prize.step < 3) return;
  const colors = [prize.color, '#fff', '#ffc45e'];
  confetti(find('.wk-confetti'), { count: 44, spread: (320 * sizes.reel) / USUAL, colors });
};

const start = (hit: GiftTriggerHit): void => {
  clear();
  const { msgId, giftId, sender } = hit.gift;
  const slot = hit.key.slice(hit.key.lastIndexOf('#') + 1);
  const { winner, within } = drawRun(weights, seedFrom([msgId || '', giftId, sender || '', slot].join(':')));
  const prize = prizes[winner];
  const card = cards[WINNER_AT];
  if (!prize || !card) return;
  showCard(WINNER_AT, prize);

  // The strip repeats the prizes, so that nobody sees it jump back.
  offset = 0;
  passed = undefined;
  place();
  const to = reel.clientWidth / 2 - card.offsetLeft - within * card.offsetWidth;
  const over = Math.min(0.22 * card.offsetWidth, 0.2 * pitch());
  const wait = config.chest ? CHEST_MS : 0;
  if (config.chest) openChest();
  steps.schedule(wait, () => {
    run = { way: { to, over }, from: performance.now() };
    loop.wake();
  });
  steps.schedule(wait + config.spin + SETTLE_MS, () => {
    run = undefined;
    offset = to;
    place();
    reveal(hit, winner);
  });
};

const shows = createShowQueue<GiftTriggerHit>({
  canWait: config.queue,
  cycleMs: config.spin + config.hold,
  exactCycleMs: (config.chest ? CHEST_MS : 0) + config.spin + SETTLE_MS + config.hold,
  play: (hit) => show.show(() => start(hit)),
  onIdle: () => show.hide(),
});
const show = stage(root, {
  auto: config.auto,
  enterMs: 340,
  busy: shows.isBusy,
  onHide() {
    find('.wk-confetti').replaceChildren();
    field.clear();
  },
});

title.textContent = config.title;
title.hidden = !config.title;
onLayout(() => {
  sizes = caseSizes(window.innerWidth, window.innerHeight, config.title !== '');
  for (const [name, px] of Object.entries(sizes)) root.style.setProperty(`--${name}`, `${px.toFixed(2)}px`);
  root.style.setProperty('--chest', `${Math.min(1.4 * sizes.reel, 0.4 * window.innerWidth).toFixed(1)}px`);
  if (config.title) shrinkToFit(title, { start: 0.78 * sizes.title, floor: 8 });
  fitCards(sizes.card, sizes.reel);
  fitPrize();
});
place();
if (config.chest) void loadImage('art/props/chest_open.png');
useAudio(['chest_open', 'reveal_common', 'reveal_rare', 'reveal_legendary']);
giftTrigger(config, shows.add);
