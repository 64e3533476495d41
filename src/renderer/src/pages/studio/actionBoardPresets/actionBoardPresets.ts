import type { CanvasSize } from '../../../../../shared/records/studio.ts';

/** The number of cards: in total and for each team. */
export interface ActionBoardCardCounts {
  total: number;
  /** Cards for gifts that help the streamer, or for the first team. */
  a: number;
  /** Cards for gifts that hurt the streamer, or for the second team. */
  b: number;
}

/** An action board of a preset. The position and size are in canvas pixels. */
export interface PlacedActionBoard extends CanvasSize {
  /** The team whose cards this board shows. Missing if the preset has one board for all cards. */
  team?: 'a' | 'b';
  boardSettings: Readonly<Record<string, string>>;
  x: number;
  y: number;
}

export const ACTION_BOARD_PRESET_IDS = [
  'sides-chips',
  'sides-stickers',
  'left-stickers',
  'right-chips',
  'text-list',
  'bottom-carousel',
  'spotlight',
  'top-ticker',
  'tile-grid',
] as const;

/**
 * Ready-made action boards, which show viewers what each gift does. The streamer adds them to a scene with
 * one click. Their text keys begin with `studio.presets.items.<id>`.
 */
export interface ActionBoardPreset {
  id: (typeof ACTION_BOARD_PRESET_IDS)[number];
  /** Where the preview picture shows the cards. */
  previewShape: 'sides' | 'left' | 'right' | 'bottom' | 'topCenter' | 'top' | 'bottomGrid';
  /** The style of the cards: the value of the board's setting `look`. */
  cardStyle: 'chip' | 'sticker' | 'text';
  placeActionBoards: (area: PresetArea, cardCounts: ActionBoardCardCounts) => PlacedActionBoard[];
}

/**
 * The canvas, and the part of it that TikTok doesn't cover. On a phone, TikTok shows the streamer's name at
 * the top and the chat at the bottom.
 */
interface PresetArea extends CanvasSize {
  isPortrait: boolean;
  /** The distance to the edges of the canvas, in canvas pixels. */
  margin: number;
  /** Between these two heights, in canvas pixels, TikTok doesn't cover the canvas. */
  uncoveredTop: number;
  uncoveredBottom: number;
  /** The maximum height of a column of cards, relative to the height of the canvas. */
  maxColumnHeightShare: number;
}

function createPresetArea({ width, height }: CanvasSize): PresetArea {
  const isPortrait = height > 1.2 * width;
  return {
    width,
    height,
    isPortrait,
    margin: Math.max(8, Math.round(0.025 * Math.min(width, height))),
    uncoveredTop: Math.round(height * (isPortrait ? 0.14 : 0.06)),
    uncoveredBottom: height - Math.round(height * (isPortrait ? 0.2 : 0.04)),
    maxColumnHeightShare: isPortrait ? 0.46 : 0.6,
  };
}

const CARD_GAP = 20;
/**
 * The length of a row or column of cards, including gaps and padding, in the units in which the board is
 * designed.
 */
const getRowLength = (cardLength: number, cardCount: number, padding: number) =>
  cardLength * cardCount + CARD_GAP * (cardCount - 1) + padding;
const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

const getStickerColumnSize = (cardCount: number): CanvasSize => ({
  width: 250,
  height: getRowLength(200, cardCount, 50),
});
const getChipColumnSize = (cardCount: number): CanvasSize => ({
  width: 440,
  height: getRowLength(92, cardCount, 16),
});
const getTextColumnSize = (cardCount: number): CanvasSize => ({
  width: 560,
  height: getRowLength(74, cardCount, 16),
});

/**
 * Scales a board to the canvas. `maxWidthShare` and `maxHeightShare` limit its size relative to the canvas.
 */
function scaleToCanvas(
  canvas: CanvasSize,
  designSize: CanvasSize,
  maxWidthShare: number,
  maxHeightShare: number,
): CanvasSize {
  const scale = Math.min(
    (canvas.width * maxWidthShare) / designSize.width,
    (canvas.height * maxHeightShare) / designSize.height,
  );
  return {
    width: Math.max(40, Math.round(designSize.width * scale)),
    height: Math.max(24, Math.round(designSize.height * scale)),
  };
}

/**
 * Places the helpful gifts at the left edge and the harmful ones at the right edge. The game stays visible
 * between them.
 */
const createTeamColumns =
  (cardStyle: 'chip' | 'sticker'): ActionBoardPreset['placeActionBoards'] =>
  (area, cardCounts) => {
    const { isPortrait, margin, uncoveredTop: freeTop, maxColumnHeightShare } = area;
    const isChip = cardStyle === 'chip';
    const maxWidthShare = isChip ? (isPortrait ? 0.3 : 0.22) : isPortrait ? 0.17 : 0.11;
    return (['a', 'b'] as const).map((team) => {
      const cardCount = Math.max(1, cardCounts[team]);
      const boardSize = scaleToCanvas(
        area,
        isChip ? getChipColumnSize(cardCount) : getStickerColumnSize(cardCount),
        maxWidthShare,
        maxColumnHeightShare,
      );
      return {
        team,
        boardSettings: {
          layout: 'teams',
          only: team,
          look: cardStyle,
          tint: 'on',
          heads: isChip ? 'off' : 'on',
          align: team === 'a' ? 'start' : 'end',
        },
        x: team === 'a' ? margin : area.width - margin - boardSize.width,
        y: freeTop,
        ...boardSize,
      };
    });
  };

/**
 * Places a board at the bottom. On an upright canvas, it is on the right, beside TikTok's chat. Otherwise it
 * is centered.
 */
const placeAtBottom = (area: PresetArea, boardSize: CanvasSize) => ({
  x: area.isPortrait
    ? area.width - area.margin - boardSize.width
    : Math.round((area.width - boardSize.width) / 2),
  y: area.uncoveredBottom - boardSize.height,
  ...boardSize,
});

export const ACTION_BOARD_PRESETS: readonly ActionBoardPreset[] = [
  {
    id: 'sides-chips',
    previewShape: 'sides',
    cardStyle: 'chip',
    placeActionBoards: createTeamColumns('chip'),
  },
  {
    id: 'sides-stickers',
    previewShape: 'sides',
    cardStyle: 'sticker',
    placeActionBoards: createTeamColumns('sticker'),
  },
  {
    id: 'left-stickers',
    previewShape: 'left',
    cardStyle: 'sticker',
    placeActionBoards(area, { total }) {
      const boardSize = scaleToCanvas(
        area,
        getStickerColumnSize(total),
        area.isPortrait ? 0.17 : 0.11,
        area.maxColumnHeightShare,
      );
      const boardSettings = { layout: 'column', look: 'sticker', align: 'start' };
      return [{ boardSettings, x: area.margin, y: area.uncoveredTop, ...boardSize }];
    },
  },
  {
    id: 'right-chips',
    previewShape: 'right',
    cardStyle: 'chip',
    placeActionBoards(area, { total }) {
      const boardSize = scaleToCanvas(
        area,
        getChipColumnSize(total),
        area.isPortrait ? 0.32 : 0.23,
        area.maxColumnHeightShare,
      );
      const boardSettings = { layout: 'column', look: 'chip', align: 'end' };
      return [
        { boardSettings, x: area.width - area.margin - boardSize.width, y: area.uncoveredTop, ...boardSize },
      ];
    },
  },
  {
    id: 'text-list',
    previewShape: 'left',
    cardStyle: 'text',
    placeActionBoards(area, { total }) {
      const boardSize = scaleToCanvas(
        area,
        getTextColumnSize(total),
        area.isPortrait ? 0.42 : 0.28,
        area.maxColumnHeightShare,
      );
      const boardSettings = { layout: 'column', look: 'text', align: 'start' };
      return [{ boardSettings, x: area.margin, y: area.uncoveredTop, ...boardSize }];
    },
  },
  {
    id: 'bottom-carousel',
    previewShape: 'bottom',
    cardStyle: 'sticker',
    placeActionBoards(area, { total }) {
      const visibleCards = clamp(total, 1, area.isPortrait ? 3 : 4);
      const designSize = { width: getRowLength(200, visibleCards, 52), height: 252 };
      const boardSettings = { layout: 'carousel', look: 'sticker', show: String(visibleCards), secs: '4' };
      return [
        {
          boardSettings,
          ...placeAtBottom(area, scaleToCanvas(area, designSize, area.isPortrait ? 0.52 : 0.42, 0.2)),
        },
      ];
    },
  },
  {
    id: 'spotlight',
    previewShape: 'topCenter',
    cardStyle: 'chip',
    placeActionBoards(area) {
      const boardSize = scaleToCanvas(area, { width: 520, height: 112 }, area.isPortrait ? 0.5 : 0.3, 0.1);
      const boardSettings = { layout: 'carousel', look: 'chip', show: '1', secs: '3' };
      return [
        {
          boardSettings,
          x: Math.round((area.width - boardSize.width) / 2),
          y: area.uncoveredTop,
          ...boardSize,
        },
      ];
    },
  },
  {
    id: 'top-ticker',
    previewShape: 'top',
    cardStyle: 'chip',
    placeActionBoards({ width, height, isPortrait, uncoveredTop: freeTop }) {
      const boardSettings = { layout: 'ticker', look: 'chip' };
      const tickerHeight = clamp(Math.round(height * (isPortrait ? 0.042 : 0.07)), 28, 120);
      return [{ boardSettings, x: 0, y: freeTop, width: Math.round(width), height: tickerHeight }];
    },
  },
  {
    id: 'tile-grid',
    previewShape: 'bottomGrid',
    cardStyle: 'sticker',
    placeActionBoards(area, { total }) {
      const cols = clamp(total, 1, area.isPortrait ? 4 : 6);
      const designSize = {
        width: getRowLength(200, cols, 60),
        height: getRowLength(200, Math.ceil(total / cols), 60),
      };
      const boardSettings = { layout: 'grid', cols: String(cols), look: 'sticker', plate: 'on', tint: 'on' };
      return [
        {
          boardSettings,
          ...placeAtBottom(area, scaleToCanvas(area, designSize, area.isPortrait ? 0.52 : 0.44, 0.26)),
        },
      ];
    },
  },
];

/** Creates the boards of a preset. All of them stay within the canvas. */
export function placeBoardsOnCanvas(
  preset: ActionBoardPreset,
  canvas: Readonly<CanvasSize>,
  cardCounts: ActionBoardCardCounts,
): PlacedActionBoard[] {
  const [canvasWidth, canvasHeight] = [Math.round(canvas.width), Math.round(canvas.height)];
  return preset.placeActionBoards(createPresetArea(canvas), cardCounts).map((board) => {
    const width = Math.min(board.width, canvasWidth);
    const height = Math.min(board.height, canvasHeight);
    return {
      ...board,
      boardSettings: { plate: preset.cardStyle === 'chip' ? 'on' : 'off', ...board.boardSettings },
      x: clamp(Math.round(board.x), 0, canvasWidth - width),
      y: clamp(Math.round(board.y), 0, canvasHeight - height),
      width,
      height,
    };
  });
}
