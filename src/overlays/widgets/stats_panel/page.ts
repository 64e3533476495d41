import { statsPanel } from '../../../shared/widgets/statsPanel.ts';
import {
  createRateLimit,
  compact,
  counter,
  find,
  fitText,
  repeatShine,
  registerRestorableState,
  on,
  runNowAndOnResize,
  params,
  particles,
  popText,
  replay,
  readSettings,
  createThrottledSums,
  t,
  createElement,
} from '../../kit/kit.ts';
import { type StatChange, type Stat, createSessionTotals, readShownStats } from './totals.ts';

/**
 * The shortest time between two movements of a symbol, in ms. In a rush of likes, this leaves time for a
 * whole heartbeat.
 */
const MIN_MOVE_GAP_MS = 250;
/** From this value on, in diamonds, a gift throws stars. */
const LARGE_GIFT_WORTH = 100;

/** `floatGapMs`: the time between two labels such as "+5". The number of viewers has no such labels. */
const STAT_STYLES: Readonly<Record<Stat, { color: string; icon: string; floatGapMs?: number }>> = {
  viewers: { color: '#5ee08a', icon: '' },
  likes: { color: '#ff6b9d', icon: 'wk-heart', floatGapMs: 700 },
  gifts: { color: '#ffc45e', icon: 'wk-gift', floatGapMs: 400 },
  diamonds: { color: '#4fd8f5', icon: 'wk-gem', floatGapMs: 400 },
};

const config = readSettings(statsPanel);
const isColumn = config.layout === 'column';
const cellsElement = find('.cells');
const floatLayer = find('.floats');
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 160 });
const totals = createSessionTotals();
let size = config.size;

/** Reduces the font size until all numbers fit into the frame. */
const updateFontSize = (): void => {
  const cells = cellsElement.childElementCount;
  const [width, height] = [cellsElement.clientWidth, cellsElement.clientHeight].map((side, i) =>
    (i === 0) === isColumn ? side : (side - 8 * (cells - 1)) / cells,
  ) as [number, number];
  const maxFontSize = Math.min((width - 24) / (isColumn ? 8 : 4.6), (height - 6) / (isColumn ? 1.2 : 1.85));
  size = Math.max(1, Math.min(config.size, maxFontSize));
  document.body.style.setProperty('--s', `${size.toFixed(1)}px`);
};

const createCell = (stat: Stat, i: number): ((change: StatChange, isAnimated: boolean) => void) => {
  const { color, icon: iconClass, floatGapMs } = STAT_STYLES[stat];
  const icon = createElement('i', `mark ${stat} ${iconClass}`);
  const number = createElement('b', 'number wk-num ink-text thin');
  const top = createElement('div', 'top', icon, number);
  const name = createElement('span', 'name ink-text thin wk-line', t(`stats_panel.${stat}`));
  const cell = createElement('div', 'cell wk-row wk-shine wk-in', top, name);
  cell.style.setProperty('--h', color);
  cell.style.animationDelay = `${70 * i}ms`;
  cellsElement.append(cell);
  repeatShine(cell, 8000, 320 * i);
  const animateNumber = counter(number, { format: compact });
  const canMove = createRateLimit(MIN_MOVE_GAP_MS);

  const showAmount = (amount: number): void => {
    const amountSize = Math.max(10, 0.56 * size);
    const text = `+${compact(amount)}`;
    const halfWidth = (text.length * amountSize * 0.6) / 2;
    const numberBounds = number.getBoundingClientRect();
    const x = isColumn
      ? icon.getBoundingClientRect().left - halfWidth - 6
      : numberBounds.left + numberBounds.width / 2;
    const y = isColumn ? numberBounds.top + numberBounds.height / 2 : numberBounds.top - 0.15 * size;
    popText(floatLayer, text, {
      x: Math.max(halfWidth + 2, Math.min(floatLayer.clientWidth - halfWidth - 2, x)),
      y,
      color,
      size: amountSize,
      // In a flat panel, there is little space above the numbers.
      rise: isColumn ? 0.6 * size : Math.max(0, Math.min(1.5 * size, y - 0.7 * amountSize)),
      drift: isColumn ? -6 : 0,
      dur: 1000,
    });
    if (stat !== 'diamonds' || amount < LARGE_GIFT_WORTH) return;
    replay(top, 'squash');
    const iconBounds = icon.getBoundingClientRect();
    particleField.burst(iconBounds.left + iconBounds.width / 2, iconBounds.top + iconBounds.height / 2, {
      kind: 'star',
      count: Math.min(14, 4 + Math.round(3 * Math.log10(amount))),
      colors: ['#a5efff', '#ffffff', '#4fd8f5'],
      speed: [60, 160],
      gravity: 220,
      size: [0.2 * size, 0.34 * size],
      life: [420, 760],
      spin: [3, 8],
    });
  };
  const amountBatches =
    floatGapMs &&
    createThrottledSums<Stat>(floatGapMs, (_, amount) => showAmount(amount), { firstDelayMs: 60 });

  return ({ total, difference }, isAnimated) => {
    animateNumber(total, !isAnimated);
    if (difference === 0 || !isAnimated) return;
    if (canMove()) {
      replay(number, 'punch');
      replay(icon, 'move');
    }
    if (amountBatches) amountBatches.add(stat, difference);
  };
};

const cells = new Map(readShownStats(config.show).map((stat, i) => [stat, createCell(stat, i)]));
const updateCells = (changes: readonly StatChange[], isAnimated = true): void => {
  for (const change of changes) cells.get(change.stat)?.(change, isAnimated);
};

cellsElement.classList.toggle('column', isColumn);
// Each number has a color of its own, unless the streamer has chosen one for all.
if (params.get('color')) cellsElement.style.setProperty('--number', config.color);
runNowAndOnResize(updateFontSize);
for (const name of cellsElement.querySelectorAll<HTMLElement>('.name')) fitText(name, 0.5);
registerRestorableState({ save: totals.save, restore: (saved) => updateCells(totals.restore(saved), false) });
on('viewers', (event) => updateCells(totals.setViewerCount(event ?? {})));
on('like', (event) => updateCells(totals.addLikes(event ?? {})));
on('gift', (gift) => updateCells(gift ? totals.addGift(gift) : []));
