import { actionBoard } from '../../../shared/widgets/actionBoard.ts';
import {
  find,
  fitToFrame,
  giftIs,
  on,
  runNowAndOnResize,
  readSettings,
  shot,
  str,
  createElement,
  translateIfDefault,
} from '../../kit/kit.ts';
import { CARD, createActionCardFactory } from './cardFactory.ts';
import { type ActionCard, readCards } from './cards.ts';
import { createCarousel } from './carousel.ts';
import { createEndlessStrip } from './endlessStrip.ts';

const LINE_CARD_WIDTH = 500;
const JUMP_MS = 750;

const config = readSettings(actionBoard);
const { look, layout, gap: gapPercent, outline } = config;
const isLineLook = look === 'chip' || look === 'text';
const isScrollingLayout = layout === 'carousel' || layout === 'ticker';
const lineHeight = look === 'text' ? 74 : 92;
const cellSize = isLineLook ? { width: LINE_CARD_WIDTH, height: lineHeight } : { width: CARD, height: CARD };
const padding = isLineLook ? 10 : 26;
const gap = Math.round((CARD * gapPercent) / 100);
const plateSetting = str('plate');
const onlyTeam = layout === 'teams' ? (['a', 'b'].find((team) => team === config.only) ?? '') : '';
/**
 * In the looks "chip" and "text", a board that shows only one team stands at that team's side of the frame:
 * left for team A, right for team B. An alignment that the streamer has chosen wins.
 */
const teamAlign = isLineLook && !str('align') ? { a: 'start', b: 'end' }[onlyTeam] : undefined;
const align = (teamAlign ?? config.align) as typeof config.align;

const frame = find('.frame');
const board = find('.board');
const cards = readCards(config.n);
/** All elements of each card. A carousel or ticker also shows copies. */
const cardElements = new Map<ActionCard, Set<HTMLElement>>(cards.map((card) => [card, new Set()]));

let refit = (): void => {};
const renderCard = createActionCardFactory({
  config,
  hasBackground: plateSetting ? plateSetting === 'on' : look === 'chip',
  isScrollingLayout,
  onSizeChange: () => refit(),
});
/** Creates an element for a card, and remembers it: it has to jump when the card's gift arrives. */
const createCardElement = (card: ActionCard, isMirrored = false): HTMLElement => {
  const element = renderCard(card, isMirrored);
  cardElements.get(card)?.add(element);
  return element;
};
const cellOf = (card: ActionCard): HTMLElement => createElement('div', 'cell', createCardElement(card));

const createTeamColumn = (team: 0 | 1): HTMLElement | undefined => {
  const teamCards = cards.filter((card) => card.team === team);
  // On a board for both teams, leave out a team without cards: its heading alone would look broken. A board
  // for only one team always shows that team's heading.
  if (onlyTeam ? onlyTeam !== 'ab'[team] : teamCards.length === 0) return undefined;
  const column = createElement('div', `team ${team === 1 ? 'right' : ''}`);
  if (config.heads) {
    const headingText = createElement(
      'span',
      outline > 0 ? 'ink-text' : '',
      team === 1
        ? translateIfDefault(config.teamB, 'team_wins.teamB')
        : translateIfDefault(config.teamA, 'team_wins.teamA'),
    );
    const heading = createElement('div', 'head', headingText);
    heading.style.setProperty('--team', team === 1 ? config.colorB : config.colorA);
    column.append(heading);
  }
  column.append(...teamCards.map((card) => createCardElement(card, team === 1)));
  return column;
};

const createGridRows = (): HTMLElement[] =>
  Array.from({ length: Math.ceil(cards.length / config.cols) }, (_, row) =>
    createElement(
      'div',
      'grid-row',
      ...cards.slice(row * config.cols, (row + 1) * config.cols).map((card) => createCardElement(card)),
    ),
  );

const fillBoard = (): void => {
  if (layout === 'grid') board.append(...createGridRows());
  else if (layout === 'teams') {
    board.append(...[createTeamColumn(0), createTeamColumn(1)].filter((column) => column !== undefined));
  } else if (layout === 'carousel') {
    const isColumn = config.flow === 'column';
    const cellPitch = gap + (isColumn ? cellSize.height : cellSize.width);
    board.append(
      createCarousel(cards.length, (i) => cellOf(cards[i] as ActionCard), {
        ...config,
        cellPitch,
        isColumn,
      }),
    );
  } else
    board.append(...cards.map((card) => createCardElement(card, layout === 'column' && align === 'end')));
};

const startTicker = (): void => {
  const cellGap = Math.max(18, gap);
  board.style.setProperty('--gap', `${cellGap}px`);
  const tickerStrip = createEndlessStrip(() => cards.map(cellOf), {
    allCardsWidth: cards.length * (cellSize.width + cellGap),
    speed: config.speed,
  });
  board.append(tickerStrip.view);
  runNowAndOnResize(() => {
    const scale = frame.clientHeight / (cellSize.height + 2 * padding);
    if (!(scale > 0)) return;
    board.style.transform = `scale(${scale})`;
    tickerStrip.fill(Math.ceil(frame.clientWidth / scale));
  });
};

const fontSize = isLineLook
  ? Math.round(Math.min(config.size * 1.1, lineHeight * (look === 'text' ? 0.62 : 0.48)))
  : Math.min(config.size, 38);
/** These become custom properties such as `--gap`, in px of the board. */
const lengths = {
  gap,
  pad: padding,
  line: lineHeight,
  width: cellSize.width,
  height: cellSize.height,
  letters: fontSize,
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
  fillBoard();
  refit = fitToFrame(board, frame, {
    padding: 0,
    maxScale: Infinity,
    outlineSpace: isScrollingLayout ? 0 : outline + (isLineLook ? 6 : 14),
    align,
    hidesOverflow: isScrollingLayout,
  });
}

if (config.hl) {
  on('gift', (gift) => {
    for (const [card, elements] of cardElements) {
      if (!giftIs(gift, card.giftId)) continue;
      for (const element of elements) {
        // The ticker creates new elements when its width changes. Forget the old ones.
        if (element.isConnected) shot(element, 'hit', JUMP_MS);
        else elements.delete(element);
      }
    }
  });
}
