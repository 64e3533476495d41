import { statsPanel } from '../../../shared/widgets/statsPanel.ts';
import {
  createRateLimit,
  compact,
  counter,
  find,
  fitText,
  repeatShine,
  persistState,
  on,
  onLayout,
  params,
  particles,
  popText,
  replay,
  readSettings,
  createAmountBatches,
  t,
  createElement,
} from '../../kit/kit.ts';
import { type Change, type Stat, sessionTotals, shownStats } from './totals.ts';

/** A storm of likes makes the heart beat four times a second, each beat complete. */
const MOVE_GAP_MS = 250;
/** From so many diamonds on, stars fly. */
const LARGE = 100;

/** Color, mark, and ms from one "+N" to the next; viewers come and go by the handful, and never float */
const LOOKS: Readonly<Record<Stat, { hue: string; mark: string; floatGap?: number }>> = {
  viewers: { hue: '#5ee08a', mark: '' },
  likes: { hue: '#ff6b9d', mark: 'wk-heart', floatGap: 700 },
  gifts: { hue: '#ffc45e', mark: 'wk-gift', floatGap: 400 },
  diamonds: { hue: '#4fd8f5', mark: 'wk-gem', floatGap: 400 },
};

const config = readSettings(statsPanel);
const isColumn = config.layout === 'column';
const host = find('.cells');
const floats = find('.floats');
const sparkles = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 160 });
const totals = sessionTotals();
let size = config.size;

/** Long numbers and small frames: everything shrinks together, before anything is cut. */
const lay = (): void => {
  const cells = host.childElementCount;
  const [width, height] = [host.clientWidth, host.clientHeight].map((side, i) =>
    (i === 0) === isColumn ? side : (side - 8 * (cells - 1)) / cells,
  ) as [number, number];
  const room = Math.min((width - 24) / (isColumn ? 8 : 4.6), (height - 6) / (isColumn ? 1.2 : 1.85));
  size = Math.max(1, Math.min(config.size, room));
  document.body.style.setProperty('--s', `${size.toFixed(1)}px`);
};

const makeCell = (stat: Stat, i: number): ((change: Change, isNews: boolean) => void) => {
  const { hue, mark, floatGap } = LOOKS[stat];
  const icon = createElement('i', `mark ${stat} ${mark}`);
  const number = createElement('b', 'number wk-num ink-text thin');
  const top = createElement('div', 'top', icon, number);
  const name = createElement('span', 'name ink-text thin wk-line', t(`stats_panel.${stat}`));
  const cell = createElement('div', 'cell wk-row wk-shine wk-in', top, name);
  cell.style.setProperty('--h', hue);
  cell.style.animationDelay = `${70 * i}ms`;
  host.append(cell);
  repeatShine(cell, 8000, 320 * i);
  const climb = counter(number, { format: compact });
  const mayMove = createRateLimit(MOVE_GAP_MS);

  const float = (amount: number): void => {
    const px = Math.max(10, 0.56 * size);
    const words = `+${compact(amount)}`;
    const half = (words.length * px * 0.6) / 2;
    const at = number.getBoundingClientRect();
    const x = isColumn ? icon.getBoundingClientRect().left - half - 6 : at.left + at.width / 2;
    const y = isColumn ? at.top + at.height / 2 : at.top - 0.15 * size;
    popText(floats, words, {
      x: Math.max(half + 2, Math.min(floats.clientWidth - half - 2, x)),
      y,
      color: hue,
      size: px,
      // A flat panel has little room above its numbers.
      rise: isColumn ? 0.6 * size : Math.max(0, Math.min(1.5 * size, y - 0.7 * px)),
      drift: isColumn ? -6 : 0,
      dur: 1000,
    });
    if (stat !== 'diamonds' || amount < LARGE) return;
    replay(top, 'squash');
    const gem = icon.getBoundingClientRect();
    sparkles.burst(gem.left + gem.width / 2, gem.top + gem.height / 2, {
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
  const amounts = floatGap && createAmountBatches<Stat>(floatGap, (_, amount) => float(amount), { firstDelayMs: 60 });

  return ({ total, by }, isNews) => {
    climb(total, !isNews);
    if (by === 0 || !isNews) return;
    if (mayMove()) {
      replay(number, 'punch');
      replay(icon, 'move');
    }
    if (amounts) amounts.add(stat, by);
  };
};

const cells = new Map(shownStats(config.show).map((stat, i) => [stat, makeCell(stat, i)]));
const paint = (changes: readonly Change[], isNews = true): void => {
  for (const change of changes) cells.get(change.stat)?.(change, isNews);
};

host.classList.toggle('column', isColumn);
// Each stat has its own, until the streamer chooses one for all.
if (params.get('color')) host.style.setProperty('--number', config.color);
onLayout(lay);
for (const name of host.querySelectorAll<HTMLElement>('.name')) fitText(name, 0.5);
persistState({ save: totals.tell, restore: (told) => paint(totals.goOn(told), false) });
on('viewers', (event) => paint(totals.viewers(event ?? {})));
on('like', (event) => paint(totals.like(event ?? {})));
on('gift', (gift) => paint(gift ? totals.gift(gift) : []));
