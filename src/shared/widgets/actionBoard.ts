import { defineWidget } from './widget.ts';

export const actionBoard = defineWidget({
  kind: 'action_board',
  width: 300,
  height: 920,
  accent: '#ffa63d',
  library: {
    order: 12,
    group: 'stats',
    name: 'Action Board',
    desc: 'Sticker per action, with its gift badge and a caption. Auto-fills from the game.',
  },
  settings: {
    look: { type: 'choice', def: 'sticker', options: ['sticker', 'chip', 'text', 'gift'] },
    layout: {
      type: 'choice',
      def: 'column',
      options: ['column', 'row', 'grid', 'teams', 'carousel', 'ticker'],
    },
    show: { type: 'number', def: 3, min: 1, max: 8, showIf: { param: 'layout', in: ['carousel'] } },
    secs: { type: 'number', def: 4, min: 1, max: 60, showIf: { param: 'layout', in: ['carousel'] } },
    flow: {
      type: 'choice',
      def: 'row',
      options: ['row', 'column'],
      labels: { row: 'actionBoard.optFlowRow', column: 'actionBoard.optFlowColumn' },
      showIf: { param: 'layout', in: ['carousel'] },
    },
    speed: { type: 'number', def: 90, min: 10, max: 600, showIf: { param: 'layout', in: ['ticker'] } },
    align: {
      type: 'choice',
      def: 'center',
      options: ['start', 'center', 'end'],
      labels: {
        start: 'actionBoard.optAlignStart',
        center: 'actionBoard.optAlignCenter',
        end: 'actionBoard.optAlignEnd',
      },
      showIf: { param: 'layout', in: ['column', 'row', 'grid'] },
    },
    plate: { type: 'switch', def: false },
    tint: { type: 'switch', def: false, onValues: ['on'] },
    art: { type: 'switch', def: true, offValues: ['off'], showIf: { param: 'look', in: ['chip'] } },
    sep: {
      type: 'choice',
      def: 'arrow',
      options: ['arrow', 'eq', 'colon', 'dash', 'none'],
      labels: { none: 'actionBoard.optSepNone' },
      symbols: { arrow: '→', eq: '=', colon: ':', dash: '–' },
      showIf: { param: 'look', in: ['text'] },
    },
    price: { type: 'switch', def: false, onValues: ['on'], showIf: { param: 'look', in: ['chip', 'text'] } },
    /** Whether a card jumps when a viewer sends its gift. */
    hl: { type: 'switch', def: true, offValues: ['off'] },
    giftpos: {
      type: 'choice',
      def: 'tr',
      options: ['tr', 'tl', 'br', 'bl', 'off'],
      labels: { off: 'actionBoard.optOff' },
      showIf: { param: 'look', in: ['sticker'] },
    },
    giftsize: { type: 'number', def: 34, min: 12, max: 70, showIf: { param: 'look', in: ['sticker'] } },
    size: { type: 'number', def: 40, min: 10, max: 120 },
    lines: { type: 'number', def: 2, min: 1, max: 5, showIf: { param: 'look', in: ['sticker', 'gift'] } },
    color: { type: 'color', def: '#ffffff' },
    outline: { type: 'number', def: 4, min: 0, max: 12 },
    gap: { type: 'number', def: 10, min: 0, max: 60 },
    shadow: { type: 'number', def: 55, min: 0, max: 100 },
    /** How many cards the board has. */
    n: { type: 'number', def: 3, min: 1, max: 12, hidden: true },
    cols: { type: 'number', def: 2, min: 1, max: 6, hidden: true },
    caption: { type: 'switch', def: true, offValues: ['off'], hidden: true },
    heads: { type: 'switch', def: true, offValues: ['off'], hidden: true },
    teamA: { type: 'text', def: '', okey: 'action_board.teamA', hidden: true },
    teamB: { type: 'text', def: '', okey: 'action_board.teamB', hidden: true },
    colorA: { type: 'color', def: '#1cb0f6', hidden: true },
    colorB: { type: 'color', def: '#ff4d4d', hidden: true },
    /** `a` or `b`: the board only shows this team. */
    only: { type: 'text', def: '', hidden: true },
    /** The game whose actions the editor offers. */
    bg: { type: 'game', hidden: true },
    /** An id that two boards share if each of them shows one of two teams. */
    pair: { type: 'text', def: '', hidden: true },
  },
});

/**
 * What the first three cards show until the streamer fills them. `text` is a key of the overlay texts, `gift`
 * the name of a gift.
 */
export const SAMPLE_CARDS = [
  { sticker: 'stickers/ollies-stack/hammer.png', text: 'demo.hammer', gift: 'Rose' },
  { sticker: 'stickers/ollies-stack/tnt.png', text: 'demo.tnt', gift: 'Finger Heart' },
  { sticker: 'stickers/ollies-stack/heal.png', text: 'demo.heal', gift: 'Rosa' },
] as const;
