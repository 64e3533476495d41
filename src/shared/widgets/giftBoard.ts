import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const giftBoard = defineWidget({
  kind: 'gift_board',
  width: 560,
  height: 620,
  accent: '#58cc02',
  library: {
    order: 15,
    group: 'play',
    name: 'Gift Bingo',
    desc: 'A grid of gifts. Each one sent flips its tile and fires its action; clear the board for a bonus.',
  },
  settings: {
    cols: { type: 'number', def: 3, min: 1, max: 5 },
    rows: { type: 'number', def: 3, min: 1, max: 5 },
    title: { type: 'text', def: '', okey: 'gift_board.title', clearable: true },
    /** The text for a full board. */
    bt: { type: 'text', def: '', okey: 'gift_board.blackout', label: 'giftBoard.blackoutText' },
    /** How long a full board is celebrated, in ms. */
    hold: { type: 'number', def: 4200, min: 1000, max: 30000 },
    /** Whether a new board starts after the celebration. */
    reset: { type: 'switch', def: true },
    /** Whether the tiles are in another order on each new board. */
    shuffle: { type: 'switch', def: true },
    /** Names the viewer on a claimed tile. */
    who: { type: 'switch', def: true },
    color: { type: 'color', def: '#ffc45e', accent: true },
    ...createSoundSettings(true),
    wg: { type: 'game', hidden: true },
    /** The game runs this action when the board is full. */
    ba: { type: 'action', hidden: true },
  },
});
