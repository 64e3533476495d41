import { actionBoard } from '../../../shared/widgets/actionBoard.ts';
import { find, fitToFrame, giftIs, on, onLayout, readSettings, shot, stock, str, createElement } from '../../kit/kit.ts';
import { CARD, cardMaker } from './cardMaker.ts';
import { type ActionCard, readCards } from './cards.ts';
import { carousel } from './carousel.ts';
import { ticker } from './ticker.ts';

const LINE_WIDTH = 500;
const POP_MS = 750;

const config = readSettings(actionBoard);
const { look, layout, gap: share, outline } = config;
const isLine = look === 'chip' || look === 'text';
const isMoving = layout === 'carousel' || layout === 'ticker';
const lineHeight = look === 'text' ? 74 : 92;
const cell = isLine ? { width: LINE_WIDTH, height: lineHeight } : { width: CARD, height: CARD };
const pad = isLine ? 10 : 26;
const gap = Math.round((CARD * share) / 100);
const plate = str('plate');
const only = layout === 'teams' ? (['a', 'b'].find((team) => team === config.only) ?? '') : '';
/** Half a board of lines keeps to its own edge of the frame. */
const ownEdge = isLine && !str('align') ? { a: 'start', b: 'end' }[only] : undefined;
const align = (ownEdge ?? config.align) as typeof config.align;

const frame = find('.frame');
const board = find('.board');
const cards = readCards(config.n);
/** What is drawn of each card, copies included */
const drawn = new Map<ActionCard, Set<HTMLElement>>(cards.map((card) => [card, new Set()]));

let refit = (): void => {};
const make = cardMaker({
  config,
  isPlated: plate ? plate === 'on' : look === 'chip',
  isMoving,
  refit: () => refit(),
});
const show = (card: ActionCard, isMirrored = false): HTMLElement => {
  const element = make(card, isMirrored);
  drawn.get(card)?.add(element);
  return element;
};
const cellOf = (card: ActionCard): HTMLElement => createElement('div', 'cell', show(card));

const teamColumn = (team: 0 | 1): HTMLElement | undefined => {
  const own = cards.filter((card) => card.team === team);
  // Beside the other team a lone heading would look broken; alone it says whose board this is.
  if (only ? only !== 'ab'[team] : own.length === 0) return undefined;
  const column = createElement('div', `team ${team === 1 ? 'right' : ''}`);
  if (config.heads) {
    const name = createElement('span', outline > 0 ? 'ink-text' : '', stock(team === 1 ? config.teamB : config.teamA));
    const head = createElement('div', 'head', name);
    head.style.setProperty('--team', team === 1 ? config.colorB : config.colorA);
    column.append(head);
  }
  column.append(...own.map((card) => show(card, team === 1)));
  return column;
};

const gridRows = (): HTMLElement[] =>
  Array.from({ length: Math.ceil(cards.length / config.cols) }, (_, row) =>
    createElement(
      'div',
      'grid-row',
      ...cards.slice(row * config.cols, (row + 1) * config.cols).map((card) => show(card)),
    ),
  );

const lay = (): void => {
  if (layout === 'grid') board.append(...gridRows());
  else if (layout === 'teams') {
    board.append(...[teamColumn(0), teamColumn(1)].filter((column) => column !== undefined));
  } else if (layout === 'carousel') {
    const isColumn = config.flow === 'column';
    const pitch = gap + (isColumn ? cell.height : cell.width);
    board.append(
      carousel(cards.length, (i) => cellOf(cards[i] as ActionCard), { ...config, pitch, isColumn }),
    );
  } else board.append(...cards.map((card) => show(card, layout === 'column' && align === 'end')));
};

const startTicker = (): void => {
  const between = Math.max(18, gap);
  board.style.setProperty('--gap', `${between}px`);
  const strip = ticker(() => cards.map(cellOf), {
    setWidth: cards.length * (cell.width + between),
    speed: config.speed,
  });
  board.append(strip.view);
  onLayout(() => {
    const k = frame.clientHeight / (cell.height + 2 * pad);
    if (!(k > 0)) return;
    board.style.transform = `scale(${k})`;
    strip.fill(Math.ceil(frame.clientWidth / k));
  });
};

const letters = isLine
  ? Math.round(Math.min(config.size * 1.1, lineHeight * (look === 'text' ? 0.62 : 0.48)))
  : Math.min(config.size, 38);
const lengths = {
  gap,
  pad,
  line: lineHeight,
  width: cell.width,
  height: cell.height,
  letters,
  edge: 2 * outline,
};
for (const [name, px] of Object.entries(lengths)) board.style.setProperty(`--${name}`, `${px}px`);
board.style.setProperty('--shade', String(config.shadow / 100));
board.style.setProperty('--badge', `${config.giftsize}%`);
board.style.setProperty('--lines', String(config.lines));
board.style.color = config.color;
board.className = `board ${look} ${layout} ${align}`;
board.classList.toggle('tinted', config.tint);
board.classList.toggle('shaded', config.shadow > 0);

if (layout === 'ticker') startTicker();
else {
  lay();
  refit = fitToFrame(board, frame, {
    padding: 0,
    maxScale: Infinity,
    outlineSpace: isMoving ? 0 : outline + (isLine ? 6 : 14),
    align,
    isClipped: isMoving,
  });
}

if (config.hl) {
  on('gift', (gift) => {
    for (const [card, elements] of drawn) {
      if (!giftIs(gift, card.giftId)) continue;
      for (const element of elements) {
        // A ticker that was filled anew leaves its old cards behind.
        if (element.isConnected) shot(element, 'hit', POP_MS);
        else elements.delete(element);
      }
    }
  });
}
