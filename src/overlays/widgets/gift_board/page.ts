import type { GiftEvent } from '../../../shared/records/live.ts';
import { commonGifts } from '../../../shared/widgets/commonGifts.ts';
import { giftBoard } from '../../../shared/widgets/giftBoard.ts';
import {
  type ActionStatusDisplay,
  combo,
  confetti,
  eventKey,
  find,
  fireAction,
  fireActionAndShowStatus,
  createGoldStarBurst,
  int,
  registerRestorableState,
  on,
  runNowAndOnResize,
  params,
  particles,
  replay,
  readSettings,
  sfx,
  createTimerGroup,
  shrinkToFit,
  str,
  t,
  useAudio,
} from '../../kit/kit.ts';
import { createBingoBoard, shuffle } from './board.ts';
import { type Tile, createTileView } from './tileView.ts';

/** How long a test gift turns a tile over, in ms. */
const TEST_TURN_MS = 2400;
/**
 * All tiles turn back one after another. In ms: the delay from one tile to the next, the time until a turning
 * tile is seen from the side, and the time that the last one needs.
 */
const RIPPLE_MS = { nextTile: 55, edgeOn: 240, lastTurn: 600 } as const;
const STAR_COLORS = ['#ffd75e', '#ffffff', '#7dffb3'] as const;
const DEMO_VIEWERS = ['comet', 'bramble', 'luneee'] as const;

const config = readSettings(giftBoard);
const tiles = Array.from({ length: config.cols * config.rows }, (_, i): Tile => {
  const defaultGift = commonGifts[i % commonGifts.length];
  const tileNumber = i + 1;
  const actionId = str(`a${tileNumber}`);
  return {
    giftId: int(`g${tileNumber}`, defaultGift?.id ?? 0, 0),
    caption: params.get(`t${tileNumber}`) ?? (actionId || (defaultGift?.name ?? '')),
    pictureUrl: str(`i${tileNumber}`),
    // If no game is chosen, ignore the stickers: they belong to actions of the previous game.
    stickerUrl: config.wg && str(`s${tileNumber}`),
    actionId,
  };
});

const boardElement = find('.board');
const blackout = find('.blackout');
const blackoutText = find('.shout');
const actionChip = find('.wk-ingame');
const throwStars = createGoldStarBurst(particles(find<HTMLCanvasElement>('.wk-particles')));
const board = createBingoBoard(tiles.map(({ giftId }) => giftId));
const tileViews = tiles.map(createTileView);
const giftCounter = combo();
const timers = createTimerGroup();
/** For each tile that a test gift has turned over: the timer that turns it back. */
const testTimers = new Map<number, number>();

/** Which tile is at each place. In other copies of the widget, tiles may be at other places. */
let order = tiles.map((_, i) => i);
/** The board is full, or the tiles are turning back. Gifts don't count at the moment. */
let isFrozen = false;

const getTileView = (tileIndex: number) => tileViews[order.indexOf(tileIndex)];

const throwStarsFrom = (
  { left, top, width, height }: DOMRect,
  count: number,
  speed: readonly [number, number],
): void =>
  throwStars(left + width / 2, top + height / 2, {
    count,
    colors: STAR_COLORS,
    speed,
    size: [0.03 * speed[1] + 3, 0.05 * speed[1] + 9],
    gravity: 260,
    life: [450, 800],
  });

const turnTile = (tileIndex: number, who: string): void => {
  const tileView = getTileView(tileIndex);
  if (!tileView) return;
  clearTimeout(testTimers.get(tileIndex));
  tileView.flipToViewer(config.who ? who : '');
  sfx('card_flip', { vol: 0.8, rate: 0.95 + 0.12 * Math.random() });
  timers.schedule(200, () => throwStarsFrom(tileView.element.getBoundingClientRect(), 10, [140, 320]));
};

const showTestTurn = (tileIndex: number, who: string): void => {
  turnTile(tileIndex, who);
  const timer = window.setTimeout(() => {
    if (board.getClaimer(tileIndex) === undefined) getTileView(tileIndex)?.flipToGift();
  }, TEST_TURN_MS);
  testTimers.set(tileIndex, timer);
};

const startNextBoard = (): void => {
  board.clear();
  const nextOrder = config.shuffle ? shuffle(order, Math.random) : order;
  for (const [i, tileView] of tileViews.entries()) {
    timers.schedule(i * RIPPLE_MS.nextTile, tileView.flipToGift);
    timers.schedule(i * RIPPLE_MS.nextTile + RIPPLE_MS.edgeOn, () => {
      const tile = tiles[nextOrder[i] ?? i];
      if (tile) tileView.showTile(tile);
    });
  }
  timers.schedule(tileViews.length * RIPPLE_MS.nextTile + RIPPLE_MS.lastTurn, () => {
    order = nextOrder;
    isFrozen = false;
  });
};

/** Celebrates a full board. */
const celebrate = (statusDisplay: ActionStatusDisplay): void => {
  isFrozen = true;
  blackout.classList.add('on');
  replay(find('.blackout .wk-sunburst'), 'on');
  statusDisplay.attachStatusChip(actionChip);
  sfx('bingo_win');
  confetti(find('.wk-confetti'), { count: 60, spread: 380 });
  throwStarsFrom(blackout.getBoundingClientRect(), 30, [240, 560]);
  timers.schedule(config.hold, () => {
    statusDisplay.detachStatusChip();
    blackout.classList.remove('on');
    find('.blackout .wk-sunburst').classList.remove('on');
    if (config.reset) startNextBoard();
    else isFrozen = false;
  });
};

const claimTile = (tileIndex: number, who: string, gift?: GiftEvent): void => {
  board.claim(tileIndex, who);
  turnTile(tileIndex, who);
  if (gift) {
    fireAction(config.wg, tiles[tileIndex]?.actionId ?? '', {
      key: eventKey(gift, `t${tileIndex}`),
      sender: who,
    });
  }
  if (!board.isFull()) return;
  celebrate(
    fireActionAndShowStatus(config.wg, config.ba, {
      key: eventKey(gift, 'blackout'),
      sender: who,
      cool: config.hold,
      test: !gift,
    }),
  );
};

registerRestorableState({
  save: () => ({ claims: board.save(), order }),
  restore(saved) {
    board.restore(saved.claims);
    // The page that this one replaced has already celebrated a full board. Continue with an empty one.
    if (board.isFull() && config.reset) board.clear();
    if (saved.order.length === order.length) order = saved.order;
    for (const [i, tile] of order.entries()) {
      const who = board.getClaimer(tile);
      const shownTile = tiles[tile];
      if (shownTile) tileViews[i]?.showTile(shownTile);
      if (who !== undefined) tileViews[i]?.showViewerAtOnce(config.who ? who : '');
    }
  },
});

on('gift', (gift) => {
  if (isFrozen) return;
  for (let remainingGifts = giftCounter.delta(gift); remainingGifts > 0 && !isFrozen; remainingGifts--) {
    const tileIndex = board.findFreeTile(gift);
    if (tileIndex < 0) return;
    if (gift.test) {
      showTestTurn(tileIndex, gift.sender);
      return;
    }
    claimTile(tileIndex, gift.sender, gift);
  }
});

/** For pictures of the widget: claims tiles without running their actions. */
const showDemoClaims = (claimedTiles: readonly number[]): void => {
  for (const [i, tile] of claimedTiles.entries())
    timers.schedule(90 * i, () => claimTile(tile, DEMO_VIEWERS[i % DEMO_VIEWERS.length] ?? ''));
};
Object.assign(window, { __zlBoardDemo: showDemoClaims });

useAudio(['card_flip', 'bingo_win']);
const title = find('.title');
title.textContent = config.title;
title.hidden = config.title === '';
blackoutText.textContent = config.bt;
find('.below').textContent = config.reset ? t('gift_board.resets') : '';
boardElement.style.setProperty('--cols', String(config.cols));
boardElement.style.setProperty('--rows', String(config.rows));
boardElement.append(...tileViews.map(({ element }) => element));
for (const [i, tile] of tiles.entries()) tileViews[i]?.showTile(tile);

runNowAndOnResize(() => {
  const { innerWidth: width, innerHeight: height } = window;
  const shorterSide = Math.min(width, height);
  const titleSize = 0.7 * Math.max(11, Math.min(0.075 * width, 0.1 * height));
  shrinkToFit(title, { start: titleSize, floor: 0.6 * titleSize });
  const cellSize = Math.min(
    (boardElement.clientWidth || width) / config.cols,
    (boardElement.clientHeight || height) / config.rows,
  );
  boardElement.style.setProperty('--cell', `${cellSize.toFixed(1)}px`);
  blackout.style.setProperty('--least', `${shorterSide}px`);
  const size = Math.max(16, 0.13 * shorterSide);
  shrinkToFit(blackoutText, { start: size, floor: 0.4 * size });
});
